return Screen { skin = "backdrop",
    Label { text = "The armies take the field", y = 250, size = { 800, 60 }, font = 40, color = "deep_red" },
    Divider { y = 320, width = 420 },
    DarkPanel { bottom = 70, width = 760, color = "light_gold", gap = 14,
        Label "lbl_tip" { sample = "Tap a hero's portrait when it glows to unleash a great skill." },
        Gauge "gag_progress" { fill = "gauge_gold" },
    },
}
