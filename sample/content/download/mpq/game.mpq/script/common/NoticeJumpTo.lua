-- Follows a link in an announcement, which is the name of a screen.
local NoticeJumpTo = {}

function NoticeJumpTo.JumpTo(link)
    local screens = ScreenViewMgr.Instance
    if link == screens.currentState or not ScreenViewLayer.GetView(link) or not screens:CheckOpen(link) then return end
    -- The board would lie over the new screen, and so would the profile from which it may have been opened.
    VxUIFormManager.Instance:Dispose(false)
    screens:NavTo(link)
end

return NoticeJumpTo
