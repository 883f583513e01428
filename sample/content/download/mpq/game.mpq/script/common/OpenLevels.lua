--- The level of the role at which a feature opens. The client asks for practice ("xiulian").
function GetGuildOpenLevel(_feature)
    return 1
end
