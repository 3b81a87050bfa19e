#!/bin/sh
# render.sh SOURCE OUTPUT ZOOM [SIZE [COLOR]]: draws an SVG file as a picture of the game.
# SIZE is "WIDTHxHEIGHT" in design units, COLOR "RRGGBB" takes the place of the file's own "color". "-" keeps the file's.
set -e
source=$1 output=$2 zoom=$3 size=${4:--} color=${5:--}

edit=
[ "$size" = - ] || edit="1s/width=\"[0-9]*\" height=\"[0-9]*\"/width=\"${size%x*}\" height=\"${size#*x}\"/;"
[ "$color" = - ] || edit="${edit}1s/color=\"#[0-9a-f]*\"/color=\"#$color\"/"
sed "$edit" "$source" | rsvg-convert -z "$zoom" -o "$output"
