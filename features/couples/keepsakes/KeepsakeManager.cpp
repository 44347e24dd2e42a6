/*
 * Keeps the rings that the couple's player owns and works out what can be done with them: unlock,
 * level, star and potential, plus a soul level shared by all the rings. Server messages update the
 * state and then mostly call refreshDots(), which tells listeners to ask again. Costs, red dots
 * and attributes are not stored but computed from the rings and the tables at each call. Raising a
 * ring is a request whose reply carries the ring's new state, which replaces the old one.
 */
#include "features/couples/keepsakes/KeepsakeManager.h"

#include <ranges>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/couples/CoupleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/PlayerInfo.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/items/PushedKind.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/screens/Sections.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace KeepsakeManager {
namespace {

using Progress = msg::GS2U_WeddingRingGetActiveConditionRet;

// Belongs to one account; rings are keyed by their id in the table.
struct State {
  bool isTold = false;  // the server has told which rings the player has
  std::map<int64_t, msg::Ring> rings;
  // The server's counts for the conditions that unlock rings; how many of an item is held is not
  // taken from here.
  Progress progress;
  int64_t soulLevel = 0;
  int64_t autoLevelled = 0;  // the ring that autoLevelling raises
};
AccountState<State> state;

const MainMenuEntry entry{
    {.name = "KeepSakeBtn", .gate = gate, .red = anyRingIsRed, .press = [] { openScreen(); }}};

// The ring's potential is the sum of the levels of its woken attributes.
int64_t potentialOf(const msg::Ring& ring) {
  int64_t sum = 0;
  for (const auto& woken : ring.m_prop) sum = math::sum(sum, woken.m_level);
  return sum;
}

void storeRing(const msg::Ring& ring) {
  // A ring without a row in the table is ignored, so code that walks the rings can expect a base
  // row.
  if (LoveTokenBaseData.Get(ring.m_ringID)) state->rings[ring.m_ringID] = ring;
}
void askProgress() { send(msg::U2GS_WeddingRingGetActiveCondition{}); }

void GS2U_RingList(const msg::GS2U_RingList& list) {
  state->isTold = true;
  // This message is the full list, so rings that it lacks are dropped, while GS2U_RingAdd only
  // adds or replaces.
  state->rings.clear();
  for (const auto& ring : list.m_ringList) storeRing(ring);
  askProgress();
  refreshDots();
}
void GS2U_RingAdd(const msg::GS2U_RingAdd& news) {
  for (const auto& ring : news.m_ringList) storeRing(ring);
  refreshDots();
}
void GS2U_RingRet(const msg::GS2U_RingRet& reply) {
  const bool well = !refused(reply.m_errorCode);
  // The automatic levelling waits for this answer, so it must hear of refusals as well.
  autoLevelling.takeAnswer(well);
  if (!well) return message::stopAwaiting(msg::GS2U_RingAdd::id);  // the refused ring won't come
  storeRing(reply.m_ringInfo);
  refreshDots();
}
void GS2U_RingSoulLevelUpRet(const msg::GS2U_RingSoulLevelUpRet& reply) {
  // The reply tells how many levels were gained, not the new level.
  if (!refused(reply.m_errorCode)) state->soulLevel = math::sum(state->soulLevel, reply.m_levels);
}
void GS2U_OnPartnerRingLevelUp(const msg::GS2U_OnPartnerRingLevelUp& news) {
  // The partner may raise a ring that the player doesn't have; that news is passed over.
  if (auto found = lookUp(state->rings, news.m_ringID)) found->m_partnerLevel = news.m_ringLevel;
  refreshDots();
}
void GS2U_OnPartnerRingStarUp(const msg::GS2U_OnPartnerRingStarUp& news) {
  if (auto found = lookUp(state->rings, news.m_ringID)) found->m_partnerStar = news.m_ringStar;
  refreshDots();
}
const EventHandler parted{CoupleManager::parted, [] {
                            // The partner's levels count towards attributes, so they must not
                            // outlast the couple.
                            for (auto& [id, ring] : state->rings)
                              ring.m_partnerLevel = ring.m_partnerStar = 0;
                            refreshDots();
                          }};
void PlayerBaseInfo(const msg::PlayerBaseInfo& player) { state->soulLevel = player.m_ringSoul; }
// The message itself is only a nudge; the dots are refreshed when the progress has come.
void GS2U_RingRedSpot(const msg::GS2U_RingRedSpot&) { askProgress(); }
void GS2U_WeddingRingGetActiveConditionRet(const Progress& progress) {
  state->progress = progress;
  refreshDots();
}

const Handlers handlers{
    GS2U_RingList,
    GS2U_RingAdd,
    GS2U_RingRet,
    GS2U_RingSoulLevelUpRet,
    GS2U_OnPartnerRingLevelUp,
    GS2U_OnPartnerRingStarUp,
    PlayerBaseInfo,
    GS2U_RingRedSpot,
    GS2U_WeddingRingGetActiveConditionRet};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

List<LoveTokenBaseRow> ringsOf(int64_t tab) {
  List<LoveTokenBaseRow> rings;
  for (const auto& row : LoveTokenBaseData.rows())
    if (row.LabelType == tab) rings.push_back(row);
  return rings;
}
LookupResult<msg::Ring> ring(int64_t ringId) { return lookUp(state->rings, ringId); }
bool hasRing(int64_t ringId) { return bool(ring(ringId)); }

// ---- what can be done with a ring ----

Raise nextLevel(const msg::Ring& ring) {
  const auto row = LoveTokenLvData.Get(key(ring.m_ringID, ring.m_level));
  // Without a row, level and most are equal, so the ring counts as fully raised.
  if (!row) return {.level = ring.m_level, .most = ring.m_level};
  Raise next{
      .level = ring.m_level, .most = row->LevelMax, .allowed = true, .exp = ring.m_exp, .fullExp = row->Exp};
  // The food is the first pair in Consume, item and count; a row without one offers no food.
  if (!row->Consume.empty() && row->Consume[0].size() >= 2)
    next.food = {{row->Consume[0][0], row->Consume[0][1]}};
  return next;
}
AutoRaise autoLevelling{0.3, [] {
                          // The ring is looked up anew at every step, since the last answer may
                          // have changed its level or cost. An empty Raise means that there is
                          // nothing to go on with.
                          const auto mine = ring(state->autoLevelled);
                          const Raise next = mine ? nextLevel(*mine) : Raise();
                          if (!next.canStart()) return Raise();
                          send(msg::U2GS_RingLevelUp{state->autoLevelled});
                          return next;
                        }};
void setAutoLevelledRing(int64_t ringId) { state->autoLevelled = ringId; }
Raise nextStar(const msg::Ring& ring) {
  // The highest star is read from the row of star 1; without that row the ring counts as full at
  // its present star.
  const auto first = LoveTokenStarData.Get(key(ring.m_ringID, 1));
  Raise next{.level = ring.m_star, .most = first ? first->StarMax : ring.m_star, .allowed = true};
  if (next.isFull()) return next;
  // A star's price stands in the row of the star to be reached, so the row after the present one
  // is read.
  const auto row = LoveTokenStarData.Get(key(ring.m_ringID, ring.m_star + 1));
  // A missing row or an incomplete cost forbids the step rather than making it free.
  next.allowed = row && row->UpConsume.size() >= 2;
  if (next.allowed) next.costs = {flatCost(row->UpConsume)};
  return next;
}
Raise nextPotential(const msg::Ring& ring) {
  constexpr int64_t attributes = 4;
  const auto& row = LoveTokenBaseData.Get(ring.m_ringID).orEmpty();
  // Each of the four attributes can reach PoteLvMax: with 50, the potential ends at 200.
  Raise next{.level = potentialOf(ring), .most = attributes * row.PoteLvMax, .allowed = true};
  Cost first, second;
  // The last tier that starts at or below the potential sets the first cost. With tiers from 0 and
  // from 20, a potential of 25 pays the price of the second. Columns 2 and 3 hold one cost,
  // columns 4 and 5 another if they are there.
  for (const auto& tier : row.PotePro) {
    if (tier.size() < 4 || tier[0] > next.level) continue;
    first = flatCost(tier, 2);
    if (tier.size() >= 6) second = flatCost(tier, 4);
  }
  for (const Cost& cost : {first, second})
    if (cost.count) addCost(next.costs, cost);
  return next;
}

namespace {
enum Condition : int64_t { item = 1, friends = 5, reached = 6 };
}
Unlocking unlocking(const LoveTokenBaseRow& ring) {
  // A ring without a full condition gets an empty result, which is not met.
  if (ring.Condition.empty() || ring.Condition[0].size() < 3) return {};
  const auto [kind, first, second] = columns<3>(ring.Condition[0]);
  Unlocking best;
  // Keeps the best of several entries: the first is always taken, a met one always replaces it,
  // and an unmet one only if it has a higher count and nothing is met yet. After 3 of 5, an entry
  // with 4 of 5 takes over.
  auto add = [&](int64_t done, int64_t needed, bool isMet) {
    if (!best.needed || isMet || (done > best.done && !best.isMet)) best = {done, needed, isMet};
  };
  // Items are counted from what the player holds now, so this works before any progress has come.
  if (kind == item) add(Cost{first}.held(), second, Cost{first, second}.enough());
  for (const auto& progress : state->progress.m_pList) {
    if (progress.m_key != kind) continue;
    const int64_t value = progress.m_value;
    switch (kind) {  // kinds 2 and 3 are met or not; 4, 8 and 9 count up to a number
      case 2:
      case 3: add(value, 1, value >= 1); break;
      case 4:
      case 8:
      case 9: add(value, first, value >= first); break;
      case friends: {
        int64_t close = 0;
        // Adds up the friends at or above the wanted level. For 5 friends of level 3, entries of 4
        // at level 2, 2 at level 3 and 3 at level 5 give 5, which is enough.
        for (const auto& some : progress.m_friendParamList)
          if (some.m_level >= first) close = math::sum(close, some.m_num);
        add(close, second, close >= second);
        break;
      }
      // Standing exactly at the goal isn't enough unless the server also sends the parameter 1;
      // being beyond it always is.
      case reached: add(value, first, value > first || (value == first && progress.m_param == 1)); break;
    }
  }
  return best;
}
std::string progressText(const LoveTokenBaseRow& ring) {
  // Needs a ring that has a Condition, as the first entry is read without a check.
  const auto [kind, first] = columns<2>(ring.Condition[0]);
  const std::string counted = kind == item      ? ItemDisplay::itemName(first)
                              : kind == friends ? phrase("KeepSake_Friends", first)
                                                : phrase("KeepSake_SoFar");
  const Unlocking progress = unlocking(ring);
  return phrase("KeepSake_Progress", counted, progress.done, progress.needed);
}

bool levelIsRed(const msg::Ring& ring) { return nextLevel(ring).can(); }
bool starIsRed(const msg::Ring& ring) {  // there is no red dot for the last star
  const Raise next = nextStar(ring);
  // If the highest star is 5, a ring with 4 stars shows no dot, even if the player can pay; one
  // with 3 stars does.
  return next.level < next.most - 1 && next.can();
}
bool potentialIsRed(const msg::Ring& ring) {  // red once there is enough for several steps
  constexpr int64_t times = 5;
  const Raise next = nextPotential(ring);
  // Checks five times each cost at the present tier, so the dot doesn't light for every single
  // step. A locked function or full potential keeps it dark.
  return !GuideManager::isLocked(wakingFunctionId) && !next.isFull() &&
         std::ranges::all_of(next.costs, [](Cost cost) { return cost.times(times).enough(); });
}
bool ringIsRed(const LoveTokenBaseRow& row) {
  const auto mine = ring(row.ID);
  // Before the list has come, every ring seems to be missing, so without isTold owned rings could
  // be shown as ready to unlock.
  if (!mine) return state->isTold && unlocking(row).isMet;
  return levelIsRed(*mine) || starIsRed(*mine) || potentialIsRed(*mine);
}

// ---- what they add ----

// The bonus grows evenly from one row of PoteValue to the next, and on beyond the last one as it did before.
int64_t potentialBonus(int64_t ringId, int64_t potential) {
  const auto row = LoveTokenBaseData.Get(ringId);
  if (!row || potential <= 0) return 0;
  // Each row adds its value over the stretch from the row before. With rows (10, 1000) and (30,
  // 4000), a potential of 20 gives 1000 + 10 * 200 = 3000, so 30 after the division. A potential
  // of 40 gives 5000 + 10 * 200 = 7000, so 70.
  double sum = 0, slope = 0;
  int64_t from = 0;
  for (const auto& [to, adds] : rowsOf<2>(row->PoteValue)) {
    // Rows that don't rise are skipped, which also keeps the division below from dividing by zero.
    if (to <= from) continue;
    slope = double(adds) / double(to - from);
    // The slope is set before this test, so it is that of the row in progress, or of the last row
    // once the potential is beyond them all.
    if (potential < to) break;
    sum += adds;
    from = to;
  }
  return math::ceil((sum + slope * double(potential - from)) / 100);
}

PropertyList attributesOf(const msg::Ring& ring) {
  const int64_t id = ring.m_ringID;
  PropertyList sum;
  // The level's attributes are scaled by the bonus: 0 passes 10000, and a bonus of 30 passes
  // 13000.
  sum.addRows(
      LoveTokenLvData.Get(key(id, ring.m_level)).orEmpty().AttrBase,
      10000 + 100 * potentialBonus(id, potentialOf(ring)));
  enum Kind : int64_t { both = 1, own };
  // The number of steps is read from the row of step 1; a ring without that row has none.
  const int64_t steps = LoveTokenOLvData.Get(key(id, 1)).orEmpty().NumbMax;
  for (int64_t step = 1; step <= steps; ++step) {
    const auto row = LoveTokenOLvData.Get(key(id, step));
    if (!row) break;
    // A condition of kind own needs only the player's level, one of kind both needs the partner's
    // too. For level 10 of kind both, an own level of 12 with a partner at 8 adds nothing.
    for (const auto& [kind, level] : rowsOf<2>(row->Condition))
      if (level <= ring.m_level && (kind == own || (kind == both && level <= ring.m_partnerLevel)))
        sum.addRows(row->AttrBase);
  }
  return sum;
}
// Separate from attributesOf(), whose sum does not include the star's attributes.
PropertyList attributesOfStar(int64_t ringId, int64_t star) {
  PropertyList sum;
  sum.addRows(LoveTokenStarData.Get(key(ringId, star)).orEmpty().AttrBase);
  return sum;
}
PropertyList attributes() {
  PropertyList sum;
  for (const auto& [id, ring] : state->rings) sum.add(attributesOf(ring));
  return sum;
}
int64_t totalLevels() {
  int64_t sum = 0;
  for (const auto& [id, ring] : state->rings) sum = math::sum(sum, ring.m_level);
  return sum;
}
int64_t totalScore() {
  int64_t sum = 0;
  for (const auto& [id, ring] : state->rings) sum += LoveTokenBaseData.Get(id).orEmpty().Evaluate;
  return sum;
}

// ---- red dots and screens ----

void refreshDots() { eventHub::emit(changed); }
// A newly opened function can change which dots are due; without rings the refresh is skipped.
static const EventHandler opened{GuideManager::opened, [] {
                                   if (!state->rings.empty()) refreshDots();
                                 }};
// Rings can stand in the table without a tab of their own. They must not light a dot, because the
// player could not find its cause on the screen.
static bool isOnATab(const LoveTokenBaseRow& ring) { return ring.LabelType >= 1 && ring.LabelType <= tabs; }
bool anyRingIsRed() {
  return std::ranges::any_of(
      LoveTokenBaseData.rows(), [](const auto& ring) { return isOnATab(ring) && ringIsRed(ring); });
}
// The lowest tab with a red ring, or 0 if there is none. The table need not be sorted by tab, so
// all rows are seen, but ringIsRed() runs only for rings that could lower the result.
int64_t firstRedTab() {
  int64_t first = 0;
  for (const auto& ring : LoveTokenBaseData.rows())
    if (isOnATab(ring) && (!first || ring.LabelType < first) && ringIsRed(ring)) first = ring.LabelType;
  return first;
}

void openScreen(int64_t page, int64_t tab, Callback<> back) {
  // Tested before anything opens: the page of woken attributes can be asked for by a jump while
  // its function is still locked.
  if (page == wokenAttributes && GuideManager::isLocked(wakingFunctionId)) {
    say("功能未开放");
    return back();  // the caller's screen is closed by now
  }
  // Page and tab may come from jumps and are forced into range; a page that is too high becomes
  // wokenAttributes.
  KeepsakePanel.Open(
      {std::clamp<int64_t>(page, levels, wokenAttributes), std::clamp<int64_t>(tab, 0, tabs),
       std::move(back)});
}
// The soul's experience is not stored but follows from the rings: each gives that of its level
// plus PoteSoulExp times its potential bonus times 100, rounded up.
static int64_t soulExp() {
  int64_t exp = 0;
  for (const auto& [id, ring] : state->rings) {
    const double bonus = double(potentialBonus(id, potentialOf(ring)));
    const double ofWoken = LoveTokenBaseData.Get(id).orEmpty().PoteSoulExp * bonus * 100;
    const int64_t ofLevel = LoveTokenLvData.Get(key(id, ring.m_level)).orEmpty().SoulExp;
    exp = math::sum(exp, math::ceil(double(ofLevel) + ofWoken));
  }
  return exp;
}
// How many levels one press may raise, or 0 if none. The setup's steps limit it to fixed sizes, so
// fewer levels may be offered than the experience would allow.
int64_t soulLevelsReady() {
  int64_t within = 0;  // levels that the experience is enough for
  const int64_t exp = soulExp();
  // The experience isn't used up, so each level's figure is compared with the same total. From
  // level 3 with 500, and figures of 200, 450 and 800 for levels 3, 4 and 5, two levels are within
  // reach. A level without a successor or without a figure ends the count.
  for (int64_t level = state->soulLevel; LoveTokenSoulData.Get(level + 1); ++level, ++within)
    if (const int64_t full = LoveTokenSoulData.Get(level).orEmpty().SoulExp; !full || full > exp) break;
  const auto& steps = ScriptCallHost::GetGlobalSetupTextParam2("Mount_Beast");
  if (!within || steps.empty()) return 0;
  // Steps are read from the back, so they must be listed in rising order. With (1, 1), (5, 5) and
  // (10, 10), 7 levels within reach give 5.
  for (const auto& [levels, least] : rowsOf<2>(steps) | std::views::reverse)
    if (least <= within) return levels;
  // Something is within reach but no step allows it, so a single level is offered.
  return 1;
}
// The number is worked out again at the press, since the rings may have changed after the button
// was drawn.
static void raiseSoul() { send(msg::U2GS_RingSoulLevelUp{soulLevelsReady()}, After{openSoul, openSoul}); }
void openSoul() {
  static const Screen<Sections> KeepsakeSoulPanel{
      .path = Sections::screen, .name = "WingsSoul", .chain = 1999, .layer = 1};
  // 0 if the level has no row or no figure; the line then says that the soul is full.
  const int64_t full = LoveTokenSoulData.Get(state->soulLevel).orEmpty().SoulExp;
  List<TipsButton> buttons;
  // The button is there only if at least one level can be raised.
  if (const int64_t levels = soulLevelsReady())
    buttons.push_back({phrase("KeepSake_RaiseSoul", levels), raiseSoul});
  KeepsakeSoulPanel.Open(
      {.title = phrase("KeepSake_Soul"),
       .sections =
           {{.title = phrase("KeepSake_SoulLevel", state->soulLevel),
             .lines =
                 {{phrase("KeepSake_SoulExp"), full ? str(soulExp(), "/", full) : phrase("RaisePage_Full")},
                  {phrase("KeepSake_Levels"), str(totalLevels())},
                  {phrase("KeepSake_Score"), str(totalScore())}}},
            {.title = phrase("KeepSake_All"), .lines = Section::attributes(attributes())}},
       .battleValue = str(BattleValueManager::battleValue(attributes())),
       .buttons = buttons});
}

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openScreen(to.p1, to.p2, to.back); }};

const StrengthHint hint{
    {.group = 22, .functionId = gate.functionId, .causes = {{.id = 49, .isDue = anyRingIsRed, .go = [] {
                                                               // The red dots may have gone by the time the hint is
                                                               // pressed; then nothing opens.
                                                               if (int64_t tab = firstRedTab(); tab > 0)
                                                                 openScreen(1, tab);
                                                             }}}}};

const PushedKind rings{
    {.type = PushedKind::PushType::KeepSake,
     .functionId = gate.functionId,
     .detailedType = 170,
     .isUseful =
         [](const PushedKind::Item& item) {
           // The item's UseParam1 is the id of the ring it stands for, so an item for an owned
           // ring isn't offered.
           return !hasRing(ItemData.Get(item.m_cfg_id).orEmpty().UseParam1);
         },
     .use = [](const PushedKind::Push&) { openScreen(); }}};

}  // namespace KeepsakeManager

namespace KeepSakeManager = KeepsakeManager;  // its name outside the layer
// Code outside the layer calls some of these by other names, which knownAs ties to the functions
// here.
MODULE(
    "manager/KeepSakeManager", KeepSakeManager, reg, unreg, knownAs("OpenMainPanel", openScreen),
    knownAs("DataAssortment", refreshDots), knownAs("mainMenuPanelRedPoint", anyRingIsRed))

}  // namespace layer
