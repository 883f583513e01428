-- Makes a round button with an icon and a caption, which does the entry's `action`. Its element is named after the entry's
-- `name`, or else after the icon.
return function(entry, parent, x, y, scale)
    local node = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/main/ui_main_anniu.gui.xml")
    node.EditName = "menu_" .. (entry.name or entry.icon)
    node:SetLocation(x, y)
    node.ScaleX, node.ScaleY = scale, scale
    node:GetUI("img_icon"):SetImage(LoaderUtils.LoadImage("/main/", entry.icon), nil)
    node:GetUI("lbl_caption").Text = entry.caption
    parent:AddChild(node)

    local button = node:GetUI("btn_icon")
    button.OnTouchClick = entry.action
    return {click = entry.action, focus = function(on) button:setFocus(on) end}
end
