-- The templates of the developers' tools.
local json = require("json")

local made = {
    ["GameDebug.prefab"] = json(require("menu")),
    ["Wgt/panel_debug.prefab"] = json(require("log_panel")),
}
for name, template in pairs(require("battle_panels")) do made["Wgt/" .. name .. ".prefab"] = json(template) end
return made
