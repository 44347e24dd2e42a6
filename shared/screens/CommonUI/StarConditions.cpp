#include "shared/screens/CommonUI/StarConditions.h"

#include "core/print.h"
#include "features/dungeons/GameBattleManager.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/FBManager.h"
#include "shared/cells/CW.h"
#include "shared/screens/CommonUI/Cells.h"

using ScriptCallHost::String;

namespace CommonUI {
namespace {

// What the text of a kind of condition names before its value.
enum class Names { nothing, skill, monster, machine, item };
struct Wording {
  int64_t kind;
  Names names;
  bool inHundredths = false;
};
constexpr Wording shortWordings[] = {
    {2, Names::nothing, true}, {4, Names::nothing, true},  {5, Names::skill},
    {9, Names::nothing, true}, {13, Names::nothing, true}, {14, Names::item},
};
constexpr Wording wordings[] = {
    {2, Names::nothing, true}, {5, Names::skill}, {9, Names::monster, true}, {10, Names::machine}};

std::string nameOf(Names what, int64_t id) {
  switch (what) {
    case Names::skill: return ScriptCallHost::GetSkillSkillNameString(id);
    case Names::monster: return GameBattleManager::nameOfMonster(id);
    case Names::machine:
      if (auto row = Dungeon_machineData.Get(id)) return row->Namestring;
      return "";
    default: return "";
  }
}
constexpr std::string_view tables[] = {"", "Skill", "Monster", "Dungeon_machine"};

struct Text {
  std::string text;
  bool isComplete = true;
};
Text textOf(const StarCondition& condition, std::span<const Wording> wordings) {
  if (condition.index == 0) return {String("Havo_hint_text0")};
  const auto& rule = DungeonBaseNewData.Get(condition.dungeonId)->EvalCond[condition.index - 1];
  int64_t kind = rule[0], about = rule[1], value = rule[2];
  auto wording = std::ranges::find(wordings, kind, &Wording::kind);
  auto [names, inHundredths] = wording == wordings.end() ? std::pair(Names::nothing, false)
                                                         : std::pair(wording->names, wording->inHundredths);
  std::string key = str("Havo_hint_text", kind);
  std::string number =
      inHundredths && value % 100 ? str(double(value) / 100) : str(value / (inHundredths ? 100 : 1));
  if (names == Names::nothing) return {String(key, number)};
  if (names == Names::item) return {String(key, ScriptCallHost::GetItemName(value))};
  std::string name = nameOf(names, about);
  if (!name.empty()) return {String(key, name, number)};
  std::string missing = str(tables[static_cast<int>(names)], "表缺失：", about);
  print_e(missing);
  return {missing, false};
}

Node addRow(Node parent, const StarCondition& condition) {
  Node row = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonUI/EvalCondPrefab", parent);
  row.setName(str(condition.index));
  Stars_Init(row.child("Image"), condition.met ? condition.stars : 0, condition.stars);
  return row;
}

}  // namespace

Node Havo_AddItems_Main(Node parent, const StarCondition& condition, StarColours colours) {
  constexpr Color white, green = Color::rgb(0x5A, 0xCA, 0x2E), darkGreen = Color::rgb(0x03, 0x9A, 0x0A);
  constexpr struct {
    Color met, open;
  } palette[] = {{green, white}, {darkGreen, Color::rgb(0xFF, 0xEC, 0xBF)}, {darkGreen, white}};
  const auto& [met, open] = palette[static_cast<int>(colours)];
  Node row = addRow(parent, condition);
  if (auto [text, isComplete] = textOf(condition, shortWordings); isComplete) row.setText(text);
  row.setColor(condition.met ? met : open);
  return row;
}

Node Havo_AddItems(Node parent, const StarCondition& condition, bool greenWhenMet) {
  Node row = addRow(parent, condition);
  auto [text, isComplete] = textOf(condition, wordings);
  std::string_view colour = !condition.met ? "grey" : greenWhenMet ? "#5ACA2E" : "white";
  row.setText(isComplete ? CW::W(colour, text) : text);
  return row;
}

}  // namespace CommonUI
