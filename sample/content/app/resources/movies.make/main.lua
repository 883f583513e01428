-- Draws the frames of the chronicle, in which three riders cross the land as the sun comes up.
local paint = require("paint")

local FRAMES, FRAME_RATE = 90, 15
local FADE_SECONDS = 0.5
local WIDTH, HEIGHT = paint.WIDTH, paint.HEIGHT
local INK = 0x1E1719

local RIDERS = {{x = 410, banner = 0xC8402F}, {x = 300, banner = 0x3F9A78}, {x = 195, banner = 0xD4A94F}}

--- Far to near. A range has a colour at its crest and one at its foot, each for the night and for the morning.
local RANGES = {
    {foot = 262, height = 120, speed = 5, phase = 0.4, crest = {0x3A3050, 0x9A6670}, mist = {0x6A4658, 0xF0AE72}},
    {foot = 292, height = 100, speed = 16, phase = 2.9, crest = {0x2A2440, 0x5E4258}, mist = {0x503850, 0xD08458}},
    {foot = 320, height = 62, speed = 42, phase = 5.1, crest = {0x1E1A2C, 0x3A2C3C}, mist = {0x30243A, 0x84504A}},
}

local function groundAt(x, seconds)
    return 312 + 7 * math.sin((x + seconds * 150) / 130)
end

local function picture(seconds)
    local length = FRAMES / FRAME_RATE
    local dawn = math.sin(seconds / length * math.pi / 2)
    local function tone(pair) return paint.mix(pair[1], pair[2], dawn) end

    local parts = {
        paint.sky(tone{0x141830, 0x4A5C8C}, tone{0x4A3050, 0xE08A5C}, tone{0xB0523C, 0xFFE0A0}),
        paint.sun(330, 235 - 125 * dawn, tone{0xF08A50, 0xFFF2C8}),
        paint.geese(560 - 34 * seconds, 84 - 4 * seconds, seconds, INK),
    }
    for i, range in ipairs(RANGES) do
        parts[#parts + 1] = paint.range("range" .. i, range, seconds, tone(range.crest), tone(range.mist))
    end
    parts[#parts + 1] = paint.land(function(x) return groundAt(x, seconds) end, paint.hex(INK))
    for i, rider in ipairs(RIDERS) do
        local x = rider.x + 14 * seconds
        parts[#parts + 1] = paint.rider(x, groundAt(x, seconds), seconds * 11 + i * 2.1, INK, rider.banner)
    end
    parts[#parts + 1] = paint.petals(seconds)

    local dark = 1 - math.min(1, (seconds + 1 / FRAME_RATE) / FADE_SECONDS)
    if dark > 0 then parts[#parts + 1] = ('<rect width="%d" height="%d" opacity="%.2f"/>'):format(WIDTH, HEIGHT, dark) end
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s</svg>'):format(WIDTH, HEIGHT, table.concat(parts))
end

local made = {}
for frame = 0, FRAMES - 1 do made[("movies/chronicle.movie/%03d.svg"):format(frame)] = picture(frame / FRAME_RATE) end
return made
