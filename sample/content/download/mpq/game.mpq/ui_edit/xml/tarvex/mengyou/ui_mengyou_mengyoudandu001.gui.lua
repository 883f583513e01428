-- The head of the friends' page.
return Canvas "root" { size = { 820, 112 }, skin = "inset",
    Heading "lbl_mengyou" { y = 20, text = "Allies" },
    Note { y = 62, text = "Lords who have sworn friendship with you are listed here." },
}
