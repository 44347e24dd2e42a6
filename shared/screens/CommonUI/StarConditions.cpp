#include "shared/screens/CommonUI/StarConditions.h"

#include "config/columns.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/FBManager.h"
#include "shared/cells/Prefabs/loadOnce.h"

using ScriptCallHost::phrase;

namespace CommonUI {
namespace {

std::string textOf(const StarCondition& condition) {
  if (condition.index == 0) return phrase("Havo_hint_text0");
  const auto [kind, about, value] =
      columns<3>(DungeonBaseNewData.Get(condition.dungeonId)->EvalCond[condition.index - 1]);
  const std::string key = str("Havo_hint_text", kind);
  switch (kind) {
    case 2:  // these count in hundredths
    case 4:
    case 9:
    case 13: return phrase(key, value % 100 ? str(double(value) / 100) : str(value / 100));
    case 5:  // how often a skill is used
      if (auto skill = ScriptCallHost::GetSkillSkillNameString(about); !skill.empty())
        return phrase(key, skill, value);
      print_e(str("Skill表缺失：", about));
      return "";
    case 14: return phrase(key, ScriptCallHost::GetItemName(value));  // an item
    default: return phrase(key, value);
  }
}

}  // namespace

Node Havo_AddItems_Main(Node parent, const StarCondition& condition) {
  const Node row = Prefabs::loadOnce(parent, str(condition.index), "UI/Prefabs/CommonUI/EvalCondPrefab");
  row.setText(textOf(condition));
  row.setColor(condition.met ? Color::rgb(0x5A, 0xCA, 0x2E) : Color());
  Prefabs::loadOnce(row.child("Image"), "Star_Prefabs(Clone)", "UI/Prefabs/CommonUI/Star_Prefabs")
      .setGrey(!condition.met);
  return row;
}

}  // namespace CommonUI
