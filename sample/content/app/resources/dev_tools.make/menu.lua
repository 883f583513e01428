-- The menu, the button that opens it, and the console that it switches.
local parts = require("parts")
local entity, box, label, button, panel = parts.entity, parts.box, parts.label, parts.button, parts.panel

local SHADED = {type = "Widgets.Button"}
local WIDTH, ROW = 290, 32
local ROWS = 8

local row = entity("Entry", 0, 0, {active = false,
    box(WIDTH - 8, ROW, parts.BACK, 0, {Pivot = "TopLeft"}), parts.TOUCHABLE,
    {type = "Widgets.Button", HoverShade = {2, 2, 2, 1}},
    {type = "DebugMenuItem", button = "Entry", text = "EntryText", imageToggle = "CheckBox", imageCheck = "CheckMark", arrow = "Arrow"},
    children = {
        entity("EntryText", 12, -ROW / 2, {label("", 17, 1, {Pivot = "Left"})}),
        entity("CheckBox", WIDTH - 30, -ROW / 2, {box(16, 16, parts.BUTTON, 1), children = {
            entity("CheckMark", 0, 0, {box(10, 10, parts.GOLD, 2)})}}),
        entity("Arrow", WIDTH - 30, -ROW / 2, {label("›", 22, 1)}),
    }})

local height = ROWS * ROW + ROW + 8
local menu = entity("GameDebug", 0, 0, {active = false, parts.area(1280, 720), panel(20), {type = "TVXDebugMenu"}, {type = "BattleDebugMenu"},
    {type = "DebugMenu", debugConsole = "DebugConsole", scrollRect = "Entries", menuTemplate = "Entry",
     buttonCaption = "Back", textCaption = "Caption"},
    children = {entity("Menu", -280, 194, {box(WIDTH, height, parts.BACK, 0), parts.TOUCHABLE, children = {
        entity("Handle", 0, (height - ROW) / 2, {box(WIDTH, ROW, parts.BAR, 1), parts.TOUCHABLE, {type = "DragMenu"}, children = {
            entity("Caption", 0, 0, {label("", 17, 2, {Tint = parts.GOLD})}),
            button("Back", "‹", -WIDTH / 2 + 20, 0, 28, parts.send("GameDebug", "OnCaptionClick")),
            button("CloseMenu", "×", WIDTH / 2 - 20, 0, 28, SHADED, parts.close("GameDebug")),
        }}),
        entity("Entries", 0, -ROW / 2, {parts.area(WIDTH - 8, ROWS * ROW), panel(21), parts.TOUCHABLE, {type = "Widgets.ScrollView"}}),
        row,
    }})}})

local LINE = 22
local line = entity("Line", 0, 0, {active = false,
    box(1034, LINE, "#171C24", 0, {Pivot = "TopLeft"}), parts.TOUCHABLE, SHADED,
    {type = "LogCell", button = "Line", text = "LineText"},
    children = {entity("LineText", 8, -LINE / 2, {label("", 15, 1, {Pivot = "Left"})})}})

local console = entity("DebugConsole", 100, -140, {active = false, box(1050, 400, parts.BACK, 0), panel(10), parts.TOUCHABLE,
    {type = "DebugConsole", input = "Chunk", scrollRect = "Lines", template = "Line", panelDetail = "Detail", textDetail = "DetailText"},
    children = {
        entity("Lines", 0, 18, {parts.area(1034, 348), panel(11), parts.TOUCHABLE, {type = "Widgets.ScrollView"}}),
        line,
        parts.field("Chunk", -517, -180, 770, "Lua, or = and an expression"),
        button("Run", "Run", 299, -180, 76, parts.send("DebugConsole", "ExecLua")),
        button("Clear", "Clear", 383, -180, 76, parts.send("DebugConsole", "Clear")),
        button("CloseConsole", "Close", 475, -180, 84, SHADED, parts.close("DebugConsole")),
        entity("Detail", 0, 18, {active = false, box(990, 320, parts.BAR, 0),
            panel(12, {Clips = true, Region = {-495, -160, 990, 320}}), parts.TOUCHABLE, children = {
            entity("DetailText", -479, 144, {label("", 15, 1, {Pivot = "TopLeft", Width = 850, Height = 300, MultiLine = true})}),
            button("CloseDetail", "Close", 437, 136, 84, SHADED, parts.close("Detail")),
        }}),
    }})

return {name = "DevTools", layer = parts.LAYER, components = {{type = "Widgets.Root", DesignHeight = 720}}, children = {
    entity("Camera", 0, 0, {
        {type = "Engine.Camera", Order = 30, Clear = "Depth", LayerMask = 2 ^ parts.LAYER, Orthographic = true, OrthographicSize = 1,
         Near = -10, Far = 10},
        {type = "Widgets.WidgetCamera", ForTools = true}}),
    button("OpenMenu", "Dev", -140, 340, 52, parts.send("OpenMenu", "Open"), {type = "GameDebug", debugMenu = "GameDebug"}),
    console,
    menu,
}}
