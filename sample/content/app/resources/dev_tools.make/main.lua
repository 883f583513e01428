-- The templates of the developers' tools.
local json = require("json")

return {
    ["GameDebug.prefab"] = json(require("menu")),
    ["Wgt/panel_debug.prefab"] = json(require("log_panel")),
}
