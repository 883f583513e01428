-- Says that the sample leaves something out, and how to do without.
return Panel { width = 640, gap = 20,
    Image "img_icon" { size = 72, sample = "main/ingot" },
    RichText "tbx_words" { lines = 4, sample = "This is where you would buy ingots." },
}
