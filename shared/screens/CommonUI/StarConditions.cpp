/*
 * Adds a row for one star condition of a dungeon: stars that are lit or grey, and a text built
 * from the dungeon's `EvalCond`. Both public functions share `addRow` and `textOf`, and differ in
 * how much the text names and how it is coloured.
 */
#include "shared/screens/CommonUI/StarConditions.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/screens/CommonUI/Stars.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonUI {
namespace {

// Index 0 needs no dungeon row. Any other index needs one, and counts from 1: index 2 reads
// `EvalCond[1]`.
std::string textOf(const StarCondition& condition, bool namesAll) {
  if (condition.index == 0) return phrase("Havo_hint_text0");
  const auto [kind, about, value] =
      columns<3>(DungeonBaseNewData.Get(condition.dungeonId)->EvalCond[condition.index - 1]);
  // A value of 300 becomes 3 by whole division, while 250 goes through a double to keep its
  // fraction.
  const std::string key = str("Havo_hint_text", kind), count = str(value),
                    hundredths = value % 100 ? str(double(value) / 100) : str(value / 100);
  // A missing name is printed and gives an empty text, so the row stands there without words.
  auto named = [&, about = about](std::string_view name, std::string_view table, std::string_view count) {
    if (!name.empty()) return phrase(key, name, count);
    printError(str(table, "表缺失：", about));
    return std::string();
  };
  // Cases that break, and kinds without a case, end at the plain count below.
  switch (kind) {
    case 2: return phrase(key, hundredths);
    case 4:
    case 13: return phrase(key, namesAll ? count : hundredths);
    case 5: return named(ScriptCallHost::GetSkillSkillNameString(about), "Skill", count);
    case 9:
      return namesAll ? named(MonsterInfo::nameOf(about), "Monster", hundredths) : phrase(key, hundredths);
    case 10:
      if (!namesAll) break;
      return named(Dungeon_machineData.Get(about).orEmpty().Namestring, "Dungeon_machine", count);
    case 14:
      if (namesAll) break;
      return phrase(key, ScriptCallHost::GetItemName(value));
  }
  return phrase(key, count);
}

Node addRow(Node parent, const StarCondition& condition) {
  const Node row = Prefabs::loadOnce(parent, str(condition.index), "UI/Prefabs/CommonUI/EvalCondPrefab");
  lightStarRow(row.child("Image"), condition.stars, condition.met);
  return row;
}

}  // namespace

Node addMainStarCondition(Node parent, const StarCondition& condition) {
  const Node row = addRow(parent, condition);
  row.setText(textOf(condition, false));
  // Set in both cases, since a row used again may still be green from before.
  row.setColor(condition.met ? Color::rgb(0x5A, 0xCA, 0x2E) : Color());
  return row;
}

Node addStarCondition(Node parent, const StarCondition& condition, MetColour colour) {
  const Node row = addRow(parent, condition);
  // Here the colour is part of the text's markup, not set on the row.
  const std::string_view met = colour == MetColour::white ? "white" : "'#5ACA2E'";
  row.setText(Markup::withColour(condition.met ? met : "grey", textOf(condition, true)));
  return row;
}

namespace byName {
static Node Havo_AddItems(
    int64_t index, Node parent, int64_t dungeonId, bool met, std::optional<int64_t> stars,
    std::optional<int64_t> colour) {
  // Without a colour the text is white when met; any number but 1 makes it green.
  return CommonUI::addStarCondition(
      parent, {index, dungeonId, met, stars.value_or(1)},
      colour.value_or(1) == 1 ? MetColour::white : MetColour::green);
}
}  // namespace byName

}  // namespace CommonUI

MODULE("manager/CommonUI", CommonUI, byName::Havo_AddItems)

}  // namespace layer
