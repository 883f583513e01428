-- An effect is a cut-out with the one clip "animation". Its layers are moved by functions of `t`, the share of the clip
-- that has passed. The methods here are the motions that many effects share.
local Cutout = require("cutout")
local Drawing = require("drawing")
local maths = require("maths")
local shapes = require("effects/shapes")
local lerp, progress, merged = maths.lerp, maths.progress, maths.merged

local Effect = {}
Effect.__index = Effect

--- A circle on the ground looks this much flatter.
Effect.FLAT = 0.42

function Effect.new() return setmetatable({model = Cutout.new(), motions = {}, drawings = {}, roll = maths.dice(1)}, Effect) end

--- Comes quickly after `from`, stays, and fades until `to`.
function Effect.shown(t, from, to)
    local share = progress(t, from, to)
    return math.min(1, share / 0.1, (1 - share) / 0.4)
end

--- `shape` is a name from shapes.lua, or a painting function.
function Effect:layer(shape, color, placeAt)
    local key = tostring(shape) .. color
    self.drawings[key] = self.drawings[key] or Drawing.new(shapes[shape] or shape, color)
    self.motions[#self.motions + 1] = placeAt
    self.model:part("layer" .. #self.motions, self.drawings[key])
end

--- Goes from one place to another, fast at first, and fades. `first` may have the times `from` and `to`.
function Effect:bloom(shape, color, first, last)
    local from, to = first.from or 0, first.to or 1
    self:layer(shape, color, function(t)
        local place, share = merged(first, {alpha = Effect.shown(t, from, to)}), maths.easeOut(progress(t, from, to))
        for name, value in pairs(last) do place[name] = lerp(first[name] or 0, value, share) end
        return place
    end)
end

--- Throws `count` pieces out from {x, y}, up to `reach` away and within `spread` degrees of `heading`. They may `fall` and `spin`.
function Effect:burst(shape, color, count, how)
    local from, spread = how.from or 0, how.spread or 180
    for i = 1, count do
        local heading = (how.heading or 0) + spread * (2 * (i - self.roll(0.1, 0.9)) / count - 1)
        local reach, size = how.reach * self.roll(0.6, 1), (how.size or 1) * self.roll(0.7, 1.15)
        self:layer(shape, color, function(t)
            local share = progress(t, from, 1)
            local x, y = maths.turned(reach * maths.easeOut(share), 0, heading)
            return {x = (how.x or 0) + x, y = (how.y or 0) + y + (how.fall or 0) * share ^ 2, size = size,
                    turn = heading + (how.spin or 0) * share, alpha = Effect.shown(t, from, 1)}
        end)
    end
end

--- Lets `count` pieces drift up by `height` from within `width` of {x, y}, one after another. It loops without a jump.
function Effect:rise(shape, color, count, how)
    for i = 1, count do
        local x = (how.x or 0) + how.width * (2 * (i * 0.618 % 1) - 1)
        local from = 0.45 * (i - 1) / count
        self:layer(shape, color, function(t)
            return {x = x, y = (how.y or 0) - how.height * progress(t, from, from + 0.55), size = how.size, turn = how.turn,
                    alpha = Effect.shown(t, from, from + 0.55)}
        end)
    end
end

--- Sends `count` pieces round a level circle.
function Effect:orbit(shape, color, count, how)
    for i = 1, count do
        self:layer(shape, color, function(t)
            local x, depth = maths.turned(1, 0, 360 * (t + i / count))
            return {x = x * how.radius, y = (how.y or 0) + depth * how.radius * 0.3, size = (how.size or 1) * (1 + 0.2 * depth)}
        end)
    end
end

--- The cut-out, with a clip of that many seconds.
function Effect:finished(length, stretch)
    self.model:clip("animation", length, function(time)
        local pose = {}
        for i, placeAt in ipairs(self.motions) do pose["layer" .. i] = placeAt(time / length) end
        return pose
    end, stretch)
    return self.model
end

return Effect
