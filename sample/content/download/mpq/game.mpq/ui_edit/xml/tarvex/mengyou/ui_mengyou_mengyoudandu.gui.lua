-- The client puts an entry where the invitation lies, and moves that down by 132.
return Canvas { size = { 820, 460 },
    Column "cav_mengyou3" { rect = { 0, 0, 820, 200 }, skin = "inset", pad = 24, gap = 20, justify = "center",
        Label { text = "No lord has sworn friendship with you yet." },
        Button "btn_tianjia" { text = "Find friends", width = 220 },
    },
}
