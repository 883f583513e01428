-- For a legendary piece that the player lacks. The sample has none that can be composed.
local Notice = require("script.common.Notice")

local CompoundYellowEquip = {}

function CompoundYellowEquip.new()
    return CompoundYellowEquip
end

--- `args` is an array that begins with the piece. Returns the form.
function CompoundYellowEquip:Show(args)
    return Notice.open(args[0].equipsConfig.Name, "<br/>No smith can make it. It must be won.", "CompoundYellowEquip").form
end

--- For a player who comes back to the piece from another screen.
CompoundYellowEquip.ShowMulty = CompoundYellowEquip.Show

return CompoundYellowEquip
