-- The log that slides in from above.
local parts = require("parts")
local entity, box, button = parts.entity, parts.box, parts.button

local WIDTH, HEIGHT = 1000, 300
local HIDDEN, SHOWN = {0, 360 + HEIGHT / 2 + 4, 0}, {0, 360 - HEIGHT / 2, 0}

return {name = "panel_debug", layer = parts.LAYER, components = {parts.panel(30),
    {type = "DebugPanel", isShowDebug = true, btnPre = "Older", btnNext = "Newer", inputCmd = "Command", txtLog = "Log",
     tweenPosPanel = "Sheet", btnSend = "Send"}},
    children = {entity("Sheet", HIDDEN[1], HIDDEN[2], {box(WIDTH, HEIGHT, parts.BACK, 0), parts.TOUCHABLE,
        {type = "Widgets.PositionTween", Enabled = false, From = HIDDEN, To = SHOWN, Duration = 0.2, Easing = "OutQuad", IgnoresTimeScale = true},
        children = {
            entity("Log", -WIDTH / 2 + 12, HEIGHT / 2 - 8, {
                parts.label("", 15, 1, {Pivot = "TopLeft", Width = WIDTH - 24, Height = HEIGHT - 54, MultiLine = true, Markup = true}),
                parts.TOUCHABLE, {type = "Widgets.TextList", Display = "Log"}}),
            parts.field("Command", -WIDTH / 2 + 12, -HEIGHT / 2 + 22, 690, "A note for the log"),
            button("Send", "Send", 254, -HEIGHT / 2 + 22, 76, {type = "WgtExtraButton"}),
            button("Older", "Older", 350, -HEIGHT / 2 + 22, 84, {type = "WgtExtraButton"}),
            button("Newer", "Newer", 442, -HEIGHT / 2 + 22, 84, {type = "WgtExtraButton"}),
        }})}}
