// Packs content/ into what the game reads.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <filesystem>
#include <string>

#include "pack/packer.h"
#include "pack/program.h"
#include "pack/publish.h"
#include "pack/songs/song.h"
#include "pack/sounds/sound.h"
#include "pack/view/view.h"

namespace {

// Goes to stderr with exit code 2 whenever the arguments don't fit. Failures during the work
// itself are thrown and end in main with code 1.
constexpr const char* kHelp =
    "pack CONTENT OUT [--code FOLDER]     packs what has changed\n"
    "  --code FOLDER   where the screens declare the parts that their templates must have\n"
    "pack publish --version N --url URL DIR [--content OUT] [--app-version V] [--test]\n"
    "                                    lays down in DIR what games fetch from URL; tools/pack/README.md "
    "tells more\n"
    "  --content OUT     what was packed; the folder content beside this program's own unless told\n"
    "  --app-version V   of the game that shall have it; the present one unless told\n"
    "  --test            only for games on devices that report a debug version\n"
    "pack view OUT PNG [--size WxH] [--items N] TEMPLATE…\n"
    "                                    draws packed templates, such as UI/MainMenu/HomeUI, into a picture\n"
    "pack chart TUNE.abc [--difficulty N] [--mode N] [--text]\n"
    "                                    prints a level of the tune: 1 easy, 2 normal, 3 hard, 0 learning;\n"
    "                                    its note rows or, as text, its tracks bar by bar.\n"
    "                                    Modes with levels of their own: 2 waiting, 5 short keys, 6 chords\n"
    "pack sound TUNE.abc OUT.ogg         makes one of the sounds, to listen to\n";

// Starts at index 2, after the program's name and "chart". An option counts only when a value
// follows it, so that ++i stays within the arguments. When several plain words are given, the last
// one is the tune.
int Chart(int count, char** arguments) {
  std::string tune;
  int difficulty = 2, mode = 1;
  bool text = false;
  for (int i = 2; i < count; ++i) {
    if (std::strcmp(arguments[i], "--difficulty") == 0 && i + 1 < count) {
      difficulty = std::atoi(arguments[++i]);
    } else if (std::strcmp(arguments[i], "--mode") == 0 && i + 1 < count) {
      mode = std::atoi(arguments[++i]);
    } else if (std::strcmp(arguments[i], "--text") == 0) {
      text = true;
    } else {
      tune = arguments[i];
    }
  }
  // Mode 1 takes levels 0 to 3 and the other modes 1 to 3: "--difficulty 0" passes alone, but
  // together with "--mode 2" it prints the help.
  const bool isKnown = difficulty >= (mode == 1 ? 0 : 1) && difficulty <= 3;  // one learns on tracks only
  // The comma drops what fputs returns, so the function returns 2.
  if (tune.empty() || !isKnown) return std::fputs(kHelp, stderr), 2;
  std::fputs((text ? pack::ChartText : pack::ChartRows)(tune, difficulty, mode).c_str(), stdout);
  return 0;
}

int Publish(int count, char** arguments) {
  pack::PublishOptions options;
  // The link /proc/self/exe leads to the running program, on Linux only. Both parent_path calls
  // together drop the file name and its folder: /a/bin/pack gives /a/content. Set before the loop,
  // so that --content can replace it.
  options.content = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
  options.say = [](const std::string& text) { std::printf("%s\n", text.c_str()); };
  for (int i = 2; i < count; ++i) {
    const std::string word = arguments[i];
    const bool hasMore = i + 1 < count;
    if (word == "--version" && hasMore)
      options.version = std::atoi(arguments[++i]);
    else if (word == "--url" && hasMore)
      options.url = arguments[++i];
    else if (word == "--content" && hasMore)
      options.content = arguments[++i];
    else if (word == "--app-version" && hasMore)
      options.appVersion = arguments[++i];
    else if (word == "--test")
      options.isTest = true;
    else
      options.out = word;
  }
  // Only DIR and URL are demanded here; without --version the field keeps the default of
  // PublishOptions.
  if (options.out.empty() || options.url.empty()) return std::fputs(kHelp, stderr), 2;
  pack::Publish(options);
  return 0;
}

int Sound(int count, char** arguments) {
  if (count != 4) return std::fputs(kHelp, stderr), 2;
  // The sound is made before the file is touched, so a tune that throws leaves an earlier OUT.ogg
  // as it was.
  pack::WriteIfChanged(arguments[3], pack::MakeSound(arguments[2]));
  return 0;
}

// Plain words are told apart by their order: the first is the packed folder, the second the
// picture, the rest are templates. Options may stand anywhere between them.
int View(int count, char** arguments) {
  pack::ViewOptions options;
  for (int i = 2; i < count; ++i) {
    if (std::strcmp(arguments[i], "--size") == 0 && i + 1 < count) {
      // Both numbers must be read: "800x600" gives 2 and goes on, "800" gives 1 and prints the
      // help.
      if (std::sscanf(arguments[++i], "%dx%d", &options.width, &options.height) != 2)
        return std::fputs(kHelp, stderr), 2;
    } else if (std::strcmp(arguments[i], "--items") == 0 && i + 1 < count) {
      options.items = std::atoi(arguments[++i]);
    } else if (options.packed.empty()) {
      options.packed = arguments[i];
    } else if (options.png.empty()) {
      options.png = arguments[i];
    } else {
      options.templates.push_back(arguments[i]);
    }
  }
  // Templates are taken only once packed and png are filled, so this one test covers all three.
  if (options.templates.empty()) return std::fputs(kHelp, stderr), 2;
  pack::View(options);
  return 0;
}

// A command is known only as the first word; anything else there begins a plain packing run. A
// content folder named "view" must therefore be given as "./view".
int Run(int count, char** arguments) {
  if (count > 1 && std::strcmp(arguments[1], "view") == 0) return View(count, arguments);
  if (count > 1 && std::strcmp(arguments[1], "publish") == 0) return Publish(count, arguments);
  if (count > 1 && std::strcmp(arguments[1], "sound") == 0) return Sound(count, arguments);
  if (count > 1 && std::strcmp(arguments[1], "chart") == 0) return Chart(count, arguments);
  pack::PackOptions options;
  for (int i = 1; i < count; ++i) {
    if (std::strcmp(arguments[i], "--code") == 0 && i + 1 < count) {
      options.code = arguments[++i];
    } else if (options.content.empty()) {
      options.content = arguments[i];
    } else {
      options.out = arguments[i];
    }
  }
  // The output folder is filled only after content, so an empty one tells that either is lacking.
  if (options.out.empty()) return std::fputs(kHelp, stderr), 2;
  options.say = [](const std::string& text) { std::printf("%s\n", text.c_str()); };
  pack::Pack(options);
  return 0;
}

}  // namespace

// Turns whatever is thrown as std::exception into a message and exit code 1. A ContentError may
// carry many lines, one for each problem.
int main(int count, char** arguments) {
  try {
    return Run(count, arguments);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
