/*
 * Keeps the account's ladder trophies as the server reports them and answers questions about their
 * names, strength, skills and models. Messages write into `state` and then emit `changed`;
 * requests such as wear() leave it alone until the server's news arrives. A Trophy is a plain
 * value, made from a record or from an item, so the functions that take one work for trophies the
 * player doesn't own as well. The rest is looked up in the setup tables, where a missing row
 * mostly counts as an empty one.
 */
#include "features/ladder/trophies/LadderTrophyManagerPrivate.h"

#include <map>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace LadderTrophyManager {
namespace {

constexpr Gate gate{.functionId = 559, .switchId = 514};

struct State {
  // By the id of the cup. A cup without an entry isn't owned.
  std::map<int64_t, msg::CupRecord> cups;
  int64_t worn = 0;
};
AccountState<State> state;

// What the server tells

void GS2U_cup_update(const msg::GS2U_cup_update& news) {
  for (const auto& record : news.m_cup_list) {
    // The record is stored first, since trophy() on the next line reads it back from the state.
    // Cups that the message doesn't list keep their records.
    state->cups[record.m_cup_id] = record;
    celebrate(trophy(record.m_cup_id));
  }
  showNewGrade();
  eventHub::emit(changed);
}
void GS2U_update_cup_equip(const msg::GS2U_update_cup_equip& news) {
  state->worn = news.m_cup_id;
  eventHub::emit(changed);
}
// Only the error matters here; the worn cup itself changes through GS2U_update_cup_equip.
void GS2U_cup_equip_ret(const msg::GS2U_cup_equip_ret& reply) { refused(reply.m_err_code); }

const Handlers handlers{GS2U_cup_update, GS2U_update_cup_equip, GS2U_cup_equip_ret};

}  // namespace

// Trophies

const LMatch1v1CupGradeUpRow& gradeRow(int64_t cup, int64_t grade) {
  return LMatch1v1CupGradeUpData.Get(key(cup, grade)).orEmpty();
}
List<int64_t> all() {
  List<int64_t> cups;
  for (const auto& row : LMatch1v1CupModelData.rows())
    if (row.IsShow == 1) cups.push_back(row.ID);
  // Gives a fixed order by id, whatever the order of the table's rows.
  std::ranges::sort(cups);
  return cups;
}
// Points into the state itself, so a change through it is a change of the stored record; owned()
// is the way to just read.
msg::CupRecord* record(int64_t cup) { return lookUp(state->cups, cup); }
LookupResult<msg::CupRecord> owned(int64_t cup) { return record(cup); }
int64_t worn() { return state->worn; }
void wear(int64_t cup) { send(msg::U2GS_cup_equip_req{cup}); }

Trophy trophy(int64_t cup) {
  const auto has = owned(cup);
  // Filled by position, so it depends on the order of Trophy's fields. A cup that isn't owned has
  // only its id set.
  return has ? Trophy{cup, has->m_chara, has->m_stage, has->m_lv, has->m_stamp} : Trophy{.cup = cup};
}
Trophy trophyOfItem(int64_t itemId) {
  const auto& item = ItemData.Get(itemId).orEmpty();
  return {
      .cup = item.Order,
      .grade = std::max<int64_t>(item.DetailedType2, 1),
      .stage = std::max<int64_t>(item.DetailedType3, 1)};
}

// The keys of these names are numbered in a row: "1v1Cup_Doc39" is the name of the first grade.
std::string gradeName(int64_t grade) { return phrase(str("1v1Cup_Doc", 38 + grade)); }
std::string cupName(int64_t cup) { return phrase(str("1v1Cup_Doc", 82 + cup)); }
// Stamp 1 is "1v1Cup_Doc73" and cup 1 is "1v1Cup_Doc83", which leaves room for 10 stamps before
// the two rows would overlap.
std::string stampName(int64_t number) { return phrase(str("1v1Cup_Doc", 72 + number)); }
std::string nameOf(const Trophy& trophy) {
  return phrase("1v1Cup_Doc2", gradeName(trophy.grade), cupName(trophy.cup), trophy.stage);
}
std::string colouredName(const Trophy& trophy) {
  // The colour is that of the item which stands for this grade of the cup.
  return Markup::inColourOf(
      ScriptCallHost::GetItemPinzhi(gradeRow(trophy.cup, trophy.grade).ShowID), nameOf(trophy));
}

int64_t battleValue(const Trophy& trophy) {
  // Attributes from the stage, grade, level and stamps are gathered in one list and valued
  // together at the end.
  PropertyList all;
  all.addRows(LMatch1v1CupData.Get(key(trophy.cup, trophy.stage)).orEmpty().AttrBase);
  all.addRows(gradeRow(trophy.cup, trophy.grade).AttrAdd);
  all.addRows(LMatch1v1CupLevelData.Get(trophy.level).orEmpty().AttrAdd);
  // Of the stamps only the last active one counts.
  all.addRows(LMatch1v1CupMarkData.Get(key(trophy.cup, trophy.stamps)).orEmpty().AttrAdd);
  return BattleValueManager::battleValue(all);
}

List<Skill> skillsOf(int64_t cup, int64_t grade) {
  const auto& row = gradeRow(cup, grade);
  // The limit is read from the row of the first grade, whatever grade was asked for. The table's
  // size keeps a huge limit from running the loop below far past the rows.
  const int64_t top = std::min(gradeRow(cup, 1).RareTypeLimit, LMatch1v1CupGradeUpData.rows().size());
  List<Skill> skills;
  for (const bool isSoul : {false, true}) {
    const auto column = isSoul ? &LMatch1v1CupGradeUpRow::Skill2 : &LMatch1v1CupGradeUpRow::Skill1;
    auto levelAt = [&](const LMatch1v1CupGradeUpRow& row) {
      // SkillLv holds the level of the ordinary skills at 0 and that of the soul's at 1; isSoul
      // serves as the index. A missing number is level 0.
      return row.SkillLv.size() > isSoul ? row.SkillLv[isSoul] : 0;
    };
    const int64_t level = levelAt(row);
    for (int64_t i = 0; i < (row.*column).size(); ++i) {
      auto offer = [&](const LMatch1v1CupGradeUpRow& row, int64_t level) {
        const auto& all = row.*column;
        // Another grade may list fewer skills than this one, so its entry at `i` is checked before
        // use.
        if (i >= all.size() || all[i].size() < 2) return SkillOffer();
        return SkillOffer{.owner = cup, .type = all[i][0], .skill = all[i][1], .level = level};
      };
      Skill skill{offer(row, level), {}, isSoul};
      // Looks for the first higher grade that raises the level. With levels 1, 1, 2 at grades 2,
      // 3, 4, the next skill seen from grade 2 is that of grade 4, at level 2. If no grade does,
      // `next` stays empty.
      for (int64_t higher = grade + 1; higher <= top && !skill.next.skill; ++higher)
        if (levelAt(gradeRow(cup, higher)) > level) skill.next = offer(gradeRow(cup, higher), level + 1);
      skills.push_back(skill);
      // Of the soul's skills only the first is taken.
      if (isSoul) break;
    }
  }
  return skills;
}

List<Skill> mainSkillsOf(int64_t cup, int64_t grade) {
  List<Skill> skills;
  // Takes the first of the list and the soul's. If there are no ordinary skills the soul's is
  // first itself, and is added once.
  for (const Skill& skill : skillsOf(cup, grade))
    if (skills.empty() || skill.isSoul) skills.push_back(skill);
  return skills;
}

// Screens

std::optional<PlacedModel> model(int64_t cup, Place place) {
  const auto row = LMatch1v1CupModelData.Get(cup);
  if (!row) return {};
  // Place is used as an index, so the columns must stay in the order of its values.
  const List<int64_t>* const columns[]{
      &row->GradeUpModel, &row->QualityModel, &row->ChampionModel, &row->SecondModel};
  // Size, position, rotation. The last angle is also the model's own scale, in percent.
  const auto& at = *columns[static_cast<size_t>(place)];
  // Positions up to 6 are read below, so a shorter row means that there is no model for this
  // place.
  if (at.size() < 7) return {};
  return PlacedModel{
      .what = {.configId = row->ModelID, .scale = double(at[6]) / 100},
      .position = Vector3(double(at[1]), double(at[2]), double(at[3])),
      .rotation = Vector3(double(at[4]), double(at[5]), double(at[6])),
      .scale = double(at[0]),
      .clip = {}};
}

namespace {

const FeatureTab tab{
    PlayerTabs::panel,
    tabOfTrophies,
    {.name = "1v1Cup_Doc1",
     .show = [] { LadderTrophyPanel.Open(); },
     .hide = [] { LadderTrophyPanel.Close(); },
     .shows = [] { return gate.isOpen(); },
     .redPoint = [] { return anyOf(all(), [](int64_t cup) { return canRaise(cup); }); }}};

const JumpTarget jump{
    {gate.functionId},
    [](const JumpRequest& to) { PlayerTabs::Open(tabOfTrophies, to.back); },
    [] { return gate.isOpen(); }};

}  // namespace
static void openTrophies() { PlayerTabs::Open(tabOfTrophies); }

}  // namespace LadderTrophyManager

namespace King1V1TrophyDevelopManager = LadderTrophyManager;  // its name outside the layer
MODULE(
    "ui/1V1KingPanel/King1V1TrophyDevelopManager", King1V1TrophyDevelopManager,
    knownAs("OpenKing1V1TrophyDevelopPanel", openTrophies))

}  // namespace layer
