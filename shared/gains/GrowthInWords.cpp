/*
 * Formats growth steps as three texts: the label with the old value, the new value, and the gain
 * in brackets. The variants of Line differ in how they write a number, and each applies the same
 * format to all three parts. setRanks() fills the two rank texts separately.
 */
#include "shared/gains/GrowthInWords.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

using ItemDisplay::attributeName;
using Line = GrowthInWords::Line;

namespace {

// Whole values lose their decimals: 12.0 is written as 12, while 12.5 goes through the text
// conversion for doubles.
std::string numberText(double value) {
  int64_t whole = math::floor(value);
  return double(whole) == value ? str(whole) : str(value);
}
std::string inBrackets(std::string_view gain) { return str("(+", gain, ")"); }

}  // namespace

Line Line::plain(std::string_view label, double before, double now) {
  return {str(label, ' ', numberText(before)), numberText(now), inBrackets(numberText(now - before))};
}
// Dividing by 100 turns ten-thousandths into percent, kept to two decimals: 1250 growing to 1500
// gives 12.5%, 15% and (+2.5%).
Line Line::share(std::string_view label, double before, double now) {
  auto percent = [](double value) { return numberText(rounded(value / 100, 2)) + "%"; };
  return {str(label, ' ', percent(before)), percent(now), inBrackets(percent(now - before))};
}
Line Line::attribute(int64_t id, double before, double now) {
  auto value = [id](double value) { return Prefabs::attributeValueText(id, math::floor(value)); };
  return {str(attributeName(id), ' ', value(before)), value(now), inBrackets(value(now - before))};
}
Line Line::worth(int64_t before, int64_t now) {
  using ScriptCallHost::GetNumberString;
  return {
      str(ScriptCallHost::phrase("Sevenday_Title16"), ' ', GetNumberString(before)), GetNumberString(now),
      inBrackets(GetNumberString(math::difference(now, before)))};
}
// Reduces each attribute list to one battle value, then leaves the wording to the overload for
// whole numbers.
Line Line::worth(const PropertyList& before, const PropertyList& now) {
  return worth(BattleValueManager::battleValue(before), BattleValueManager::battleValue(now));
}

void GrowthInWords::setRanks(int64_t before, int64_t now) {
  auto rank = [](int64_t rank) { return ScriptCallHost::phrase("{0}阶", rank); };
  rankBefore = rank(before);
  rankNow = rank(now);
}

}  // namespace layer
