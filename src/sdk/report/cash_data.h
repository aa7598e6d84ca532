#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/data/record.h"

namespace KRMSDK::CashData {

// How often one guide was reported.
struct GuideCashData {
  int32_t guideId = 0;
  int32_t count = 0;
  GF_RECORD(guideId, count)
};

// What reports count over all runs.
struct CashData {
  std::vector<std::string> GameIsplayed;  // games that were started, in the order of their first start
  std::string lastGameName;
  std::vector<GuideCashData> StartguideCount;
  std::vector<GuideCashData> CompleteguideCount;  // skipped ones too
  GF_RECORD(GameIsplayed, lastGameName, StartguideCount, CompleteguideCount)

  // The guide's counter, made when it is missing. It stays valid until the list grows.
  static GuideCashData& GetGuideCashData(int32_t guideId, std::vector<GuideCashData>& list);
};

// The one live record and its file.
class CashDataUtility {
 public:
  static CashData& SDKCashData();
  static void LoadSDKCashData();  // a damaged file is set aside and counting starts anew
  static void SaveSDKCashData();
};

}  // namespace KRMSDK::CashData
