-- The window of the popups that sum a hero up. `foot` is what lies below his numbers.
-- The client has the hero himself stand 145 to the left of the screen's middle, with his feet 180 below it, and his card lies
-- there. The window reaches further to its right, and past the root. That is centred, so one that held all of the window would
-- begin to the left of it, and take the taps there that are to close it.
local WIDTH, HEIGHT = 736, 616
local COLUMN = { x = 376, width = 360 }

return function(foot)
    local bottom = HEIGHT - foot.height - 12
    local row = (bottom - 180) / 8
    return Canvas { size = { 718, 672 },
        Window { title = "Hero", close = "btn_guanbi", x = 0, y = 0, width = 804, pad = { 34, 40, 34, 16 },
            Canvas { size = { WIDTH, HEIGHT },
                Canvas { rect = { 0, 0, WIDTH, 48 }, skin = Nine("commontv/ui_common_danchuang", 16),
                    Image "img_leixing" { x = 8, size = 40, sample = "ui_common_roudun" },
                    Label "lbl_wujiangming" { x = 56, size = { 540, 40 }, align = "left", font = 24, sample = "Guan Yu (Lv.10)" },
                    Canvas "cav_xing" { right = 8, size = { 120, 40 } },
                },
                Canvas "cav_wujiangtujian" { rect = { 0, 72, 360, 544 }, touch = false },
                Text "tbx_jianjie" { rect = { COLUMN.x + 4, 60, COLUMN.width - 8, 88 }, font = 20, sample = "The hero's description." },
                Canvas { rect = { COLUMN.x, 160, COLUMN.width, bottom - 160 }, skin = "inset",
                    Each(8, function(i)
                        return RichText("tbh_zhandoushuxing0" .. i) { rect = { 24, row * (i - 0.5) - 4, 312, 28 }, sample = "Health 1200" }
                    end),
                },
                Canvas { rect = { COLUMN.x, bottom + 12, COLUMN.width, foot.height }, unpack(foot) },
            },
        },
    }
end
