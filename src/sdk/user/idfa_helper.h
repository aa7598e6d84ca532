#pragma once

#include <cstdint>

namespace KRMSDK::IDFA {

enum class IDFAState : int32_t {
  NoIDFA,          // the device has no advertising identifier
  NoOpenIDFA,      // adverts may not use it
  NoReceiveAward,  // they may, and the reward for that waits
  ReceiveAward,    // it has been collected, whatever the player decides later
};

// The offer of a reward for letting adverts use the device's identifier, once for each player. The device
// says whether they may; an online parameter, whether there is an offer at all.
class IDFAHelper {
 public:
  // Whether the way to the offer may be shown.
  static bool RefreshIDFAEnterState();
  static void ClickIDFAEnterBtn();
  static IDFAState GetIDFAState();
  // Leads to where the player decides: the device's question, or its settings once that was answered.
  static void ClickOpenIDFABtn();
  // Whoever calls it pays.
  static void ReceiveIDFAAward();
};

}  // namespace KRMSDK::IDFA
