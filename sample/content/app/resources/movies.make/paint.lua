-- The things in the movie, each as a piece of SVG.
local paint = {WIDTH = 640, HEIGHT = 360}

function paint.hex(rgb) return ("#%06X"):format(rgb) end

function paint.mix(from, to, share)
    local mixed = 0
    for _, unit in ipairs{65536, 256, 1} do
        local a, b = math.floor(from / unit) % 256, math.floor(to / unit) % 256
        mixed = mixed + math.floor(a + (b - a) * share) * unit
    end
    return paint.hex(mixed)
end

local function gradient(id, top, bottom, colors)
    local stops = {}
    for i, color in ipairs(colors) do stops[i] = ('<stop offset="%.2f" stop-color="%s"/>'):format((i - 1) / (#colors - 1), color) end
    return ('<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" y1="%d" x2="0" y2="%d">%s</linearGradient>')
        :format(id, top, bottom, table.concat(stops))
end

local function stroke(path, color, width)
    return ('<path d="%s" fill="none" stroke="%s" stroke-width="%.1f" stroke-linecap="round" stroke-linejoin="round"/>')
        :format(path, paint.hex(color), width)
end

function paint.sky(...)
    return gradient("sky", 0, 240, {...}) .. ('<rect width="%d" height="270" fill="url(#sky)"/>'):format(paint.WIDTH)
end

function paint.sun(x, y, color)
    local halo = '<radialGradient id="halo" gradientUnits="userSpaceOnUse" cx="%d" cy="%.1f" r="130">'
        .. '<stop offset="0.3" stop-color="#FFE2A0" stop-opacity="0.6"/><stop offset="1" stop-color="#FFE2A0" stop-opacity="0"/></radialGradient>'
    local disc = '<circle cx="%d" cy="%.1f" r="%d" fill="%s"/>'
    return halo:format(x, y) .. disc:format(x, y, 130, "url(#halo)") .. disc:format(x, y, 46, color)
end

--- Fills the picture below a line.
function paint.land(heightAt, fill)
    local points = {}
    for x = 0, paint.WIDTH, 4 do points[#points + 1] = ("%d %.1f"):format(x, heightAt(x)) end
    return ('<path d="M%sV%dH0Z" fill="%s"/>'):format(table.concat(points, "L"), paint.HEIGHT, fill)
end

function paint.range(id, range, seconds, crest, mist)
    local function heightAt(x)
        local along = (x + seconds * range.speed) / 62 + range.phase
        local peaks = 1 - math.sqrt(math.sin(along) ^ 2 + 0.03)
        return range.foot - range.height * (0.35 + 0.5 * peaks + 0.2 * math.sin(along * 0.6 + range.phase) + 0.04 * math.sin(along * 5))
    end
    return gradient(id, range.foot - range.height, range.foot, {crest, mist}) .. paint.land(heightAt, "url(#" .. id .. ")")
end

function paint.geese(x, y, seconds, color)
    local path = {}
    for i = -3, 3 do
        local beat = 3.5 * math.sin(seconds * 8 + i)
        path[#path + 1] = ("M%.1f %.1fq4 -3 7 %.1fq3 %.1f 7 %.1f"):format(x + math.abs(i) * 17, y + i * 7 - beat, beat, -3 - beat, -beat)
    end
    return stroke(table.concat(path), color, 1.3)
end

local function leg(x, y, stride, isFore)
    local thigh = 0.8 * math.sin(stride) + (isFore and 0.3 or -0.25)
    local shin = thigh - 0.65 * (1 + math.cos(stride)) * (isFore and 1 or 0.4)
    return ("M%d %dl%.1f %.1fl%.1f %.1f"):format(x, y, 15 * math.sin(thigh), 15 * math.cos(thigh), 16 * math.sin(shin), 16 * math.cos(shin))
end

--- A horseman with a banner, who gallops to the right. `stride` is an angle.
function paint.rider(x, y, stride, color, banner)
    local HORSE = "M-27 -36Q-26 -46 -12 -44Q2 -41 12 -46Q20 -58 29 -62L30 -68L34 -61L46 -48L42 -44L32 -50Q27 -42 24 -32Q18 -24 4 -25Q-8 -27 -16 -26Q-27 -26 -27 -36Z"
    local MAN = "M-8 -42L-4 -64Q2 -68 8 -63L6 -42L9 -27L2 -27ZM-1 -71Q0 -78 5 -80L4 -85L7 -80Q11 -76 10 -71Q8 -65 4 -65Q0 -66 -1 -71Z"
    local flap = 4 * math.sin(stride * 1.3)
    local function shape(path, fill) return ('<path d="%s" fill="%s"/>'):format(path, paint.hex(fill)) end
    return ('<g transform="translate(%.1f %.1f) rotate(%.1f)">'):format(x, y - 2 - 2.5 * math.sin(stride + 1), 4 * math.sin(stride))
        .. shape(("M-2 -65Q-16 %.1f -32 %.1fQ-20 -48 -7 -48Z"):format(-66 + flap, -58 - flap), banner)
        .. shape(("M8 -124Q-12 %.1f -38 %.1fQ-10 %.1f 11 -100Z"):format(-126 + flap * 1.5, -114 - flap, -106 + flap * 1.5), banner)
        .. shape(("M-25 -41Q-38 %.1f -52 %.1fQ-38 %.1f -26 -36Z"):format(-48 - flap, -38 + flap, -32 - flap), color)
        .. stroke(leg(17, -30, stride, true) .. leg(14, -30, stride + 0.8, true) .. leg(-20, -31, stride + 2.8) .. leg(-17, -31, stride + 3.5), color, 4)
        .. shape(HORSE, color) .. shape(MAN, color) .. stroke("M4 -61L11 -54L16 -57", color, 3.5) .. stroke("M18 -38L7 -132", color, 1.8)
        .. "</g>"
end

function paint.petals(seconds)
    local petals = {}
    for i = 1, 22 do
        local x = (i * 137 - seconds * (90 + i * 5)) % (paint.WIDTH + 20) - 10
        local y = (i * 71 + seconds * (20 + i)) % paint.HEIGHT + 6 * math.sin(seconds * 3 + i)
        petals[i] = ('<ellipse transform="translate(%.1f %.1f) rotate(%.0f)" rx="3" ry="1.5" fill="#FFC4CE" opacity="0.85"/>')
            :format(x, y, seconds * 120 + i * 40)
    end
    return table.concat(petals)
end

return paint
