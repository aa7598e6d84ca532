/*
 * Evaluates the expressions in braces within a text. FillIn copies what lies outside the braces
 * and gives each inside to a Parser of its own, whose methods call each other from the loosest
 * binding, Choice, down to Single. They compute while they read and share only the position at_,
 * so every operand is evaluated, even one that can't change the result. Values stay texts between
 * the steps; arithmetic and the ordering signs turn them into numbers. Failures are thrown with
 * the expression in the message.
 */
#include "pack/templates/expression.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

namespace pack {
namespace {

// At most two digits behind the point, none that are not needed.
std::string NumberText(double number) {
  // Works on whole hundredths: 2.5 becomes 250, then 2 and 50, then "2.5". The sign comes from the
  // hundredths because the whole part of -0.05 is 0 and has none; -0.001 rounds to 0 and gives
  // "0", not "-0".
  const long long hundredths = std::llround(number * 100);
  const long long whole = std::llabs(hundredths) / 100, rest = std::llabs(hundredths) % 100;
  std::string text = (hundredths < 0 ? "-" : "") + std::to_string(whole);
  if (rest == 0) return text;
  // A rest of 5 needs the zero in front, ".05"; a rest of 50 loses the one behind, ".5".
  text += rest < 10 ? ".0" : ".";
  text += std::to_string(rest % 10 == 0 ? rest / 10 : rest);
  return text;
}

// Values are texts; a calculation reads them as numbers.
class Parser {
 public:
  // Keeps a view and a reference, so the text and the variables must outlive the parser.
  Parser(std::string_view text, const Variables& variables) : text_(text), variables_(variables) {}

  std::string Whole() {
    std::string value = Choice();
    Skip();
    if (at_ < text_.size()) Fail("unexpected \"" + std::string(text_.substr(at_)) + "\"");
    return value;
  }

 private:
  [[noreturn]] void Fail(const std::string& why) const {
    throw std::runtime_error("{" + std::string(text_) + "}: " + why);
  }
  void Skip() {
    while (at_ < text_.size() && std::isspace(static_cast<unsigned char>(text_[at_]))) ++at_;
  }
  bool Take(std::string_view sign) {
    Skip();
    // Only a match moves past the sign; on a miss just the whitespace is consumed, so callers can
    // try one sign after another. At the end of the text substr gives an empty view.
    if (text_.substr(at_, sign.size()) != sign) return false;
    at_ += sign.size();
    return true;
  }
  void Expect(std::string_view sign) {
    if (!Take(sign)) Fail("expected \"" + std::string(sign) + "\"");
  }
  double Number(const std::string& value) const {
    // An empty argument counts as 0 in calculations. Other texts must be numbers to their last
    // character: "12px" fails at the p.
    if (value.empty()) return 0;
    char* end = nullptr;
    const double number = std::strtod(value.c_str(), &end);
    if (*end != 0) Fail("\"" + value + "\" is no number");
    return number;
  }
  static std::string Truth(bool value) { return value ? "1" : "0"; }

  std::string Choice() {
    std::string condition = Or();
    if (!Take("?")) return condition;
    // Both branches are read to get past them, so an unknown argument fails even in the branch
    // that isn't chosen. Recursion lets choices be chained: a ? b : c ? d : e.
    std::string yes = Choice();
    Expect(":");
    std::string no = Choice();
    return IsTrue(condition) ? yes : no;
  }
  std::string Or() {
    std::string value = And();
    while (Take("||")) {
      const std::string right = And();
      // The result is "1" or "0", not an operand: 'a' || 'b' gives "1".
      value = Truth(IsTrue(value) || IsTrue(right));
    }
    return value;
  }
  std::string And() {
    std::string value = Comparison();
    while (Take("&&")) {
      const std::string right = Comparison();
      value = Truth(IsTrue(value) && IsTrue(right));
    }
    return value;
  }
  std::string Comparison() {
    const std::string left = Sum();
    // Equality compares texts: 1.0 == 1 is false, but 0.5 + 0.5 == 1 is true, because Exact writes
    // the sum as "1".
    if (Take("==")) return Truth(left == Sum());
    if (Take("!=")) return Truth(left != Sum());
    // The longer signs come first, else "<" would match the start of "<=" and leave "=" where a
    // value is expected. Comparisons don't chain: Whole rejects the rest of a < b < c.
    if (Take("<=")) return Truth(Number(left) <= Number(Sum()));
    if (Take(">=")) return Truth(Number(left) >= Number(Sum()));
    if (Take("<")) return Truth(Number(left) < Number(Sum()));
    if (Take(">")) return Truth(Number(left) > Number(Sum()));
    return left;
  }
  std::string Sum() {
    std::string value = Product();
    for (;;) {
      if (Take("+")) {
        value = Exact(Number(value) + Number(Product()));
      } else if (Take("-")) {
        value = Exact(Number(value) - Number(Product()));
      } else {
        return value;
      }
    }
  }
  std::string Product() {
    std::string value = Single();
    for (;;) {
      if (Take("*")) {
        value = Exact(Number(value) * Number(Single()));
      } else if (Take("/")) {
        value = Exact(Number(value) / Number(Single()));
      } else {
        return value;
      }
    }
  }
  // Whole numbers as such, so that they compare with what a template says.
  static std::string Exact(double number) {
    // A fraction keeps six digits for the next step: 1 / 3 gives "0.333333".
    return number == std::round(number) ? NumberText(number) : std::to_string(number);
  }
  std::string Single() {
    if (Take("(")) {
      std::string value = Choice();
      Expect(")");
      return value;
    }
    // Binds tighter than any sign between two values: !a == b means (!a) == b.
    if (Take("!")) return Truth(!IsTrue(Single()));
    if (Take("-")) return Exact(-Number(Single()));
    if (Take("'")) {
      const size_t end = text_.find('\'', at_);
      if (end == std::string_view::npos) Fail("a ' is missing");
      std::string value(text_.substr(at_, end - at_));
      at_ = end + 1;
      return value;
    }
    const size_t start = at_;
    while (at_ < text_.size() &&
           (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '.' || text_[at_] == '_'))
      ++at_;
    const std::string word(text_.substr(start, at_ - start));
    if (word.empty()) Fail("a value is missing");
    // Returned unchecked; only Number rejects a word such as "12px", so it may still serve as a
    // text.
    if (std::isdigit(static_cast<unsigned char>(word[0])) || word[0] == '.') return word;
    return Take("(") ? Call(word) : Variable(word);
  }
  std::string Call(const std::string& function) {
    const double first = Number(Choice());
    double result = first;
    if (function == "round") {
      result = std::round(first);
    } else {
      Expect(",");
      const double second = Number(Choice());
      if (function != "min" && function != "max") Fail("there is no function \"" + function + "\"");
      result = function == "min" ? std::min(first, second) : std::max(first, second);
    }
    Expect(")");
    return Exact(result);
  }
  std::string Variable(const std::string& name) const {
    auto found = variables_.find(name);
    if (found == variables_.end()) Fail("there is no argument \"" + name + "\"");
    return found->second;
  }

  std::string_view text_;
  const Variables& variables_;
  size_t at_ = 0;
};

// Calculated values carry all their digits up to here.
std::string Tidy(const std::string& value) {
  const size_t point = value.find('.');
  // Fewer than six digits behind the point are left as written, so "0.125" stays. Longer ones are
  // rounded: "0.333333" becomes "0.33", and 1 / 3 * 3, calculated as "0.999999", becomes "1".
  // Texts that aren't numbers pass unchanged.
  if (point == std::string::npos || value.size() - point < 7) return value;
  char* end = nullptr;
  const double number = std::strtod(value.c_str(), &end);
  return *end == 0 ? NumberText(number) : value;
}

}  // namespace

bool IsTrue(std::string_view value) {
  return !value.empty() && value != "0" && value != "false";
}

std::string FillIn(std::string_view text, const Variables& variables) {
  std::string result;
  for (size_t at = 0;;) {
    const size_t open = text.find('{', at);
    result += text.substr(at, open - at);
    if (open == std::string_view::npos) return result;
    // The first } ends the expression, even one inside quotes.
    const size_t close = text.find('}', open);
    if (close == std::string_view::npos)
      throw std::runtime_error("a } is missing in \"" + std::string(text) + "\"");
    result += Tidy(Parser(text.substr(open + 1, close - open - 1), variables).Whole());
    at = close + 1;
  }
}

}  // namespace pack
