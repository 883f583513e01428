local Icons = require "icons"

return Icons.Hero(88, Icons.Focus "img_wj8888zhong")
