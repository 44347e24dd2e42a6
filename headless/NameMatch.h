#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace layer::headless {

// How well what somebody typed names a thing, from the best on. Neither case nor signs count: "98" is all of "¥98".
enum class NameMatch {
  exact,        // all that is written on it
  exactInCode,  // or all of its name there
  words,        // some of its words, in their order: "goblins march" of "The goblins march"
  beginnings,   // so they begin, with three letters at least: "heal pot" of "Healing potion x8"
  wholeBeside,  // all of a name beside it, also behind its own: "buy red gem", and no fine one
  beside,       // either of what stands beside it, also behind its own: "invite tom"
  part,         // any letters, three at least
  partInCode,
  none
};

class TypedWords {
 public:
  explicit TypedWords(std::string_view text);

  NameMatch match(std::string_view name) const;  // never in code or beside
  NameMatch matchBeside(std::string_view name, std::string_view beside) const;
  bool isNumber() const;
  bool isShort() const;  // hardly says so much

 private:
  std::string text_;
  std::vector<std::string> words_;
};

}  // namespace layer::headless
