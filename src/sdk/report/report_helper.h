#pragma once

#include <concepts>
#include <string>

#include "framework/core/data/record.h"
#include "framework/core/text/text.h"
#include "sdk/report/report_record.h"

namespace KRMSDK {

class ReportHelper {
 public:
  // The short form of any record: every value as a text, without what is empty. "" for none.
  template <GameFrame::Record T>
  static std::string ToNewReportJsonProperties(const T* obj) {
    if (!obj) return "";
    std::string members;
    const auto add = [&members](const char* name, const auto& value) {
      const std::string text = GameFrame::TextValue(value).ToString();
      if (!text.empty())
        members += (members.empty() ? "\"" : ",\"") + std::string(name) + "\":" + ReportLiteral(text);
    };
    obj->VisitFields(add);
    if constexpr (std::derived_from<T, NewReportJsonProperties>) add("game_name", obj->game_name());
    return "{" + members + "}";
  }
};

}  // namespace KRMSDK
