-- The sparks that fly from the anvil.
local RAYS = 12

local rays = {}
for i = 1, RAYS do
    rays[i] = ('<path d="M64 %d 68 34 64 44 60 34Z" fill="#FFD34D" stroke="#B8352A" transform="rotate(%d 64 64)"/>')
        :format(i % 2 == 0 and 2 or 18, i * 360 / RAYS)
end

return require "moving_pictures" {
    ui_zhuangbei_huohua = {picture = table.concat(rays), motion = function(share) return 0, 0, 0.3 + 0.9 * share end},
}
