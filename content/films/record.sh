#!/bin/bash
# Films all scenes anew as the player sees them, but without what lies over the field: a song is played in each,
# and four seconds of it are kept, whose end passes into their beginning. Needs img2webp (package webp), convert
# (package imagemagick) and the built game.
set -e
cd "$(dirname "$0")/../.."
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy LIBGL_ALWAYS_SOFTWARE=1
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cp -r build/content "$work/packed"
cp -r content "$work/content"
sed -i 's/<Node name="MainUI"/& alpha="0"/' "$work/content/screens/MainMenu/MainUI.xml"
sed -i 's/position="0 /position="99 /' "$work"/content/prefabs/TouchDetect/*.xml
build/tools/pack "$work/content" "$work/packed"

frames=100 passing=12
skin=0
sed -n 's/.*"showGIF": "\([^"]*\)".*/\1/p' content/tables/SkinSceneConfig.json | while read -r film; do
  skin=$((skin + 1))
  rm -f "$work"/*.png
  { printf 'await open HomeUI\nskin %s\nlevel 1012\nautoplay perfect 14\n' $skin
    for i in $(seq 1000 $((999 + frames + passing))); do printf 'autoplay perfect 0.04\nshot %s.png\n' "$work/$i"; done; } >"$work/play.txt"
  build/keylight script "$work/play.txt" --content "$work/packed" --user "$work/$skin" --size 800x450 --date "2027-05-03 10:00"
  for i in $(seq 0 $((passing - 1))); do
    first=$work/$((1000 + i)).png late=$work/$((1000 + frames + i)).png
    convert "$first" "$late" -compose blend -define compose:args=$((100 - 100 * i / passing)) -composite "$first"
    rm "$late"
  done
  img2webp -loop 0 -kmax 1 -lossy -q 45 -m 4 -d 40 "$work"/1*.png -o "content/films/$film"
done
