-- Makes cell projects of one picture each, which is moved or scaled from frame to frame. Give it, by name, a `picture`
-- of 128 x 128, whose middle is the origin, and a `motion`, which gets a share that swings between 0 and 1, and gives
-- x, y and scale.
local SIDE, FRAMES = 128, 24

local function list(valueOf)
    local values = {}
    for frame = 0, FRAMES - 1 do values[frame + 1] = valueOf(frame) end
    return values
end

local function track(name, valueOf) return ('%s="{%s},"'):format(name, table.concat(list(valueOf), ",")) end

local function project(name, motion)
    local parts = list(function(frame)
        local x, y, scale = motion((1 - math.cos(2 * math.pi * frame / FRAMES)) / 2)
        return ('<scene_part index="%d" tile="0" x="%.0f" y="%.0f" z="0" trans="0" alpha="1" rotate="0" scaleX="%.3f" scaleY="%.3f"/>' ..
                '<scene_frame index="%d" data_size="1" data="%d"/>'):format(frame, x - SIDE / 2, y - SIDE / 2, scale, scale, frame, frame)
    end)
    local tracks = {track("animates", function(frame) return frame end), track("alpha", function() return 1 end)}
    for _, unused in ipairs{"cd_map", "cd_atk", "cd_def", "cd_ext"} do tracks[#tracks + 1] = track(unused, function() return 0 end) end
    return ([[
<project>
  <IMAGE_TYPE>png</IMAGE_TYPE>
  <IMAGE_TILE>False</IMAGE_TILE>
  <resource>
    <images index="0" name="hint" size="1" output_file="" output_type="group"><clip index="0" x="0" y="0" width="%d" height="%d" data=""/></images>
    <sprite index="0" name="%s" images_name="hint" scene_part_count="%d" scene_frame_count="%d" cd_part_count="0" cd_frame_count="0" animate_count="1">
      %s
      <frames names="4,loop," counts="%d" %s/>
    </sprite>
  </resource>
</project>]]):format(SIDE, SIDE, name, FRAMES, FRAMES, table.concat(parts, "\n      "), FRAMES, table.concat(tracks, " "))
end

return function(pictures)
    local made = {}
    for name, hint in pairs(pictures) do
        made[name .. "/output/hint.svg"] = ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s</svg>'):format(SIDE, SIDE, hint.picture)
        made[name .. "/output/" .. name .. ".xml"] = project(name, hint.motion)
    end
    return made
end
