-- The pause dialog. The sound switch shows its `down` face while the sound is off.
local function choice(name, caption, face, down)
    return Column { gap = 8, width = 140,
        BareButton(name) { size = 112, skin = "zhandou/" .. face, down = "zhandou/" .. (down or face) },
        Label { text = caption, font = 22 },
    }
end

return Window { title = "Paused", width = 600,
    Note { text = "The armies hold their ground, awaiting your word.", font = 19 },
    Divider { width = 440 },
    Row { gap = 24,
        choice("btn_tui", "Retreat", "retreat"),
        choice("btn_shengyin", "Sound", "sound_on", "sound_off"),
        choice("btn_jixu", "Fight on", "resume"),
    },
}
