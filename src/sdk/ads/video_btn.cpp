/*
 * Holds the one table of video buttons and reads it at the first lookup, unless SetVideoBtnData
 * has handed one over before.
 */
#include "sdk/ads/video_btn.h"

#include <utility>

#include "framework/core/data/config_read.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"

namespace GameFrame::SDK {
namespace {

VideoBtnManager::Table table;
bool isFinal = false;

void Load() {
  if (isFinal) return;
  // isFinal stays false, so the next lookup tries again.
  if (!ConfigRead::configRes) return CLog::Error("videoBtn:配置文件AB资源为null");
  CLog::Log("videoBtn:读取视频按钮数据");
  table = ConfigRead::readConfig<VideoBtnData>("VideoBtnConfig").value_or(VideoBtnManager::Table());
  // Set even when reading gave nothing: the empty table is then kept.
  isFinal = true;
}

}  // namespace

const VideoBtnData* VideoBtnManager::GetVideoBtnData(int32_t id) {
  Load();
  const VideoBtnData* row = table.Find(id);
  if (!row) CLog::Warning(Utility::Text::Format("未找到视频按钮数据===[{0}]", id));
  // Points into table and lasts only until that is replaced.
  return row;
}

void VideoBtnManager::SetVideoBtnData(Table data) {
  table = std::move(data);
  isFinal = true;
}

}  // namespace GameFrame::SDK
