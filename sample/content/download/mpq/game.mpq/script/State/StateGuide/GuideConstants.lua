-- The sample's tutorial has one step, the naming. Any other name that a screen asks for is `NO_STEP`, which is never due.
GuideConstants = {NO_STEP = 0, GUIDE_INDEX_GOTHERO = 1, repeatStoryWhenFailed = false}

return setmetatable(GuideConstants, {__index = function() return GuideConstants.NO_STEP end})
