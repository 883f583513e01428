-- The sample's tutorial has two steps: the prologue and the naming.
-- Any other name that a screen asks for is `NO_STEP`, which is never due.
GuideConstants = {NO_STEP = 0, GUIDE_INDEX_GOTHERO = 1, GUIDE_INDEX_STORY = 2, repeatStoryWhenFailed = false}

return setmetatable(GuideConstants, {__index = function() return GuideConstants.NO_STEP end})
