-- Advice that the form of a small stage shows in turn. It restyles exactly this font tag.
local tips = {
    "Only the stars of big stages open a chapter's chests.",
    "Each hero who falls costs you a star.",
    "A big stage with five stars can be swept without a battle.",
    "Put your toughest heroes in the front rank.",
}

for i, tip in ipairs(tips) do tips[i] = "<font size='28' color='fffdf63b'>" .. tip .. "</font>" end
return tips
