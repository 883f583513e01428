-- What the layouts with a hero's equipment slots share.
local Slots = {}

Slots.SIZE = 88

--- The outline that an empty slot shows for a kind of equipment.
function Slots.outline(name, kind)
    return Image(name) { size = 64, skin = "wujiang/slot_" .. kind }
end

--- Six slots in two rows. `fill(slot)` gives what lies on each one's well.
function Slots.grid(slots, fill)
    return Grid { columns = 3, gap = 22,
        Each(slots, function(slot) return Canvas { size = Slots.SIZE, skin = "inset", fill(slot) } end),
    }
end

return Slots
