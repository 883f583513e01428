-- The lord's name, with a button of the given name over it, and the button that draws another.
return function(coverName)
    return Row { gap = 10,
        Canvas { size = { 260, 52 },
            Image "img_name" { size = "fill", skin = "input" },
            Input "ipt_srname" { size = { 232, 52 }, font = 24, sample = "Liu Bei" },
            BareButton(coverName) { size = "fill" },
        },
        PlainButton "btn_suiji" { text = "Another", width = 110, font = 20 },
    }
end
