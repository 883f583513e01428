-- Stands for a tab's page that the sample leaves out.
return Screen { (require "left_out_panel") { x = 400, y = 250 } }
