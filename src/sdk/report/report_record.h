#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace KRMSDK {

// An event on its way to the device: its name and what is told with it.
class NewReportJsonProperties {
 public:
  using Text = std::optional<std::string>;
  virtual ~NewReportJsonProperties() = default;

  virtual const Text& game_name() const = 0;
  virtual void game_name(Text name) = 0;
  virtual void ClearProperties() = 0;  // texts to "", numbers to 0; the game's name stays
  virtual std::string GetEventKey() const = 0;
  virtual std::string ToJson() const = 0;  // short form, without what is empty
};

namespace NewReport::JsonProperties {

// Base of all event records. The game's name is always the last property.
class NewReportJsonPropertiesBase : public NewReportJsonProperties {
 public:
  const Text& game_name() const override { return gameName_; }
  void game_name(Text name) override { gameName_ = std::move(name); }
  void ClearProperties() override;
  std::string ToJson() const override;
  // What the device gets: every property in its order, ASCII only.
  std::string ToReport() const;

 protected:
  struct Visitor {
    std::function<void(const char* name, Text& text)> onText;
    std::function<void(const char* name, int32_t& number)> onNumber;
  };
  virtual void Visit(const Visitor& visitor) = 0;

 private:
  void VisitAll(const Visitor& visitor) const;
  Text gameName_;
};

// A record type: the properties of Keys under the name that Self states.
template <class Self, class Keys>
class EventRecord : public NewReportJsonPropertiesBase, public Keys {
 public:
  std::string GetEventKey() const override { return Self::EventKey; }

 protected:
  void Visit(const Visitor& visitor) override {
    Keys::VisitFields([&]<class Field>(const char* name, Field& field) {
      if constexpr (std::same_as<Field, int32_t>) {
        visitor.onNumber(name, field);
      } else {
        visitor.onText(name, field);
      }
    });
  }
};

}  // namespace NewReport::JsonProperties

// A text between double quotes: escaped, and everything beyond ASCII as \uXXXX with capital digits.
std::string ReportLiteral(const std::string& text);

}  // namespace KRMSDK
