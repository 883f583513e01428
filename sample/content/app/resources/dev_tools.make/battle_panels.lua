-- The panels that set up and steer test battles, and those that put load on the service that checks reports.
local parts = require("parts")
local entity, box, label = parts.entity, parts.box, parts.label
local panels = {}

local function append(list, ...)
    for _, item in ipairs{...} do list[#list + 1] = item end
end

local function caption(text, x, y, fields) return entity("Caption", x, y, {label(text, 15, 3, fields)}) end
local function button(name, text, x, y, width) return parts.button(name, text, x, y, width, {type = "WgtExtraButton"}) end

--- A line to type in, with its left end at `x`.
local function input(name, x, y, width, placeholder)
    return entity(name, x + width / 2, y, {box(width, 26, parts.FIELD, 2), parts.TOUCHABLE, {type = "WgtExtraInput"}, children = {
        entity(name .. "Text", 8 - width / 2, 0, {label(placeholder or "", 15, 3, {Pivot = "Left", Width = width - 16, Tint = "#7C8798"})})}})
end

local function toggle(name, text, x, y, width)
    return entity(name, x, y, {box(width, 26, parts.BUTTON, 2), parts.TOUCHABLE, {type = "Widgets.Toggle", Mark = name .. "Mark"}, children = {
        entity(name .. "Box", -width / 2 + 16, 0, {box(16, 16, parts.FIELD, 3)}),
        entity(name .. "Mark", -width / 2 + 16, 0, {active = false, box(10, 10, parts.GOLD, 4)}),
        entity(name .. "Text", -width / 2 + 32, 0, {label(text, 15, 3, {Pivot = "Left"})})}})
end

local function panel(name, x, y, width, height, component, children)
    component.type = name
    panels[name] = entity(name, 0, 0, {parts.panel(5), component, children = {
        entity("Sheet", x, y, {box(width, height, parts.BACK, 0), parts.TOUCHABLE, children = children})}})
end

-- ---- Test battles

local ROWS, FIELD, PITCH, ROW = 3, 116, 128, 36
local TOP = 96

--- The formation and reinforcements of one side; `sign` is -1 for the left. The front ranks face each other.
local function side(children, name, title, sign)
    local formation, rescue = {}, {}
    local function column(list, heading, distance)
        local x = sign * distance - FIELD / 2
        append(children, caption(heading, x + FIELD / 2, TOP + 30))
        for row = 1, ROWS do
            list[#list + 1] = name .. heading .. row
            append(children, input(list[#list], x, TOP - (row - 1) * ROW, FIELD))
        end
    end
    for rank, heading in ipairs{"Front", "Centre", "Back"} do column(formation, heading, rank * PITCH - 14) end
    column(rescue, "Reserve", 4 * PITCH + 2)
    append(children, caption(title, sign * 2.5 * PITCH, TOP + 62, {Tint = parts.GOLD, FontSize = 18}))
    return formation, rescue
end

local setup = {
    entity("Error", 0, -16, {label("", 16, 3, {Tint = "#FF7A5C"})}),
    button("Play", "Play", -514, -56, 116), button("Record", "Play and record", -370, -56, 160),
    button("Exchange", "Swap the sides", 370, -56, 160), button("Clear", "Clear", 514, -56, 116),
    caption("Replay", -572, -96, {Pivot = "Left"}),
    button("ReplayRuntime", "The last recording", -422, -96, 170), button("ReplayValidate", "Its record for the server", -226, -96, 210),
    button("ReplayPVP", "Report_Generate.zip", -24, -96, 182),
    input("Fill", 88, -96, 350, "A framed report in the data folder"), button("ReplayFill", "Replay it", 514, -96, 116),
    caption("A place takes the id of a unit template. Its marching speed may follow: 1204,1.5", 0, -132, {Tint = "#7C8798"}),
}
local ourFormate, ourRescue = side(setup, "Our", "Ours", -1)
local enemyFormate, enemyRescue = side(setup, "Enemy", "Enemy", 1)
-- Low enough to leave the overlay with the frame rate its place.
panel("PanelRuntime", 0, -180, 1192, 350, {
    ourFormate = ourFormate, ourRescue = ourRescue, enemyFormate = enemyFormate, enemyRescue = enemyRescue, labError = "Error",
    btnPlayNormal = "Play", btnPlayRecord = "Record", btnReplayRuntime = "ReplayRuntime", btnReplayValidate = "ReplayValidate",
    btnReplayPVP = "ReplayPVP", btnReplayFill = "ReplayFill", btnClearData = "Clear", btnExchange = "Exchange", inputFill = "Fill"}, setup)

panel("PanelRuntimeControl", 546, 110, 172, 178, {
    btnOurAddMP = "OurRage", btnEnemyAddMP = "EnemyRage", btnBack = "Win", togAttack = "Reach", togBodySize = "Sizes"}, {
    button("OurRage", "Our rage", 0, 68, 152), button("EnemyRage", "Enemy's rage", 0, 34, 152),
    toggle("Reach", "Show reach", 0, 0, 152), toggle("Sizes", "Show sizes", 0, -34, 152),
    button("Win", "End as won", 0, -68, 152)})

-- ---- Load tests

for name, title in pairs{PanelGenerateReport = "Load test with reports/", PanelReportPressTest = "Load test with any report"} do
    panel(name, 0, 60, 640, 420, {
        inputIP = "Address", inputReportName = "Report", inputCount = "Requests", labelError = "Result", btnTest = "Test",
        btnTestNext = "Next", toggleSynic = "AtOnce"}, {
        caption(title, -300, 184, {Pivot = "Left", Tint = parts.GOLD, FontSize = 18}),
        parts.button("Close", "×", 298, 184, 28, parts.close("")),
        caption("Service", -300, 146, {Pivot = "Left"}), input("Address", -200, 146, 500, "http://"),
        caption("Report", -300, 110, {Pivot = "Left"}), input("Report", -200, 110, 500, "report_1"),
        caption("Requests", -300, 74, {Pivot = "Left"}), input("Requests", -200, 74, 100, "1"),
        toggle("AtOnce", "All at once", -16, 74, 140), button("Test", "Test", 124, 74, 92), button("Next", "Next report", 237, 74, 126),
        entity("Result", -300, 44, {label("", 15, 3, {Pivot = "TopLeft", Width = 600, Height = 240, MultiLine = true})})})
end

return panels
