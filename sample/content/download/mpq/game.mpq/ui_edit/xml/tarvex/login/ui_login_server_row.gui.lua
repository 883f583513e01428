return Card { flow = "row", size = { 428, 64 }, pad = { 20, 0, 18, 0 }, gap = 0,
    Label "lbl_number" { width = 44, font = 22, align = "left", color = "dark_gold", sample = "1" },
    Label "lbl_name" { width = "fill", font = 24, align = "left", sample = "Peach Garden" },
    Label "lbl_new" { text = "New", width = 56, font = 18, align = "left", color = "vermilion" },
    require("login").ServerState "img_state",
}
