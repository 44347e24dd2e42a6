/*
 * Keeps the active bloodlines as the server reports them, works out from the tables what each can
 * do next, and sends the player's requests. A meal starts in feed(), which notes the expected
 * experience and clears the rise flags. GS2U_BloodInfoSync() then stores the new levels and sets
 * the flags, and GS2U_BloodlineAddExpRet() reads them to tell the view what the meal has done. The
 * flags are therefore complete only if the levels arrive before the answer. The red points build
 * on the same Raise values as the screens, so both follow the same conditions.
 */
#include "features/bloodlines/BloodlineManager.h"

#include <map>

#include "config/columns.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace BloodlineManager {
namespace {

constexpr Gate gate{.functionId = 367, .switchId = 466};
constexpr int64_t tabOfBloodlines = 8;

struct State {
  std::map<int64_t, msg::Bloodline> bloodlines;  // those that are active
  bool hasRisen = false, isNextStep = false;     // since the last meal
  int64_t gainedExp = 0;                         // by the last meal, until it is answered
  bool learns = false;                           // the skill that was asked for is new to the player
  // The pair is kept here because autoFeeding is global and feeds without asking the panel.
  struct {
    int64_t id = 0, item = 0;
  } automatic;
};
AccountState<State> state;

void GS2U_BloodInfoSync(const msg::GS2U_BloodInfoSync& news) {
  for (const msg::Bloodline& bloodline : news.m_bloods) {
    const int64_t id = bloodline.m_blood_id;
    // The old level has to be compared before the entry is overwritten below. A bloodline that was
    // not active before doesn't count as risen. If level 9 belongs to step 2 and level 10 to step
    // 3, going from 9 to 10 sets both flags.
    if (auto before = find(id); before && bloodline.m_level > before->m_level) {
      state->hasRisen = true;
      state->isNextStep |= levelRow(id, bloodline.m_level).Step > levelRow(id, before->m_level).Step;
    }
    // Bloodlines that the message doesn't name keep their entries.
    state->bloodlines[id] = bloodline;
  }
  // Experience that is still noted means that a meal waits for its answer, so the view leaves its
  // diagram to fed().
  view.tell(&View::changed, state->gainedExp > 0);
}
template <class Request>
int64_t askedBloodline() {  // which one the request was about; 0: there was none
  const auto request = asked<Request>();
  return request ? request->m_blood_id : 0;
}
void GS2U_ActiveBloodlineRet(const msg::GS2U_ActiveBloodlineRet& reply) {
  // The message about the new bloodline appears only if an open view has taken the news.
  if (refused(reply.m_err_code) || !view.tell(&View::activated, reply.m_blood_id)) return;
  const std::string name = BloodLlineageBaseData.Get(reply.m_blood_id).orEmpty().Name;
  say("XMText001", phrase(name));
}
void GS2U_BloodlineAddExpRet(const msg::GS2U_BloodlineAddExpRet& reply) {
  if (refused(reply.m_err_code)) return autoFeeding.takeAnswer(false);
  if (view.taken()) {
    if (state->hasRisen) succeeded(0, "XMText002", "*yangchengshengji");
    else succeeded(0, {}, "*jingyanzengjia");
    // The id comes from the request, since the reply is not read for one.
    view.tell(&View::fed, askedBloodline<msg::U2GS_BloodlineAddExpReq>(), state->hasRisen, state->isNextStep);
  }
  // Taking the amount out resets it, so it is announced once and later news no longer counts as
  // part of a meal.
  if (const int64_t exp = std::exchange(state->gainedExp, 0))
    CommonNotice::floatText(phrase("AutoExport410") + str(exp));
}
void GS2U_BloodSkillAddLevelRet(const msg::GS2U_BloodSkillAddLevelRet& reply) {
  if (succeeded(reply.m_err_code) &&
      view.tell(&View::skillRaised, askedBloodline<msg::U2GS_BloodSkillAddLevelReq>(), state->learns))
    succeeded(0, state->learns ? "XMText032" : "XMText033");
}
const Handlers handlers{
    GS2U_BloodInfoSync, GS2U_ActiveBloodlineRet, GS2U_BloodlineAddExpRet, GS2U_BloodSkillAddLevelRet};

bool isUnlocked() { return gate.isOpen(); }
void show(int64_t type, int64_t id) {
  // A type below 1 becomes 1, so a visit without a type lands on the first one.
  if (isUnlocked()) BloodlineMainPanel.Open({std::max<int64_t>(type, 1), id});
  else say("AutoExport1611");
}
// This goes through the player tabs, whereas show() opens the bloodline panel itself.
void openScreen() {
  if (isUnlocked()) openBloodlines();
  else say("AutoExport1611");
}
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfBloodlines,
    {.name = "Bloodline_Name",
     .show = show,
     .hide = [] { BloodlineMainPanel.Close(); },
     .functionId = gate.functionId,
     .shows = isUnlocked,
     .redPoint = isRed}};

}  // namespace

AutoRaise autoFeeding{0.3, [] {
                        // The pair is read at each call, so a change of material counts from the
                        // next meal. An empty Raise is returned if the bloodline is full, if not
                        // even one piece of the material is held, or if no meal can be made.
                        // Otherwise the result describes the state before this meal.
                        const auto [id, item] = state->automatic;
                        const Raise next = nextLevel(id, item);
                        if (next.isFull() || !hasAllOrShows({{item, 1}}, "Hallows_Desc7", wayBackTo(id)))
                          return Raise();
                        feed(id, item);
                        return next.meal().items.empty() ? Raise() : next;
                      }};
void setAutomaticFood(int64_t id, int64_t item) { state->automatic = {id, item}; }

LookupResult<msg::Bloodline> find(int64_t id) { return lookUp(state->bloodlines, id); }
const BloodLlineageLevelRow& levelRow(int64_t id, int64_t level) {
  // A level outside the table gives an empty row, which lets the diagram probe beyond the first
  // and last level.
  return BloodLlineageLevelData.Get(key(id, level)).orEmpty();
}
// An inactive bloodline and a place missing from its record both give no value, which differs from
// a present skill at level 0.
std::optional<int64_t> skillLevel(int64_t id, int64_t place) {
  if (auto bloodline = find(id))
    for (const auto& skill : bloodline->m_skills)
      if (skill.m_order == place) return skill.m_level;
  return {};
}
// Owner, place and level are filled in even if the table has no such skill; only type and skill
// then stay at their defaults.
SkillOffer skillAt(int64_t id, int64_t place, int64_t level) {
  SkillOffer skill{.owner = id, .index = place, .level = level};
  const auto& skills = BloodLlineageSkillData.Get(key(id, place, level)).orEmpty().Skill;
  if (!skills.empty() && skills[0].size() > 1) {
    skill.type = skills[0][0];
    skill.skill = skills[0][1];
  }
  return skill;
}

Raise nextActivation(int64_t id) {
  // Activation is treated as a raise from 0 to 1, so an active bloodline counts as full.
  Raise next{.level = find(id) ? 1 : 0, .most = 1};
  const auto row = BloodLlineageBaseData.Get(id);
  if (!row) return next;
  constexpr int64_t playerLevel = 1;
  const auto& condition = row->Condition;
  const bool asksLevel = condition.size() > 1 && condition[0] == playerLevel;
  // An empty condition lets everyone in. With {1, 50} a player of level 49 is refused and told
  // why, and one of level 50 is allowed. A condition of another kind is never met.
  next.allowed = condition.empty() || (asksLevel && PlayerInfo::me().level >= condition[1]);
  if (asksLevel && !next.allowed) next.why = phrase("XMText004", condition[1]);
  if (row->Consume.size() > 2) next.costs = {flatCost(row->Consume, 1)};
  return next;
}
Raise nextLevel(int64_t id, int64_t food) {
  const auto bloodline = find(id);
  if (!bloodline) return {};
  const auto& row = levelRow(id, bloodline->m_level);
  // A level is paid for with experience, so the materials go into food and not into costs. Limit
  // and need come from the row of the present level.
  Raise next{
      .level = bloodline->m_level,
      .most = row.MaxLv,
      .allowed = true,
      .exp = bloodline->m_exp,
      .fullExp = row.Exp};
  for (const auto& [item, exp] : rowsOf<2>(BloodLlineageBaseData.Get(id).orEmpty().LevelMaterial))
    if (!food || item == food) next.food.push_back({item, exp});
  return next;
}
Raise nextSkill(int64_t id, int64_t place) {
  const auto level = skillLevel(id, place);
  // The row of the present level holds the price of the next: at level 2 it is what level 3 costs.
  // A locked skill reads the row of level 0 as well but is not allowed.
  const auto& row = BloodLlineageSkillData.Get(key(id, place, level.value_or(0))).orEmpty();
  Raise next{.level = level.value_or(0), .most = row.MaxLv, .allowed = level && row.Consume.size() > 1};
  if (next.allowed) next.costs = {flatCost(row.Consume)};
  return next;
}

// Nothing is stored here; the bloodline becomes active when the server's news puts it into the
// state.
void activate(int64_t id) { send(msg::U2GS_ActiveBloodlineReq{id}); }
void feed(int64_t id, int64_t item) {
  const Meal meal = nextLevel(id, item).meal();
  if (meal.items.empty()) return;
  msg::U2GS_BloodlineAddExpReq request{.m_blood_id = id};
  for (const Cost& each : meal.items) request.m_costs.push_back({each.item, each.count});
  if (!send(request)) return;  // the last meal isn't answered yet
  message::follow(msg::GS2U_BloodlineAddExpRet::id, {.otherwise = [] { state->gainedExp = 0; }});
  // These are set only after a successful send, so a refused one leaves the values of the meal
  // that is still waiting. The amount must not stay above 0 once a meal is over, or later changes
  // would be taken for feeding.
  state->gainedExp = meal.exp;
  state->hasRisen = state->isNextStep = false;
}
void raiseSkill(int64_t id, int64_t place) {
  // The level is read before the answer can change it: 0 means that the skill is being learnt,
  // while a locked one has no value and doesn't equal 0.
  if (send(msg::U2GS_BloodSkillAddLevelReq{id, place})) state->learns = skillLevel(id, place) == 0;
}

bool isOpen(const BloodLlineageTypeRow& type) {
  return type.Open == 1 && PlayerInfo::me().level >= type.OpenLevel;
}
bool isOffered(int64_t id) { return BloodLlineageBaseData.Get(id).orEmpty().Open == 1; }
bool areSkillsRed(int64_t id) {
  return anyOf(BloodLlineageBaseData.Get(id).orEmpty().Skill, [&](const auto& skill) {
    return !skill.empty() && nextSkill(id, skill[0]).can();
  });
}
// An active bloodline is judged with all its materials, whichever one is chosen on the screen.
bool isLevelRed(int64_t id) { return find(id) ? nextLevel(id).can() : nextActivation(id).can(); }
bool isBloodlineRed(int64_t id) { return isLevelRed(id) || areSkillsRed(id); }
bool isTypeRed(const BloodLlineageTypeRow& type) {
  // Bloodlines that aren't offered are hidden in the list, so they must not light the tab either.
  return isOpen(type) && anyOf(type.BloodID, [](int64_t id) { return isOffered(id) && isBloodlineRed(id); });
}
bool isRed() { return anyOf(BloodLlineageTypeData.rows(), isTypeRed); }

PropertyList attributes(int64_t id, int64_t level) {
  PropertyList sum;
  // A single row is read, as it holds the whole amount for its level and not the increase over the
  // one before.
  sum.addRows(levelRow(id, level).AttrAdd);
  return sum;
}
PropertyList attributesOfAll() {
  PropertyList sum;
  for (const auto& [id, bloodline] : state->bloodlines) sum.add(attributes(id, bloodline.m_level));
  return sum;
}
int64_t battleValueOf(int64_t id) {
  const auto bloodline = find(id);
  return bloodline ? BattleValueManager::battleValue(attributes(id, bloodline->m_level)) : 0;
}

void openBloodlines(int64_t type, Callback<> back) {
  PlayerTabs::Open(tabOfBloodlines, std::move(back), type);
}
WayBack wayBackTo(int64_t id) {
  const auto& types = BloodLlineageTypeData.rows();
  // The way back needs a type as well, so the first one that lists the bloodline is looked up, or
  // type 1 if none does.
  auto type = lookUpIf(types, [=](const auto& row) { return contains(row.BloodID, id); });
  return {PlayerTabs::leave, PlayerTabs::back(tabOfBloodlines, type ? type->ID : 1, id)};
}

// The first parameter of a jump is taken as the type.
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openBloodlines(to.p1, to.back); }};

}  // namespace BloodlineManager

namespace BloodSourceManager = BloodlineManager;  // its name outside the layer
MODULE(
    "manager/BloodSourceManager", BloodSourceManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenMainPanel_Jump", openBloodlines), knownAs("ShowMainRedPoint", isRed))

}  // namespace layer
