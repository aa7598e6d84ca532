/*
 * Holds the naming rules of the import as fixed tables and tests on the spelling of names. Colours
 * and text sizes become style names, classes become folders, and controls become elements.
 * ControlTypes carries the only state, filled with declared types before it is asked; the other
 * functions depend on their arguments alone.
 */
#include "pack/import/names.h"

#include <algorithm>
#include <cmath>

namespace pack {

std::string ColourName(const std::string& hex) {
  static const std::map<std::string, std::string> names{
      {"FFFFFF", "white"},    {"F4F7FF", "text"},     {"BDC7EA", "text2"},     {"879FE3", "text3"},
      {"08243A", "ink"},      {"4A2A05", "goldInk"},  {"16206A", "bubbleInk"}, {"0B1040", "outline"},
      {"71FFFC", "aqua"},     {"2FD3CC", "aqua2"},    {"8DF6EC", "selected"},  {"FFCF6B", "gold"},
      {"F2A23E", "gold2"},    {"B69CFF", "violet"},   {"7F5BF0", "violet2"},   {"FF7D95", "rose"},
      {"FF4D6D", "red"},      {"6F8CF5", "glass"},    {"34FF8F", "met"},       {"FF3434", "broken"},
      {"6FEFE2", "great"},    {"A9BAFF", "good"},     {"E38CA0", "miss"},      {"35CDB9", "easy"},
      {"6C9BFF", "normal"},   {"F0659A", "hard"},     {"060924", "mask"},      {"070A22", "night950"},
      {"0B0F33", "night900"}, {"131A4B", "night800"}, {"1C2563", "night700"},  {"2C3883", "night600"},
      {"4350A8", "night500"}};
  // "#ffcf6b" becomes "FFCF6B" and then "gold". The text needs at least one character besides '#',
  // as substr throws otherwise.
  std::string plain = hex.substr(hex.find_first_not_of('#'));
  std::transform(plain.begin(), plain.end(), plain.begin(), ::toupper);
  auto found = names.find(plain);
  return found == names.end() ? plain : found->second;
}

std::string TextStyleName(double size, bool bold) {
  // Sizes are rounded first: 35.6 counts as 36, which is "label" when bold and "sentence" when
  // not.
  const int whole = static_cast<int>(std::lround(size));
  if (bold) {
    if (whole == 72) return "display";
    if (whole == 56) return "heading";
    if (whole == 44) return "title";
    if (whole == 36) return "label";
    if (whole == 32) return "caption";
    if (whole == 28) return "small";
  } else {
    if (whole == 36) return "sentence";
    if (whole == 32) return "body";
    if (whole == 28) return "note";
  }
  return "";
}

std::string StyleColour(const std::string& style) {
  // Any other style, the empty one included, has "text".
  return style == "body" || style == "small" || style == "note" ? "text2" : "text";
}

std::string FolderOf(const std::string& screen) {
  static const char* const user[] = {"OfflineUI",      "UserInfoUI",    "UserIconUI",
                                     "User_Rename_UI", "UserBindingUI", "Top_UserInfoUI"};
  static const char* const activity[] = {"GameEnterUI", "GameFunUI", "GameRewardUI", "SelectUnlockUI"};
  static const char* const top[] = {"ConfirmUI", "EvaluateUI"};
  auto among = [&](const auto& list) {
    return std::find(std::begin(list), std::end(list), screen) != std::end(list);
  };
  // Full names are tested before beginnings, and what matches nothing ends in MainMenu. An empty
  // result puts the file straight into the screens folder.
  if (among(user)) return "User/";
  if (among(top)) return "";
  for (const char* start : {"Fun_", "Reward_", "Settle_", "GameOver_"})
    if (screen.starts_with(start)) return "Activity/";
  if (among(activity)) return "Activity/";
  return screen.starts_with("Device_") ? "Device/" : "MainMenu/";
}

std::string ControlTypes::Of(const std::string& name) const {
  auto found = types_.find(name);
  // A declared type beats the spelling. Otherwise the beginning decides regardless of case:
  // "BtnStart" is a Button, "objFunUI" a Node.
  if (found != types_.end()) return found->second;
  std::string lower = name;
  std::transform(lower.begin(), lower.end(), lower.begin(), ::tolower);
  const std::pair<const char*, const char*> starts[] = {
      {"btn", "Button"},    {"text", "Text"},     {"tex", "Text"},
      {"img", "Image"},     {"image", "Image"},   {"scv", "ScrollView"},
      {"slider", "Slider"}, {"silder", "Slider"}, {"input", "InputField"}};
  for (const auto& [start, element] : starts)
    if (lower.starts_with(start)) return element;
  return "Node";
}

bool IsPageName(const std::string& name) {
  return name.ends_with("_Item") && (name.starts_with("Fun_") || name.starts_with("Reward_")) &&
         name != "Fun_BreakLevel_RewardItem";
}

bool IsItem(const std::string& name) {
  // Pages end in "Item" too, so they must be ruled out first. "Fun_WeekSTask_Item" is a page, but
  // "Fun_BreakLevel_RewardItem" lacks the underscore before "Item" and is an item.
  if (IsPageName(name)) return false;
  return (name.ends_with("Item") && !name.starts_with("obj")) || name == "LastDayReward" ||
         name == "objOneMusicTag" || name == "StateReward";
}

}  // namespace pack
