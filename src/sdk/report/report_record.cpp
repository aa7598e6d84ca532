#include "sdk/report/report_record.h"

namespace KRMSDK {
namespace {

// One Unicode character from UTF-8, moving on; bytes that are no UTF-8 read as U+FFFD.
char32_t NextCharacter(const std::string& text, size_t& at) {
  const auto first = static_cast<unsigned char>(text[at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
  if (more == 0 || first > 0xF4) return 0xFFFD;
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    if (at >= text.size() || (text[at] & 0xC0) != 0x80) return 0xFFFD;
    character = character << 6 | (text[at++] & 0x3F);
  }
  return character;
}

void AppendUnit(std::string& literal, char32_t unit) {
  literal += "\\u";
  for (int shift = 12; shift >= 0; shift -= 4) literal += "0123456789ABCDEF"[unit >> shift & 15];
}

void AppendCharacter(std::string& literal, char32_t character) {
  constexpr const char* kShort = "\n\r\t\b\f\"\\";
  constexpr const char* kLetters = "nrtbf\"\\";
  const std::string_view shorts = kShort;
  if (const size_t at = character < 0x80 ? shorts.find(static_cast<char>(character)) : std::string_view::npos;
      at != std::string_view::npos) {
    literal += '\\';
    literal += kLetters[at];
  } else if (character >= 0x20 && character <= 0x7E) {
    literal += static_cast<char>(character);
  } else if (character < 0x10000) {
    AppendUnit(literal, character);
  } else {
    AppendUnit(literal, 0xD800 + ((character - 0x10000) >> 10));
    AppendUnit(literal, 0xDC00 + ((character - 0x10000) & 0x3FF));
  }
}

}  // namespace

std::string ReportLiteral(const std::string& text) {
  std::string literal = "\"";
  for (size_t at = 0; at < text.size();) AppendCharacter(literal, NextCharacter(text, at));
  return literal + '"';
}

namespace NewReport::JsonProperties {

void NewReportJsonPropertiesBase::VisitAll(const Visitor& visitor) const {
  auto* self = const_cast<NewReportJsonPropertiesBase*>(this);  // the visitors of const operations only read
  self->Visit(visitor);
  visitor.onText("game_name", self->gameName_);
}

void NewReportJsonPropertiesBase::ClearProperties() {
  Visit({[](const char*, Text& text) { text = ""; }, [](const char*, int32_t& number) { number = 0; }});
}

std::string NewReportJsonPropertiesBase::ToReport() const {
  std::string json = "{";
  const auto add = [&json](const char* name, const std::string& value) {
    if (json.size() > 1) json += ',';
    json += '"' + std::string(name) + "\":" + value;
  };
  VisitAll({[&](const char* name, Text& text) { add(name, text ? ReportLiteral(*text) : "null"); },
            [&](const char* name, int32_t& number) { add(name, std::to_string(number)); }});
  return json + '}';
}

std::string NewReportJsonPropertiesBase::ToJson() const {
  std::string members;
  const auto add = [&members](const char* name, const std::string& value) {
    members += (members.empty() ? "\"" : ",\"") + std::string(name) + "\":" + value;
  };
  VisitAll({[&](const char* name, Text& text) {
              if (text && !text->empty()) add(name, '"' + *text + '"');
            },
            [&](const char* name, int32_t& number) { add(name, std::to_string(number)); }});
  return members.empty() ? "" : '{' + members + '}';
}

}  // namespace NewReport::JsonProperties
}  // namespace KRMSDK
