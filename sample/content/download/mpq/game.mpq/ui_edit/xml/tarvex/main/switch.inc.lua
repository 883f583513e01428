-- A tick box with its caption. The client shows one that is on with the disabled skin.
return function(button, label, text)
    return Row { size = { 250, 56 }, gap = 12, pad = { 14, 0 }, justify = "start",
        BareButton(button) { size = 36, skin = "check", down = "check", disabled = "check_on" },
        Label(label) { text = text, align = "left", width = "fill" },
    }
end
