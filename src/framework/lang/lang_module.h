#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/data/config_read.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_types.h"

namespace GameFrame {

// A row of the table of texts, and of that of pictures: one column for each language.
template <class Cell>
struct LangRow : BaseConfig {
  std::string id;
  Cell zh_cn, zh_tw, en, ja, ko, ru, sp, fr, po, ge, ar, It, Ma, Vi, In;
  const std::string& UniqueID() const { return id; }
  GF_RECORD(id, zh_cn, zh_tw, en, ja, ko, ru, sp, fr, po, ge, ar, It, Ma, Vi, In)

  // None for a type that is no language.
  const Cell* CellOf(ELangType type) const {
    static constexpr Cell LangRow::*const columns[] = {
        &LangRow::zh_cn, &LangRow::zh_tw, &LangRow::en, &LangRow::ja, &LangRow::ko,
        &LangRow::ru,    &LangRow::sp,    &LangRow::fr, &LangRow::po, &LangRow::ge,
        &LangRow::ar,    &LangRow::It,    &LangRow::Ma, &LangRow::Vi, &LangRow::In};
    return IsLanguage(static_cast<int32_t>(type)) ? &(this->*columns[static_cast<int32_t>(type)]) : nullptr;
  }
};
using LangData = LangRow<std::string>;
using ImageData = LangRow<std::vector<std::string>>;  // atlas, sprite

// Turns every "\n" that a table spells out into a line break.
std::string WithLineBreaks(std::string text);

// Texts and pictures by key in the player's language, which it chooses at start and switches on request.
// Texts of templates that have a key="…" follow it by themselves; code gives a text a key with
// engine::Text::SetKey.
class LangModule : public GameFrameModule {
 public:
  int32_t Priority() const override { return 30; }
  void Initialize() override;
  void Shutdown() override;

  // Once, after all modules are initialised: the player's earlier choice, else the device's language as far
  // as the library has it.
  void SetLocalLangLibrary(LocalELangLibrary library, ELangType defaultType);
  ELangType LangType() const { return langType_; }
  // Refreshes every text and picture at once and remembers the choice. A language that is not in the library
  // falls back to the default one.
  void SwitchLang(ELangType type);

  // A key that the table lacks is returned as it is. "\n" written out in the table becomes a line break.
  std::string Get(const std::string& key) const;
  std::string Get(const std::string& key, ELangType type) const;  // as the table has it
  template <class... Values>
  std::string GetFormat(const std::string& key, const Values&... values) const {
    return Utility::Text::Format(Get(key), values...);
  }
  // Atlas and sprite; two empty texts for a key that the table lacks.
  const std::vector<std::string>& GetImageData(const std::string& key) const;

  // In place of the table "LanguageConfig", which is otherwise read on first use.
  void SetLangData(OrderedMap<std::string, LangData> table);

  static ELangType GetAPPLangType(LocalELangLibrary library, ELangType defaultType);
  // True until the device's region or the language is another than simplified Chinese.
  static bool CheckIsChinaPhone();

  static inline ELangType LangTypeStatic = ELangType::ZH_CN;  // in force for the whole process
  static inline bool IsChinaPhone = true;
  // The device's language by the code of its services; set by the room above. Empty: 0.
  static inline std::function<int32_t()> systemLanguage;

 private:
  ELangType langType_ = ELangType::ZH_CN;
  mutable std::optional<OrderedMap<std::string, LangData>> langTable_;
  mutable std::optional<OrderedMap<std::string, ImageData>> imageTable_;
};

// A text key that reads as its text.
struct Lang {
  std::string key;
  std::string Value() const;
};

}  // namespace GameFrame
