local Piece = require "piece"

return Piece.ChooseList(35, 115, {
    Title { y = -20, width = 300, text = "Change" },
    Tabs { x = 35, y = 63, width = 416, Each(Piece.CHOOSE_TABS, function(tab) return Tab(tab[1]) { text = tab[2], width = 136 } end) },
})
