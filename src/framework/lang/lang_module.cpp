#include "framework/lang/lang_module.h"

#include <cctype>
#include <utility>

#include "engine/base/reset.h"
#include "engine/prefs/prefs.h"
#include "engine/render/text_layout.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/lang/ui_lang.h"

namespace GameFrame {

namespace {

constexpr const char* kChoice = "ELangType";
constexpr int32_t kSimplifiedChinese = 1;  // the device's code

const char* NameOf(ELangType type) {
  static constexpr const char* const names[] = {"ZH_CN", "ZH_TW", "EN", "JA", "KO", "RU", "SP", "Fr",
                                                "Po",    "Ge",    "AR", "It", "Ma", "Vi", "In"};
  return IsLanguage(static_cast<int32_t>(type)) ? names[static_cast<int32_t>(type)] : "";
}

int32_t DeviceCode() {
  return LangModule::systemLanguage ? LangModule::systemLanguage() : 0;
}

// The language of a device's code; none for codes of languages that the game does not know.
std::optional<ELangType> LanguageOf(int32_t code) {
  static constexpr std::pair<int32_t, ELangType> known[] = {
      {0, ELangType::EN},  {1, ELangType::ZH_CN}, {2, ELangType::ZH_TW}, {3, ELangType::Fr},
      {4, ELangType::It},  {5, ELangType::Ge},    {6, ELangType::SP},    {7, ELangType::SP},
      {9, ELangType::RU},  {10, ELangType::KO},   {11, ELangType::JA},   {13, ELangType::Po},
      {14, ELangType::AR}, {22, ELangType::In},   {23, ELangType::Vi},   {25, ELangType::Ma}};
  for (const auto& [deviceCode, type] : known)
    if (deviceCode == code) return type;
  return std::nullopt;
}

ELangType FallBack(ELangType wanted, LocalELangLibrary library, ELangType defaultType) {
  const bool chinese = wanted == ELangType::ZH_CN && Contains(library, ELangType::ZH_TW);
  const ELangType taken = chinese ? ELangType::ZH_TW : defaultType;
  CLog::CodeLog(Utility::Text::Format("本地版本库没有当前语言[{0}]：回退到默认语言[{1}]", NameOf(wanted),
                                      NameOf(taken)));
  return taken;
}

void FollowLanguage(ELangType type) {
  LangModule::LangTypeStatic = type;
  std::string language = NameOf(type);
  for (char& letter : language) letter = static_cast<char>(std::tolower(letter));
  engine::Fonts::SetLanguage(language);
}

const engine::OnReset reset(engine::ResetStep::Memory, [] { FollowLanguage(ELangType::ZH_CN); });

// None while the tables have not arrived.
template <class Row>
std::optional<OrderedMap<std::string, Row>> ReadTable(const char* name) {
  if (!ConfigRead::configRes) {
    CLog::Error("Lang:配置文件AB资源为null");
    return std::nullopt;
  }
  return ConfigRead::readConfig<Row>(name).value_or(OrderedMap<std::string, Row>());
}

}  // namespace

std::string WithLineBreaks(std::string text) {
  for (size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at + 1)) {
    text[at] = '\n';
    text.erase(at + 1, 1);
  }
  return text;
}

void LangModule::Initialize() {
  engine::Text::textOfKey = [this](const std::string& key) -> std::optional<std::string> {
    if (!langTable_ && !ConfigRead::configRes) return std::nullopt;
    return Get(key);
  };
  FinishInitialize();
}

void LangModule::Shutdown() {
  engine::Text::textOfKey = nullptr;
  langTable_.reset();
  imageTable_.reset();
  isInitialized = false;
}

void LangModule::SetLocalLangLibrary(LocalELangLibrary library, ELangType defaultType) {
  GlobalData::appDefaultLangType = defaultType;
  GlobalData::localELangLibrary = library;
  langType_ = GetAPPLangType(library, defaultType);
  CheckIsChinaPhone();
}

ELangType LangModule::GetAPPLangType(LocalELangLibrary library, ELangType defaultType) {
  const int32_t chosen = engine::Prefs().GetInt(kChoice, -1);
  ELangType type = static_cast<ELangType>(chosen);
  if (IsLanguage(chosen)) {
    CLog::CodeLog("APP主动设置的语言:" + std::to_string(chosen));
  } else {
    const int32_t code = DeviceCode();
    CLog::CodeLog("系统语言：" + std::to_string(code));
    const std::optional<ELangType> known = LanguageOf(code);
    const ELangType needed = known.value_or(ELangType::EN);
    type = Contains(library, needed) ? known.value_or(defaultType) : FallBack(needed, library, defaultType);
  }
  FollowLanguage(type);
  return type;
}

bool LangModule::CheckIsChinaPhone() {
  if (DeviceCode() != kSimplifiedChinese || LangTypeStatic != ELangType::ZH_CN) IsChinaPhone = false;
  return IsChinaPhone;
}

void LangModule::SwitchLang(ELangType type) {
  if (type == langType_) return;
  if (!IsLanguage(static_cast<int32_t>(type)) || !Contains(GlobalData::localELangLibrary, type)) {
    CLog::CodeLog("当前选择的语言，本地没有相应的语言库，即将使用默认语言");
    langType_ = GlobalData::appDefaultLangType;
    return;
  }
  langType_ = type;
  FollowLanguage(type);
  IUILang::RefreshAll();
  engine::Prefs().SetInt(kChoice, static_cast<int32_t>(type));
  engine::Prefs().Save();
  CLog::CodeLog(Utility::Text::Format("主动设置语言={0}", NameOf(type)));
}

std::string LangModule::Get(const std::string& key) const {
  return WithLineBreaks(Get(key, langType_));
}

std::string LangModule::Get(const std::string& key, ELangType type) const {
  if (!langTable_) langTable_ = ReadTable<LangData>("LanguageConfig");
  const LangData* row = langTable_ ? langTable_->Find(key) : nullptr;
  const std::string* text = row ? row->CellOf(type) : nullptr;
  return text ? *text : key;
}

const std::vector<std::string>& LangModule::GetImageData(const std::string& key, ELangType type) const {
  static const std::vector<std::string> none(2);
  if (!imageTable_) imageTable_ = ReadTable<ImageData>("MLanguageImageConfig");
  const ImageData* row = imageTable_ ? imageTable_->Find(key) : nullptr;
  const auto* image = row ? row->CellOf(type) : nullptr;
  return image && image->size() > 1 ? *image : none;
}

std::string Lang::Value() const {
  return GameFrameEntry::GetModule<LangModule>()->Get(key);
}

std::string Lang::GetValue(ELangType type) const {
  return GameFrameEntry::GetModule<LangModule>()->Get(key, type);
}

}  // namespace GameFrame
