-- The scores of the battle's sounds, by folder and name. tools/pack/content/sound_synth.h explains them.
local function score(...) return table.concat({...}, "\n") .. "\n" end

local function times(count, bars) return (bars .. " "):rep(count) end

--- A drum beat, and a horn call that climbs higher with each kill of a streak.
local function fanfare(kills)
    local NOTES = {"D4", "G4", "A4", "D5", "E5", "G5"}
    return score("voice horn 0.28", table.concat(NOTES, ":0.1 ", 1, kills + 1) .. ":0.45", "voice pluck 0.4", "120>50:0.35")
end

return {
    fight = {
        swing = score("voice noise 0.3", "-:0.03 500>5000:0.16"),
        hit = score("voice noise 0.45", "7000>1200:0.13", "voice pluck 0.25", "1900>1700:0.16", "voice sine 0.25", "170>70:0.09"),
        hit_blunt = score("voice noise 0.4", "900>150:0.16", "voice pluck 0.5", "140>50:0.22"),
        hit_gong01 = score("voice noise 0.35", "3500>500:0.07", "voice pluck 0.35", "320>170:0.12"),
        hit_magic = score("voice pluck 0.3", "1300>450:0.22", "voice noise 0.25", "5000>900:0.18"),
        bow = score("voice pluck 0.35", "-:0.08 230>190:0.16", "voice noise 0.15", "-:0.1 6000>2500:0.14"),
        volley = score("voice pluck 0.35", "-:0.25", times(5, "240>190:0.15"), "voice noise 0.2", "-:0.27", times(5, "6000>2500:0.15")),
        magic = score("voice pluck 0.25", "D5:0.07 G5:0.07 A5:0.07 D6:0.4", "voice flute 0.15", "500>1100:0.5"),
        heal = score("voice flute 0.22", "G5:0.11 B5:0.11 D6:0.3", "voice pluck 0.18", "-:0.22 G6:0.4"),
        charm = score("voice pluck 0.25", "E6:0.08 D6:0.08 B5:0.08 D6:0.08 G6:0.35", "voice flute 0.12", "B4>E5:0.5"),
        fire = score("voice noise 0.5", "300>1400:0.5", "voice noise 0.15", "-:0.08 8000:0.03 -:0.07 7000:0.03 -:0.05 9000:0.03"),
        wind = score("voice noise 0.35", "400>2600:0.25 2600>500:0.4", "voice flute 0.07", "500>900:0.25 900>600:0.3"),
        thunder = score("voice noise 0.6", "9000>2000:0.09 700>60:0.8", "voice pluck 0.3", "80>40:0.7"),
        roar = score("voice horn 0.35", "95>150:0.18 150>65:0.55", "voice horn 0.2", "101>158:0.18 158>71:0.55", "voice noise 0.35", "900>200:0.8"),
        wood = score("voice pluck 0.4", "520>400:0.06 380>300:0.06 460>340:0.1"),
        drums = score("voice pluck 0.55", "110>60:0.2 110>60:0.12 120>55:0.45", "voice noise 0.25", "400:0.2 400:0.12 400:0.3"),
        shield = score("voice pluck 0.2", "880:0.45", "voice pluck 0.12", "1245:0.4"),
        boon = score("voice flute 0.14", "G4:0.08 D5:0.2"),
        bane = score("voice horn 0.13", "E4:0.09 Bb3>G3:0.22"),
        fall = score("voice horn 0.15", "240>110:0.3", "voice pluck 0.45", "-:0.16 100>45:0.25", "voice noise 0.25", "-:0.16 500>100:0.25"),
        pvp_start = score("voice horn 0.35", "D4:0.25 A4:0.9", "voice horn 0.2", "-:0.25 D4:0.9", "voice pluck 0.4", "110>60:0.25 110>50:0.7"),
        dantiao_pengzhuang = score("voice noise 0.45", "8000>900:0.3", "voice pluck 0.3", "1500>1400:0.7", "voice pluck 0.4", "130>50:0.4"),
        guanyu_f_attack03 = score("voice horn 0.25", "D4:0.1 A4:0.3", "voice noise 0.2", "500>5000:0.2"),
        zhangfei_f_attack02 = score("voice pluck 0.35", "220:0.1 147:0.4", "voice pluck 0.15", "880:0.4"),
        zhaoyun_f_attack02 = score("voice flute 0.2", "A5:0.08 F5:0.08 B5:0.25"),
        horse_dead = score("voice horn 0.16", times(5, "900>700:0.07"), "700>300:0.3", "voice pluck 0.45", "-:0.8 90>40:0.35"),
        FirstBlood = fanfare(1), DoubleKill = fanfare(2), TripleKill = fanfare(3), QuadraKill = fanfare(4), PentaKill = fanfare(5),
        win = score("voice pluck 0.4", "110>60:0.15 110>60:0.15 120>50:0.6", "voice pluck 0.25", "-:0.3 196:1.2", "voice noise 0.2", "-:0.3 7000>3000:1"),
    },
    common = {
        -- One star of a victory.
        ui_shengli002 = score("voice pluck 0.35", "C6:0.05 G6:0.15"),
        -- The lord has risen a level, and a hero has joined him.
        ui_zhugongshengji = score("tempo 180", "voice horn 0.5", "C4:0.5 G4:0.5 C5:0.5 E5:2", "voice pluck 0.5", "-:1.5 C6:0.25 E6:0.25 G6:1"),
        ui_xinwujiang = score("voice pluck 0.6", "110>60:0.15 110>60:0.15 120>50:0.4", "voice horn 0.5", "-:0.3 G4:0.12 D5:0.12 G5:0.5"),
        ui_fanye = score("voice pluck 0.3", "300>700:0.1"),
        ui_huodejinbi = score("voice pluck 0.3", "B5:0.05 E6:0.05 G6:0.05 E6:0.25"),
        ui_zhuangbeiqianghua = score("voice pluck 0.4", "1480:0.5", "voice noise 0.3", "8000>2000:0.08"),
        ui_chongzhu = score("voice pluck 0.35", "1245:0.14 1245:0.14 1660:0.4", "voice noise 0.2", "-:0.28 7000>1500:0.4"),
        ui_chuanzhuangbei = score("voice noise 0.3", "2500>6000:0.12", "voice pluck 0.3", "-:0.1 740:0.25"),
        ui_chouka001 = score("voice pluck 0.35", "E5:0.1 G5:0.1 C6:0.5"),
        ui_shibaoxiang = score("voice pluck 0.35", "B5:0.07 E6:0.35", "voice pluck 0.15", "-:0.12 B6:0.3"),
    },
    bg = {
        -- A march for horns over war drums. In the middle the drums fall back, and then return with a call to arms.
        music_duizhan001 = score("tempo 132",
            "voice horn 0.24",
            "D4:1.5 F4:0.5 G4 A4   C5:1.5 A4:0.5 G4:2   A4 G4:0.5 F4:0.5 D4 C4   D4:3 -",
            "A4:1.5 C5:0.5 D5 C5   F5 D5:0.5 C5:0.5 A4:2   G4 A4:0.5 C5:0.5 G4 F4   D4:3 -",
            "F4:2 G4:2   A4:3 G4   F4:2 D4:2   C4:3 -",
            "D4 D4:0.5 F4:0.5 G4:2   F4 F4:0.5 G4:0.5 A4:2   G4 A4:0.5 C5:0.5 D5 C5   A4:3 -",
            "voice pluck 0.22", times(2, times(2, "D3 D3:0.5 A3:0.5") .. times(2, "C3 C3:0.5 G3:0.5") .. "F3 F3:0.5 C3:0.5 A2 C3" .. " " .. times(2, "D3 D3:0.5 A2:0.5")),
            "F3 F3:0.5 C3:0.5 G3 G3:0.5 D3:0.5", times(2, "A3 A3:0.5 A2:0.5"), "F3 F3:0.5 C3:0.5 D3 D3:0.5 A2:0.5", times(2, "C3 C3:0.5 G3:0.5"),
            times(2, "D3 D3:0.5 A3:0.5"), times(2, "F3 F3:0.5 C3:0.5"), times(2, "C3 C3:0.5 G3:0.5"), times(2, "A2 A2:0.5 A3:0.5"),
            "voice pluck 0.3", times(8, "100>50 100>50:0.5 100>50:0.5 110>50 -:0.5 100>50:0.5"),
            times(4, "110>50:3 100>50:0.5 100>50:0.5"), times(4, "100>50 100>50:0.5 100>50:0.5 110>50 -:0.5 100>50:0.5"),
            "voice noise 0.13", times(16, "- 4000:0.5 -:0.5"), "-:16", times(8, "- 4000:0.5 -:0.5")),
        -- The duel: galloping drums under a horn call, its answer from higher up, and a wait with a zither.
        music_dantiao = score("tempo 150",
            "voice horn 0.22",
            "A3:1.5 C4:0.5 D4:2   E4 G4:0.5 E4:0.5 D4:2   A4:1.5 G4:0.5 E4 D4   C4 D4:0.5 C4:0.5 A3:2",
            "E4:1.5 G4:0.5 A4:2   C5 A4:0.5 G4:0.5 A4:2   G4:1.5 E4:0.5 D4 E4   G4 E4:0.5 D4:0.5 E4:2",
            "A3:4   G3:4   D4:4   E4:3 -",
            "voice pluck 0.2", "-:32",
            times(2, "A4:0.5 E4:0.5 C5:0.5 E4:0.5"), times(2, "G4:0.5 D4:0.5 C5:0.5 D4:0.5"), times(2, "A4:0.5 D4:0.5 D5:0.5 D4:0.5"), "E5:0.5 D5:0.5 C5:0.5 A4:0.5 E4:2",
            "voice pluck 0.32", times(48, "110>55:0.5 100>55:0.25 100>55:0.25"),
            "voice noise 0.12", times(24, "- 5000:0.5 -:0.5")),
        -- A chase: flute over a running zither. In the middle both catch their breath.
        music_duizhan002 = score("tempo 148",
            "voice flute 0.2",
            "E5 G5:0.5 A5:0.5 B5:2   A5:0.5 B5:0.5 A5:0.5 G5:0.5 E5:2   D5 E5:0.5 G5:0.5 A5 G5   E5:0.5 D5:0.5 B4:3",
            "E5 B5 D6:1.5 B5:0.5   A5:0.5 G5:0.5 A5 B5:2   A5 G5:0.5 E5:0.5 D5 G5   E5:3 -",
            "B4:3 D5   E5:2 D5:2   B4:2 A4:2   G4:3 -",
            "G4 A4:0.5 B4:0.5 D5:2   A4 B4:0.5 D5:0.5 E5:2   B4 D5:0.5 E5:0.5 G5 A5   B5:3 -",
            "voice pluck 0.15", times(2, times(4, "E3:0.5 B3:0.5 E4:0.5 B3:0.5") .. times(2, "D3:0.5 A3:0.5 D4:0.5 A3:0.5") .. times(2, "B2:0.5 E3:0.5 B3:0.5 E3:0.5")),
            times(2, "G3 D4"), times(2, "E3 B3"), times(2, "A3 E4"), times(2, "G3 D4"),
            times(2, "G3:0.5 D4:0.5 G4:0.5 D4:0.5"), times(2, "D3:0.5 A3:0.5 D4:0.5 A3:0.5"), times(2, "E3:0.5 B3:0.5 E4:0.5 B3:0.5"), times(2, "B2:0.5 E3:0.5 B3:0.5 E3:0.5"),
            "voice pluck 0.23", times(16, "100>50:1.5 100>50:1.5 110>50"),
            "voice noise 0.09", times(16, "- 5000:0.5 7000:0.25 7000:0.25"), "-:16", times(8, "- 5000:0.5 7000:0.25 7000:0.25")),
    },
}
