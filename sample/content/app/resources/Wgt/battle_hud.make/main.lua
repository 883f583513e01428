-- The widget templates of the battle's HUD, and the atlas that they share.
local json = require("json")
local sheet = require("sheet")
local ATLAS = require("parts").ATLAS

local made = {
    [ATLAS .. "_sheet.svg"] = sheet.svg,
    [ATLAS .. ".atlas"] = json{texture = ATLAS .. "_sheet", sprites = sheet.sprites},
}
for _, family in ipairs{"strips", "notices", "duel"} do
    for name, template in pairs(require(family)) do made[name .. ".prefab"] = json(template) end
end
return made
