/*
 * Turns the words of the command line into Options, or throws a text for the player that says what
 * was wrong. Parse goes through the words once; options with a value take the next word, and the
 * helpers above it check sizes, addresses and dates at once, so the rest of the program gets them
 * in one form. The text of the help stands beside it and has to follow when options or defaults
 * change.
 */
#include "app/options.h"

#include <set>
#include <stdexcept>
#include <tuple>

#include "engine/base/numbers.h"

namespace app {

namespace {

const std::set<std::string> kCommands{"script", "judge", "sdk-probe"};

// "1920x1080" gives 1920 and 1080. A part that is no number, or a height missing for want of an
// 'x', becomes 0 and so fails the same check as a size that is too small. Both bounds, 64 and
// 16384, are allowed themselves.
std::pair<int, int> ParseSize(const std::string& text) {
  const size_t cross = text.find('x');
  const int width = engine::ToNumber<int>(text.substr(0, cross)).value_or(0);
  const int height =
      cross == std::string::npos ? 0 : engine::ToNumber<int>(text.substr(cross + 1)).value_or(0);
  if (width < 64 || height < 64 || width > 16384 || height > 16384)
    throw std::runtime_error("--size wants WIDTHxHEIGHT in pixels, such as 1920x1080, not '" + text + "'");
  return {width, height};
}

// What is sent there is nobody else's business, so it is https unless told.
std::string ParseServer(const std::string& option, const std::string& text) {
  std::string address = text.find("://") == text.npos ? "https://" + text : text;
  const bool isWeb = address.starts_with("https://") || address.starts_with("http://");
  // An address ending in two slashes has a scheme but no host. Blanks, queries and fragments are
  // refused, as they would stand in the way of a path put behind the address.
  if (!isWeb || address.ends_with("//") || address.find_first_of(" ?#") != address.npos)
    throw std::runtime_error(option + " wants http://… or https://…, not '" + text + "'");
  // With the slash always there, callers can append a path without looking.
  if (!address.ends_with('/')) address += '/';
  return address;
}

engine::DateTime ParseDate(const std::string& text) {
  // The day and the time must come as one word, hence the quotes around them on a command line.
  const auto date = engine::DateTime::Parse(text);
  if (!date)
    throw std::runtime_error("--date wants a day and a time, such as \"2027-05-03 10:00\", not '" + text +
                             "'");
  return *date;
}

}  // namespace

// The order of the branches decides. Options are recognised before and after the command, the
// first command word becomes the command, and whatever is not recognised after it is an argument:
// in "script a.txt --log" the file is an argument and --log still an option. After 'judge', --help
// is left to that command as an argument. Before a command an unknown word is an error. An option
// with a value that is given twice keeps the last one.
Options Options::Parse(int count, char** texts) {
  Options options;
  // The first text is the program's own name.
  for (int i = 1; i < count; ++i) {
    const std::string word = texts[i];
    // Moves i on to the value, so that the loop does not read it as a word of its own; an option
    // must therefore call this just once.
    auto value = [&]() -> std::string {
      if (i + 1 >= count) throw std::runtime_error(word + " wants a value");
      return texts[++i];
    };
    if (word == "--user")
      options.userFolder = value();
    else if (word == "--content")
      options.contentFolder = value();
    else if (word == "--data")
      options.dataServer = ParseServer(word, value());
    else if (word == "--resources")
      options.resources = ParseServer(word, value());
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
  // A raw string: blanks and line breaks are printed as they stand, and a closing bracket directly
  // before a quote would end it.
  return R"(Keylight: a piano game.

  keylight                 play
  keylight script FILE     play by a text of commands, without a window, on a clock of its own
  keylight judge …         judge touches against notes without drawing; 'keylight judge --help' tells how
  keylight sdk-probe       make every call to the device around the game and print its answers

Options
  --user DIR               keep the player's data below DIR instead of ~/.local/share/keylight
  --content DIR            read the packed content from DIR
  --data URL               keep the player's progress on this server, too, and share it with other devices
  --resources URL          fetch new songs and pictures from there; 'pack publish' lays them down
  --size WIDTHxHEIGHT      of the window or the pictures taken
  --date "2027-05-03 10:00" on which a script begins; today unless told
  --fullscreen, --no-sound
  --log                    print the whole log, not only warnings and errors. What is logged is kept in log.txt
                           below the player's data; a released game logs little without this
  --demo                   a page with every control and a small field instead of the game, to try a machine with
  --no-device              without the device around the game: no questions, adverts, purchases or reports
  --no-drawing             no graphics device at all (scripts run faster, 'shot' is not possible)

The device around the game is played, too. It answers as device/script.json below the player's data says, or the
command 'device {…}' of a script. Of "next" the last entry repeats.
  {"store": {"next": ["refused", "paid"]}}        how orders end: paid, refused, cancelled, late (after 40 s), twice
                                                  (told so), left-open or fixed (the game finds them in 5 or 30 s)
  {"store": {"renews": false, "daySeconds": 10}}  a subscription for a week ends after 70 s
  {"store": {"owned": ["com.keylight.month"]}}    what a restore brings beside what was bought
  {"ads": {"ready": true, "next": ["skipped"]}}   whether there are videos, and how they end: watched, skipped,
                                                  silent, twice
  {"login": {"offered": true}}                    players can sign in with a name
  {"device": {"online": 0, "network": "none"}}    1 and "wifi" unless told
  {"device": {"tracking": -1}}                    the player decides whether adverts may recognise the device
  {"params": {"AD_startLevel": "3"}}              levels until an advert
  {"params": {"pingjia2020": "2.4"}}              how to ask for a rating
  {"params": {"IDFA_touchtime": "1_0"}}           asks at the first menu, after 0 s, about that recognising
  {"params": {"IDFA_Game_Proj_Pvlo": "1"}}        offers gold for a yes
)";
}

}  // namespace app
