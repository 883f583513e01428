-- Follows a link in an announcement, which is the name of a screen.
local NoticeJumpTo = {}

function NoticeJumpTo.JumpTo(link)
    ScreenViewMgr.Instance:NavTo(link)
end

return NoticeJumpTo
