#include "app/options.h"

#include <charconv>
#include <set>
#include <stdexcept>
#include <tuple>

namespace app {

namespace {

const std::set<std::string> kCommands{"script", "judge", "sdk-probe"};

std::pair<int, int> ParseSize(const std::string& text) {
  const size_t cross = text.find('x');
  int width = 0, height = 0;
  if (cross != std::string::npos) {
    std::from_chars(text.data(), text.data() + cross, width);
    std::from_chars(text.data() + cross + 1, text.data() + text.size(), height);
  }
  if (width < 64 || height < 64 || width > 16384 || height > 16384)
    throw std::runtime_error("--size wants WIDTHxHEIGHT in pixels, such as 1920x1080, not '" + text + "'");
  return {width, height};
}

engine::DateTime ParseDate(const std::string& text) {
  const auto date = engine::DateTime::Parse(text);
  if (!date)
    throw std::runtime_error("--date wants a day and a time, such as \"2027-05-03 10:00\", not '" + text +
                             "'");
  return *date;
}

}  // namespace

Options Options::Parse(int count, char** texts) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string word = texts[i];
    auto value = [&]() -> std::string {
      if (i + 1 >= count) throw std::runtime_error(word + " wants a value");
      return texts[++i];
    };
    if (word == "--user")
      options.userFolder = value();
    else if (word == "--content")
      options.contentFolder = value();
    else if (word == "--size")
      std::tie(options.width, options.height) = ParseSize(value());
    else if (word == "--date")
      options.date = ParseDate(value());
    else if (word == "--fullscreen")
      options.fullscreen = true;
    else if (word == "--no-drawing")
      options.drawing = false;
    else if (word == "--no-sound")
      options.sound = false;
    else if (word == "--no-device")
      options.device = false;
    else if (word == "--log")
      options.log = true;
    else if (word == "--demo")
      options.demo = true;
    else if ((word == "--help" || word == "-h") && options.command != "judge")
      options.help = true;
    else if (options.command.empty() && kCommands.count(word))
      options.command = word;
    else if (!options.command.empty())
      options.arguments.push_back(word);
    else
      throw std::runtime_error("'" + word + "' is neither a command nor an option; see --help");
  }
  return options;
}

const char* Options::HelpText() {
  return R"(Keylight: a piano game.

  keylight                 play
  keylight script FILE     play by a text of commands, without a window, on a clock of its own
  keylight judge …         judge touches against notes without drawing; 'keylight judge --help' tells how
  keylight sdk-probe       make every call to the device around the game and print its answers

Options
  --user DIR               keep the player's data below DIR instead of ~/.local/share/keylight
  --content DIR            read the packed content from DIR
  --size WIDTHxHEIGHT      of the window or the pictures taken
  --date "2027-05-03 10:00" on which a script begins; today unless told
  --fullscreen, --no-sound
  --log                    print the whole log; otherwise only warnings and errors. All of it is kept in log.txt
                           below the player's data
  --demo                   a page with every control and a small field instead of the game, to try a machine with
  --no-device              without the device around the game: no questions, adverts, purchases or reports
  --no-drawing             no graphics device at all (scripts run faster, 'shot' is not possible)

Commands of a script, one a line; '#' begins a comment. Seconds are those of the game's clock.
  wait SECONDS
  await open|closed SCREEN [SECONDS]         like expect, but waits for it (at most 30 s unless told)
  await text|visible|hidden SCREEN.PART …
  tap SCREEN.PART | tap X Y                  pixels from the upper left; PART[2]: the second of that name,
                                             further parts below it after another dot
  press SCREEN.PART|X Y, release
  drag X1 Y1 X2 Y2 [SECONDS]
  type TEXT, key NAME [down|up]
  size WIDTH HEIGHT
  notch PIXELS                               that the left edge of the screen loses to it; after every size
  date +3d | +5h | +20m                      sets the calendar forward
  focus lost|back
  shot FILE.png, sound FILE.wav              the sound goes to the file from here on
  expect open|closed SCREEN
  expect text SCREEN.PART "…"                '*' at its end: only the beginning counts
  expect visible|hidden SCREEN.PART
  expect picture FILE.png [PERCENT]          how far it may differ on the whole, 1 % unless told
  show SCREEN                                print its parts and texts
  view FOLDER/TEMPLATE                       put a screen's template on top, as it was packed
  open SCREEN [NUMBER …]                     open a screen by its class, with its arguments
  effect ID SCREEN.PART | effect ID X Z      show an effect on a screen, or in the world of the play field
  level ID [choose]                          play a level as from the song list; "choose" stops at its helpers
  autoplay perfect|great|good|none [SECONDS] fingers that play it, until its end unless told
  skin ID                                    play in this scene from the next level on
  reached perfect|great|good|miss|combo|score COUNT …    what the run has come to; a score may be "full"
  device METHOD …                            ask the device around the game, such as: device showExitDialog
  device "{…}"                               change how it answers, with the text of a device script
  device send METHOD [TEXT]                  a message of the device to the game
  log TEXT, quit
A failed expectation names its line and what was there; the exit code is then 1.
)";
}

}  // namespace app
