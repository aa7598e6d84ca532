#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/data/config_read.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_types.h"

namespace GameFrame {

// A row of the tables of texts and pictures as a server keeps them: one column for each language but the
// last.
template <class Cell>
struct LangServerRow : BaseConfig {
  std::string id;
  Cell zh_cn, zh_tw, en, ja, ko, ru, sp, fr, po, ge, ar, It, Ma, Vi;
  const std::string& UniqueID() const { return id; }
  GF_RECORD(id, zh_cn, zh_tw, en, ja, ko, ru, sp, fr, po, ge, ar, It, Ma, Vi)
};
using LangServerConfig = LangServerRow<std::string>;
using LangImageServerConfig = LangServerRow<std::vector<std::string>>;

// A row of the game's own tables.
template <class Cell>
struct LangRow : LangServerRow<Cell> {
  Cell In;
  GF_RECORD_OF(LangServerRow<Cell>, In)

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
    return GetFormat(key, langType_, values...);
  }
  template <class... Values>
  std::string GetFormat(const std::string& key, ELangType type, const Values&... values) const {
    return Utility::Text::Format(WithLineBreaks(Get(key, type)), values...);
  }
  // Atlas and sprite; two empty texts for a key that the table lacks.
  const std::vector<std::string>& GetImageData(const std::string& key) const {
    return GetImageData(key, langType_);
  }
  const std::vector<std::string>& GetImageData(const std::string& key, ELangType type) const;

  // In place of the tables "LanguageConfig" and "MLanguageImageConfig", which are otherwise read on first
  // use.
  void SetLangData(OrderedMap<std::string, LangData> table) { langTable_ = std::move(table); }
  void SetImageData(OrderedMap<std::string, ImageData> table) { imageTable_ = std::move(table); }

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
  std::string GetValue(ELangType type) const;  // as the table has it
};

}  // namespace GameFrame
