-- The military orders held, on a page's bar.
return function()
    return {
        Image { rect = { 950, 15, 40, 40 }, skin = "main/order" },
        Label "lbl_tili" { rect = { 990, 15, 56, 40 }, font = 22, align = "right", color = "white", sample = "70" },
        Label "lbl_tili2" { rect = { 1046, 15, 60, 40 }, font = 22, align = "left", color = "light_gold", sample = "/100" },
    }
end
