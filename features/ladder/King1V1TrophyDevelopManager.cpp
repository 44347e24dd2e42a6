/*
 * Keeps the player's trophies as the server tells them, works out their names, skills, battle
 * value and next steps, and sends the requests that raise or wear them. The tables are read by
 * trophy and grade, stage or stamp; next() joins such a row with the owned record into a Raise,
 * which both the red point and feed() use. Requests leave the records as they are: these change
 * when an update or the answer about a stamp arrives, and then listeners are told. Cards and tips
 * are built from a Trophy, which may be the player's own or one that an item would give.
 */
#include "features/ladder/King1V1TrophyDevelopManager.h"

#include <map>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/anyOf.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/Items.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/buying/Buying.h"
#include "shared/cells/CW.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/cells/GetIconSprite/Skills.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/gains/ItemCard.h"
#include "shared/growth/GrownKind.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfoManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/TabHost.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

using ScriptCallHost::phrase;

namespace King1V1TrophyDevelopManager {
namespace {

constexpr Gate gate{.functionId = 559, .switchId = 514};

struct State {
  std::map<int64_t, msg::CupRecord> cups;
  int64_t worn = 0;
  std::map<int64_t, Trophy> celebrated;  // as they were when their cards came last
  int64_t usedItemOf = 0;                // a trophy whose grade an item raises now: its card shows
  Trophy fed;                            // as it was when it was fed last
  int64_t stampsPaid = 0;                // of the trophy whose next stamp was asked for, with that one
  int64_t risen = 0;                     // a trophy with a new grade that wasn't shown yet
};
AccountState<State> state;

const LMatch1v1CupGradeUpRow& gradeRow(int64_t cup, int64_t grade) {
  // A missing row counts as an empty one, so callers read zeros and empty lists and needn't check.
  return LMatch1v1CupGradeUpData.Get(key(cup, grade)).orEmpty();
}
// The row of level 1 holds the limit for all trophies.
int64_t topLevel() { return LMatch1v1CupLevelData.Get(1).orEmpty().MaxLv; }

// What the server tells

// One that the player sees for the first time, or that an item has lifted.
bool deservesCard(const Trophy& now) {
  const auto last = lookUp(state->celebrated, now.cup);
  if (!last) return true;
  // A higher grade alone isn't enough. From grade 2, stage 1, an update to grade 3, stage 1 brings
  // the card only if an item did it; grade 3, stage 2 brings it in either case. A grade reached by
  // feeding has its own panel, opened by showNewGrade.
  return now.grade > last->grade && (now.stage > last->stage || state->usedItemOf == now.cup);
}

// The answer and the record of a new grade come in any order.
void showNewGrade() {
  const auto has = owned(state->risen);
  const Trophy& fed = state->fed;
  // Called after the answer and after each update; whichever comes second opens the panel. Fed at
  // grade 3 with the answer first, the record still says 3, so this waits; the update to 4 calls
  // again and passes.
  if (!has || (fed.cup == has->m_cup_id && has->m_chara <= fed.grade)) return;
  // The exchange clears risen before the panel opens, so one rise is shown once.
  King1V1SkillArrivedPanel.Open(trophy(std::exchange(state->risen, 0)));
}

void GS2U_cup_update(const msg::GS2U_cup_update& news) {
  for (const auto& record : news.m_cup_list) {
    // Stored first, because trophy() below reads the record from the state.
    state->cups[record.m_cup_id] = record;
    const Trophy now = trophy(record.m_cup_id);
    if (deservesCard(now)) {
      // Remembered even when the flag keeps the card from opening, so a card skipped here isn't
      // made up for by a later update.
      state->celebrated[now.cup] = now;
      if (CommonUI::CommonUI_Flag("NewMainMenuPanel"))
        ItemCard::openGrownCard(ArrivedPanelEnum::Trophy, now.cup);
    }
    // Only after deservesCard has read it. The first update of that trophy uses the mark up, with
    // or without a card.
    if (state->usedItemOf == now.cup) state->usedItemOf = 0;
  }
  showNewGrade();
  iochandler::emit(changed);
}
void GS2U_update_cup_equip(const msg::GS2U_update_cup_equip& news) {
  state->worn = news.m_cup_id;
  iochandler::emit(changed);
}
void GS2U_cup_level_up_ret(const msg::GS2U_cup_level_up_ret& reply) {
  if (!succeeded(reply.m_err_code)) return;
  // Only a grade that really went up is remembered; feeding that merely adds experience, and
  // levels, open no panel.
  if (reply.m_type == byGrade && reply.m_is_stage_up) state->risen = reply.m_cup_id;
  showNewGrade();
}
// The trophy's record may come later. Until then nobody pays for the stamp after it.
void GS2U_cup_active_stamp_ret(const msg::GS2U_cup_active_stamp_ret& reply) {
  // The trophy's id is taken from the request, which is why an answer without one is dropped.
  const auto request = asked<msg::U2GS_cup_active_stamp_req>();
  if (refused(reply.m_err_code) || !request) return;
  const auto has = lookUp(state->cups, request->m_cup_id);
  if (!has) return;
  // The larger number wins: if the record came before this answer, it already holds the new stamp
  // and must not fall back.
  has->m_stamp = std::max(has->m_stamp, state->stampsPaid);
  iochandler::emit(changed);
}
void GS2U_cup_equip_ret(const msg::GS2U_cup_equip_ret& reply) { refused(reply.m_err_code); }

const Handlers handlers{
    GS2U_cup_update, GS2U_update_cup_equip, GS2U_cup_level_up_ret, GS2U_cup_active_stamp_ret,
    GS2U_cup_equip_ret};

}  // namespace

// What it is

List<int64_t> all() {
  List<int64_t> cups;
  for (const auto& row : LMatch1v1CupModelData.rows())
    if (row.IsShow == 1) cups.push_back(row.ID);
  std::ranges::sort(cups);
  return cups;
}
Found<msg::CupRecord> owned(int64_t cup) { return lookUp(state->cups, cup); }
int64_t worn() { return state->worn; }

Trophy trophy(int64_t cup) {
  const auto has = owned(cup);
  // A trophy that isn't owned is described at its start: grade 1, stage 1, level 0 and no stamps.
  return has ? Trophy{cup, has->m_chara, has->m_stage, has->m_lv, has->m_stamp} : Trophy{.cup = cup};
}
Trophy ofItem(int64_t itemId) {
  const auto& item = ItemData.Get(itemId).orEmpty();
  // The item's columns may hold 0, but grades and stages start at 1.
  return {
      .cup = item.Order,
      .grade = std::max<int64_t>(item.DetailedType2, 1),
      .stage = std::max<int64_t>(item.DetailedType3, 1)};
}

// Names are texts in a row: "1v1Cup_Doc39" is that of the first grade.
std::string gradeName(int64_t grade) { return phrase(str("1v1Cup_Doc", 38 + grade)); }
std::string cupName(int64_t cup) { return phrase(str("1v1Cup_Doc", 82 + cup)); }
std::string stampName(int64_t number) { return phrase(str("1v1Cup_Doc", 72 + number)); }
std::string nameOf(const Trophy& trophy) {
  return phrase("1v1Cup_Doc2", gradeName(trophy.grade), cupName(trophy.cup), trophy.stage);
}
std::string colouredName(const Trophy& trophy) {
  return CW::WPZ(ScriptCallHost::GetItemPinzhi(gradeRow(trophy.cup, trophy.grade).ShowID), nameOf(trophy));
}

int64_t battleValue(const Trophy& trophy) {
  // Each table gives just the row that was reached. Rows of earlier grades, levels or stamps
  // aren't added up, so a row has to hold the whole sum up to there.
  PropertyList all;
  all.addRows(LMatch1v1CupData.Get(key(trophy.cup, trophy.stage)).orEmpty().AttrBase);
  all.addRows(gradeRow(trophy.cup, trophy.grade).AttrAdd);
  all.addRows(LMatch1v1CupLevelData.Get(trophy.level).orEmpty().AttrAdd);
  all.addRows(LMatch1v1CupMarkData.Get(key(trophy.cup, trophy.stamps)).orEmpty().AttrAdd);  // the last one
  return BattleValueManager::GetBattleValue(all);
}

List<Skill> skillsOf(int64_t cup, int64_t grade) {
  const auto& row = gradeRow(cup, grade);
  const int64_t top = gradeRow(cup, 1).RareTypeLimit;
  List<Skill> skills;
  // The flag doubles as an index: SkillLv[0] is the level of the skills in Skill1, SkillLv[1] that
  // of the soul skill in Skill2.
  for (const bool isSoul : {false, true}) {
    const auto column = isSoul ? &LMatch1v1CupGradeUpRow::Skill2 : &LMatch1v1CupGradeUpRow::Skill1;
    auto levelAt = [&](const LMatch1v1CupGradeUpRow& row) {
      return row.SkillLv.size() > isSoul ? row.SkillLv[isSoul] : 0;
    };
    const int64_t level = levelAt(row);
    for (int64_t i = 0; i < (row.*column).size(); ++i) {
      auto offer = [&](const LMatch1v1CupGradeUpRow& row, int64_t level) {
        const auto& all = row.*column;
        // A grade whose list is shorter, or whose entry lacks the type or the skill, gives an
        // empty offer instead of reading past the end.
        if (i >= all.size() || all[i].size() < 2) return SkillOffer();
        return SkillOffer{.owner = cup, .type = all[i][0], .skill = all[i][1], .level = level};
      };
      Skill skill{offer(row, level), {}, isSoul};
      // Looks for the nearest higher grade where the skill's level rises. With level 1 at grades 2
      // and 3 and level 2 at grade 4, a trophy of grade 2 gets the offer of grade 4. An empty
      // offer has skill 0, so the search goes on; at the top grade next stays empty.
      for (int64_t higher = grade + 1; higher <= top && !skill.next.skill; ++higher)
        if (levelAt(gradeRow(cup, higher)) > level) skill.next = offer(gradeRow(cup, higher), level + 1);
      skills.push_back(skill);
      // Only the first entry of Skill2 is used.
      if (isSoul) break;
    }
  }
  return skills;
}

List<Skill> mainSkillsOf(int64_t cup, int64_t grade) {
  List<Skill> skills;
  // Keeps the first skill of the list and the soul skill, and drops the other ordinary ones.
  for (const Skill& skill : skillsOf(cup, grade))
    if (skills.empty() || skill.isSoul) skills.push_back(skill);
  return skills;
}

// How it grows

namespace {

const LMatch1v1ExpItemRow& foodRow(int64_t cup, int64_t kind, int64_t order) {
  return LMatch1v1ExpItemData.Get(key(cup, kind, order)).orEmpty();
}
List<Food> foodOf(int64_t cup, Growing kind, int64_t first) {
  List<Food> food;
  // The row of the first food tells how many there are. Without that row the count is 0 and the
  // list stays empty.
  const int64_t count = foodRow(cup, kind, 1).MaxNum;
  for (int64_t order = 1; order <= count; ++order) {
    const auto& row = foodRow(cup, kind, order);
    if (row.ItemID) food.push_back({row.ItemID, row.Exp});
  }
  // Moves the chosen item to the front and keeps the order of the rest: A, B, C with C chosen
  // becomes C, A, B. With first at 0 nothing matches, since rows without an item were left out.
  if (const auto chosen = std::ranges::find(food, first, &Food::item); chosen != food.end())
    std::rotate(food.begin(), chosen, chosen + 1);
  return food;
}

Raise nextStamp(const msg::CupRecord& has) {
  const int64_t number = has.m_stamp + 1;
  Raise next{.level = has.m_stamp, .most = stamps};
  const auto row = LMatch1v1CupMarkData.Get(key(has.m_cup_id, number));
  // Without a row or conditions, or with all stamps active, the conditions and costs aren't looked
  // at.
  if (!row || row->Conditions.empty() || next.isFull()) return next;
  next.allowed = std::ranges::all_of(conditionsOf(has.m_cup_id, number), &Condition::isMet);
  next.costs = allCosts(row->Consume);
  return next;
}

}  // namespace

Raise next(int64_t cup, Growing kind, int64_t first) {
  const auto has = owned(cup);
  // Without the trophy there is only the reason to show.
  if (!has) return {.why = phrase("1v1Cup_Doc51")};
  if (kind == byStamp) return nextStamp(*has);
  Raise next;
  if (kind == byLevel) {
    next = {.level = has->m_lv, .most = topLevel(), .exp = has->m_exp};
    next.fullExp = LMatch1v1CupLevelData.Get(has->m_lv).orEmpty().Exp;
  } else {
    next = {.level = has->m_chara, .most = gradeRow(cup, 1).RareTypeLimit, .exp = has->m_char_exp};
    // For a grade, Consume is the experience that fills the bar, as Exp is for a level. Both come
    // from the row of the present step, not of the one to reach.
    next.fullExp = gradeRow(cup, has->m_chara).Consume;
  }
  // At the limit no food is listed, and so the next line doesn't allow feeding either.
  if (!next.isFull()) next.food = foodOf(cup, kind, first);
  // Tells only that the tables provide for this step. What the player holds isn't part of it.
  next.allowed = next.fullExp > 0 && !next.food.empty();
  return next;
}

bool canRaise(int64_t cup, Growing kind) {
  const Raise next = King1V1TrophyDevelopManager::next(cup, kind);
  // A stamp that lists no costs doesn't count here, even if its conditions are met.
  return next.can() && (kind != byStamp || !next.costs.empty());
}
bool canRaise(int64_t cup) {
  return canRaise(cup, byLevel) || canRaise(cup, byGrade) || canRaise(cup, byStamp);
}

Gain levelGain(int64_t cup) {
  const Trophy now = trophy(cup);
  PropertyList base, before, after;
  base.addRows(LMatch1v1CupData.Get(key(cup, now.stage)).orEmpty().AttrBase);
  base.addRows(gradeRow(cup, now.grade).AttrAdd);
  before.addRows(LMatch1v1CupLevelData.Get(now.level).orEmpty().AttrAdd);
  // At the top level this is the present row again, so now and after come out equal.
  const auto& next = LMatch1v1CupLevelData.Get(std::min(now.level + 1, topLevel())).orEmpty().AttrAdd;
  after.addRows(next);
  Gain gain;
  for (const auto& row : next)
    if (!row.empty()) gain.order.push_back(row[0]);
  // Only attributes of the next level's row are compared. With 500 from stage and grade, 40 from
  // this level and 50 from the next, the pair is 540 and 550.
  for (const auto& [id, value] : after) {
    gain.now.set(id, base[id] + before[id]);
    gain.after.set(id, base[id] + value);
  }
  return gain;
}

// What the player does

namespace {

// All of it: the last item that the next level takes goes on up to the last one.
void fillToTheTop(Meal& meal, const Raise& next) {
  if (meal.items.empty()) return;
  double missing = double(next.fullExp) - double(next.exp);
  if (next.level + 1 < next.most)
    for (const auto& row : LMatch1v1CupLevelData.rows())
      if (row.ID > next.level && row.ID <= next.most) missing += double(row.Exp);
  Cost& last = meal.items.back();
  const int64_t each = std::ranges::find(next.food, last.item, &Food::item)->exp;
  // Takes off what the other items of the meal give, so that missing is the share of the last one.
  // If 500 are missing and the meal is 2 items of 100 and 1 of 50, the others give 200 and the
  // last has to bring 300.
  missing -= double(meal.exp) - double(last.count) * double(each);
  // In that example 6 would be needed; with 4 held it becomes 4. The count doesn't drop below what
  // the meal already had.
  last.count = std::max(last.count, std::min(last.held(), math::ceil(missing / double(each))));
}
Meal mealOf(Raise next, Portion portion) {
  // Puts the end of the bar one point above the present experience, so the meal has to cover a
  // single point.
  if (portion == Portion::item) next.fullExp = math::sum(next.exp, 1);
  Meal meal = next.meal();
  if (portion == Portion::all) fillToTheTop(meal, next);
  return meal;
}

void serve(int64_t cup, Growing kind, const Meal& meal) {
  msg::U2GS_cup_level_up_req request{.m_cup_id = cup, .m_type = kind};
  const int64_t count = foodRow(cup, kind, 1).MaxNum;
  for (int64_t order = 1; order <= count; ++order) {
    // The server is told the food's place in the table, not its item id, so the rows are walked
    // again to find the order that belongs to each item.
    const auto fed = lookUp(meal.items, foodRow(cup, kind, order).ItemID, &Cost::item);
    if (fed) request.m_costs.push_back({order, fed->count});
  }
  // Keeps the trophy as it was before the answer, which showNewGrade compares with the new record.
  // It is kept only if the request went out.
  if (!request.m_costs.empty() && send(request)) state->fed = trophy(cup);
}

}  // namespace

void feed(int64_t cup, Growing kind, int64_t first, Portion portion) {
  const Raise now = next(cup, kind, first);
  // Past this line a level or a grade has at least one food, which missingItem below relies on.
  if (!now.allowed || now.isFull()) return say("RaisePage_NotNow");
  using enum CommonUI::OneKeyUp::Materials;
  const bool isFed = !mealOf(now, portion).items.empty();
  // Materials are none if the meal is empty, enough if a single item was asked for or the step can
  // be completed, and some if the player's food only fills part of the bar. The upgrade works out
  // the step and the meal again when it runs, because the record and the bag may have changed
  // since the screen opened.
  CommonUI::OneKeyUpLevel(
      {.materials = !isFed                                  ? none
                    : portion == Portion::item || now.can() ? enough
                                                            : some,
       .missingItem = now.food[0].item,
       .upgrade = [=] { serve(cup, kind, mealOf(next(cup, kind, first), portion)); },
       .leave = PlayerInfoManager::leave,
       .back = PlayerInfoManager::back(tabOfTrophies),
       .neverBuys = true});
}
void activateStamp(int64_t cup) {
  // Counted from the record at the time of asking: with 3 stamps it becomes 4, which the answer
  // then writes into the record.
  if (send(msg::U2GS_cup_active_stamp_req{cup})) state->stampsPaid = trophy(cup).stamps + 1;
}
void wear(int64_t cup) { send(msg::U2GS_cup_equip_req{cup}); }

// Its stamps

List<Condition> conditionsOf(int64_t cup, int64_t number) {
  enum : int64_t { level = 1, grade, stage, stampBefore };
  const Trophy now = trophy(cup);
  List<Condition> conditions;
  for (const auto& row : LMatch1v1CupMarkData.Get(key(cup, number)).orEmpty().Conditions) {
    // An entry is a kind and the value it needs. Shorter ones are skipped, and kinds not listed
    // below add no condition.
    if (row.size() < 2) continue;
    switch (row[0]) {
      case level:
        conditions.push_back({row[1], now.level, "1v1Cup_Doc24", "1v1Cup_Doc18", "1v1Cup_Doc47"});
        break;
      case grade:
        conditions.push_back({row[1], now.grade, "1v1Cup_Doc25", "1v1Cup_Doc29", "1v1Cup_Doc52"});
        break;
      case stage:
        conditions.push_back({row[1], now.stage, "1v1Cup_Doc26", "1v1Cup_Doc30", "1v1Cup_Doc53"});
        break;
      case stampBefore: {
        // Stamps go in order: number 3 needs 2 active ones. The entry's own value isn't used; the
        // condition is shown as 0 or 1 out of 1.
        const bool isMet = now.stamps >= number - 1;
        conditions.push_back({1, isMet, "1v1Cup_Doc27", "1v1Cup_Doc19", "1v1Cup_Doc48", true});
      }
    }
  }
  return conditions;
}

// Screens

std::optional<ShownModel> model(int64_t cup, Place place) {
  const auto row = LMatch1v1CupModelData.Get(cup);
  if (!row) return {};
  // Indexed by Place, so the order here has to match that enum.
  const List<int64_t>* const columns[]{
      &row->GradeUpModel, &row->QualityModel, &row->ChampionModel, &row->SecondModel};
  const auto& at = *columns[static_cast<size_t>(place)];  // size, place, turn
  // The indexes below go up to 6; a shorter list gives no model instead of reading past its end.
  if (at.size() < 7) return {};
  return ShownModel{
      .what = {.configId = row->ModelID, .scale = double(at[6]) / 100},
      .position = Vector3(double(at[1]), double(at[2]), double(at[3])),
      .rotation = Vector3(double(at[4]), double(at[5]), double(at[6])),
      .scale = double(at[0]),
      .clip = {}};
}

namespace {

std::string skillText(const SkillOffer& skill) {
  constexpr int64_t correction = 2;
  return skill.type == correction ? ScriptCallHost::GetSkillCorrSkillInfoString(skill.skill, skill.level)
                                  : ScriptCallHost::GetSkillSkillInfoString(skill.skill, skill.level);
}
std::string bonus(double value) {
  // A value of 0 gives an empty text, so no green zero stands behind the attribute.
  return value ? CW::WGreen(phrase("1v1Cup_Doc71", math::floor(value))) : std::string();
}
Section::Line attributeLine(int64_t id, double value, std::string_view more = {}) {
  return {phrase(
      "1v1Cup_Doc70", GetIconSprite::GetPropNameStr(id), Prefabs::getAttrStr(id, math::floor(value)), more)};
}

// ---- the card of a trophy, section by section ----

void addSkills(const Trophy& shown, Section& skills, Section& soul) {
  const bool isTop = shown.grade >= gradeRow(shown.cup, 1).RareTypeLimit;
  for (const Skill& skill : skillsOf(shown.cup, shown.grade)) {
    // The note behind the name depends on the trophy: one text if it isn't owned, one at the top
    // grade, and otherwise one with the skill's level.
    const std::string level = !owned(shown.cup) ? phrase("1v1Cup_Doc65")
                              : isTop           ? phrase("1v1Cup_Doc66")
                                                : phrase("1v1Cup_Doc67", skill.now.level);
    const int64_t quality = GetIconSprite::lookOf(skill.now.type, skill.now.skill).quality;
    auto& lines = (skill.isSoul ? soul : skills).lines;
    // Each skill takes two lines: its name with the note, which also carries the skill's kind and
    // id, and then its description.
    lines.push_back(
        {.text = CW::WPZ(quality, skillName(skill.now)) + level,
         .skillKind = skill.now.type,
         .skill = skill.now.skill});
    lines.push_back({skillText(skill.now)});
  }
}
Section baseSection(const Trophy& shown) {
  const bool isOwned = bool(owned(shown.cup));
  Section base{phrase("1v1Cup_Doc68"), isOwned ? phrase("1v1Cup_Doc69") : std::string()};
  PropertyList grades, levels;
  grades.addRows(gradeRow(shown.cup, shown.grade).AttrAdd);
  if (isOwned) levels.addRows(LMatch1v1CupLevelData.Get(shown.level).orEmpty().AttrAdd);
  // The stage's row decides which attributes get a line. The grade's share is added to the main
  // number and the level's stands behind it: 1000 from the stage, 200 from the grade and 50 from
  // the level show 1200 with a bonus of 50. Attributes found only in the other two rows aren't
  // shown.
  for (const auto& entry : LMatch1v1CupData.Get(key(shown.cup, shown.stage)).orEmpty().AttrBase)
    if (entry.size() > 1)
      base.lines.push_back(
          attributeLine(entry[0], double(entry[1]) + grades[entry[0]], bonus(levels[entry[0]])));
  return base;
}
Section stampSection(const Trophy& shown, int64_t number) {
  // Stamps are activated in order, so comparing the number with the count is enough.
  const bool isActive = number <= shown.stamps;
  Section section{
      isActive ? stampName(number) : CW::WEquipTips3(stampName(number) + phrase("1v1Cup_Doc78")),
      isActive ? phrase("1v1Cup_Doc77") : std::string()};
  for (const auto& entry : LMatch1v1CupMarkData.Get(key(shown.cup, number)).orEmpty().AttrAdd) {
    if (entry.size() < 2) continue;
    section.lines.push_back(attributeLine(entry[0], double(entry[1])));
    if (!isActive) section.lines.back().mark = Section::locked;
  }
  return section;
}

// At that grade and stage, with the level and the stamps of the player's own.
PieceCard card(Trophy shown) {
  const Trophy own = trophy(shown.cup);
  const bool isOwned = bool(owned(shown.cup));
  shown.level = own.level;
  shown.stamps = own.stamps;

  Section skills{phrase("1v1Cup_Doc59"), phrase("1v1Cup_Doc60")},
      soul{phrase("1v1Cup_Doc61"), phrase("1v1Cup_Doc62")};
  // Has to run before the card is put together, since the sections are copied into it.
  addSkills(shown, skills, soul);
  PieceCard card{
      .cell = {.m_itemId = gradeRow(shown.cup, shown.grade).ShowID},
      .name = colouredName(shown),
      .facts =
          {phrase(isOwned ? "1v1Cup_Doc55" : "1v1Cup_Doc56"),
           phrase("1v1Cup_Doc58", gradeName(shown.grade), shown.stage), phrase("1v1Cup_Doc57", shown.level)},
      .battleValue = battleValue(shown),
      .isWorn = worn() == shown.cup && isOwned,
      .sections = {skills, soul, baseSection(shown), {.title = phrase("1v1Cup_Doc72")}},
      .foot = phrase("1v1Cup_Doc79", shown.cup, cupName(shown.cup))};
  // Stamps come last, under the section above that has only a title. All of them are listed, with
  // the inactive ones marked as locked.
  for (int64_t number = 1; number <= stamps; ++number) card.sections.push_back(stampSection(shown, number));
  return card;
}

}  // namespace

void showTips(const Trophy& trophy) {
  PieceTips tips{.piece = card(trophy)};
  // The worn trophy gets a card beside this one only if it is a different one. If nothing is worn,
  // the id is 0 and owned() finds no record.
  if (worn() != trophy.cup && owned(worn())) tips.worn = card(King1V1TrophyDevelopManager::trophy(worn()));
  King1V1GrailRingTips.Open(tips);
}

namespace {

// An item gives a trophy at a stage and a grade. What the player's own has reached turns into something else.
std::optional<GrownKind::Again> again(int64_t itemId) {
  const Trophy item = ofItem(itemId);
  const auto has = owned(item.cup);
  if (!has) return {};
  // The item lifts the trophy only with a higher grade, and with a higher stage or stage 1.
  // Nothing is given back then, which the empty result says.
  if (item.grade > has->m_chara && (item.stage > has->m_stage || item.stage == 1)) {
    // Only stage 1 needs the mark: a higher stage is enough for deservesCard to bring the card by
    // itself.
    if (item.stage == 1) state->usedItemOf = item.cup;
    return {};
  }

  const Trophy own = trophy(item.cup);
  GrownKind::Again again{.asks = phrase("Hjsx_text6", colouredName(own))};
  // Stage and grade are paid for separately. For an own trophy of grade 2, stage 1, an item of
  // grade 2, stage 2 returns only the goods of its grade.
  if (item.stage <= own.stage)
    addGoods(again.gives, LMatch1v1CupData.Get(key(item.cup, item.stage)).orEmpty().Return);
  if (item.grade <= own.grade) addGoods(again.gives, gradeRow(item.cup, item.grade).Return);
  return again;
}

const GrownKind trophies{
    {.number = ArrivedPanelEnum::Trophy,
     .name = [](int64_t cup) { return nameOf(trophy(cup)); },
     .figure = Pattern::model,
     .modelId = [](int64_t cup) { return LMatch1v1CupModelData.Get(cup).orEmpty().ModelID; },
     .givers = {79},
     .again = again,
     .rewards = {8}}};

// The tab lives in the player's info panel and appears while the gate is open. Its red point goes
// through the trophies of all() and asks for any step that can be taken.
const HostedTab tab{
    PlayerInfoManager::panel,
    tabOfTrophies,
    {.name = "1v1Cup_Doc1",
     .show = [] { King1V1TrophyDevelopPanel.Open(); },
     .hide = [] { King1V1TrophyDevelopPanel.Close(); },
     .shows = [] { return gate.isOpen(); },
     .redPoint = [] { return anyOf(all(), [](int64_t cup) { return canRaise(cup); }); }}};

// Uses the same gate as the tab, so a jump doesn't lead to a tab that isn't there.
const JumpTarget jump{
    {gate.functionId},
    [](const Jumped& to) { PlayerInfoManager::Open(tabOfTrophies, to.back); },
    [] { return gate.isOpen(); }};

}  // namespace
static void OpenKing1V1TrophyDevelopPanel() { PlayerInfoManager::Open(tabOfTrophies); }

}  // namespace King1V1TrophyDevelopManager

MODULE(
    "ui/1V1KingPanel/King1V1TrophyDevelopManager", King1V1TrophyDevelopManager, OpenKing1V1TrophyDevelopPanel)
