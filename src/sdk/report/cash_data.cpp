/*
 * Keeps the report counts in one static record and moves it to and from a JSON file in the user
 * data folder. LoadSDKCashData has to run before counts are changed, since it replaces the whole
 * record; SaveSDKCashData writes all of it back.
 */
#include "sdk/report/cash_data.h"

#include <algorithm>
#include <exception>
#include <optional>

#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"

namespace KRMSDK::CashData {
namespace {

using GameFrame::CLog;
using GameFrame::Tools::Json;

std::string FilePath() {
  return GameFrame::GamePath::Instance().UserDataPath() + GameFrame::AppSetting::MineGameName() +
         "CashData.txt";
}

}  // namespace

GuideCashData& CashData::GetGuideCashData(int32_t guideId, std::vector<GuideCashData>& list) {
  const auto known =
      std::find_if(list.begin(), list.end(), [guideId](const auto& g) { return g.guideId == guideId; });
  return known != list.end() ? *known : list.emplace_back(GuideCashData{guideId, 0});
}

CashData& CashDataUtility::SDKCashData() {
  static CashData data;
  return data;
}

void CashDataUtility::LoadSDKCashData() {
  const std::string path = FilePath();
  // No file yet, as on a first run: the record in memory stays as it is.
  if (!GameFrame::FileManager::IsFileExists(path)) return;
  std::optional<CashData> read;
  const auto text = engine::files::ReadGood(path, [&read](const std::string& content) {
    // Content that does not parse is refused here, which leaves read empty and gives a fresh
    // record below.
    read = Json::ToObject<CashData>(content);
    return read.has_value();
  });
  SDKCashData() = read.value_or(CashData());
  if (text) CLog::LogCode("读取SDK数据:" + *text);
}

void CashDataUtility::SaveSDKCashData() {
  const std::string text = Json::ToJson(SDKCashData());
  CLog::LogCode("缓存SDK数据:" + text);
  try {
    // A failed save costs only the file; the counts in memory stay.
    GameFrame::FileManager::SaveFile(FilePath(), text, true);
  } catch (const std::exception& error) {  // reports never fail towards the game
    CLog::Error("The counts of the reports are not saved: " + std::string(error.what()));
  }
}

}  // namespace KRMSDK::CashData
