-- The animations over an equipment slot, as cell projects.
local SIZE = 96
local made = {}

local PROJECT = [[<project>
  <IMAGE_TYPE>png</IMAGE_TYPE>
  <IMAGE_TILE>False</IMAGE_TILE>
  <resource>
    <images index="0" name="shape" size="$count" output_file="" output_type="group">$clips</images>
    <sprite index="0" name="$name" images_name="shape" scene_part_count="$count" scene_frame_count="$count" cd_part_count="0" cd_frame_count="0" animate_count="1">
      $parts$frames
      <frames names="4,play," counts="$length" animates="$order" cd_map="$zeros" cd_atk="$zeros" cd_def="$zeros" cd_ext="$zeros" alpha="$ones"/>
    </sprite>
  </resource>
</project>]]

local function joined(count, separator, piece)
    local pieces = {}
    for i = 0, count - 1 do pieces[i + 1] = piece(i) end
    return table.concat(pieces, separator)
end

--- `draw(t)` gives the picture at the share `t` of the time. Each of the `count` pictures stays for `hold` frames.
local function animation(name, count, hold, draw)
    local function perFrame(value) return "{" .. joined(count * hold, ",", value) .. "}," end
    local folder = name .. "/output/"
    made[folder .. "shape.svg"] = ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s</svg>'):format(
        count * SIZE, SIZE, joined(count, "", function(i)
            return ('<g transform="translate(%d,%d)">%s</g>'):format((i + 0.5) * SIZE, SIZE / 2, draw(i / count))
        end))
    made[folder .. name .. ".xml"] = PROJECT:gsub("%$(%a+)", {
        name = name, count = count, length = count * hold,
        clips = joined(count, "", function(i)
            return ('<clip index="%d" x="%d" y="0" width="%d" height="%d" data=""/>'):format(i, i * SIZE, SIZE, SIZE)
        end),
        parts = joined(count, "", function(i)
            return ('<scene_part index="%d" tile="%d" x="%d" y="%d" z="0" trans="0" alpha="1" rotate="0" scaleX="1" scaleY="1"/>')
                :format(i, i, -SIZE / 2, -SIZE / 2)
        end),
        frames = joined(count, "", function(i) return ('<scene_frame index="%d" data_size="1" data="%d"/>'):format(i, i) end),
        order = perFrame(function(frame) return math.floor(frame / hold) end),
        zeros = perFrame(function() return 0 end),
        ones = perFrame(function() return 1 end),
    })
end

local function square(half, width, opacity)
    return ('<rect x="%g" y="%g" width="%g" height="%g" rx="8" fill="none" stroke="#FFD34D" stroke-width="%g" stroke-opacity="%g"/>')
        :format(-half, -half, 2 * half, 2 * half, width, opacity)
end

-- A piece of a complete suit glows.
animation("ui_zhuangbei_taozhuang03", 8, 4, function(t) return square(44, 5, 0.65 + 0.35 * math.cos(2 * math.pi * t)) end)
-- A piece has been put on.
animation("ui_wujiang_genghuanzhuangbei01", 11, 4, function(t) return square(20 + 26 * t, 10 - 8 * t, 1 - 0.8 * t) end)

return made
