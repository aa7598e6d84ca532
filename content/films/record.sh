#!/bin/bash
# Films all scenes anew as the player sees them, but without what lies over the field: a song is played in each
# and three seconds of it are kept. Needs img2webp (package webp) and the built game.
set -e
cd "$(dirname "$0")/../.."
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy LIBGL_ALWAYS_SOFTWARE=1
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cp -r build/content "$work/packed"
cp -r content "$work/content"
sed -i 's/<Node name="MainUI"/& alpha="0"/' "$work/content/screens/MainMenu/MainUI.xml"
build/tools/pack "$work/content" "$work/packed"

skin=0
sed -n 's/.*"showGIF": "\([^"]*\)".*/\1/p' content/tables/SkinSceneConfig.json | while read -r film; do
  skin=$((skin + 1))
  { printf 'await open HomeUI\nskin %s\nlevel 1011\nautoplay perfect 12\n' $skin
    for i in $(seq 100 132); do printf 'autoplay perfect 0.0826\nshot %s.png\n' "$work/$i"; done; } >"$work/play.txt"
  build/keylight script "$work/play.txt" --content "$work/packed" --user "$work/$skin" --size 640x360 --date "2027-05-03 10:00"
  img2webp -loop 0 -lossy -q 45 -m 6 -d 83 "$work"/1*.png -o "content/films/$film"
done
