-- What shows the way from the strip of heroes to the field, during the tutorial's drag.
return Canvas "root" { Image "img_tx" { size = { 300, 90 }, skin = "yindao/drag" } }
