-- The picker in which a pill is fed to heroes. Its cells are the scripts'.
local HeroList = require "hero_list"

return Page { title = "Train a hero", close = "btn_guanbi",
    Label { rect = { 32, 94, 1216, 40 }, text = "Each tap trains a hero by a level." },
    Panel { rect = { 32, 140, 1216, 564 } },
    Well { rect = { 284, 174, 932, 492 } },
    HeroList.SideTabs { { "tbn_quanbuheng", "All" }, { "tbn_weiguo", "Wei" }, { "tbn_shuguo", "Shu" }, { "tbn_wuguo", "Wu" },
                        { "tbn_qunying", "Others" } },
    Scroll "scl_wujiang" { rect = { 290, 180, 920, 480 } },
}
