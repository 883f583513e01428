-- The small pictures of the campaign's screens, by path: {width, height, paint}.
local C = require("colors")
local Drawing = require("drawing")
local oval = Drawing.oval

local LACQUER, DARK = "#B8352A", "#4A3B31"

local function disc(d, centre, radius, color)
    d:shape(oval(centre, centre, radius, radius), C.GOLD, 1.5)
    d:shape(oval(centre, centre, radius - 3.5, radius - 3.5), color, 1)
end

local function chest(isOpen)
    return {64, 64, function(d)
        local wood = isOpen and "#8A7A6A" or LACQUER
        d:shape(isOpen and "M10 32 L14 10 L50 10 L54 32Z" or "M7 34 Q7 14 22 14 L42 14 Q57 14 57 34Z", isOpen and DARK or wood)
        d:shape(Drawing.box(7, 33, 50, 24), wood)
        for _, x in ipairs{15, 45} do d:shape(Drawing.box(x, isOpen and 33 or 16, 4, isOpen and 24 or 41), C.GOLD, 0.8) end
        d:bead(32, 37, 5, C.GOLD)
    end}
end

local function arrow(tip, base)
    return {72, 72, function(d)
        disc(d, 36, 32, LACQUER)
        d:cord(Drawing.path("M22 _ L36 _ L50 _", base, tip, base), C.IVORY, 6)
    end}
end

--- A pin with the lord's face.
local function lord(isMale)
    return {80, 96, function(d)
        d:shape("M24 68 L40 92 L56 68Z", C.GOLD)
        disc(d, 40, 37, LACQUER)
        for _, x in ipairs(isMale and {40} or {25, 55}) do d:shape(oval(x, isMale and 18 or 24, 8, 8), C.INK, 1) end
        d:shape(oval(40, 41, 20, 20), C.INK, 1)
        d:shape("M23 42 Q32 38 40 31 Q48 38 57 42 Q56 63 40 63 Q24 63 23 42Z", "#F6CFA4", 1)
        for _, x in ipairs{33, 47} do d:dot(x, 47, 2, 2.6, C.INK) end
        d:line("M36 55 Q40 58 44 55", "#A8402E", 1.6)
        if not isMale then return end
        d:shape(Drawing.box(33, 21, 14, 6), C.GOLD, 1)
        d:line("M31 55 Q35 51 40 53 Q45 51 49 55", C.INK, 2)
        d:shape("M37 59 L43 59 L40 68Z", C.INK, 0.5)
    end}
end

local function buff(d)
    disc(d, 24, 22, "#3E8E6C")
    d:shape(Drawing.star(24, 24, 14, 14, 4, 0.4), C.IVORY, 1)
end

return {
    ["commontv/ui_gguanqia_ts0"] = {60, 60, function(d) disc(d, 30, 19, DARK) end},
    ["commontv/ui_gguanqia_ts1"] = {60, 60, function(d) disc(d, 30, 28, LACQUER) end},
    ["commontv/ui_gguanqia_txn"] = lord(true),
    ["commontv/ui_gguanqia_txv"] = lord(false),
    -- The map puts this 40 right of a stage's middle, so the arrow keeps to its left.
    ["commontv/ui_jiantou_down"] = {128, 72, function(d) d:shape("M14 3 L34 3 L34 22 L45 22 L24 48 L3 22 L14 22Z", C.RED) end},
    -- A name covers its top 29 rows.
    ["common/ui_guanka_biaotidi"] = {300, 40, function(d)
        d:mark("M2 15 L14 1 L286 1 L298 15 L286 29 L14 29Z", ('fill="#2A211C" stroke="%s" stroke-width="2"'):format(C.GOLD))
    end},
    ["guanka/arrow_up"] = arrow(26, 42),
    ["guanka/arrow_down"] = arrow(46, 30),
    ["guanka/ui_guanka_tongguanjiangli001"] = chest(false),
    ["guanka/ui_guanka_tongguanjiangli003"] = chest(true),
    ["guanka/ui_guanka_buff"] = {48, 48, buff},
    ["guanka/buff_swift"] = {48, 48, buff},
}
