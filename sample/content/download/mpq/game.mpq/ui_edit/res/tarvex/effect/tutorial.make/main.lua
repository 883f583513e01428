-- The tutorial's moving hints.
local STYLE = 'stroke="#2A211C" stroke-width="3" stroke-linejoin="round"'

return require "moving_pictures" {
    ui_yindao_quan = {
        picture = '<circle cx="64" cy="64" r="56" fill="none" stroke="#2A211C" stroke-width="10"/>' ..
                  '<circle cx="64" cy="64" r="56" fill="none" stroke="#FFD34D" stroke-width="6"/>',
        motion = function(share) return 0, 0, 1 + 0.15 * share end},
    ui_yindao_changan = {
        picture = '<path d="M44 54Q48 46 56 52L74 74Q82 64 89 71Q98 66 103 76Q112 76 116 90Q121 108 104 119Q84 126 62 106' ..
                  'Q54 96 64 94L72 98Z" fill="#F6F0E2" ' .. STYLE .. '/>',
        motion = function(share) return 8 * share, 8 * share, 1 end},
    -- It stands at the end of the formation's middle row, and points along the lower one, which has room.
    ui_yindao_jiantou = {
        picture = '<path d="M18 64 54 36 52 53 108 53 108 75 52 75 54 92Z" fill="#FFD34D" ' .. STYLE .. '/>',
        motion = function(share) return 14 * share, 40, 1 end},
}
