-- What the login's layouts share.
return {
    PLATE = Nine("login/plate", 12),
    ServerState = Image { size = 24, skin = { style = "IMAGE_STYLE_BACK_4", atlas = "#tarvex/login/states.xml|states|14" } },
}
