#pragma once

#include <cstdint>

namespace GameFrame {

enum class ELangType : int32_t { ZH_CN, ZH_TW, EN, JA, KO, RU, SP, Fr, Po, Ge, AR, It, Ma, Vi, In };

// A set of languages: the flag of a language is 1 << its ELangType.
enum class LocalELangLibrary : int32_t {
  ZH_CN = 1,
  ZH_TW = 2,
  EN = 4,
  JA = 8,
  KO = 16,
  RU = 32,
  SP = 64,
  Fr = 128,
  Po = 256,
  Ge = 512,
  AR = 1024,
  It = 2048,
  Ma = 4096,
  Vi = 8192,
  In = 16384
};

constexpr LocalELangLibrary operator|(LocalELangLibrary a, LocalELangLibrary b) {
  return static_cast<LocalELangLibrary>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr LocalELangLibrary FlagOf(ELangType type) {
  return static_cast<LocalELangLibrary>(1 << static_cast<int32_t>(type));
}
constexpr bool Contains(LocalELangLibrary library, ELangType type) {
  return static_cast<int32_t>(library) & static_cast<int32_t>(FlagOf(type));
}
constexpr bool IsLanguage(int32_t value) {
  return value >= 0 && value <= static_cast<int32_t>(ELangType::In);
}

}  // namespace GameFrame
