return Page { title = "Merchant", close = "btn_guanbi", Panel { size = "fill", Canvas "cav_neirong" { size = "fill" } } }
