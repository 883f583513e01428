-- The ring around a stage that the player has been sent to. It begins 10 left of the stage's picture.
return Canvas { size = { 220, 180 }, touch = false, Image { size = 180, skin = "yindao/ring" } }
