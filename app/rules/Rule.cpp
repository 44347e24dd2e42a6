/*
 * Turns the text of rules and table cells into arguments, numbers, rows and costs, and keeps the
 * list of rules. Arguments are split once and read by index on demand. Costs pass through rowsIn
 * first, then lose the rows of other careers or are multiplied in goodsIn.
 */
#include "app/rules/Rule.h"

#include "app/RecordNotation.h"
#include "core/str.h"
#include "core/textAndNumbers.h"

namespace layer {

// The words are views and own no text, so the rule's text has to outlive these arguments.
RuleArguments::RuleArguments(std::string_view rule) : words_(recordNotation::partsOf(rule)) {}

std::string_view RuleArguments::operator[](size_t index) const {
  return index < words_.size() ? words_[index] : std::string_view();
}
std::string_view RuleArguments::at(size_t index) const {
  if (index >= words_.size())
    throw std::invalid_argument(str("something is missing after ", words_.empty() ? "(" : words_.back()));
  return words_[index];
}
int64_t RuleArguments::number(size_t index, int64_t otherwise) const {
  return index < words_.size() ? numberIn(words_[index]) : otherwise;
}
List<int64_t> RuleArguments::ids(size_t index) const {
  static constexpr Field field{"", FieldKind::list, 0, &itemOf<FieldKind::u64>, &listOf<int64_t>};
  List<int64_t> ids;
  readValue(at(index), field, &ids);
  return ids;
}
std::optional<std::string_view> RuleArguments::named(std::string_view name) const {
  // The space keeps "eat" from matching "eats [[30001, 1]]". A name that stands alone gives an
  // empty text, which differs from no result.
  for (const std::string_view word : words_)
    if (word == name || word.starts_with(str(name, ' '))) return trimmed(word.substr(name.size()));
  return {};
}

int64_t numberIn(std::string_view text) {
  if (text.empty()) return 0;
  int64_t number = 1, divisor = 1;
  const auto parts = split(text, "/");
  for (const auto factor : split(parts[0], "*")) {
    int64_t value = 0;
    readValue(factor, itemOf<FieldKind::i64>, &value);
    number = math::product(number, value);
  }
  if (parts.size() > 1) readValue(parts[1], itemOf<FieldKind::i64>, &divisor);
  // Dividing last keeps the fraction: 300*5000/10000 is 1500000 / 10000 = 150. A divisor below 1
  // counts as 1.
  return number / std::max<int64_t>(divisor, 1);
}

int64_t numberAt(std::string_view column, const std::vector<int64_t>& key) {
  const size_t times = column.find('*');
  const int64_t number = numberIn(recordNotation::cell(column.substr(0, times), key));
  if (times == column.npos) return number;
  const std::string_view factor = column.substr(times + 1);
  // A factor with a dot is another cell, read with the first number of the key, which therefore
  // can't be empty here. One without a dot is a plain number.
  return math::product(
      number, factor.find('.') == factor.npos ? numberIn(factor) : numberAt(factor, {key[0]}));
}

Rows rowsIn(std::string_view text) {
  static constexpr Field row{"", FieldKind::list, 0, &itemOf<FieldKind::i64>, &listOf<int64_t>};
  static constexpr Field field{"", FieldKind::list, 0, &row, &listOf<List<int64_t>>};
  if (text.empty()) return {};
  std::string plain;  // without the names of fields
  for (size_t i = 0; text.find('(') != text.npos && i < text.size(); ++i) {
    const char c = text[i];
    // Jumps to the space after a field's name, which ++i then skips: [(m_item_id 5, m_num 2)]
    // becomes [[5, 2]].
    if (std::isalpha(static_cast<unsigned char>(c))) i = std::min(text.find(' ', i), text.size());
    else plain += c == '(' ? '[' : c == ')' ? ']' : c;
  }
  if (!plain.empty()) text = plain;
  // A lone row such as [5, 2] gets outer brackets, while [] stays a list without rows.
  const bool isSingle = text.starts_with('[') && !text.starts_with("[[") && text != "[]";
  Rows rows;
  readValue(isSingle ? str('[', text, ']') : std::string(text), field, &rows);
  if (!plain.empty())  // the third field of a record, whether it is bound, has no place in a row
    for (auto& row : rows) row.resize(std::min<size_t>(row.size(), 2));
  return rows;
}

Rows costsFor(const Character& who, std::string_view text) {
  Rows rows = rowsIn(text);
  // With career 1004, [1002, 5, 2] goes and [1004, 5, 2] stays. [1001, 50] also stays, as two
  // numbers are too few to name a career.
  erase_if(rows, [career = who.info().m_career](const auto& row) {
    // A row that begins with the number of a career is only for that one.
    return row.size() > 2 && row[0] > 1000 && row[0] != career;
  });
  return rows;
}

List<Cost> goodsIn(const Rows& rows, int64_t times) {
  List<Cost> goods = allCosts(rows);
  for (Cost& good : goods) good.count = math::product(good.count, times);
  return goods;
}

List<Cost> goodsIn(const List<ItemCellData>& cells) {
  List<Cost> goods;
  for (const ItemCellData& cell : cells) goods.push_back({cell.m_itemId, cell.m_itemNum});
  return goods;
}

std::string rowsOf(const List<Cost>& goods) {
  std::string rows;
  for (const Cost& good : goods) rows += str(rows.empty() ? "" : ", ", '[', good.item, ", ", good.count, ']');
  return str('[', rows, ']');
}

std::vector<Rule>& Rule::all() {
  // Built at the first call, so that Rules objects in other sources can register during static
  // initialization in whatever order they run.
  static std::vector<Rule> rules;
  return rules;
}
const Rule* Rule::find(std::string_view name) {
  const auto rule = std::ranges::find(all(), name, &Rule::name);
  // Points into the vector, so a rule added later can make it invalid.
  return rule == all().end() ? nullptr : &*rule;
}

}  // namespace layer
