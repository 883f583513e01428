return Window { title = "Announcement", close = "btn_close", width = 620, pad = { 52, 62, 52, 36 },
    RichText "tbx_content" { height = 212 },
    Button "btn_ok" { text = "OK" },
}
