return Canvas "root" { Canvas "cav_buzhen" { size = { 58, 720 } } }
