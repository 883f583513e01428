-- The list from which the player chooses a server.
local Popup = require("script.common.Popup")

local ServerList = {}

local ROW_PITCH = 68

local function makeRow(server)
    local row = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/login/ui_login_server_row.gui.xml")
    row.EditName = "server_" .. server.ID
    row:GetUI("lbl_number").Text = string.format("%02d", server.showId)
    row:GetUI("lbl_name").Text = server.Name
    row:GetUI("lbl_new").Visible = server.IsNew
    LoginUI.GetServerStateIcon(server.State, row:GetUI("img_state"))
    return row
end

function ServerList.new()
    return {}
end

function ServerList:Show(loginForm)
    local form = Popup.show("login/ui_login_servers")
    local pane = form.root:GetUI("scl_servers")
    local servers = LoginSession.Instance.ServerList
    VxUIEvents.OnChildEnterBounds.Add(pane, function(_, index)
        local row = makeRow(servers[index])
        Popup.onClick(row, function()
            loginForm:OnServerSelected(servers[index])
            form:Close()
        end)
        return row
    end)
    VxUIEvents.OnChildExitBounds.Add(pane, function(_, _, row) row:Dispose() end)
    pane:Initialize(pane.Width, ROW_PITCH, #servers, 1)
end

return ServerList
