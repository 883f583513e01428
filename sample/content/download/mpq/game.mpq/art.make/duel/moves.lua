-- The riders' clips. A move lists {seconds, pose}, and a pose says only how it differs from plain riding. The gallop
-- goes on underneath. A blow must land at the time that the table SoloAction gives, or halfway through a clash.
local json = require("json")

local STRIDE, KEYS_A_SECOND = 0.5, 20

--- Angles: a pitch turns down, a yaw towards the enemy and a roll away from him. `gait` is how hard the horse gallops.
local RIDING = {pitch = 40, yaw = 30, grip = -80, leftPitch = 30, leftYaw = 25, lean = 8, twist = 0, roll = 0, look = 20,
                gait = 1, rear = 0, swerve = 0, fall = 0}

local function with(pose, changes) return setmetatable(changes, {__index = pose}) end

local STANDING = {gait = 0, lean = 0, look = 0, grip = -115}
local RAISED = {pitch = -80, yaw = 50, grip = -45, twist = 15, roll = 12, look = 45}
local STRUCK = {pitch = 15, yaw = 50, grip = -5, twist = 40, roll = -16, look = 35, swerve = 0.35}
local DRAWN = {pitch = 30, yaw = 150, grip = -25, twist = 35, roll = 10, look = 30}
local SWEPT = {pitch = 5, yaw = 10, grip = -5, twist = 10, roll = -10, look = 50}
local REARING = {pitch = -85, yaw = 30, grip = 0, rear = 38, lean = 22, look = 0, gait = 0}
local AIMING = {leftPitch = -8, leftYaw = -35, pitch = -10, yaw = -75, grip = -75, twist = 35, look = -30}
local FALLEN = {gait = 0, fall = 1, lean = -35, pitch = -20, grip = -10, leftPitch = -30, look = -30}

local MOVES = {
    f_run = {{0, {}}, {1, {}}},
    f_idle = {{0, STANDING}, {1, with(STANDING, {lean = 3, pitch = 44})}, {2, STANDING}, loop = true},
    f_defy = {{0, STANDING}, {0.45, REARING}, {0.8, with(REARING, {rear = 28})}, {1.2, with(STANDING, {pitch = -5, yaw = 5, grip = 0, twist = -15})},
              {2, with(STANDING, {pitch = -8, yaw = 5, grip = 0, twist = -15})}, {2.4, STANDING}},
    f_win = {{0, STANDING}, {0.5, with(REARING, {pitch = -45, yaw = 70})}, {1, with(REARING, {rear = 30, pitch = -45, yaw = 70})}, {1.5, with(STANDING, {pitch = -80, grip = 0})}, {3, with(STANDING, {pitch = -85, grip = 0})}, {3.5, STANDING}},
    f_dead = {{0, {}}, {0.35, {gait = 0, rear = 35, lean = -30, roll = 20, pitch = -40}}, {0.95, FALLEN}, {1.8, FALLEN}},
    f_attack01 = {{0, RAISED}, {0.15, STRUCK}, {0.5, with(STRUCK, {gait = 0, rear = 22})}, {1, {}}},
    f_attack02 = {{0, DRAWN}, {0.2, SWEPT}, {0.5, with(SWEPT, {gait = 0, rear = 22})}, {1, {}}},
    p_attack01 = {{0, {}}, {0.4, RAISED}, {0.6, STRUCK}, {0.72, STRUCK}, {1, {}}},
    p_attack02 = {{0, {}}, {0.4, DRAWN}, {0.7, with(SWEPT, {swerve = 0.35})}, {1, {}}},
    p_attack03 = {{0, {}}, {0.3, DRAWN}, {0.6, with(SWEPT, {pitch = -40})}, {1.05, RAISED}, {1.25, STRUCK}, {1.5, {}}},
    p_attack06 = {{0, {}}, {0.3, with(REARING, {rear = 25, yaw = -60, grip = 70})}, {0.7, with(REARING, {yaw = 300, grip = 70})},
                  {1, with(RAISED, {yaw = 410, rear = 30, gait = 0})}, {1.2, with(STRUCK, {yaw = 410, swerve = 0.7})}, {1.5, {yaw = 390}}},
    p_shoot = {{0, {gait = 0}}, {0.3, with(AIMING, {gait = 0})}, {0.8, with(AIMING, {gait = 0, yaw = -115})},
               {0.9, with(AIMING, {gait = 0, yaw = 60})}, {1.5, STANDING}},
    p_hurt = {{0, {}}, {0.1, {roll = 32, lean = -22, pitch = 0, leftPitch = -20, look = -20, swerve = -0.35}}, {0.5, {}}},
    p_parry = {{0, {}}, {0.05, {pitch = -20, yaw = 70, grip = -70, roll = 10, twist = 25, look = 40}}, {0.3, {pitch = -10, yaw = 70, grip = -80, roll = 14}}, {0.5, {}}},
    p_dodge = {{0, {}}, {0.1, {lean = -62, roll = 15, swerve = -0.6}}, {0.28, {lean = -62, swerve = -0.6}}, {0.5, {}}},
}

local function poseAt(move, time)
    local step = 2
    while step < #move and move[step][1] < time do step = step + 1 end
    local from, to, pose = move[step - 1], move[step], {}
    local share = math.min((time - from[1]) / (to[1] - from[1]), 1)
    share = share * share * (3 - 2 * share)
    for name, plain in pairs(RIDING) do pose[name] = (from[2][name] or plain) * (1 - share) + (to[2][name] or plain) * share end
    return pose
end

--- Where in the stride each leg swings.
local LEGS = {ForeLeft = 0, ForeRight = 0.12, HindLeft = 0.5, HindRight = 0.62}

--- Calls `key` with each bone below the horse's feet, a property, and its value in that pose.
local function keyBones(p, time, key)
    local function swing(phase) return p.gait * math.sin((time / STRIDE + phase) * 2 * math.pi) end
    local rear = p.rear / 38
    key("Dust", "active", p.gait > 0.5 and 1 or 0)
    key("Horse", "position", {p.swerve - p.fall * 0.5, 1.45 + 0.1 * swing(0.3) + 0.36 * rear - 0.9 * p.fall, -0.3 * rear})
    key("Horse", "rotation", {5 * swing(0) - p.rear, 0, 78 * p.fall})
    key("Horse/Neck", "rotation", {8 * p.gait - 7 * swing(0.1) + 18 * rear + 25 * p.fall, 0, 0})
    key("Horse/Tail", "rotation", {15 + 50 * p.gait + 12 * swing(0.6), 0, 0})
    for leg, phase in pairs(LEGS) do
        local isFore, pawing = phase < 0.5, 15 * math.sin(time * 14 + phase * 25)
        key("Horse/" .. leg, "rotation", {42 * swing(phase) + (isFore and (pawing - 45) * rear or p.rear - 10 * rear), 0, 0})
        key("Horse/" .. leg .. "/Shin", "rotation", {34 * (p.gait + swing(phase - 0.25)) + (isFore and 85 * rear or 0) + 40 * p.fall, 0, 0})
    end
    key("Horse/Rider", "rotation", {p.lean - 5 * swing(0.05), p.twist, p.roll})
    key("Horse/Rider/Head", "rotation", {-p.lean / 2, p.look, 0})
    key("Horse/Rider/Cloak", "rotation", {28 + 34 * p.gait + 9 * swing(0.7), 0, 5 * swing(0.2)})
    key("Horse/Rider/Left", "rotation", {p.leftPitch, p.leftYaw, 0})
    key("Horse/Rider/Right", "rotation", {p.pitch, p.yaw, 0})
    key("Horse/Rider/Right/R_Hand_Buff", "rotation", {p.grip, 0, 0})
end

local function clipOf(move)
    local length, tracks, byName = move[#move][1], {}, {}
    for frame = 0, length * KEYS_A_SECOND + 0.5 do
        local time = frame / KEYS_A_SECOND
        keyBones(poseAt(move, time), time, function(bone, property, value)
            local track = byName[bone .. property] or {path = "Foot_Buff/" .. bone, property = property, keys = {}}
            if frame == 0 then byName[bone .. property], tracks[#tracks + 1] = track, track end
            for i = 1, type(value) == "table" and #value or 0 do value[i] = math.floor(value[i] * 100 + 0.5) / 100 end
            track.keys[frame + 1] = {time, value}
        end)
    end
    table.sort(tracks, function(a, b) return a.path .. a.property < b.path .. b.property end)
    return json{length = length, loop = move.loop, tracks = tracks}
end

local clips = {}
for name, move in pairs(MOVES) do clips[name] = clipOf(move) end
return clips
