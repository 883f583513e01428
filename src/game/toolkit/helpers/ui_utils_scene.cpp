// The operations of UIUtils on voice messages, figures and objects.
#include <algorithm>

#include "app/sdk/sdk_callbacks.h"
#include "app/sound/music_mgr.h"
#include "app/sound/sound_settings.h"
#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "platform/device/voice.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/render/particles.h"
#include "platform/engine/scene/entity.h"
#include "platform/skeleton/skeleton.h"

namespace tarvex::ui {
namespace {

using device::Voice;
using engine::Entity;

// PauseBg(false) silences the music, so passing the setting lets it play again only if background
// sound is switched on.
void ResumeMusic() {
    app::MusicMgr::Instance().PauseBg(app::SoundSettings::BackgroundSound());
}

// Callers run this before they touch Voice, so the handler is in place and the music is down when
// the voice starts. The handler is assigned, so a second voice replaces it rather than adding
// another.
void PauseMusicUntilVoiceEnds() {
    app::VoiceCallBack::GetInstance().voicePlayComplete = &ResumeMusic;
    app::MusicMgr::Instance().PauseBg(false);
}

skeleton::Skeleton* ReadyFigure(const Entity& obj) {
    auto* figure = obj.Get<skeleton::Skeleton>();
    return figure && figure->IsReady() ? figure : nullptr;
}

// Places one child of the effect by its name and leaves children with other names alone. Both
// cases keep x; the first keeps its depth too, while the second gets a fixed one. The values are
// absolute, so a repeated run changes nothing more.
void FitHeroEffectPart(Entity& part) {
    constexpr float kSparkHeight = 1.6f, kSparkSize = 1.3f;
    constexpr float kGroundHeight = 0.6f, kGroundDepth = 0.05f;
    const engine::Vec3 at = part.LocalPosition();
    if (part.Name() == "lizi_01") {
        part.SetLocalPosition({at.x, kSparkHeight, at.z});
        Require(part.Get<engine::Particles>()).StartSize = kSparkSize;
    } else if (part.Name() == "dimian" || part.Name() == "dimian1") {
        part.SetLocalPosition({at.x, kGroundHeight, kGroundDepth});
    }
}

/// One run of `GetInfoPropertys`.
class PropertyWalk {
public:
    // path_ holds the objects from the root down to the present one. An object met again on its
    // own path gives an empty text, which ends loops such as child to parent to child. Popping it
    // afterwards lets another branch visit the same object again.
    std::string Visit(const Value& object, const Ref<lua::LuaTable>& table) {
        if (object.IsNull() || path_.size() >= kDeepest || std::ranges::find(path_, object) != path_.end()) return {};
        path_.push_back(object);
        std::string text = object.GetType().IsSequence() ? VisitItems(object, table) : VisitProperties(object, table);
        path_.pop_back();
        return text;
    }

private:
    /// For properties that make a new object each time they are read.
    static constexpr size_t kDeepest = 16;
    static constexpr size_t kRuleLength = 46;

    /// The text of an inner object is not kept, so without a table there is no reason to walk it, and a tree of nodes
    /// has more paths than could ever be walked.
    void Assign(const Value& inner, const Ref<lua::LuaTable>& table) {
        if (table) Visit(inner, table);
    }

    // Each item is walked with the same table, so one entry named Level applies to the Level of
    // every item. The items' own texts are dropped and only their count is reported, even without
    // a table.
    std::string VisitItems(const Value& list, const Ref<lua::LuaTable>& table) {
        const auto items = list.As<std::vector<Value>>();
        for (const Value& item : items) Assign(item, table);
        return FormatText("\n集合子属性{0}", items.size());
    }

    std::string VisitProperties(const Value& object, const Ref<lua::LuaTable>& table) {
        std::string text;
        for (const Member* member : object.GetType().Members()) {
            if (!member->IsProperty() || member->IsStatic() || !member->CanRead()) continue;
            const Type& type = *member->ValueType();
            // Read before any write, so the text shows the value from before the table's entry was
            // applied.
            const Value value = member->Get(object);
            const Value entry = table ? table->Get(member->Name()) : Value();
            const std::string line = FormatText("属性名：{0}，属性类型：{1}，属性值：{2}", member->Name(), type.Name(),
                                                value.IsNull() ? "为空" : value.ToString());
            // These kinds are set directly, and any other counts as an inner object. With the
            // table {Hero = {Level = 5}}, the walk goes into the object held by Hero and sets its
            // Level to 5. A read-only property is listed but not set.
            if (type.IsPrimitive() || type.Kind() == TypeKind::Text || type.Kind() == TypeKind::Enumeration) {
                text += "\n" + line;
                if (!entry.IsNull() && member->CanWrite()) member->Set(object, entry);
            } else {
                text += "\n子类，" + line + std::string(kRuleLength, '-');
                Assign(value, lua::AsTable(entry));
            }
        }
        return text;
    }

    std::vector<Value> path_;
};

}  // namespace

void UIUtils::StartRecordMedia(const std::string& channelAndTargetId) {
    PauseMusicUntilVoiceEnds();
    Voice::startRecording(channelAndTargetId);
}

void UIUtils::StopRecordMedia(bool send) {
    ResumeMusic();
    Voice::stopRecording(send);
}

void UIUtils::PlayChatMedia(const std::string& filename) {
    PauseMusicUntilVoiceEnds();
    Voice::startPlayVoice(filename);
}

void UIUtils::stopPlayVoice() {
    if (!app::SoundSettings::BackgroundSound()) app::MusicMgr::Instance().PauseBg(false);
    Voice::stopPlayVoice();
}

void UIUtils::PlayAnimation(Entity& obj, const std::string& animName, bool loop) {
    if (auto* figure = ReadyFigure(obj)) figure->Play(animName, loop);
}

void UIUtils::playAnimateByDeletagte(Entity& obj, const std::string& animation,
                                     std::function<void(const std::string&)> callback) {
    if (auto* figure = ReadyFigure(obj)) {
        figure->Play(animation, false);
        figure->Completed.Add(std::move(callback));
    }
}

// The first clip goes through Play and the later ones through Queue: "rise,false;idle,true" plays
// rise once and lines up a looping idle behind it. Empty entries are dropped, so a closing
// semicolon adds no clip.
void UIUtils::PlayAnimations(Entity& obj, const std::string& animInfo) {
    auto* figure = ReadyFigure(obj);
    if (!figure) return;
    bool isFirst = true;
    for (const std::string& entry : Split(animInfo, ';', EmptyPieces::Drop)) {
        const std::vector<std::string> fields = Split(entry, ',');
        const bool loops = Parse<bool>(At(fields, 1));
        std::exchange(isFirst, false) ? figure->Play(fields[0], loops) : figure->Queue(fields[0], loops);
    }
}

void UIUtils::changeSortLayer(Entity& obj, int val) {
    if (auto* figure = ReadyFigure(obj)) Require(figure->Skin()).SortingOrder = val;
}

bool UIUtils::ActionExist(const engine::ClipPlayer& animation, const std::string& animationName) {
    return animation.State(animationName) != nullptr;
}

// The camera is set even when the effect is not found. Only direct children are searched for the
// camera.
void UIUtils::ResetGetHeroSetting(Entity& obj) {
    constexpr float kViewSize = 1.3f;
    constexpr float kEffectScale = 0.5f;
    for (const Ref<Entity>& child : obj.Children()) {
        if (child->Name() == "Camera") Require(child->Get<engine::Camera>()).OrthographicSize = kViewSize;
    }
    Entity* effect = obj.FindChild("huoquwujiang/huoquwujiang");
    if (!effect) return;
    effect->SetLocalScale(engine::Vec3(kEffectScale));
    for (const Ref<Entity>& part : effect->Children()) FitHeroEffectPart(*part);
}

// A new walk for each call starts with an empty path, even if an earlier one ended in an
// exception.
std::string UIUtils::GetInfoPropertys(const Value& objInfo, const Ref<lua::LuaTable>& tbl) {
    return PropertyWalk().Visit(objInfo, tbl);
}

}  // namespace tarvex::ui
