/*
 * Decides whether the player may go to the map a guild mate calls from, how they are sent there,
 * and what helping pays. A map id leads through MapsettingData to its MapOpenaction, which picks
 * an entry of `kinds`; that entry's two functions enter the map and check its needs. The checks
 * share one form: they return whether the player passes, and give the reason only when `notice` is
 * true, so silent queries and visible refusals run the same code. The last part tells the host
 * when rewards on a map are used up, and works out coins and thanks.
 */
#include "features/guild/help/helpKinds.h"

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/bosses/BossHuntManager.h"
#include "features/darkflame/DarkFlameManager.h"
#include "features/guild/GuildManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/HolyWarRelicsManager.h"
#include "schema/Host.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace SOSManager {
namespace {

// If the server doesn't let the player in, the walk to the caller is dropped: it would begin
// whenever they came to that map later.
template <class Request>
void enter(const Request& request) {
  send(request, {.otherwise = FindWayManager::clearHere});
}
// The template argument becomes the first field of the message, so four entries of `kinds` share
// this function and differ only in the group of maps they name.
template <int64_t kind>
void enterDemonMap(const msg::SOSData& call) {
  enter(msg::U2GS_EnterDemonMap{kind, call.m_map_data_id});
}
template <class Request>
void enterLordMap(const msg::SOSData& call) {
  // When the check fails no request goes out, so the `otherwise` in enter() can't run and the walk
  // has to be dropped here.
  if (DungeonManager::canEnterMapOrSays(call.m_map_data_id)) enter(Request{call.m_map_data_id});
  else FindWayManager::clear();
}
void enterWorldBossMap(const msg::SOSData& call) { enter(msg::U2GS_EnterBossWorld{call.m_map_data_id}); }

// No request is sent from here. leadTo() gets the boss as well as the map, unlike the other ways
// in, which pass on the map alone.
void goToRelicFloor(const msg::SOSData& call) {
  HolyWarRelicsManager::leadTo(call.m_map_data_id, call.m_boss_data_id);
}

// Hands `may` back unchanged, so it can end a chain of conditions. `why` is an argument and is
// therefore built even when the player passes or nothing is to be said.
bool passesOrSays(bool may, bool notice, const std::string& why) {
  if (!may && notice) CommonNotice::floatText(why);
  return may;
}
// The bound is inclusive: for a need of 120, level 120 passes and level 119 doesn't.
bool levelPassesOrSays(int64_t level, bool notice) {
  return passesOrSays(PlayerInfo::myLevel() >= level, notice, phrase("Yuehui_text8", level));
}
// For maps that lack a row in the table that should describe them. Callers put it before `&&` or
// return on false, which keeps them from reading a missing row.
bool isKnownOrSays(bool known, int64_t mapId, bool notice) {
  if (!known && notice) UIJumpManager::refuseJump(str("no way to help on map ", mapId));
  return known;
}

// Checks only the level needs in the column Entry, a list of pairs of kind and least value. With
// the pair {1, 200} a player of level 180 fails; pairs of another kind are passed over here. The
// first unmet level ends the loop, so at most one text is shown.
template <auto& table>
bool entryPassesOrSays(int64_t mapId, bool notice) {
  constexpr int64_t level = 1;
  const auto row = table.Get(mapId);
  // A map without a row has no needs here and passes, whereas the checks built on isKnownOrSays()
  // refuse it.
  if (!row) return true;
  for (const auto& need : row->Entry)
    if (const auto [kind, least] = columns<2>(need); kind == level && !levelPassesOrSays(least, notice))
      return false;
  return true;
}
bool worldBossPassesOrSays(int64_t mapId, bool notice) {
  const auto row = WildBossNewData.Get(mapId);
  // The order matters: `row` may be read only after isKnownOrSays() has found it.
  return isKnownOrSays(bool(row), mapId, notice) && levelPassesOrSays(row->NeedLevel, notice);
}
// Any group of needs is enough. If none is met, the player reads what is missing in each.
bool relicPassesOrSays(int64_t mapId, bool notice) {
  using HolyWarRelicsManager::Need;
  if (!isKnownOrSays(bool(HolyWarRelicData.Get(mapId)), mapId, notice)) return false;
  const auto needs = HolyWarRelicsManager::needsOf(mapId);
  if (HolyWarRelicsManager::areMet(needs)) return true;
  for (const auto& [group, together] : needs) {
    // Takes the first unmet need of each group, so a group with two of them names one. The result
    // isn't compared with the end: it relies on areMet() having said no, which means that every
    // group still lacks something.
    const Need& missing = *std::ranges::find(together, false, &Need::isMet);
    if (missing.kind == Need::level) levelPassesOrSays(missing.value, notice);
    if (missing.kind == Need::careerStage)
      passesOrSays(false, notice, phrase("ZhanMengSOS_Text31", missing.value));
  }
  return false;
}
bool darkLordPassesOrSays(int64_t mapId, bool notice) {
  const auto row = AnyanBossNewData.Get(mapId);
  return isKnownOrSays(bool(row), mapId, notice) &&
         passesOrSays(DarkFlameManager::totalDarkFlame() >= row->NeedAnyan, notice, phrase("FLSLText004"));
}
// Shared by the lords whose need is a score. `need` is the column with the least score, while
// `score` and `text` are names of functions that callFeature() looks up at run time.
template <auto& table, auto need>
bool chiefPassesOrSays(int64_t mapId, bool notice, const char* score, const char* text) {
  const auto row = table.Get(mapId);
  if (!isKnownOrSays(bool(row), mapId, notice)) return false;
  if (callFeature(score).whole() >= *row.*need) return true;
  // Both outcomes are false from here on; what differs is the text. findFunction() comes first so
  // that `text` is called only if it exists. The call is made even without `notice`, since its
  // result is an argument.
  return isKnownOrSays(bool(findFunction(text)), mapId, notice) &&
         passesOrSays(false, notice, callFeature(text, {35}).text());
}
bool flameLordPassesOrSays(int64_t mapId, bool notice) {
  return chiefPassesOrSays<LongyanBossBaseData, &LongyanBossBaseRow::LongyanLv>(
      mapId, notice, "LongYanChiefManager.GetLongYanLv", "LongYanChiefManager.GetStr");
}
bool deepSeaPassesOrSays(int64_t mapId, bool notice) {
  return chiefPassesOrSays<DeepBossBaseData, &DeepBossBaseRow::DeepScore>(
      mapId, notice, "AbysmalSeaChiefManager.GetCurrEnterScore", "AbysmalSeaChiefManager.GetStr");
}
bool relicLordPassesOrSays(int64_t mapId, bool notice) {
  return chiefPassesOrSays<RelicBossBaseData, &RelicBossBaseRow::RelicScore>(
      mapId, notice, "RelicChiefManager.GetCurrEnterScore", "RelicChiefManager.GetStr");
}

// The values are compared with the column MapOpenaction. The enum is unscoped, so they convert to
// HelpKind::functionId and also serve as case labels in tellRewardState().
enum Function : int64_t {
  demonInvasion = 125,
  battlefield = 160,
  worldBosses = 183,
  illusion = 274,
  demonAbyss = 293,
  relics = HolyWarRelicsManager::gate.functionId,
  darkLords = 388,
  flameLords = 398,
  deepSeaLords = 560,
  relicLords = 567
};
// A function without an entry here makes its maps no help maps. A new kind whose rewards are
// limited also needs a case in tellRewardState(), or it will count as never used up.
constexpr HelpKind kinds[] = {
    {demonInvasion, enterDemonMap<BossHuntManager::DemonMaps>, entryPassesOrSays<DemonData>},
    {demonAbyss, enterDemonMap<BossHuntManager::DemonMapsAcross>, entryPassesOrSays<DemonData>},
    {battlefield, enterDemonMap<BossHuntManager::PantheonIslands>, entryPassesOrSays<PantheonIslandData>},
    {illusion, enterDemonMap<BossHuntManager::PantheonIslandsAcross>, entryPassesOrSays<PantheonIslandData>},
    {relics, goToRelicFloor, relicPassesOrSays},
    {worldBosses, enterWorldBossMap, worldBossPassesOrSays},
    {darkLords, enterLordMap<msg::U2GS_EnterDarkLord>, darkLordPassesOrSays},
    {flameLords, enterLordMap<msg::U2GS_EnterDragonFlameLord>, flameLordPassesOrSays},
    {deepSeaLords, enterLordMap<msg::U2GS_enter_deep_sea_map>, deepSeaPassesOrSays},
    {relicLords, enterLordMap<msg::U2GS_EnterRelicLord>, relicLordPassesOrSays},
};

}  // namespace

// The result points into `kinds`, which lives as long as the program, so callers may keep it. It
// is null both for an unknown map and for one whose function has no entry.
const HelpKind* kindOf(int64_t mapId) {
  const auto map = MapsettingData.Get(mapId);
  if (!map) return nullptr;
  auto kind = std::ranges::find(kinds, map->MapOpenaction, &HelpKind::functionId);
  return kind == std::end(kinds) ? nullptr : kind;
}

bool isOpen() { return gate.isOpen(); }
bool isHelpMap(int64_t mapId) { return kindOf(mapId); }
static bool passesOrSays(int64_t mapId, bool notice) {
  if (!isKnownOrSays(bool(MapsettingData.Get(mapId)), mapId, notice)) return false;
  const HelpKind* kind = kindOf(mapId);
  // A known map of no help kind passes, so a true from mayHelpOn() doesn't imply isHelpMap().
  return !kind || kind->mayEnterOrSays(mapId, notice);
}
bool mayHelpOn(int64_t mapId) { return passesOrSays(mapId, false); }
bool mayHelpOnOrSays(int64_t mapId) { return passesOrSays(mapId, true); }
// Reaching the limit counts as used up, except for a player who is away to help and stands on a
// help map. With 3 of 3 used, such a helper gets false, and a player who isn't away gets true.
// While away, an unknown current map also gives false.
bool isUsedUp(int64_t used, int64_t limit) {
  if (used < limit) return false;
  return !isAwayToHelp() ||
         (MapsettingData.Get(DungeonManager::map().id) && !isHelpMap(DungeonManager::map().id));
}

// What the host is told holds until the player is on another map.
static MapState<Subscription> rewardsAreUsedUp, curseIsFull;
static void tellHost(bool is, void (*tell)(bool), Subscription& untilMapEnds) {
  tell(is);
  // One Subscription per map is enough to take the news back, however often true is told. The
  // callback captures only the function pointer and so doesn't depend on this call's arguments
  // staying alive.
  if (is && !untilMapEnds) untilMapEnds = Subscription([tell] { tell(false); });
}
void tellRewardsUsedUp(bool are) { tellHost(are, BattleManager::UpdateRewardState, *rewardsAreUsedUp); }

void tellRewardState(int64_t mapId) {
  const HelpKind* kind = kindOf(mapId);
  if (!kind) return;
  // Kinds without a case below keep 0 of 1, which isUsedUp() turns into false.
  int64_t used = 0, limit = 1;
  switch (kind->functionId) {
    case demonInvasion:
    case demonAbyss:
    case battlefield:
    case illusion: {
      // Returns before any counting: on these maps the host is told that rewards remain.
      if (BossHuntManager::bossMap(mapId).kind == BossHuntManager::DemonNest) return tellRewardsUsedUp(false);
      const auto rewards = BossHuntManager::rewardsOn(mapId);
      used = rewards.taken;
      limit = rewards.most;
      break;
    }
    case relics: {
      const auto limits = HolyWarRelicsManager::limits();
      // The curse has its own state beside the rewards, since one can be full while the other
      // isn't.
      tellHost(isUsedUp(limits.curse, limits.mostCurse), BattleManager::SetCurseFull, *curseIsFull);
      used = limits.rewards;
      limit = limits.mostRewards;
      break;
    }
  }
  tellRewardsUsedUp(isUsedUp(used, limit));
}

int64_t helpCoinsLeft() {
  // Never below 0, even if today's coins exceed the limit of the present post: a limit of 100 with
  // 120 received gives 0.
  return std::max<int64_t>(
      GuildHelpPresData.Get(GuildManager::ownPost()).orEmpty().PresLimit - GuildManager::helpCoinsToday(), 0);
}
int64_t hallBonus() { return GuildManager::buildingBonus(GuildManager::hall, GuildManager::helpCoins); }
// The bonus is a percentage, rounded down, and the day's remainder caps the sum. A pay of 50 with
// a bonus of 15 gives 50 + 750 / 100 = 57, or 30 if only 30 coins are left.
int64_t coinsForHelp(int64_t functionId) {
  const int64_t pay = GuildHelpBaseData.Get(functionId).orEmpty().HelpPres;
  return std::min(pay + pay * hallBonus() / 100, helpCoinsLeft());
}
// A level of 0 stands for the player's own. The rows of the type are gathered first, so that
// resultOfStep() picks by level among those alone.
Gains thanksReward(int64_t type, int64_t level) {
  if (!level) level = PlayerInfo::myLevel();
  List<GuildHelpAwardRow> bands;
  std::ranges::copy_if(GuildHelpAwardData.rows(), std::back_inserter(bands), [=](const auto& row) {
    return row.Type == type;
  });
  Gains rewards;
  addGoods(rewards, resultOfStep(bands, &GuildHelpAwardRow::Plevel, &GuildHelpAwardRow::Award, level));
  return rewards;
}

}  // namespace SOSManager
}  // namespace layer
