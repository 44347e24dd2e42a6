/*
 * Keeps the account's shield, works out what each next step costs and gives, and sends the
 * player's requests. The server decides the numbers: GS2U_HolyShieldInfo stores them and emits
 * `changed`, while the raise functions send a request and note what it should give. The reply to a
 * level or stage request shows that note and passes the outcome to autoLevelUp or autoStageUp.
 * Tables supply the prices and limits, gathered in Raise values that the screen, the red dots and
 * the hints all build on.
 */
#include "features/shield/HolyShieldManager.h"

#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "schema/HolyShieldManager.h"
#include "schema/Host.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/FedBy.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/growth/Growable.h"
#include "shared/guides/StrengthHint.h"
#include "shared/items/PushedKind.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace HolyShieldManager {
namespace {

constexpr int64_t tabOfShield = 4, skillBookItemType = 175;

// Holds what the server sent, next to notes that a request leaves for its own reply: the
// experience to show and whether a level or rank has risen since.
struct State {
  Shield shield;
  bool isTold = false;                                 // the server has told of the shield
  List<msg::GS2U_HolyShieldInfo::Click_attr> clicked;  // attributes that presses have added
  std::map<int64_t, int64_t> skills;                   // the level of each
  AttributeChange rankUp;
  bool levelRose = false, rankRose = false;  // since the last request
  int64_t levelExp = 0, stageExp = 0;        // how much experience the last request of each kind gives
  bool buysStageFood = false;
};
AccountState<State> state;

void tellChange() { eventHub::emit(changed); }

const ShengdunStarNewRow& stageRow(int64_t stage) { return ShengdunStarNewData.Get(stage).orEmpty(); }
// The row of stage 1 carries the limit for the whole table; 200 stands in if that row is missing.
int64_t mostStages() {
  const auto first = ShengdunStarNewData.Get(1);
  return first ? first->MaxLv : 200;
}
const ShengdunSkillLvNewRow& skillRow(int64_t skill, int64_t level) {
  return ShengdunSkillLvNewData.Get(key(skill, level)).orEmpty();
}
// Level 0 stands for a skill that is not learnt yet.
int64_t levelOf(int64_t skill) { return valueAt(state->skills, skill); }

// The first items of the table feed levels, the others stages.
constexpr int64_t foodsOfLevels = 3;
List<Food> levelFood() {
  List<Food> food;
  for (const auto& row : ShengdunExpItemNewData.rows())
    if (food.size() < foodsOfLevels) food.push_back({row.ID, row.Exp});
  return food;
}
LookupResult<ShengdunExpItemNewRow> stageFood(int64_t item) {
  const auto& rows = ShengdunExpItemNewData.rows();
  // Rows 0 to 2 feed levels and are skipped, so an item among them is not found, and callers that
  // use orEmpty() see no experience and no price for it.
  for (int64_t i = foodsOfLevels; i < rows.size(); ++i)
    if (rows[i].ID == item) return &rows[i];
  return nullptr;
}

// What the server tells

void GS2U_HolyShieldInfo(const msg::GS2U_HolyShieldInfo& news) {
  // A copy, because the comparisons below need the old values after the state is overwritten.
  const Shield before = state->shield;
  const auto was = ShengdunStarNewData.Get(before.m_stage), is = ShengdunStarNewData.Get(news.m_stage);
  // The first message only fills the state. Going from nothing to, say, level 30 is then not taken
  // for a rise, and no effects play on entering the game.
  const bool isNews = std::exchange(state->isTold, true), isStep = isNews && was && is;
  // A rank must grow to count, but any different star number does, so stars that start over with a
  // new rank are noticed too.
  const bool newRank = isStep && is->ShowStairs > was->ShowStairs,
             newStar = isStep && is->ShowLv != was->ShowLv;
  // Must run before the shield and the clicked attributes are replaced: nextPressGives() works
  // from the stored state and would otherwise describe the press after this one.
  if (newRank) state->rankUp = nextPressGives();
  // The flags gather with |=, so a later message without a rise doesn't wipe out one that the
  // reply has yet to use.
  state->levelRose |= isNews && news.m_level > before.m_level;
  state->rankRose |= newRank;

  state->shield = {news.m_level, news.m_level_exp, news.m_stage, news.m_stage_exp};
  state->clicked = news.m_click_attr;
  // Levels are merged in: a skill that the message doesn't list keeps the level it had.
  for (const auto& skill : news.m_skill_list) state->skills[skill.m_skill_id] = skill.m_level;
  // Comes after all the state is stored, since listeners read it back through shield() and the
  // next steps.
  tellChange();

  if (newStar) eventHub::emit(GrowthLight::risen);
  if (!newRank || !HolyShieldMainPanel.isOpen()) return;
  GrowthShowcaseManager::GrowthShowcasePanel.Open(
      {.kind = WhatGrows::HolyShield, .change = GrowthChange::rank});
  // During automatic presses nobody needs to close the showcase. The delay of 3 is shorter than
  // whileShowcase in GS2U_HolyShieldUpStageRet, so it is gone before the next press.
  if (autoStageUp.isOn()) timer::delay(3, [] { GrowthShowcaseManager::GrowthShowcasePanel.Close(); });
}

// `exp` is the amount noted when the request was sent, not a figure from the reply.
void showFed(int64_t exp, bool hasRisen) {
  CommonNotice::floatText(phrase("AutoExport410") + str(exp));
  if (hasRisen) say("LHSD_text1");
  succeeded(0, {}, "*jingyanzengjia");
  eventHub::emit(GrowthLight::fed);
  if (hasRisen) eventHub::emit(GrowthLight::risen);
}
void GS2U_HolyShieldUpLevelRet(const msg::GS2U_HolyShieldUpLevelRet& reply) {
  const bool well = succeeded(reply.m_error_code);
  // levelRose is set by GS2U_HolyShieldInfo, so the rise is announced here if that news came
  // before this reply.
  if (well && HolyShieldMainPanel.isOpen()) showFed(state->levelExp, std::exchange(state->levelRose, false));
  autoLevelUp.takeAnswer(well);
}
void GS2U_HolyShieldUpStageRet(const msg::GS2U_HolyShieldUpStageRet& reply) {
  constexpr double whileShowcase = 3.5;
  const bool well = succeeded(reply.m_error_code);
  // Passes false because GS2U_HolyShieldInfo already emits GrowthLight::risen for a new star; true
  // would play it twice.
  if (well && HolyShieldMainPanel.isOpen()) showFed(state->stageExp, false);
  // The flag is taken even when the request failed or the screen is closed, so one new rank
  // lengthens the wait of one answer only.
  autoStageUp.takeAnswer(well, std::exchange(state->rankRose, false) ? whileShowcase : 0);
}
void GS2U_HolyShieldUpSkillLevelRet(const msg::GS2U_HolyShieldUpSkillLevelRet& reply) {
  // The reply changes no stored level; those come with GS2U_HolyShieldInfo. This just has the
  // screens draw again.
  if (succeeded(reply.m_error_code)) tellChange();
}
void GS2U_HolyShieldDecomposelRet(const msg::GS2U_HolyShieldDecomposelRet& reply) {
  if (succeeded(reply.m_error_code)) BreakDown::tellDone(changed, "HolyShield_BrokenDown");
}
const Handlers handlers{
    GS2U_HolyShieldInfo, GS2U_HolyShieldUpLevelRet, GS2U_HolyShieldUpStageRet, GS2U_HolyShieldUpSkillLevelRet,
    GS2U_HolyShieldDecomposelRet};

void refreshAllDots() { eventHub::emit(changed); }

void sayClosed() { say("功能尚未开放"); }
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfShield,
    {.name = "HolyShield_Name",
     .show = [](int64_t page, int64_t) { HolyShieldMainPanel.Open(std::max<int64_t>(page, levels)); },
     .hide = [] { HolyShieldMainPanel.Close(); },
     .functionId = gate.functionId,
     .shows = isUnlocked,
     .redPoint = isAnyRed}};

}  // namespace

const Shield& shield() { return state->shield; }
const AttributeChange& lastRankUp() { return state->rankUp; }

// What it gives

PropertyList levelGives(int64_t level) {
  return EquipManager::asProperties(ShengdunLvNewData.Get(level).orEmpty().AttrAdd);
}
// Sums count times experience over everything one press uses up: 2 items of 10 and 1 of 50 give
// 70. It reads the stored stage, so its result changes once the server reports a new one.
int64_t stageExp() {
  int64_t exp = 0;
  for (const Cost& cost : allCosts(stageRow(state->shield.m_stage).NeedItem))
    exp = math::sum(exp, math::product(cost.count, stageFood(cost.item).orEmpty().Exp));
  return exp;
}
// `before` is what the present stage gives together with the attributes that presses have added.
// `after` adds this press's AddClickAttr, starting from the next stage if the press completes the
// present one. With Exp 100, 80 gathered and 30 per press, the missing 20 is covered, so the next
// stage counts; with 60 gathered, 40 is missing and it doesn't.
AttributeChange nextPressGives() {
  // Adds to attributes that are listed already, and lists no new ones.
  auto raise = [](PropertyList& given, const PropertyList& more) {
    // Loops over a copy because set() changes the list that is being raised.
    for (const auto& [id, value] : PropertyList(given)) given.set(id, value + more[id]);
  };
  auto attributesOf = [&](const ShengdunStarNewRow& stage) {
    PropertyList gathered, all = EquipManager::asProperties(stage.AttrAdd);
    for (const auto& entry : state->clicked) gathered.add(entry.m_key, double(entry.m_value));
    raise(all, gathered);
    return all;
  };
  const Shield& shield = state->shield;
  const auto& row = stageRow(shield.m_stage);
  const auto next = ShengdunStarNewData.Get(shield.m_stage + 1);
  const bool completes = math::difference(row.Exp, shield.m_stage_exp) <= stageExp();
  AttributeChange step{.before = attributesOf(row), .after = {}};
  // The last stage has no next row, so even a completing press starts from `before` there.
  step.after = completes && next ? attributesOf(*next) : step.before;
  raise(step.after, EquipManager::asProperties(row.AddClickAttr));
  return step;
}
// Adds the worth of the level, of the stage and of the learnt skills. It asks for all skill
// entries so that the list's display filter can't lower the sum.
int64_t battleValue() {
  BattleValueManager::SkillLevels ofKind[3];  // by ItemDisplay::SkillKind
  for (const SkillEntry& skill : skillEntries(true))
    if (skill.now.level > 0 && skill.now.type >= 1 && skill.now.type <= 3)
      ofKind[skill.now.type - 1][skill.now.skill] = skill.now.level;
  return BattleValueManager::battleValue(levelGives(state->shield.m_level)) +
         BattleValueManager::battleValue(nextPressGives().before) +
         BattleValueManager::battleValue({}, ofKind[0], ofKind[1], ofKind[2]);
}

// The next steps

Raise nextLevel() {
  const Shield& shield = state->shield;
  const auto first = ShengdunLvNewData.Get(1), row = ShengdunLvNewData.Get(shield.m_level);
  return {
      .level = shield.m_level,
      .most = first ? first->MaxLv : 1000,
      .allowed = bool(row),
      .exp = shield.m_level_exp,
      .fullExp = row.orEmpty().Exp,
      .food = levelFood()};
}
// Splits each priced need into the items held and diamonds for the rest. Needing 5, holding 3, at
// a price of 10 gives 3 items and 20 diamonds; holding none leaves diamonds alone. An item without
// a price keeps its full count, so a shortage of it still blocks the step.
List<Cost> withPrice(const List<Cost>& needs) {  // has bound diamonds take the place of missing items
  List<Cost> costs;
  Cost price{CurrencyItem::boundDiamonds};
  for (Cost cost : needs) {
    const int64_t each = stageFood(cost.item).orEmpty().UsePrice, held = std::min(cost.held(), cost.count);
    if (each > 0) {
      price.count = math::sum(price.count, math::product(cost.count - held, each));
      cost.count = held;
    }
    if (cost.count > 0) costs.push_back(cost);
  }
  if (price.count > 0) costs.push_back(price);
  return costs;
}
// A stage whose row is missing or lists no items can't be raised. The costs follow the player's
// toggle, so they can change without any news from the server.
Raise nextStage() {
  const int64_t stage = state->shield.m_stage;
  const auto needs = allCosts(stageRow(stage).NeedItem);
  return {
      .level = stage,
      .most = mostStages(),
      .allowed = !needs.empty(),
      .costs = buysStageFood() ? withPrice(needs) : needs};
}
bool canBuyStageFood() {
  return std::ranges::any_of(allCosts(stageRow(state->shield.m_stage).NeedItem), [](const Cost& cost) {
    return stageFood(cost.item).orEmpty().UsePrice > 0;
  });
}
bool buysStageFood() { return state->buysStageFood; }
void setBuysStageFood(bool on) {
  state->buysStageFood = on;
  eventHub::emit(changed);
}
// The row of the present level holds the price of the next one. A missing row has no NeedItem,
// which makes the step not allowed.
Raise nextSkill(int64_t skill) {
  const int64_t level = levelOf(skill);
  const auto& row = skillRow(skill, level);
  return {
      .level = level,
      .most = row.LevelMax,
      .allowed = !row.NeedItem.empty(),
      .costs = firstCost(row.NeedItem)};
}

bool canRaiseLevel() { return isUnlocked() && nextLevel().can(); }
bool canRaiseStage() {
  Raise next = nextStage();
  // The red dot shows only if the player has the first item, not money in its place.
  next.costs = firstCost(stageRow(next.level).NeedItem);
  return isUnlocked() && Gate{functionOfStages}.isOpen() && next.can();
}
bool canRaiseSkill() {
  return isUnlocked() && Gate{functionOfSkills}.isOpen() &&
         anyOf(ShengdunSkillLvNewData.rows(), [](const ShengdunSkillLvNewRow& row) {
           // The table has a row for each level of a skill; looking at level 0 rows alone checks
           // each skill once.
           return row.Lv == 0 && nextSkill(row.ID).can();
         });
}
bool canLearnSkill(int64_t skill) { return levelOf(skill) == 0 && nextSkill(skill).can(); }
bool isAnyRed() { return canRaiseLevel() || canRaiseStage() || canRaiseSkill(); }

// Gives the rank of the first later stage whose model differs from the present one, or 0 if there
// is none, which hides the line on the screen. Stages without a model are passed over.
int64_t rankOfNextLook() {
  auto look = [](const ShengdunStarNewRow& row) {
    return ShengdunShowNewData.Get(row.ShowID).orEmpty().Model;
  };
  const int64_t present = look(stageRow(state->shield.m_stage));
  for (const auto& row : ShengdunStarNewData.rows())
    if (row.ID > state->shield.m_stage && row.ID <= mostStages() && look(row) && look(row) != present)
      return row.ShowStairs;
  return 0;
}
// Finds the first later stage that has a higher rank and all nine stars. From rank 2 with 4 stars,
// it is the stage of rank 3 with 9 stars, not the one where rank 3 begins. 0 means that there is
// none.
int64_t nextRankStage() {
  constexpr int64_t allStars = 9;
  const int64_t rank = stageRow(state->shield.m_stage).ShowStairs;
  for (const auto& row : ShengdunStarNewData.rows())
    if (row.ID > state->shield.m_stage && row.ID <= mostStages() && row.ShowStairs > rank &&
        row.ShowLv == allStars)
      return row.ID;
  return 0;
}

// Makes one entry per skill, found by its level 0 row and then filled from the row of its present
// level. Unless `all` is set, a skill is listed if it is learnt, marked Open, or can be learnt
// right now.
List<SkillEntry> skillEntries(bool all) {
  auto offer = [](const ShengdunSkillLvNewRow& row) {
    SkillOffer skill{.index = row.ID, .level = row.Lv};
    // A buff takes precedence over a skill. The size checks come before the third and second
    // numbers are read; a row with neither keeps the defaults.
    if (row.BuffCorr.size() > 2) {
      skill.type = ItemDisplay::buff;
      skill.skill = row.BuffCorr[2];
    } else if (row.Skill.size() > 1) {
      skill.type = row.Skill[0];
      skill.skill = row.Skill[1];
    }
    return skill;
  };
  List<SkillEntry> skills;
  for (const auto& first : ShengdunSkillLvNewData.rows()) {
    if (first.Lv != 0) continue;
    const int64_t level = levelOf(first.ID);
    const auto row = ShengdunSkillLvNewData.Get(key(first.ID, level));
    if (!row || !(all || level > 0 || row->Open == 1 || canLearnSkill(first.ID))) continue;
    SkillEntry entry{.now = offer(*row), .next = {}};
    // At the highest level `next` stays empty.
    if (level < row->LevelMax) {
      const int64_t next = level ? level + 1 : 2;  // `now` tells of an unlearnt skill what it does at level 1
      entry.next = offer(skillRow(first.ID, next));
      // Set by hand so that the level is right even if the table has no row for it.
      entry.next.level = next;
    }
    skills.push_back(entry);
  }
  return skills;
}

// What the player does

void raiseLevel() {
  const Meal meal = nextLevel().meal();
  msg::U2GS_HolyShieldUpLevel request;
  for (const Cost& each : meal.items) request.m_cost_list.push_back({each.item, each.count});
  // If sending fails, the notes of an earlier request stay as they were for its reply.
  if (!send(request)) return;
  state->levelExp = meal.exp;
  state->levelRose = false;
}
void raiseStage() {
  if (!send(msg::U2GS_HolyShieldUpStage{buysStageFood()})) return;
  // Noted now because GS2U_HolyShieldInfo may move the shield to another stage before the reply
  // shows the amount.
  state->stageExp = stageExp();
  state->rankRose = false;
}
void raiseSkill(int64_t skill) { send(msg::U2GS_HolyShieldUpSkillLevel{skill}); }
// Returns the step as it was before the press; an empty Raise says that no press was made.
AutoRaise autoLevelUp{0.5, [] {
                        const Raise next = nextLevel();
                        if (!next.canStart()) return Raise();
                        raiseLevel();
                        return next;
                      }};
AutoRaise autoStageUp{0.5, [] {
                        const Raise next = nextStage();
                        // hasAllOrShows stands last so that it isn't called for a stage that is
                        // full or can't be raised.
                        const bool can =
                            next.allowed && !next.isFull() &&
                            hasAllOrShows(next.costs, "Shouhu13", {PlayerTabs::leave, reopening(stages)});
                        if (!can) return Raise();
                        raiseStage();
                        return next;
                      }};

// While the feature is locked, `back` runs at once, so the caller still gets control back. A page
// below `levels` opens the levels.
void openAt(int64_t page, Callback<> back) {
  if (!isUnlocked()) {
    sayClosed();
    return back();
  }
  PlayerTabs::Open(tabOfShield, std::move(back), std::max<int64_t>(page, levels));
}
static void openScreen() { openAt(levels); }
Callback<> reopening(Tab page) { return PlayerTabs::back(tabOfShield, page); }
void openBreakDown() {
  HolyShieldBreakDownPanel.Open(
      {.items =
           [] {
             List<ItemCellData> books;
             for (const auto& item : ItemBags::itemsOfDetailedType(BagType::BagNormal, skillBookItemType)) {
               const Raise next = nextSkill(ItemData.Get(item.m_cfg_id).orEmpty().UseParam2);
               // Offers only books whose skill is learnt and at its highest level. Books that can
               // still teach or raise a skill stay out of the list.
               if (next.level > 0 && next.isFull()) books.push_back(ItemDisplay::cell(item));
             }
             return books;
           },
       .changed = std::string(changed),
       .gives = {},  // only the server knows what it gives
       .ask =
           [](const List<int64_t>& ids) {
             msg::U2GS_HolyShieldDecompose request;
             // A stack that has left the bag since it was chosen is skipped; the others go with
             // their whole amount.
             for (int64_t id : ids)
               if (auto item = ItemBags::findStack(id))
                 request.m_cost_list.push_back({item->m_cfg_id, item->m_amount});
             send(request);
           }});
}

const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { openAt(levels, to.back); }},
    {{functionOfStages}, [](const JumpRequest& to) { openAt(stages, to.back); }},
    {{functionOfSkills}, [](const JumpRequest& to) { openAt(skills, to.back); }},
};

// What shared screens show of it

namespace {

// Both lookups may fail, and then there is no model to place. GradeUpUI gives the scale first,
// then three numbers for position and three for rotation.
std::optional<PlacedModel> model(int64_t, Growable::Moment) {
  auto stage = ShengdunStarNewData.Get(shield().m_stage);
  auto row = stage ? ShengdunShowNewData.Get(stage->ShowID) : nullptr;
  if (!row) return {};
  const auto& at = row->GradeUpUI;
  return PlacedModel{
      .what = {.configId = row->Model, .scale = at[0]},
      .position = Vector3(at[1], at[2], at[3]),
      .rotation = Vector3(at[4], at[5], at[6]),
      .speaks = true};
}
// Relies on rankUp, which GS2U_HolyShieldInfo stores before it opens the showcase. By then the
// stage is the new one, so the old rank is taken as one less.
GrowthInWords changes(const GrowthShowcaseManager::GrownSubject&) {
  using Line = GrowthInWords::Line;
  constexpr int64_t untold = 157;
  auto stage = ShengdunStarNewData.Get(shield().m_stage);
  if (!stage) return {};
  const auto& [before, now] = lastRankUp();
  GrowthInWords changes{.battleValue = Line::worth(before, now)};
  changes.setRanks(stage->ShowStairs - 1, stage->ShowStairs);
  // Lines follow the order of the stage's own attributes; those that are now 0 get none, and
  // `untold` gets an empty line.
  for (const auto& given : stage->AttrAdd)
    if (const int64_t id = given[0]; now[id])
      changes.lines.push_back(id == untold ? Line() : Line::attribute(id, before[id], now[id]));
  return changes;
}
const Growable kind{{.number = WhatGrows::HolyShield, .model = model, .changes = changes}};

}  // namespace

const StrengthHint hint{
    {.group = 24,
     .causes =
         {{56, canRaiseLevel}, {57, canRaiseStage, functionOfStages}, {58, canRaiseSkill, functionOfSkills}},
     .isOpen = isUnlocked}};

// A book is pushed only while its skill is unlearnt and can be learnt at once, so books for
// raising a known skill don't appear.
const PushedKind books{
    {.type = PushedKind::PushType::HolyShieldSkill,
     .functionId = functionOfSkills,
     .detailedType = skillBookItemType,
     .isUseful =
         [](const PushedKind::Item& book) {
           return isUnlocked() && canLearnSkill(ItemData.Get(book.m_cfg_id).orEmpty().UseParam2);
         },
     .use = [](const PushedKind::Push&) { openAt(skills); }}};

static const FedBy food{
    {.functionId = gate.functionId, .materials = {173, 174, skillBookItemType}, .events = {{changed}}}};

}  // namespace HolyShieldManager

// Outside callers use the quoted names, so these must stay even if the functions are renamed.
MODULE(
    "manager/HolyShieldManager", HolyShieldManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenMainPanelByIndex", openAt), knownAs("FuncIsOpen", isUnlocked),
    knownAs("TheSkillCanActive", canLearnSkill), knownAs("MainMenuRedPoint", isAnyRed),
    knownAs("RefreshAllRedPoint", refreshAllDots))

}  // namespace layer
