-- The crests over a battle's result: a lettered ribbon before spears and flags, and the light behind a victory's.
local lettering = require("letters")

local INK = "#2A211C"
local WIDTH, HEIGHT = 820, 250
local MIDDLE = WIDTH / 2

local function picture(width, height, body)
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s</svg>'):format(width, height, body)
end

local function path(d, fill, stroke, width)
    return ('<path d="%s" fill="%s" stroke="%s" stroke-width="%g" stroke-linejoin="round" stroke-linecap="round"/>')
        :format(d, fill, stroke or INK, width or 2.5)
end

local function gradient(id, top, bottom, colors)
    return ('<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" y1="%g" x2="0" y2="%g"><stop offset="0" stop-color="%s"/>' ..
        '<stop offset="1" stop-color="%s"/></linearGradient>'):format(id, top, bottom, colors[1], colors[2])
end

--- `half` is drawn to the right of x = 0.
local function symmetric(half)
    return ('<g transform="translate(%g 0)">%s</g><g transform="matrix(-1 0 0 1 %g 0)">%s</g>'):format(MIDDLE, half, MIDDLE, half)
end

--- A spear that leans out from behind the ribbon, with a flag at its top.
local function standard(look, x, degrees, length, cloth)
    local flag = ('<g transform="rotate(%g) translate(-8 -14) scale(0.8)">%s%s</g>')
        :format(-degrees, path(look.flag, cloth, look.trim, 3), path(look.emblem, look.trim, "none"))
    local top = flag ..
        path("M-9 2Q0 -8 9 2L12 20L5 13L0 22L-5 13L-12 20Z", look.tassel) .. path("M0 -40L9 -14L0 -2L-9 -14Z", look.steel)
    return ('<g transform="translate(%g 150) rotate(%g) translate(0 %g)">%s%s</g>')
        :format(x, degrees, -length, path(("M-3 0H3V%gH-3Z"):format(length), "#6B4526"), top)
end

local function crest(word, look)
    local half = standard(look, 190, 32, 122, look.cloths[2]) .. standard(look, 72, 18, 113, look.cloths[1]) ..
        -- The ribbon's tail, and its fold.
        path("M250 126L392 134L362 170L392 208L250 200Z", look.tail) .. path("M262 135L374 142L351 170L374 199L262 192", "none", look.trim, 1.5) ..
        path("M250 176L292 186L250 200Z", INK)
    local ribbon = ("M%g 102Q%g 72 %g 102V186Q%g 156 %g 186Z"):format(MIDDLE - 292, MIDDLE, MIDDLE + 292, MIDDLE, MIDDLE - 292)
    local boss = path("M0 34Q10 52 26 50Q22 62 40 62Q60 58 66 72Q70 84 56 88H0", "url(#metal)") ..
        path("M22 80Q22 70 34 71Q44 73 40 80", "none", INK, 2)
    local edging = path("M0 93Q150 93 284 108V178Q150 165 0 165", "none", look.trim, 2) ..
        path("M244 142L256 130L268 144L256 156Z", "url(#metal)", INK, 1.5)
    local function letters(stroke, extra, drop)
        return ('<g transform="translate(%g %g) scale(0.88)">%s</g>'):format(MIDDLE, 102 + drop, lettering(word, stroke, extra))
    end
    return picture(WIDTH, HEIGHT, gradient("silk", 86, 180, look.silk) .. gradient("metal", 30, 160, look.metal) ..
        gradient("letters", 0, 60, look.metal) .. symmetric(half) .. symmetric(boss) ..
        ('<circle cx="%g" cy="68" r="10" fill="%s" stroke="%s" stroke-width="2"/>'):format(MIDDLE, look.tassel, INK) ..
        path(ribbon, "url(#silk)", INK, 3) .. symmetric(edging) ..
        letters(INK, 5, 2) .. letters(INK, 4, 0) .. letters("url(#letters)", 0, 0))
end

local function rays()
    local COUNT, SIZE = 24, 720
    local centre = SIZE / 2
    local function at(turns) return centre + centre * math.cos(turns * 2 * math.pi), centre + centre * math.sin(turns * 2 * math.pi) end
    local function light(id, opacity)
        return ('<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="%g" cy="%g" r="%g"><stop offset="0" stop-color="#FFE9A8" ' ..
            'stop-opacity="%g"/><stop offset="1" stop-color="#F0922B" stop-opacity="0"/></radialGradient>'):format(id, centre, centre, centre, opacity)
    end
    local beams = {}
    for i = 1, COUNT do
        local x1, y1 = at((i - 0.22) / COUNT)
        beams[i] = ("M%g %gL%.1f %.1fL%.1f %.1fZ"):format(centre, centre, x1, y1, at((i + 0.22) / COUNT))
    end
    return picture(SIZE, SIZE, light("glow", 0.6) .. light("beam", 0.75) ..
        ('<circle cx="%g" cy="%g" r="%g" fill="url(#glow)"/>'):format(centre, centre, centre) .. path(table.concat(beams), "url(#beam)", "none"))
end

return {
    ["victory.svg"] = crest("VICTORY", {
        silk = {"#DB4F39", "#8A2119"}, tail = "#7E2019", metal = {"#FFF6CF", "#E0A632"}, trim = "#E8BF5C", tassel = "#C8321F",
        steel = "#EEF2F5", cloths = {"#D9A030", "#B8352A"},
        flag = "M3 14Q40 0 66 8Q92 14 122 -4Q108 30 84 44Q100 46 112 42Q70 92 3 84Z", emblem = "M40 30L54 46L40 62L26 46Z"}),
    ["defeat.svg"] = crest("DEFEAT", {
        silk = {"#5A6270", "#2B303A"}, tail = "#272B33", metal = {"#F0F2F4", "#8E98A4"}, trim = "#8E98A4", tassel = "#6E3530",
        steel = "#8E98A4", cloths = {"#4C535E", "#5E3A38"},
        flag = "M3 14Q36 14 70 30L56 38L84 54L58 56L70 78L46 68L40 90L26 74L3 84Z", emblem = "M28 34L38 46L30 50L34 60L18 46Z"}),
    ["rays.svg"] = rays(),
}
