return Canvas { size = { 620, 104 } }
