-- A window over the dimmed screen, which its "btn_close" and Escape close.
local Popup = {}

function Popup.onClick(node, handler)
    VxUIEvents.OnTouchClick.Add(node, handler)
end

--- Shows a layout, by its name below the game's layout folder, and returns the form. It scales in, unless `atOnce`.
function Popup.show(layout, atOnce)
    local form = VxUIFormBase()
    form.IsFullScreen = false
    form:AddOpacity()
    form:LoadFromFile("/ui_edit/xml/tarvex/" .. layout .. ".gui.xml", true)
    Popup.onClick(form.root:GetUI("btn_close"), function() form:Close() end)
    local keys = {uiOpen = true, base = form}
    function keys:Close() form:Close() end
    function keys:OnKeyUp(_escape) self:Close() end
    form.eventClose:Add(function() keys.uiOpen = false end)
    -- Of windows with one name, only the last hears the keys, and two may share a layout.
    form:setGlobalUITarget(keys, tostring(keys))
    form:Show(not atOnce)
    return form
end

return Popup
