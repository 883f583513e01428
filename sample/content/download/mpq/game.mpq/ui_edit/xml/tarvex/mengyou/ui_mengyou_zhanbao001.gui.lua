return Canvas { size = { 820, 460 }, skin = "inset", Scroll "scl_huadong" { size = { 800, 440 } } }
