-- Makes a round button with an icon and a caption. An entry without an action leads to a screen that the game lacks.
return function(entry, parent, x, y, scale)
    local node = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/main/ui_main_anniu.gui.xml")
    node.EditName = "menu_" .. entry.icon
    node:SetLocation(x, y)
    node.ScaleX, node.ScaleY = scale, scale
    node:GetUI("img_icon"):SetImage(LoaderUtils.LoadImage("/main/", entry.icon), nil)
    node:GetUI("lbl_caption").Text = entry.caption
    parent:AddChild(node)

    local button = node:GetUI("btn_icon")
    local function click()
        if entry.action then entry.action() else Tip.NotAvailable(entry.caption) end
    end
    button.OnTouchClick = click
    return {click = click, focus = function(on) button:setFocus(on) end}
end
