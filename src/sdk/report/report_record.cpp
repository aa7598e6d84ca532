/*
 * Writes event records as JSON text. ToReport and ToJson both walk the properties through
 * VisitAll, which adds the game's name after the record's own fields, and differ in how they treat
 * empty texts. ReportLiteral does the escaping for ToReport, one UTF-16 unit at a time.
 */
#include "sdk/report/report_record.h"

#include <string_view>

#include "engine/base/utf8.h"

namespace KRMSDK {
namespace {

void AppendUnit(std::string& literal, char16_t unit) {
  constexpr std::u16string_view kShort = u"\n\r\t\b\f\"\\";
  constexpr std::string_view kLetters = "nrtbf\"\\";
  if (const size_t at = kShort.find(unit); at != std::u16string_view::npos) {
    // Both tables share their order: a tab is at index 2 in kShort, and kLetters[2] is 't', which
    // gives \t.
    literal += {'\\', kLetters[at]};
  } else if (unit >= 0x20 && unit <= 0x7E) {
    literal += static_cast<char>(unit);
  } else {
    literal += "\\u";
    for (int shift = 12; shift >= 0; shift -= 4) literal += "0123456789ABCDEF"[unit >> shift & 15];
  }
}

}  // namespace

std::string ReportLiteral(const std::string& text) {
  std::string literal = "\"";
  for (const char16_t unit : engine::utf8::ToUtf16(text)) AppendUnit(literal, unit);
  return literal + '"';
}

namespace NewReport::JsonProperties {

void NewReportJsonPropertiesBase::VisitAll(const Visitor& visitor) const {
  auto* self = const_cast<NewReportJsonPropertiesBase*>(this);  // the visitors of const operations only read
  self->Visit(visitor);
  visitor.onText("game_name", self->gameName_);
}

void NewReportJsonPropertiesBase::ClearProperties() {
  // Calls Visit and not VisitAll, which is why the game's name survives.
  Visit({[](const char*, Text& text) { text = ""; }, [](const char*, int32_t& number) { number = 0; }});
}

std::string NewReportJsonPropertiesBase::ToReport() const {
  std::string json = "{";
  const auto add = [&json](const char* name, const std::string& value) {
    if (json.size() > 1) json += ',';
    json += '"' + std::string(name) + "\":" + value;
  };
  // A text that was never set becomes a bare null, while an empty one becomes "".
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
  // Numbers are written even when 0, so only a record without numbers can end up here with no
  // members.
  return members.empty() ? "" : '{' + members + '}';
}

}  // namespace NewReport::JsonProperties
}  // namespace KRMSDK
