return Page { title = Title "lbl_title" { width = 360, sample = "Arena" },
    Panel { size = { 960, 600 }, gap = 8,
        Label "lbl_words" { height = 32, color = "soft_ink", sample = "Other lords await your challenge." },
        Divider { width = 600 },
        Canvas "cav_rows" { size = { 880, 476 } },
    },
}
