#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/data/json_value.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/data/record.h"

namespace sdk {

// What the stand-in device is like and how it answers. Read from a script file; tests and the debugger change
// it while the game runs. Each `next` list is used up in order, its last entry repeats.
struct DeviceScript {
  struct Device {
    int32_t language = -1;  // the game's code of the system language; -1: that of this computer
    int32_t online = 1;
    std::string network = "wifi";
    int32_t designMode = 0;  // not 0 while the store reviews the game: no videos then
    int32_t ageLevel = 12;
    // Whether adverts may recognise it: 0 no, 1 yes, -1 the player decides, 2 there is nothing to recognise.
    int32_t tracking = 0;
#ifdef __OPTIMIZE__
    bool debug = false;
#else
    bool debug = true;  // switches the debugger on
#endif
    int32_t dayShift = 0;  // days added to those since the first start
    GF_RECORD(language, online, network, designMode, ageLevel, tracking, debug, dayShift)
  };
  struct Ads {
    bool ready = true;
    float seconds = 5;
    std::vector<std::string> next{"watched"};  // watched, skipped, silent, twice
    GF_RECORD(ready, seconds, next)
  };
  struct Product {
    std::string name, price;  // what the purchase sheet shows; "": what the game calls it
    double days = 0;          // how long a subscription runs
    GF_RECORD(name, price, days)
  };
  struct Store {
    std::vector<std::string> next{"paid"};  // paid, refused, cancelled, late, left-open, fixed, twice
    bool renews = true;                     // subscriptions go on when their days are over
    double daySeconds = 24 * 3600;          // of those days; short ones let one see how they end
    std::vector<std::string> owned;         // product ids that a restore brings back beside what was bought
    GameFrame::OrderedMap<std::string, Product> products{// by the store's ids
                                                         {"com.keylight.week", {.days = 7}},
                                                         {"com.keylight.month", {.days = 30}},
                                                         {"com.keylight.year", {.days = 365}}};
    GF_RECORD(next, renews, daySeconds, owned, products)
  };
  struct Login {
    bool offered = false;
    std::vector<std::string> next{"ok"};  // ok, failed
    GF_RECORD(offered, next)
  };

  Device device;
  GameFrame::OrderedMap<std::string, std::string> params{{"pingjia2020", "2.5"}};  // online parameters
  Ads ads;
  Store store;
  Login login;
  std::string shareUrl = "https://keylight.example/play";
  std::vector<std::string> badWords;
  // Answers to questions that nobody is there to see: "Exit", "Notifications", "Consent", "Games".
  GameFrame::OrderedMap<std::string, bool> questions{
      {"Notifications", true}, {"Consent", true}, {"Games", true}};
  // Answers of any other method, by its name: {"isShowFeedback": false}.
  GameFrame::OrderedMap<std::string, GameFrame::Tools::JsonValue> answers;
  GF_RECORD(device, params, ads, store, login, shareUrl, badWords, questions, answers)
};

}  // namespace sdk
