-- Advice that the form of a small stage shows in turn. It restyles exactly this font tag.
local tips = {
    "Only big stages earn stars, and stars open the chapter's chests.",
    "Each hero who falls costs you a star.",
    "A stage with five stars can be swept without a battle.",
    "Put your toughest heroes in the front rank.",
}

for i, tip in ipairs(tips) do tips[i] = "<font size='28' color='fffdf63b'>" .. tip .. "</font>" end
return tips
