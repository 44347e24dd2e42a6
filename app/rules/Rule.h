#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "app/Character.h"

namespace layer {

// The arguments of a rule, split at the commas. A missing one reads as an empty text or 0.
class RuleArguments {
 public:
  explicit RuleArguments(std::string_view rule);
  size_t size() const { return words_.size(); }
  std::string_view operator[](size_t index) const;
  std::string_view at(size_t index) const;  // throws when it is missing
  int64_t number(size_t index, int64_t otherwise = 0) const;
  List<int64_t> ids(size_t index) const;
  // What follows a name among the arguments: named("eats") gives [[30001, 1]] of "eats [[30001, 1]]". Nothing
  // without that name.
  std::optional<std::string_view> named(std::string_view name) const;

 private:
  std::vector<std::string_view> words_;
};

int64_t numberIn(std::string_view text);  // also of a product such as 300*5000/10000; 0 for an empty text
Rows rowsIn(std::string_view text);  // reads rows as tables write them, or records: [(m_item_id 5, m_num 2)]
// Only the rows for their career, where each career has its own.
Rows costsFor(const Character& who, std::string_view rows);
List<Cost> goodsIn(const Rows& rows, int64_t times = 1);
List<Cost> goodsIn(const List<ItemCellData>& cells);  // from the cells of a screen
inline List<Cost> goodsIn(std::string_view rows, int64_t times = 1) { return goodsIn(rowsIn(rows), times); }
std::string rowsOf(const List<Cost>& goods);  // "[[1001, 50]]"
// A number from a table: PetLevel.Exp gives 0 when there is no such row. "A.B*C.D" multiplies two cells; the
// second one is in the row of the key's first number.
int64_t numberAt(std::string_view column, const std::vector<int64_t>& key);

// What an answer can do to a character, beside sending records: "pay(...)". Each source in this folder has
// the rules of one subject; app/servers/README.md explains those that several files use.
struct Rule {
  std::string_view name;
  void (*does)(Character& who, const RuleArguments& arguments, const Character::Record& request);

  static const Rule* find(std::string_view name);  // nullptr when there is none
  static std::vector<Rule>& all();
};
struct Rules {
  Rules(std::initializer_list<Rule> rules) { Rule::all().insert(Rule::all().end(), rules); }
};

}  // namespace layer
