/*
 * Keeps what the server last told about the player's guardians and works out the rest from it and
 * the config tables: which guardian of a type to show, what a step costs, which dots are red and
 * what can be opened. Actions are only sent as requests. The replies arrive in the GS2U_ handlers,
 * which update the account's state where needed and emit events for the screens. Results aren't
 * cached, so each question is answered from the state of the moment. Much of it rests on
 * guardOfType(), which picks the one guardian that stands for its type.
 */
#include "features/guardians/GuardianManager.h"

#include <ranges>
#include <set>

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guardians/GuardianManagerPrivate.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growable.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuardianManager {
namespace {

std::string nameOf(int64_t id) { return phrase(GuardBaseNewData.Get(id).orEmpty().NameText); }

constexpr Gate advancingGate{.functionId = 220, .switchId = 186};

struct State {
  // Keyed by the guardian's id. Only GS2U_sendGuardList fills it, replacing it as a whole, so the
  // other replies don't change who is owned or until when.
  std::map<int64_t, msg::Guard> owned;
  // All guardians that the player has ever had. False: they were told that it ran out.
  std::map<int64_t, bool> had;
  std::set<int64_t> seen;  // guardians that the player has looked at
};
AccountState<State> state;

bool isOpen() { return gate.isOpen(); }

// The guardian that screens show for each type.
std::map<int64_t, int64_t> guardsByType() {
  // Looking up a new type creates it with 0, so guardOfType() runs just for the first row of a
  // type. The map sorts by type, and callers that take the first match depend on that order.
  std::map<int64_t, int64_t> types;
  for (const auto& guard : GuardBaseNewData.rows())
    if (int64_t& shown = types[guard.Type]; !shown) shown = guardOfType(guard.Type);
  return types;
}

const MainMenuEntry entry{{.name = "GuardBtn", .gate = gate, .red = isAnyRed, .press = [] { openGuard(); }}};
const Growable kind{
    {.number = WhatGrows::Guardian,
     .figure = Pattern::guard,
     .items = {
         {.type = ItemType::usable, .detailedType = 40, .isFigure = true},
         {.type = ItemType::usable, .detailedType = 41, .isFigure = true}}}};
void emitChanged() { eventHub::emit(changed); }
void push(int64_t id, PushItemManager::GuardReason reason) {
  PushItemManager::offerGuardian(id, reason);
  PushItemManager::holdBack(false);
}

void GS2U_sendGuardList(const msg::GS2U_sendGuardList& all) {
  // The owned guardians have to be complete before the loop over the earlier ones, because
  // hasRunOut() asks whether a guardian is still owned.
  state->owned.clear();
  for (const auto& guard : all.m_guard_list) state->owned[guard.m_guard_id] = guard;
  for (int64_t id : all.m_get_guard_list) {
    // emplace() adds only ids that are new, with true, and leaves known ones alone. So a guardian
    // that has run out is pushed with the first list that shows it, set to false and then passed
    // over in later lists. The entry must exist before hasRunOut(), which requires that the
    // guardian was once owned.
    bool& isNews = state->had.emplace(id, true).first->second;
    if (isNews && hasRunOut(id)) {
      push(id, PushItemManager::ranOut);
      isNews = false;
    }
  }
  emitChanged();
  eventHub::emit(guardOrDotChanged);
}
void GS2U_activeGuardResult(const msg::GS2U_activeGuardResult& reply) {
  if (!succeeded(reply.m_result, "激活成功", "*yangchengjihuo")) return;
  // Also sets the flag again for a guardian that had run out before, so that its next end is
  // pushed too.
  state->had[reply.m_guard_id] = true;
  eventHub::emit("checkTuJianTaskActTarget", reply.m_guard_id);
  eventHub::emit(PushItemManager::showFirst);
  emitChanged();
  eventHub::emit(guardGained, reply.m_guard_id);
}
void GS2U_renewGuard(const msg::GS2U_renewGuard& reply) {
  // Cost group 0 stands for keeping the guardian for good. That case passes no text for success
  // and doesn't emit showFirst.
  const bool isForGood = !reply.m_cost_group_id;
  if (!succeeded(reply.m_result, isForGood ? std::string_view() : "SHXGText038")) return;
  if (!isForGood) eventHub::emit(PushItemManager::showFirst);
  emitChanged();
  // The id is taken from the request that was sent. Without one, guardGained isn't emitted, though
  // changed already was.
  if (const auto renewed = asked<msg::U2GS_renewGuard>()) eventHub::emit(guardGained, renewed->m_guard_id);
}
void GS2U_equipGuardResult(const msg::GS2U_equipGuardResult& reply) {
  // Id 0 means that the guardian was taken off, as wearGuard(0) asks for, and gets its own text.
  if (succeeded(reply.m_result, reply.m_guard_id ? "SHXGText045" : "SHXGText049")) emitChanged();
}
void GS2U_awakenGuard(const msg::GS2U_awakenGuard& reply) {
  if (succeeded(reply.m_result, "觉醒成功！", "*yangchengjuexin")) emitChanged();
}
void GS2U_blessGuard(const msg::GS2U_blessGuard& reply) {
  if (succeeded(reply.m_result, "Guard_Blessed", "*yangchengjuexin")) emitChanged();
}
void GS2U_guardExpirePush(const msg::GS2U_guardExpirePush& news) {
  push(news.m_guard_id, PushItemManager::always);
  emitChanged();
}

const Handlers handlers{GS2U_sendGuardList,    GS2U_activeGuardResult, GS2U_renewGuard,
                        GS2U_equipGuardResult, GS2U_awakenGuard,       GS2U_blessGuard,
                        GS2U_guardExpirePush};

// True for an empty list as well. Callers for whom no costs means that the step doesn't exist have
// to test for that first, as canAdvance() does.
bool canPay(const List<Cost>& costs) { return std::ranges::all_of(costs, &Cost::enough); }
bool isRenewalDue(int64_t id) {
  const auto guard = ownedGuard(id);
  return guard && guard->m_time && runsOutSoon(id);
}
// The engine calls this by name, to have the best guardian for a map put
// on. Players choose theirs themselves.
void recommendGuard(int64_t) {}

}  // namespace

// Says at most one text: the return leaves both loops. A guardian due for renewal goes before one
// that has run out, and within each the lowest type wins.
void showExpiryNotice() {
  if (state->owned.empty() && !hasEverOwnedAny()) return;
  for (const auto& [text, is] : {std::pair{"Shouhu30", &isRenewalDue}, {"Shouhu31", &hasRunOut}})
    for (const auto& [type, id] : guardsByType())
      if (is(id)) return say(text, nameOf(id));
}

int64_t typeOf(int64_t id) { return GuardBaseNewData.Get(id).orEmpty().Type; }
LookupResult<EquipGhostNewRow> row(int64_t id) { return EquipGhostNewData.Get(id); }

void askForGuards() { send(msg::U2GS_getGuardList{}); }
static const EventHandler login{PlayerInfo::known, askForGuards};

LookupResult<msg::Guard> ownedGuard(int64_t id) { return lookUp(state->owned, id); }
// Takes the first row of the type, then lets each owned one replace it. With rows A, B, C: none
// owned gives A, B owned gives B, B and C owned gives C. The order of the rows therefore matters.
// An unknown type gives 0.
int64_t guardOfType(int64_t type) {
  int64_t shown = 0;
  for (const auto& guard : GuardBaseNewData.rows())
    if (guard.Type == type && (!shown || ownsGuard(guard.ID))) shown = guard.ID;
  return shown;
}
// Enough to ask about one guardian, since guardOfType() returns an owned one whenever the type has
// any.
bool hasGuardOfType(int64_t type) { return ownsGuard(guardOfType(type)); }
bool hasEverOwned(int64_t id) { return state->had.contains(id); }
bool hasEverOwnedAny() { return !state->had.empty(); }
List<int64_t> guardsInOrder() {
  List<int64_t> ids;
  for (const auto& [type, id] : guardsByType()) ids.push_back(id);
  // Sorts by worn, then owned, both descending: the worn guardian comes first, then the other
  // owned ones, then the rest. The stable sort keeps equal ones in the order of their types.
  std::ranges::stable_sort(ids, std::greater(), [](int64_t id) {
    return std::pair(id == PlayerInfo::record().guardID, ownsGuard(id));
  });
  return ids;
}

// ---- costs ----

Choice activationChoice(int64_t id) {
  // The entries are alternatives, and the first that the player has enough of is chosen. If none
  // is, the cost meant for show is returned as not affordable. Empty costs mean that items can't
  // activate this guardian, and callers hide their buttons by that.
  const auto& guard = row(id).orEmpty();
  for (const auto& entry : guard.ActivationItem)
    if (const Cost cost = flatCost(entry); cost.enough()) return {{cost}, 0, true};
  if (guard.ActivationItem.empty()) return {};  // items don't activate it
  return {firstCost(guard.ActivationShow)};
}
// Takes the best alternative and not the sum, as one is enough. Holding 3 of 10 and 2 of 4 gives
// max(0.3, 0.5) = 0.5, and 12 of 10 is capped at 1. Entries with a count of 0 are left out, which
// also avoids dividing by it.
double activationProgress(int64_t id) {
  double best = 0;
  for (const auto& entry : row(id).orEmpty().ActivationItem)
    if (const Cost cost = flatCost(entry); cost.count > 0)
      best = std::max(best, std::min(double(cost.held()) / double(cost.count), 1.0));
  return best;
}
// Collects the costs by group, then prefers the lowest group that can be paid in full, next the
// lowest whose main item is held, and last the one in CoinShow. If group 1 lacks its main item and
// group 2 only lacks another cost, group 2 is returned, with isAffordable still false.
Choice renewalChoice(int64_t id) {
  const auto& guard = row(id).orEmpty();
  std::map<int64_t, Choice> groups;
  std::set<int64_t> almost;  // groups whose main items the player has
  for (const auto& entry : guard.CoinCost) {
    // An entry is the group's number, the kind of cost and then the cost itself from column 2 on.
    // Shorter ones are skipped before the columns are read.
    if (entry.size() < 4) continue;
    const int64_t number = entry[0], kind = entry[1];
    const Cost cost = flatCost(entry, 2);
    Choice& group = groups[number];
    group.group = number;
    addCost(group.costs, cost);
    constexpr int64_t main = 1;
    if (kind == main && cost.enough()) almost.insert(number);
    else if (kind == main) almost.erase(number);
  }
  for (auto& [number, group] : groups)
    if (canPay(group.costs)) {
      group.isAffordable = true;
      return group;
    }
  // If CoinShow names a group without entries, the lookup creates an empty one. Its costs are
  // empty, and callers take that as no renewal.
  return groups[almost.empty() ? guard.CoinShow : *almost.begin()];
}
List<Cost> advanceCost(int64_t id) { return allCosts(row(id).orEmpty().AdvancedItem); }
// Also true for an owned guardian kept for good: its m_time is 0, and 0 minus the present time is
// far below the limit. Callers that mean a real end test m_time first, as isRenewalDue() does.
bool runsOutSoon(int64_t id) {
  const auto guard = ownedGuard(id);
  return guard &&
         double(guard->m_time) - timer::time() <= double(ScriptCallHost::GetGlobalSetupParam("Guard2"));
}

// ---- what the player does ----

void wearGuard(int64_t id) { send(msg::U2GS_equipGuard{id}); }
void switchGuard() {
  const int64_t worn = PlayerInfo::record().guardID;
  int64_t suggested = worn;
  for (const auto& [type, id] : guardsByType()) {
    // With nothing worn, every type is skipped and suggested stays 0, which leads to the other
    // text. Otherwise the first owned guardian of another type is put on without asking.
    if (!worn || type == typeOf(worn)) continue;
    if (ownsGuard(id)) return wearGuard(id);
    // Remembers only the first guardian that isn't owned. The loop goes on, since a later type may
    // still have an owned one to put on.
    if (suggested == worn) suggested = id;
  }
  const auto text =
      worn ? phrase(
                 "shouhu_piaozi2",
                 Markup::inColourOf(GuardBaseNewData.Get(suggested).orEmpty().Character, nameOf(suggested)))
           : phrase("shouhu_piaozi1");
  CommonNotice::confirm(
      {.title = phrase("AstrolabeText59"),
       .content = text,
       .buttons = {
           {phrase("CANCEL"), {}, "Atlas00/H00_btn_da02"},
           {phrase("Shouhu29"), [type = typeOf(suggested)](bool) { openGuardOfType({}, type); }}}});
}

// The next awakening or blessing: both have a table of levels for each type of guardian.
template <class Row>
static Raise nextStep(
    int64_t id, Table<Row, std::string>& steps, int64_t msg::Guard::* level, int64_t Row::* levelOf,
    Rows Row::* costs) {
  // Guards blessings too, as both come through here. The empty result has most at 0, which keeps
  // the pages on the main panel hidden.
  if (GuideManager::isLocked(functionOfAwakening)) return {};
  const auto guard = ownedGuard(id);
  const int64_t type = typeOf(id);
  // A guardian that isn't owned counts as level 0. It still gets its highest level and the next
  // costs, but allowed stays false below.
  Raise next{.level = guard.orEmpty().*level};
  for (const auto& row : steps.rows())
    if (row.Type == type) next.most = std::max(next.most, row.*levelOf);
  // Rows are keyed by type and level. At level 4 of 10 the costs come from the row of level 5. At
  // 10 of 10, or if the row is absent, the result goes back without costs.
  const auto row = steps.Get(key(type, next.level + 1));
  if (next.isFull() || !row) return next;
  next.costs = allCosts((*row).*costs);
  next.allowed = guard && !next.costs.empty();
  return next;
}
Raise nextAwakening(int64_t id) {
  return nextStep(
      id, GuardAwakenData, &msg::Guard::m_awaken_level, &GuardAwakenRow::AwLevel,
      &GuardAwakenRow::AwakenConsume);
}
void awaken(int64_t id) { send(msg::U2GS_awakenGuard{id}); }
// Gives the row of exactly this level and adds up no earlier ones. A level without a row gives an
// empty list.
PropertyList awakeningAttributes(int64_t id, int64_t level) {
  PropertyList all;
  all.addRows(GuardAwakenData.Get(key(typeOf(id), level)).orEmpty().AttriAwaken);
  return all;
}

Raise nextBlessing(int64_t id) {
  // For a type without blessing, most stays 0, so the page for it isn't shown.
  if (!GuardUnlockData.Get(typeOf(id)).orEmpty().IsBlessing) return {};
  return nextStep(
      id, GuardBlessData, &msg::Guard::m_bless_level, &GuardBlessRow::BlLevel,
      &GuardBlessRow::BlessCondition);
}
void bless(int64_t id) { send(msg::U2GS_blessGuard{id}); }
PropertyList blessingAttributes(int64_t id, int64_t level) {
  PropertyList all;
  all.addRows(GuardBlessData.Get(key(typeOf(id), level)).orEmpty().AttriBless);
  return all;
}

// ---- what can be done ----

int64_t guardToActivate(int64_t itemOrGuard) {
  int64_t found = 0;
  for (const auto& [type, id] : guardsByType()) {
    if (ownsGuard(id)) continue;
    const Choice choice = activationChoice(id);
    // The argument may be the id of an item or of a guardian. costs[0] exists, because
    // activationChoice() gives exactly one cost whenever it is affordable. The loop doesn't stop
    // at a match, so the highest matching type wins, and 0 means none.
    if (choice.isAffordable && (choice.costs[0].item == itemOrGuard || id == itemOrGuard)) found = id;
  }
  return found;
}
// Leaves out guardians that can be activated again right now, which canTakeNextStep() reports
// instead. The last test leaves out those replaced by an advance: if A became B, the player no
// longer owns A, but guardOfType() gives B, so A hasn't run out.
bool hasRunOut(int64_t id) {
  const auto guard = row(id);
  return hasEverOwned(id) && guard && !guard->ActivationItem.empty() && !ownsGuard(id) &&
         !activationChoice(id).isAffordable && guardOfType(typeOf(id)) == id;
}
static bool canAdvance(int64_t id) {
  const auto costs = advanceCost(id);
  return !costs.empty() && !GuideManager::isLocked(advancingGate.functionId) && canPay(costs);
}
// Looks at a single step, depending on the state: activation if not owned, renewal if the end is
// near, else the advance. A guardian kept for good has none of these.
bool canTakeNextStep(int64_t id) {
  if (!isOpen() || !row(id)) return false;
  const auto guard = ownedGuard(id);
  if (!guard) return activationChoice(id).isAffordable;
  if (!guard->m_time) return false;
  return runsOutSoon(id) ? renewalChoice(id).isAffordable : canAdvance(id);
}
// The mark is per type, so having seen the question for one guardian also counts for the one it
// advances to on the same day.
static std::string advanceMark(int64_t id) { return str("GuardAdvancePanelLoginRed", typeOf(id)); }
// On a new day the dot shows even if the player can't pay, until markAdvanceSeen() is called.
// After that it depends on the costs. Near its end a guardian doesn't get this dot, as renewal
// goes first.
bool isAdvanceRed(int64_t id) {
  return !GuideManager::isLocked(advancingGate.functionId) && ownsGuard(id) && !runsOutSoon(id) &&
         !advanceCost(id).empty() && (ServerValueManager::isNewDayFor(advanceMark(id)) || canAdvance(id));
}
void markAdvanceSeen(int64_t id) {
  ServerValueManager::markToday(advanceMark(id));
  // Only the dots change here, so changed isn't emitted. The main panel listens to this event and
  // redraws its cells.
  eventHub::emit(guardOrDotChanged);
}
bool canAwaken(int64_t id) { return ownedGuard(id) && (nextAwakening(id).can() || nextBlessing(id).can()); }
bool isAnyRed() {
  if (!isOpen()) return false;
  const auto isRed = [](int64_t id) { return canTakeNextStep(id) || isAdvanceRed(id) || canAwaken(id); };
  // Counts only guardians that stand for their type. An earlier one that was advanced away may
  // well be affordable to activate again, but the list doesn't show it, so the player couldn't
  // find the reason for the dot.
  return anyOf(GuardBaseNewData.rows(), [&](const GuardBaseNewRow& guard) {
    return isRed(guard.ID) && guardOfType(guard.Type) == guard.ID;
  });
}

bool isUnseen(int64_t id) { return !ownsGuard(id) && !state->seen.contains(id); }
void markGuardSeen(int64_t id) { state->seen.insert(id); }

// ---- the demon square ----

static constexpr int64_t ofExperience = 1;  // the type of guardians that add experience

int64_t experienceGuardKind() {
  // The numbers go out to the caller: none is 0, first 2, firstThatCanAdvance 3, second 4 and
  // third 5. A name inserted in between would shift those after it.
  enum : int64_t { none, first = 2, firstThatCanAdvance, second, third };
  constexpr int64_t secondGuardian = 1200001, thirdGuardian = 1200002;
  const int64_t id = guardOfType(ofExperience);
  if (!ownsGuard(id)) return none;
  switch (id) {
    case guardOfTotalRecharge: return advancingGate.isOpen() ? firstThatCanAdvance : first;
    case secondGuardian: return second;
    case thirdGuardian: return third;
    default: return none;
  }
}
// Id 0 stands for the guardian that represents the type with experience, owned or not. Without a
// full skill pair or a matching attribute the share is 0.
double experienceShare(int64_t id) {
  const auto skill = row(id ? id : guardOfType(ofExperience)).orEmpty().Skill;
  if (skill.size() < 2) return 0;
  constexpr int64_t isSkill = 1, experience = 301;
  const auto [kind, skillId] = columns<2>(skill);
  const auto attributes = kind == isSkill ? SkillBaseData.Get(skillId).orEmpty().AttrPara
                                          : SkillCorrData.Get(skillId).orEmpty().AttrPara;
  // The table holds ten-thousandths, so a value of 500 gives 0.05.
  for (const auto& [attribute, value] : rowsOf<2>(attributes))
    if (attribute == experience) return double(value) / 10000;
  return 0;
}

// ---- screens ----

std::string timeLeftText(double seconds) {
  // Rounds up, so that a guardian with a few seconds left still shows 1 minute. Only at 0 seconds
  // or less does the text for the end appear.
  const int64_t minutes = math::ceil(seconds / 60);
  if (minutes <= 0) return phrase("Shouhu21");
  constexpr int64_t hour = 60, twoDays = 48 * hour;
  if (minutes < hour) return phrase("Shouhu22", minutes);
  // Taking off one second keeps the number from jumping just past a full hour: 3601 seconds still
  // give 1 hour, 3602 give 2. The days below work the same way, starting at 48 hours.
  if (minutes < twoDays) return phrase("Shouhu23", math::ceil((seconds - 1) / 3600));
  return phrase("Shouhu24", math::ceil((seconds - 1) / 86400));
}

Screen<GuardianStep> screenOf(GuardianStep::Kind kind) {
  // A further kind needs a name here, an entry in both tables of the asking panel and a branch for
  // its costs, which would otherwise fall through to advanceCost().
  constexpr std::string_view names[] = {
      "GuardRenewalPanel", "GuardExpirePanel", "GuardAdvancePanel", "GuardForeverPanel"};
  return {
      .path = "ui/GuardPanel/GuardAskedPanel", .name = names[kind], .chain = 133, .layer = 1, .later = true};
}
void openGuard(Callback<> back, int64_t id, int64_t page) {
  if (!gate.isOpen()) {
    // The gate can be closed although the function is unlocked. The level would explain nothing
    // then, so a general text is said.
    if (!GuideManager::isLocked(gate.functionId)) say("AutoExport613");
    else CommonNotice::isOpenOrSays(gate.functionId);  // tells at which level it opens
    return back();
  }
  if (!back) back = wayBackFrom(GuardianMainPanel.name);  // the screen is open already: its way back stays
  if (page == nextOfAnyPage && !id)
    if (const auto all = guardsInOrder(); !all.empty()) id = all[0];
  // Copies the id, so it has to stay below the line that may replace it.
  auto ask = [id](GuardianStep::Kind kind, Callback<> back = {}) {
    screenOf(kind).Open({kind, id, std::move(back)});
  };
  // This question and the one for renewal open instead of the main panel, so they take over the
  // way back. If their conditions fail, the main panel opens as usual.
  if (page == expiredPage && hasEverOwned(id) && !activationChoice(id).costs.empty())
    return ask(GuardianStep::ranOut, std::move(back));
  if (page == renewalPage && isRenewalDue(id) && !renewalChoice(id).costs.empty())
    return ask(GuardianStep::renewal, std::move(back));
  GuardianMainPanel.Open({id, std::move(back)});
  // The advance is asked on top of the main panel, which already holds the way back, so none is
  // passed on. With nextPage it is left out near the guardian's end, while nextOfAnyPage asks even
  // then.
  if ((page == nextOfAnyPage || (page == nextPage && !runsOutSoon(id))) && ownsGuard(id) &&
      row(id).orEmpty().AdvancedTarget)
    ask(GuardianStep::advance);
}
void openGuardOfType(Callback<> back, int64_t type, int64_t page) {
  openGuard(std::move(back), guardOfType(type), page);
}

}  // namespace GuardianManager

namespace GuardManager = GuardianManager;  // its name outside the layer
// The strings are the names that outside callers use, so they have to stay when a function is
// renamed. JumpPage takes a type where OpenGuardMainPanel takes a guardian's id.
MODULE(
    "manager/GuardManager", GuardManager, knownAs("SendGetGuardList", askForGuards),
    knownAs("MainCityGuardHint", showExpiryNotice), recommendGuard, knownAs("JumpPage", openGuardOfType),
    knownAs("OpenGuardMainPanel", openGuard), knownAs("HaveGuardByType", hasGuardOfType),
    knownAs("IsHadEreGuard", hasEverOwnedAny), knownAs("IsHadGuard", hasEverOwned),
    knownAs("IsActivePush", orNothing<guardToActivate>), knownAs("IsExpirePushByID", hasRunOut))

}  // namespace layer
