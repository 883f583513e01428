/*
 * Opens and closes one scripted form 200 times on a single screen and Lua state, and reports what
 * stays alive beyond what the first opening left. The script is loaded once and defines a global
 * function; each round calls it, steps the engine and closes the form. Then garbage is collected
 * and three counts are taken: display nodes, textures and Lua references. Whatever the first
 * opening loads and keeps is in the baseline, so only growth with further openings shows.
 */
#include <GLES3/gl3.h>

#include "support/bench.h"
#include "support/sample_screen.h"
#include "ui/core/display/display_node.h"

namespace tarvex {
namespace {

constexpr int kOpenings = 200;

/// A script's form whose listener, handlers and layout all refer to each other.
constexpr const char* kScript = R"(
    function Open()
        local listener = {}
        form = VxUIFormBase()
        listener.form = form
        function listener:Init() self.form:LoadFromFile('/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_duoxuan.gui.xml', true) end
        function listener:OnInit()
            VxUIEvents.OnTouchClick.Add(self.form.root:GetUI('btn_queding'), function() self.form:Close() end)
        end
        form.layer = 1
        form.eventClose = function() listener.closed = true end
        form.ShowCompleteEvents:Add(function() listener.shown = true end)
        form:SetLuaListener(listener)
        form:Show(false)
    end)";

/// Asks the driver, so that a texture counts whoever holds it.
int LiveTextures() {
    constexpr GLuint kHighestName = 20000;
    int count = 0;
    // Adds 1 for each name that is a texture, so a GL context must be current. Names above the
    // limit are not seen.
    for (GLuint name = 1; name <= kHighestName; ++name) count += glIsTexture(name);
    return count;
}

}  // namespace

TARVEX_BENCH(FormOpenings) {
    bench::SampleScreen screen;
    const Ref<lua::LuaState> lua = app::TarvexLuaEngine::Lua();
    lua->DoString(kScript);

    const auto liveAfter = [&](int openings) {
        for (int i = 0; i < openings; ++i) {
            lua->DoString("Open()");
            screen.loop.Step();
            // The global must go too, or it would keep the last form reachable through the
            // collection.
            lua->DoString("form:Close(false) form = nil");
        }
        screen.loop.Step();
        // What one side lets go of frees more on the other.
        for (int round = 0; round < 3; ++round) lua->DoString("collectgarbage()");
        return std::array{ui::DisplayNode::GetDisplayNodeReferenceCount(), LiveTextures(), lua->ReferenceCount()};
    };
    const auto first = liveAfter(1);
    // 1 + 199 makes the 200 openings that the figures name.
    const auto last = liveAfter(kOpenings - 1);
    bench::Report("toolkit: more nodes after 200 openings of a form than after 1", last[0] - first[0], 0);
    bench::Report("toolkit: more textures after 200 openings", last[1] - first[1], 0);
    bench::Report("toolkit: more Lua references after 200 openings", last[2] - first[2], 0);
}

}  // namespace tarvex
