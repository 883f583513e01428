-- The root of a popup whose content is centred on its origin.
return Canvas { size = 2 }
