#pragma once

#include <string>
#include <vector>

namespace app {

// Ends the present command; the run stops and names its line together with this text.
[[noreturn]] void Fail(const std::string& what);

// One line of a script, divided by blanks. "Quoted words" hold blanks, \n is a line break in them, '#' begins
// a comment. From an opening brace on, all is one word as it stands.
class Words {
 public:
  explicit Words(const std::string& line);

  size_t Count() const { return words_.size(); }
  // These fail when the word is missing or is no number.
  const std::string& Text(size_t at) const;
  double Number(size_t at) const;
  int Whole(size_t at) const { return static_cast<int>(Number(at)); }
  // A missing word has this value.
  std::string Text(size_t at, const std::string& otherwise) const;
  double Number(size_t at, double otherwise) const;

 private:
  std::vector<std::string> words_;
};

}  // namespace app
