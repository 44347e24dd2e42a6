#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace layer::headless {

// How well typed words name a thing, the best first. Capitals and signs don't count: "98" is all of "¥98".
enum class NameMatch {
  exact,        // all that is written on it
  exactInCode,  // it is the widget's whole name in the code
  words,        // some of its words, in their order: "goblins march" for "The goblins march"
  // Beginnings of its words: "heal pot" for "Healing potion x8". They have 3 letters at least, but for a
  // single one that begins the first word: "be" for "Begin".
  beginnings,
  // The whole text beside it, also after its own name: "buy red gem", where a fine red gem isn't meant.
  wholeBeside,
  beside,      // some words of the text beside it, also after its own name: "invite tom"
  part,        // any 3 letters in a row, or more
  partInCode,  // the same in its name in the code
  none
};

class TypedWords {
 public:
  explicit TypedWords(std::string_view text);

  NameMatch match(std::string_view name) const;  // never gives exactInCode, partInCode, wholeBeside or beside
  NameMatch matchBeside(std::string_view name, std::string_view beside) const;
  bool isNumber() const;
  bool isShort() const;  // fewer than 3 letters: perhaps something else is meant

 private:
  std::string text_;
  std::vector<std::string> words_;
};

}  // namespace layer::headless
