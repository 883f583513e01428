-- What every figure has, whether it walks on two legs or four. Its feet are at the origin.
local Drawing = require("drawing")

local body = {}

function body.shadow(width)
    return Drawing.new(Drawing.halo, 0, 0, width, width * 0.3, {{0.6, "#1E1420", 0.42}, {1, "#1E1420", 0}})
end

--- The bones on which the game hangs effects and the name panel.
function body.markers(model, chest, top)
    model:marker("Name_Buff", 0, -top - 8)
    model:marker("Head_Buff", 0, -top + 10)
    model:marker("Chest_Buff", 0, -chest)
    model:marker("L_Hand_Buff", 34, -chest + 8)
    model:marker("R_Hand_Buff", -34, -chest + 8)
    model:marker("Foot_Buff", 0, 0)
    model:marker("Extra_Buff", 0, -chest)
end

return body
