-- The strip behind a text that rises. The script gives it the text's width.
return Canvas { size = { 300, 36 }, skin = "button_plain" }
