/*
 * Displays for text: a bar that slides queued announcements past, a bare rich text node, a list
 * entry and a hero tooltip. The announcement bar runs as a loop, in which `Show` queues a message,
 * `ShowNext` slides it, and `OnVanished` calls `ShowNext` again until the queue is empty. The list
 * entry and the tooltip share the cutting of text into lines and the helpers that add parts, and
 * they compute their bounds from the number of lines.
 */
#include "game/toolkit/controls/text_displays.h"

#include "app/assets/loader_utils.h"
#include "app/lang_manager.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/extra_actions.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/components/ui_layout_manager.h"
#include "ui/core/text/ui_factory.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

using app::LoaderUtils;

// The table must stay in ascending order, as the first match wins. A width of 199 takes 11
// seconds, exactly 200 takes 13, and 700 or more takes 18.
float SlideSeconds(float textWidth) {
    constexpr struct {
        float narrowerThan, seconds;
    } kSpeeds[] = {{200, 11}, {300, 13}, {400, 15}, {500, 16}, {700, 17}};
    constexpr float kLongest = 18;
    for (const auto& speed : kSpeeds) {
        if (textWidth < speed.narrowerThan) return speed.seconds;
    }
    return kLongest;
}

// Counts code points and not bytes, so a character of several bytes is never split. At 15 per
// line, 32 characters give lines of 15, 15 and 2, and empty text gives none. `charsPerLine` must
// be at least 1, or the loop would not advance.
std::vector<std::string> CutIntoLines(const std::string& text, int charsPerLine) {
    const std::u32string characters = ToUtf32(text);
    std::vector<std::string> lines;
    for (size_t start = 0; start < characters.size(); start += charsPerLine) {
        lines.push_back(ToUtf8(std::u32string_view(characters).substr(start, charsPerLine)));
    }
    return lines;
}

template <class T>
Ref<T> AddPart(DisplayNode& parent, const Rectangle2D& area) {
    const auto part = MakeRef<T>();
    part->SetLocation(area.x, area.y);
    part->setSize(area.width, area.height);
    // Parts let touches through, so they do not take them from what lies beneath.
    part->SetTouchPassHere(true);
    parent.AddChild(part);
    return part;
}

void AddLabel(DisplayNode& parent, const Rectangle2D& area, const std::string& text, int fontSize, uint32_t color) {
    const auto label = AddPart<UELabel>(parent, area);
    label->SetFontSize(fontSize);
    label->SetTextColor(color);
    label->SetText(text);
}

}  // namespace

// ---- VxUISclAnnounce ----

void VxUISclAnnounce::DisposeInstance() {
    using Instance = Singleton<VxUISclAnnounce>;
    // Messages still waiting are dropped with the bar: the next `getInstance` builds one with an
    // empty queue.
    if (Instance::Peek()) Instance::Get().RemoveFromParent(true);
    Instance::Reset();
}

Ref<VxUISclAnnounce> VxUISclAnnounce::getInstance() {
    using Instance = Singleton<VxUISclAnnounce>;
    // The singleton's reference can outlive the bar's disposal by the stage, so being present is
    // not enough and `IsDispose` is asked too.
    if (!Instance::Peek() || Instance::Get().IsDispose()) {
        Instance::Set(MakeRef<VxUISclAnnounce>());
        VxUISystem::AddToAlertLayer(Instance::Shared());
    }
    return Instance::Shared();
}

VxUISclAnnounce::VxUISclAnnounce()
    : root_(LoadRoot("/ui_edit/xml/tarvex/main/ui_main_zhujiemian_gundongtiao.gui.xml")),
      text_(RequireUI<UETextBoxHtml>(*root_, "tbh_zoumadeng")) {
    constexpr float kTop = 88;
    constexpr float kRightMargin = 40;
    // Centred across the screen: a root 800 wide on a screen of 960 starts at 80. `text_` is
    // looked up in `root_`, so `root_` has to stay declared before it.
    root_->SetLocation((static_cast<float>(UIStage::SCREEN_WIDTH) - root_->Width()) / 2, kTop);
    AddChild(root_);
    text_->RichTextLayer()->SetBorder(UILayoutManager::Instance().RichTextBorderTimes, Color::COLOR_BLACK);
    text_->RichTextLayer()->SetEnableMultiline(false);

    const auto strip = RequireUI<UECanvas>(*root_, "cav_zoumadeng");
    Rectangle2D window = *strip->Bounds();
    // Narrows the visible window, so that sliding text is cut off 40 short of the strip's right
    // edge.
    window.width -= kRightMargin;
    strip->SetScrollRect(MakeRef<Rectangle2D>(window));
    for (DisplayNode* node : std::initializer_list<DisplayNode*>{strip.get(), root_.get(), text_.get(), this}) {
        node->SetTouchPassHere(true);
    }
    // Stays transparent until `ShowNext` has a message and calls `Appear`.
    SetAlpha(0);
}

void VxUISclAnnounce::Show(const Ref<AttributedString>& msg) {
    if (!msg || msg->Length() == 0) return;
    waiting_.push_back(msg);
    // Only a message that finds the bar idle starts it. Later ones wait for `OnVanished`, so a
    // running slide is never interrupted.
    if (!showing_) ShowNext();
}

void VxUISclAnnounce::ShowNext() {
    constexpr float kStartY = 3;
    // Turns false when the queue has run dry, which lets the next `Show` start the bar again.
    showing_ = !waiting_.empty();
    if (!showing_) return;
    const Ref<AttributedString> message = std::move(waiting_.front());
    waiting_.pop_front();
    // The text is set before the slide is made, since its width decides both the target and the
    // duration. It starts just past the right edge and ends with its last character beyond the
    // left one: a text 350 wide moves to -350 in 15 seconds.
    const float width = text_->RichTextLayer()->SetString(message).ContentWidth();
    text_->SetLocation(root_->Width(), kStartY);

    const auto slide = MakeRef<MoveActionEx>();
    slide->SetTargetX(-width);
    slide->SetDuration(SlideSeconds(width));
    // A strong reference would close a circle from the bar through its text and the action back to
    // the bar.
    slide->ActionFinishCallBack.Add([weak = WeakTo(this)](const Ref<ActionNode>&) {
        if (const Ref<VxUISclAnnounce> bar = weak.Lock()) bar->Disappear();
    });
    text_->AddAction(slide);
    Appear();
}

// ---- ChatRichTextField ----

ChatRichTextField::ChatRichTextField() {
    constexpr float kFirstWidth = 100;
    layer_ = UIFactory::Instance().CreateRichTextLayer(kFirstWidth, RichTextAnchor::taLEFT);
    SetBounds(MakeRef<Rectangle2D>(1, 1));
    IgnoreTouches();
}

void ChatRichTextField::Draw(Graphics& g) {
    if (layer_) layer_->Render(g, 0, 0);
}

void ChatRichTextField::Dispose() {
    // The member is emptied before the layer is disposed, so a second call finds nothing to
    // dispose and `Draw` has nothing to render.
    if (const auto layer = std::exchange(layer_, {})) layer->Dispose();
    DisplayNode::Dispose();
}

// ---- VxUIDotTextLine ----

VxUIDotTextLine::VxUIDotTextLine(int width, int charNumPerLine, std::string str)
    : width_(static_cast<float>(width)), charsPerLine_(charNumPerLine), text_(std::move(str)) {
    // Keeps the loop in `CutIntoLines` advancing. Nothing is built yet, so `UseDot` and `Index`
    // can be set before `Init` or `SetText`.
    if (charNumPerLine < 1) throw ArgumentException("A line needs room for a character");
}

void VxUIDotTextLine::SetText(std::string text) {
    text_ = std::move(text);
    Init();
}

void VxUIDotTextLine::Init() {
    constexpr int kFontSize = 20;
    constexpr float kMargin = 5, kMarkerSize = 18, kIndent = 12, kLineHeight = 25, kSpaceBelow = 10;
    // Clears the earlier marker and lines, which would otherwise remain beneath the new ones.
    RemoveAllChildren(true);
    if (UseDot) {
        PutImage(AddPart<UEImageBox>(*this, {kMargin, kMargin, kMarkerSize, kMarkerSize}),
                 LoaderUtils::LoadImage("/common/", "ui_common_landian"));
    } else {
        AddLabel(*this, {kMargin, 0, kMarkerSize, kMarkerSize}, NumberText(Index), kFontSize, Color::COLOR_LIGHT_GRAY);
    }
    float y = 0;
    for (const std::string& line : CutIntoLines(text_, charsPerLine_)) {
        AddLabel(*this, {kMargin + kIndent, y, 0, 0}, line, kFontSize, Color::COLOR_LIGHT_GRAY);
        y += kLineHeight;
    }
    // The height follows from the line count: three lines give 3 * 25 + 10 = 85, and empty text
    // gives 10. The width is the one given to the constructor, whatever the lines measure.
    SetBounds(MakeRef<Rectangle2D>(width_, y + kSpaceBelow));
}

// ---- VxUIHeroTip ----

VxUIHeroTip::VxUIHeroTip(const std::string& tip) {
    constexpr int kFontSize = 22, kCharsPerLine = 15, kCharWidth = 18, kPanelClip = 22;
    constexpr float kHeaderHeight = 60, kLineHeight = 24, kMargin = 5;
    const std::vector<std::string> lines = CutIntoLines(tip, kCharsPerLine);
    // The size is computed, not measured. For 32 characters there are 3 lines, so the text takes
    // 270 by 72, the body 280 by 82 below the header, and the whole tip 280 by 142.
    const Size2D text(kCharsPerLine * kCharWidth, kLineHeight * static_cast<float>(lines.size()));
    const Rectangle2D body(0, kHeaderHeight, text.width + 2 * kMargin, text.height + 2 * kMargin);
    SetBounds(MakeRef<Rectangle2D>(body.width, body.Bottom()));
    SetTouchPassHere(true);

    const auto panel = AddPart<UECanvas>(*this, *Bounds());
    PutImage(panel, LoaderUtils::LoadImage("/common/", "ui_guanka_tongyongbantouming50"), SkinStyle::IMAGE_STYLE_ALL_9,
             kPanelClip);
    PutImage(AddPart<UEImageBox>(*panel, {10, 8, 44, 44}), LoaderUtils::LoadImage("/login/", "login_new"));
    AddLabel(*panel, {84, 5, 0, 0}, app::LangManager::GetMsg(app::LangMsgType::COMMON, "common_38"), kFontSize,
             Color::COLOR_WHITE);
    AddLabel(*panel, {86, 30, 0, 0}, "LV：60", kFontSize, Color::COLOR_WHITE);

    const auto well = AddPart<UECanvas>(*panel, body);
    PutImage(well, LoaderUtils::LoadImage("/common/", "ui_guanka_zongsedi"));
    const auto box = AddPart<UETextBox>(*well, {kMargin, kMargin, text.width, text.height});
    box->SetExceptSize(text);
    box->SetFontSize(kCharWidth);
    box->SetTextColor(Color::COLOR_WHITE);
    // Joined with line breaks at the same cuts that were counted for the height, so the text fills
    // the lines reserved for it.
    box->SetText(Join(lines, "\n"));
}

void VxUIHeroTip::Show(const Ref<UICompment>& target) {
    constexpr Point2D kOffset{20, 10};
    // These are coordinates in the target's parent, which is why the tip is added there. For a
    // target at (100, 300) a tip 142 high goes to (80, 148).
    SetX(target->X() - kOffset.x);
    SetY(target->Y() - Height() - kOffset.y);
    target->Parent()->AddChild(Self());
    // The handlers hold the tip by a strong reference and are registered under it. Whichever event
    // comes first removes both, so the tip is dismissed once and the target no longer holds it.
    const auto dismiss = [self = Self()](const Ref<DisplayNode>& touched) {
        touched->OnTouchEnd.RemoveAll(self.get());
        touched->OnTouchOut.RemoveAll(self.get());
        self->RemoveFromParent(true);
    };
    target->OnTouchEnd.Add(Self().get(), dismiss);
    target->OnTouchOut.Add(Self().get(), dismiss);
}

void DescribeTextDisplays() {
    // `Instance` only peeks and can be empty, while `getInstance` builds the bar when needed.
    Class<VxUISclAnnounce, UECanvas>("VxUISclAnnounce")
        .Abstract()
        .StaticProperty("Instance", &Singleton<VxUISclAnnounce>::Peek)
        .StaticMethod("getInstance", &VxUISclAnnounce::getInstance)
        .Method("Show", &VxUISclAnnounce::Show);
    Class<ChatRichTextField, DisplayNode>("CommonUI.UI.ChatRichTextField")
        .Property("RichTextLayer", &ChatRichTextField::RichTextLayer);
}

}  // namespace tarvex::ui
