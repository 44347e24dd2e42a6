/*
 * Compares attribute rows from before and after a step of growth and puts the rises into words.
 * attributeGain does the comparison, and both the text and the node writers call it row by row.
 * raceBonusName then decides the wording: an empty name means a plain attribute, shown as a name
 * with a plus sign, and any other is shown with a percentage. The byName wrappers turn script
 * values into rows first.
 */
#include "shared/screens/CommonUI/AttributeGains.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonUI {
namespace {

// Empty for all other attributes.
std::string raceBonusName(int64_t attribute, bool isTalent) {
  if (attribute >= 47 && attribute <= 51)
    return phrase(isTalent ? "天赋.对克制种族伤害加成" : "光环.对克制种族伤害加成");
  if (attribute >= 52 && attribute <= 56)
    return phrase(isTalent ? "天赋.对克制种族伤害减免" : "光环.对克制种族伤害减免");
  return "";
}
// The value is in ten-thousandths, so 250 means 2.5 percent.
std::string shareText(int64_t value) { return Markup::inBrown(ScriptCallHost::GetPercent(value, 10000)); }

}  // namespace

std::string raceBonusText(const AttributeRows& attributes, bool isTalent) {
  std::string text;
  for (const auto& row : attributes)
    if (const std::string name = raceBonusName(row[0], isTalent); !name.empty())
      text += str(name, shareText(row[1]), '\n');
  return text;
}

// An attribute without an earlier row has gained its whole value. With a row of 100 before, 130
// gives 30 and 100 gives 0. If an attribute is listed twice, an equal row does not end the search,
// and the first row that differs decides.
int64_t attributeGain(const AttributeRows& before, int64_t attribute, int64_t value) {
  int64_t gain = value;
  for (const auto& row : before)
    if (row[0] == attribute && (gain = math::difference(value, row[1])) != 0) break;
  return gain;
}

// Each rise overwrites the text, so the last one in table order remains. A drop is logged and
// skipped, and the result is empty if nothing rose.
std::string lastGainText(const AttributeRows& now, const AttributeRows& before) {
  std::string text;
  for (const auto& row : now) {
    const int64_t gain = attributeGain(before, row[0], row[1]);
    if (gain < 0) printError("配置错误：属性小于0.。");
    if (gain <= 0) continue;
    const std::string name = raceBonusName(row[0], true);
    text = name.empty() ? ItemDisplay::attributeName(row[0]) + Markup::inBrown(str("+", gain))
                        : name + shareText(gain);
  }
  return text;
}

void showFirstGain(const AttributeRows& now, const AttributeRows& before, const GainTexts& texts) {
  const auto gained =
      std::ranges::find_if(now, [&](const auto& row) { return attributeGain(before, row[0], row[1]) > 0; });
  // Attribute 0 stands for no gain. It has no race name either, so the code below then blanks the
  // three texts and hides the plain node.
  const int64_t attribute = gained == now.end() ? 0 : (*gained)[0];
  const int64_t gain = attribute ? attributeGain(before, attribute, (*gained)[1]) : 0;
  const std::string race = raceBonusName(attribute, true);
  const bool isPlain = attribute && race.empty();
  texts.attribute.setActive(isPlain);
  texts.race.setText(race.empty() ? "" : race + shareText(gain));
  texts.name.setText(isPlain ? ItemDisplay::attributeName(attribute) : "");
  texts.value.setText(isPlain ? Markup::inBrown(str("+", gain)) : "");
}

namespace byName {
static AttributeRows rows(const Value& list) {
  // Takes the first two entries of each row, the attribute and its value, and ignores the rest.
  AttributeRows rows;
  for (const Value& row : list.list()) rows.push_back({row.list()[0].whole(), row.list()[1].whole()});
  return rows;
}
static std::string AttributeID(const Value& attributes, bool isTalent) {
  return CommonUI::raceBonusText(rows(attributes), isTalent);
}
static int64_t AttributeList(const Value& before, int64_t attribute, int64_t value) {
  return CommonUI::attributeGain(rows(before), attribute, value);
}
static std::string AttributeComm(const Value& now, const Value& before) {
  return CommonUI::lastGainText(rows(now), rows(before));
}
}  // namespace byName

}  // namespace CommonUI

MODULE("manager/CommonUI", CommonUI, byName::AttributeID, byName::AttributeList, byName::AttributeComm)

}  // namespace layer
