#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "app/Character.h"

namespace layer {

// What stands between the brackets of a rule, parted at the commas. What isn't there reads as nothing or 0.
class RuleArguments {
 public:
  explicit RuleArguments(std::string_view rule);
  size_t size() const { return words_.size(); }
  std::string_view operator[](size_t index) const;
  std::string_view at(size_t index) const;  // throws when it is missing
  int64_t number(size_t index, int64_t otherwise = 0) const;
  List<int64_t> ids(size_t index) const;
  // What follows that name, wherever it stands: "eats" gives [[30001, 1]] of "eats [[30001, 1]]".
  std::optional<std::string_view> named(std::string_view name) const;

 private:
  std::vector<std::string_view> words_;
};

int64_t numberIn(std::string_view text);  // also 300*5000/10000; 0 where a row is missing
Rows rowsIn(std::string_view text);       // as tables write them, or records: [(m_item_id 5, m_num 2)]
Rows costsFor(const Character& who, std::string_view rows);  // some are written for each career
List<Cost> goodsIn(const Rows& rows, int64_t times = 1);
List<Cost> goodsIn(const List<ItemCellData>& cells);  // what a screen shows
inline List<Cost> goodsIn(std::string_view rows, int64_t times = 1) { return goodsIn(rowsIn(rows), times); }
std::string rowsOf(const List<Cost>& goods);  // as answers write them
// The number in that table and column, PetLevel.Exp; 0 without such a row. Of teams_base.GemCons*Item.UseParam2 the
// second one stands in the row of the key's first number.
int64_t numberAt(std::string_view column, const std::vector<int64_t>& key);

// What an answer does to the character whose request it is, beside the records that it sends. Each source in this folder
// has those of one subject; app/servers/README.md tells of those that several files use.
struct Rule {
  std::string_view name;
  void (*does)(Character& who, const RuleArguments& arguments, const Character::Record& request);

  static const Rule* find(std::string_view name);  // nothing when there is none
  static std::vector<Rule>& all();
};
struct Rules {
  Rules(std::initializer_list<Rule> rules) { Rule::all().insert(Rule::all().end(), rules); }
};

}  // namespace layer
