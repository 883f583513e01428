-- The layout kit's entry: tarvex-pack calls it for each "x.gui.lua". sample/content/SKIN.md is the guide.

-- A layout is made in milliseconds, which compiling it would only lengthen.
jit.off()

local Node = require "kit/node"
local place = require "kit/place"
local xml = require "kit/xml"
require "kit/elements"
require "kit/pieces"

setmetatable(_G, { __index = function(_, name) error("there is no '" .. name .. "'", 2) end })

-- Gives the XML of a source. With `preview`, samples stand in for what the game's code fills.
return function(source, fileName, preview)
    Node.preview = preview
    -- The call in the closing `return` leaves no trace on the stack, so its line is found in the text.
    local _, linesBefore = (source:match("^(.*\n)return") or ""):gsub("\n", "")
    Node.lastLine = fileName .. ":" .. linesBefore + 1

    local chunk, syntaxError = loadstring(source, "@" .. fileName)
    if not chunk then error(syntaxError, 0) end
    local written = chunk()
    if not Node.is(written) then error(Node.lastLine .. ": a layout must return an element", 0) end
    -- What pieces add from here on is blamed on the piece.
    Node.lastLine = nil

    local root = Node.resolve(written, { color = "ink" })
    if root.tag ~= "UECanvas" then Node.fail(root, "only a container can be the outermost element") end
    root.tag, root.name = "UERoot", root.name or fileName:match("^[^.]*")
    place(root)
    return xml(root)
end
