#!/bin/sh
# draw_glyph.sh SOURCE OUTPUT: what an element's cell shows where an emoji would stand, as large as those of the font.
set -e
sed '1s/width.*>/width="136" height="128" viewBox="12 1 76 71.53">/' "$1" | rsvg-convert -o "$2"
