-- The frame of the scripts' practice details.
return Screen { Panel "cav_detail" { rect = { 164, 90, 720, 616 } } }
