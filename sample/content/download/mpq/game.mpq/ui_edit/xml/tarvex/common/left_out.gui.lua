-- Stands for a screen that the sample leaves out.
return Page { title = Title "lbl_title" { width = 360, sample = "Treasurer" }, justify = "center",
    Panel { width = 640, gap = 20,
        Image "img_icon" { size = 72, sample = "main/ingot" },
        RichText "tbx_words" { lines = 4, sample = "This is where a lord would buy ingots." },
        Button "btn_ok" { text = "Back", width = 200 },
    },
}
