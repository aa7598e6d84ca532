/*
 * Clears the hooks of table reading at the Memory reset step and holds the plain helpers that the
 * reading templates call.
 */
#include "framework/core/data/config_read.h"

#include "engine/base/reset.h"

namespace GameFrame {
namespace {

const engine::OnReset reset(engine::ResetStep::Memory, [] {
  ConfigRead::configRes = nullptr;
  ConfigRead::IsUserJsonUtility = false;
});

}  // namespace

std::optional<std::string> ConfigRead::TextOf(const std::string& tableName) {
  // Without a source the table counts as missing and nothing is logged; calling an empty
  // std::function would throw.
  return configRes ? configRes(tableName) : std::nullopt;
}

void ConfigRead::LogUnreadable(const std::string& tableName) {
  CLog::Error("The table " + tableName + " is no list of rows: it counts as missing.");
}

void ConfigRead::LogRepeatedKey(const std::string& tableName, const TextValue& key) {
  CLog::Error("表[" + tableName + "]中有相同键(" + key.ToString() + ")");
}

}  // namespace GameFrame
