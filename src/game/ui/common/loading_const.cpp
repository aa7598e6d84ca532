/*
 * Supplies the words of the loading screen from arrays in the code. GetLoadingStateText takes the
 * number of the state as an index into kStates, and GetDownloadText puts two sizes into kDownload.
 * Both choose the column through InLanguage, which falls back to English.
 */
#include "game/ui/common/loading_const.h"

#include <cstddef>
#include <cstdio>
#include <iterator>

#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"

namespace Proj_Pvlo::UI {

namespace {

// Every initialiser below follows this order of fields; since all are plain strings, a swap would
// compile and show the wrong language.
struct StateText {
  const char *cn, *tw, *en, *ja, *ko;
};
// In the order of LoadingState.
constexpr StateText kStates[] = {
    {"正在检查在线资源版本", "正在檢查線上資源版本", "Looking for new songs", "新しい曲を確認しています",
     "새로운 곡을 확인하는 중"},
    {"首次进入，正在解压核心资源", "首次進入，正在解壓核心資源", "Unpacking the songs for the first time",
     "はじめに曲を準備しています", "처음 한 번만 곡을 준비하는 중"},
    {"正在初始化音源", "正在初始化音源", "Tuning the piano", "ピアノを調律しています",
     "피아노를 조율하는 중"},
    {"正在读取资源", "正在讀取資源", "Setting the stage", "ステージを整えています", "무대를 준비하는 중"},
    {"正在初始化用户配置", "正在初始化使用者設定", "Reading your programme", "演目を確認しています",
     "공연 순서를 확인하는 중"},
    {"加载完成, 正在进入首页", "載入完成，正在進入首頁", "The hall opens", "まもなく開場します",
     "곧 문이 열립니다"},
    {"登录中...", "登入中...", "Signing in ...", "ログインしています...", "로그인하는 중..."},
};

constexpr StateText kDownload = {
    "正在下载新乐曲：{0} / {1} MB", "正在下載新樂曲：{0} / {1} MB", "Fetching new songs: {0} of {1} MB",
    "新しい曲をダウンロード中：{0} / {1} MB", "새 곡을 내려받는 중: {0} / {1} MB"};

const char* InLanguage(const StateText& text) {
  switch (GameFrame::LangModule::LangTypeStatic) {
    case GameFrame::ELangType::ZH_CN:
      return text.cn;
    case GameFrame::ELangType::ZH_TW:
      return text.tw;
    case GameFrame::ELangType::JA:
      return text.ja;
    case GameFrame::ELangType::KO:
      return text.ko;
    default:
      return text.en;
  }
}

// Counts a megabyte as 1000000 bytes and keeps one decimal: 4800000 becomes "4.8".
std::string Megabytes(int64_t bytes) {
  char text[30];
  std::snprintf(text, sizeof text, "%.1f", static_cast<double>(bytes) / 1e6);
  return text;
}

}  // namespace

const char* LoadingConst::GetLoadingStateText(LoadingState state) {
  // There are seven texts, so 7 and above give "". A new state needs its row at the same position,
  // or the later ones show the wrong text.
  const auto index = static_cast<size_t>(state);
  return index < std::size(kStates) ? InLanguage(kStates[index]) : "";
}

std::string LoadingConst::GetDownloadText(int64_t bytes, int64_t totalBytes) {
  return GameFrame::Utility::Text::Format(InLanguage(kDownload), Megabytes(bytes), Megabytes(totalBytes));
}

}  // namespace Proj_Pvlo::UI
