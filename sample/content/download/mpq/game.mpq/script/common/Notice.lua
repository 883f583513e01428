-- A dialog with a title, a text and one button, in the shape that the client's key routing expects of a window:
-- `uiOpen`, `OnKeyUp`, `Close`, and its form as `base`.
local Notice = {}
Notice.__index = Notice

local LAYOUT = "/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_danxuan.gui.xml"
local ALERT_LAYER = 2
local ESCAPE, SPACE = 27, 32

--- Shows any layout that has the buttons "btn_queding" and "btn_guanbi". With a `key`, it hears the back key before the
--- screen does. With `onConfirm`, the first button and Space call that in place of closing it.
function Notice.show(layout, key, onConfirm)
    local form = VxUIFormBase()
    local self = setmetatable({form = form, base = form, uiOpen = true, key = key}, Notice)
    form.layer = ALERT_LAYER
    form:AddOpacity()
    form:LoadFromFile(layout, true)
    self.confirm = onConfirm or function() self:Close() end
    VxUIEvents.OnTouchClick.Add(form.root:GetUI("btn_queding"), function() self.confirm() end)
    VxUIEvents.OnTouchClick.Add(form.root:GetUI("btn_guanbi"), function() self:Close() end)
    -- A change of screens closes it too.
    form.eventClose:Add(function() self.uiOpen = false end)
    form:Show()
    if key then form:setGlobalUITarget(self, key) end
    return self
end

function Notice.open(title, markup, key)
    local self = Notice.show(LAYOUT, key)
    self:setText(title, markup)
    return self
end

--- For names and other plain text that go into markup.
function Notice.escape(text)
    return (text:gsub("[&<>]", {["&"] = "&amp;", ["<"] = "&lt;", [">"] = "&gt;"}))
end

function Notice:setText(title, markup)
    local root = self.form.root
    root:GetUI("lbl_tishilan").Text = title
    root:GetUI("tbx_wenben"):SetHtmlText("<f size='22' color='FF2A211C' anchor='taCENTER'>" .. markup .. "</f>")
end

function Notice:OnKeyUp(key)
    if key == ESCAPE then self:Close() end
    if key == SPACE then self.confirm() end
end

function Notice:Close()
    if not self.uiOpen then return end
    self.uiOpen = false
    if self.key then self.form:closeGlobalUITarget(self.key) end
    self.form:Close()
end

return Notice
