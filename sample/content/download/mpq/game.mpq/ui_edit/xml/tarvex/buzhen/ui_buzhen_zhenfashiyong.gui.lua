return DarkPanel { width = 240,
    Each({ "First army", "Second army", "Third army" }, function(text, i) return PlainButton("btn_budui" .. i) { text = text, width = 176 } end),
}
