return Window { title = "Choose a server", close = "btn_close", size = { 520, 378 }, pad = { 36, 54, 36, 38 },
    List "scl_servers",
}
