/*
 * Splits a script line into words and hands them out as text or numbers. The constructor goes
 * through the line once; the getters without a default call Fail, whose exception ends the
 * command.
 */
#include "app/script/words.h"

#include <cctype>
#include <stdexcept>
#include <utility>

#include "engine/base/numbers.h"

namespace app {

void Fail(const std::string& what) {
  throw std::runtime_error(what);
}

Words::Words(const std::string& line) {
  std::string word;
  // The second flag tells that a word has begun, even an empty one, so "" in quotes still counts
  // as a word.
  bool quoted = false, any = false;
  for (size_t i = 0; i < line.size(); ++i) {
    const char c = line[i];
    if (quoted && c == '\\' && i + 1 < line.size()) {
      const char next = line[++i];
      word += next == 'n' ? '\n' : next;
    } else if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (!quoted && !any && c == '{') {
      // Only a brace that begins a word counts. The rest of the line keeps its quotes, blanks and
      // '#': send {"a": 1} gives two words.
      words_.push_back(line.substr(i));
      return;
    } else if (!quoted && c == '#') {
      break;
    } else if (!quoted && std::isspace(static_cast<unsigned char>(c))) {
      if (any) words_.push_back(std::exchange(word, ""));
      any = false;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) words_.push_back(word);
}

const std::string& Words::Text(size_t at) const {
  if (at >= words_.size()) Fail("'" + words_[0] + "' wants more words");
  return words_[at];
}

double Words::Number(size_t at) const {
  if (at >= words_.size()) Fail("a number is missing");
  const auto number = engine::ToNumber<double>(words_[at]);
  if (!number) Fail("'" + words_[at] + "' is no number");
  return *number;
}

std::string Words::Text(size_t at, const std::string& otherwise) const {
  return at < words_.size() ? words_[at] : otherwise;
}

double Words::Number(size_t at, double otherwise) const {
  return at < words_.size() ? Number(at) : otherwise;
}

}  // namespace app
