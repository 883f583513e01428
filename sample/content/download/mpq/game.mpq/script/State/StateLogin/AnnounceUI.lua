-- A text to read before playing: the login service's announcement, or one of the agreements.
local Popup = require("script.common.Popup")

local AnnounceUI = {}

--- The title may be left out.
function AnnounceUI.ShowAnnounce(markup, title, onClosed)
    if not onClosed then title, onClosed = nil, title end
    local form = Popup.show("login/ui_login_announce")
    if title then form.root:GetUI("lbl_title").Text = title end
    form.root:GetUI("tbx_content"):SetHtmlText(markup)
    form.eventClose:Add(function() onClosed() end)
    Popup.onClick(form.root:GetUI("btn_ok"), function() form:Close() end)
end

return AnnounceUI
