-- The statistics of a battle, which script/common/BattleCalc.lua fills.
local ROWS, FACE, BAR = 8, 46, 132
local COLUMNS = { { "enemyDamage", "Dealt", "gauge_red" }, { "selfDamage", "Taken", "gauge_gold" },
                  { "receiveHealing", "Healed", "gauge_green" } }

local function side(name, heading)
    return Well { gap = 4,
        Heading { text = heading },
        Row { gap = 10, Canvas { size = { FACE, 1 } }, Each(COLUMNS, function(column) return Note { text = column[2], width = BAR } end) },
        Each(ROWS, function(i)
            return Row("cav_" .. name .. i) { gap = 10,
                Image "img_face" { size = FACE },
                Each(COLUMNS, function(column) return Gauge("gag_" .. column[1]) { width = BAR, fill = column[3] } end),
            }
        end),
    }
end

return Window { title = "Statistics", close = "btn_guanbi", width = 1100, pad = { 40, 44, 40, 28 }, gap = 12,
    Note "lbl_wave" { text = "The last wave" },
    Row { side("ours", "Our side"), side("theirs", "The enemy") },
    Button "btn_queding" { text = "Close" },
}
