/*
 * Takes in the values that the server tells by kind and index, along with VIP, server day and
 * dungeon progress, and passes changes on. Each set of values is stored in toldValues, copied into
 * the named fields of ServerValues through a table, and handed to the registered hearers. A full
 * set first clears what it replaces and later sets off one settled event; an update overwrites
 * just what it names. A new day shows either in a full set of daily counts or, after a lost
 * connection, in the server time that replaceAll asks for. Marks of what was done today are kept
 * on the device per player.
 */
#include "shared/player/ServerValueManager.h"

#include "config/ServerValueKind.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/arrival.h"
#include "core/bits.h"
#include "core/eventHub.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "screens/RedrawEvent.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/player/Talents.h"
#include "shared/player/VipManager.h"
#include "shared/start/TimeManager.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer {
namespace ServerValueManager {
namespace {

using eventHub::onmsg;
using V = ServerValues;

struct State {
  ServerValues info;
  // Run in the order of their names, not in the order they were added. They stand beside info, so
  // forgetAccount, which replaces info alone, leaves them in place.
  std::map<std::string, Callback<>, std::less<>> callbacks;
};
ModuleState<State> state;
AccountState<std::map<std::pair<int64_t, int64_t>, int64_t>> toldValues;  // by kind and index
AccountState<bool> knowsDay;                                              // the counts of a day have come

// Bits that can be combined. A row with none of them is taken from full sets and updates alike,
// out of the ordinary list.
enum Trait {
  fullSets = 1,  // only taken from records that tell all values of a kind
  updates = 2,   // only taken from those that tell what has changed
  big = 4        // stands in m_big_list
};
struct Row {
  ServerValueKind type;
  int64_t index;
  int64_t V::* field;
  int traits = 0;
};
constexpr auto ofPlayer = valueOfPlayer, ofToday = valueOfToday, ofWorld = valueOfWorld;
// A field may have two sources: cursedLandEntriesToday comes from number 68 in full sets and from
// 93 in updates. Their traits keep one from overwriting the other.
constexpr Row rows[] = {
    {ofPlayer, 21, &V::subscribedUntil},
    {ofPlayer, 126, &V::offlineSecondsLeft},
    {ofPlayer, 130, &V::dragonTowerFloors},
    {ofPlayer, 162, &V::bestArenaRank},
    {ofPlayer, 166, &V::demonSquareBestExp, fullSets | big},
    {ofPlayer, 181, &V::assistantUntil},
    {ofToday, 10, &V::guildEnvelopesToday, fullSets},
    {ofToday, 68, &V::cursedLandEntriesToday, fullSets},
    {ofToday, 93, &V::cursedLandEntriesToday, updates},
    {ofWorld, 3, &V::serverOpenedAt},
    {ofWorld, 5, &V::worldServerState},
    {ofWorld, 7, &V::serversMergedAt, fullSets},
};

// These stay as they are when a record that tells all values doesn't name them; all others go back to 0.
constexpr std::pair<int64_t, int64_t> keptByFullSets[] = {
    {ofPlayer, 18}, {ofPlayer, 23}, {ofPlayer, 96}, {ofPlayer, 152}, {ofPlayer, 153}, {ofPlayer, 181},
    {ofToday, 10},  {ofWorld, 5},   {ofWorld, 6},   {ofWorld, 9},    {ofWorld, 14},   {ofWorld, 15},
    {ofWorld, 21},  {ofWorld, 22},  {ofWorld, 23},  {ofWorld, 24},   {ofWorld, 25},   {ofWorld, 29},
    {ofWorld, 30},  {ofWorld, 63},  {ofWorld, 64},
};

// Handlers of "worldLevelHaveChange" still read the old level, those of worldLevelChanged the new one.
void changeWorldLevel(int64_t level) {
  // A full set puts worldLevel to 0 before this runs, so even an unchanged level is announced
  // again then. In an update a repeated level is dropped, unless the one saved on the device
  // differs.
  if (level == state->info.worldLevel && level == PlayerPrefs::GetInt("worldLevel")) return;
  onmsg("worldLevelHaveChange");
  state->info.worldLevel = level;
  onmsg(worldLevelChanged);
  NextFunctionManager::updateNotices(true);
}

constexpr auto updatesOnly = HearsServerValue::updates;
const RedrawEvent allTold{settled, RedrawEvent::nextFrame};
const RedrawEvent vip{vipChanged, RedrawEvent::nextFrame};

// What some values set off as they come. Features have a HearsServerValue in their own sources.
const HearsServerValue effects[]{
    {ofPlayer, 130, [] { SynthesisManager::refreshDotsOf({1001, 1002, 1003}); }},
    {ofPlayer, 158, [] { Talents::refreshDot(2); }, updatesOnly},
    {ofPlayer, 160, [] { onmsg(emojisUnlocked); }},
    {ofPlayer, 179, [](int64_t level) { say("AutoExport2256", level); }, updatesOnly},
    {ofWorld, 3, [] { send(msg::U2GS_ServerTime{}); }},
    {ofWorld, 5, [](int64_t joined) { GameSceneManager::isWorldServerState(joined == 1); }},
    {ofWorld, 16, changeWorldLevel},
    {ofWorld, 99, [](int64_t on) { PlatformToGame::SoundToString(on != 0); }},
    {ofWorld, 100,
     [](int64_t on) {
       // Before the switches are known the value is dropped here rather than set.
       if (ServerSwitchManager::knowsSwitches()) ServerSwitchManager::setSwitch(20, on == 1);
     }},
};

// Hearers that asked for the other sort of record are passed over: one with updatesOnly, such as
// the message for value 179, stays silent while a full set is taken in.
void tellHearers(int64_t type, int64_t index, int64_t value, bool isFullSet) {
  const auto skipped = isFullSet ? HearsServerValue::updates : HearsServerValue::fullSets;
  for (const HearsServerValue* hears : HearsServerValue::all())
    if (hears->index == index && hears->type == type && hears->when != skipped) hears->hears(value);
}

// The parameter which picks the rows that belong to the list being read: 0 for the ordinary one,
// big for m_big_list. Fields are filled value by value, so a hearer finds its own field set, but
// those of values further down the list still as they were.
void takeValues(int64_t type, const List<msg::VariantValue>& values, bool isFullSet, int which, auto heard) {
  for (const auto& value : values)
    guarded([&] {
      for (const Row& row : rows)
        if (row.type == type && row.index == value.m_index && (row.traits & big) == which &&
            !(row.traits & (isFullSet ? updates : fullSets)))
          state->info.*row.field = value.m_value;
      heard(value);
    });
}

// A record may name a value several times: only the last one counts.
List<msg::VariantValue> lastOfEach(const List<msg::VariantValue>& values) {
  // The pointers lead into the given list, and comparing them finds the last entry of each index.
  // Of 5:1, 7:2, 5:3 there remain 7:2 and 5:3, so a hearer runs once, with the final value.
  std::map<int64_t, const msg::VariantValue*> last;
  for (const auto& value : values) last[value.m_index] = &value;
  List<msg::VariantValue> kept;
  for (const auto& value : values)
    if (last[value.m_index] == &value) kept.push_back(value);
  return kept;
}

template <class Set>
void takeValues(const Set& set, bool isFullSet) {
  const int64_t type = set.m_variant_type;
  // Relies on the kinds being numbered in a row from valueOfPlayer to valueOfWorld; sets of other
  // kinds are ignored.
  if (type < ofPlayer || type > ofWorld) return;
  const auto values = lastOfEach(set.m_info_list);
  // All values are stored before the first hearer runs, so a hearer can read any other value of
  // the same set through rawValue or ServerValue. An index outside the range isn't stored, though
  // its hearers are still told.
  for (const auto& value : values)
    if (value.m_index >= 1 && value.m_index <= mostDailyValues)
      toldValues->insert_or_assign({type, value.m_index}, value.m_value);
  takeValues(type, values, isFullSet, 0, [&](const msg::VariantValue& value) {
    tellHearers(type, value.m_index, value.m_value, isFullSet);
  });
  // Big values reach their fields alone: they aren't put into toldValues, and no hearer is told of
  // them.
  takeValues(type, set.m_big_list, isFullSet, big, [](const msg::VariantValue&) {});
}

// The server begins a day by telling all its counts. It does so at a login and after a lost connection, too.
// Whether a day has begun while the connection was lost is known once GS2U_ServerTime tells the server's day,
// which is asked for next.
AccountState<bool> wasCutOff;
AccountState<double> dayBegunAt;
bool beginsDay(const msg::GS2U_VariantDataSetAll& set) {
  // The first daily set of an account just notes that the counts are known. The order of the tests
  // matters: sets of other kinds must not touch knowsDay.
  if (set.m_variant_type != ofToday || !std::exchange(*knowsDay, true)) return false;
  *wasCutOff = message::tellsMissed();
  constexpr double hour = 3600;  // if the counts come again within it, they are of the same day
  // A new day is seen here only on a map and with an unbroken connection. If the day began and its
  // counts come again 20 minutes later, 1200 seconds are within the hour and nothing happens.
  return DungeonManager::map().id && !*wasCutOff && std::abs(timer::time() - *dayBegunAt) > hour;
}
void beginDay() {
  *dayBegunAt = timer::time();
  // Comes before the event, so that handlers of the new day don't meet state from the day before.
  AnyModuleState::renewDay();
  onmsg(TimeManager::serverDayBegins);
}

void runCallbacks() {
  // Callbacks that are added during the run wait for the next set.
  auto callbacks = state->callbacks;  // a copy: a callback may replace itself
  for (const auto& [name, callback] : callbacks) callback();
}

void onLoad() {
  // Hands over a function instead of the two times, which aren't known yet at loading; it reads
  // the state as it is at each call.
  timer::setServerTimes(
      [] { return timer::ServerTimes{state->info.serverOpenedAt, state->info.serversMergedAt}; });
}

void tellSettled() { onmsg(settled); }

// Tag "Shop" and player 42 give "Shop42", so several characters on one device keep separate marks.
std::string keyOfPlayer(std::string_view tag) { return str(tag, PlayerInfo::me().id); }

// 1 lasts for good and 0 not at all; any other time still holds in its last second: 1000 lasts
// while the clock shows 1000, but not at 1001.
bool lasts(int64_t expireTime) {
  return expireTime == 1 || (expireTime != 0 && timer::time() <= static_cast<double>(expireTime));
}

}  // namespace

const ServerValues& info() { return state->info; }

// Empty if the value hasn't been told, or if a full set has dropped it since; a told 0 is returned
// as 0.
std::optional<int64_t> rawValue(int64_t kind, int64_t index) {
  auto value = toldValues->find({kind, index});
  if (value == toldValues->end()) return {};
  return value->second;
}

void replaceSome(const msg::GS2U_VariantDataSet& set) {
  takeValues(set, false);
  runCallbacks();
}

void replaceAll(const msg::GS2U_VariantDataSetAll& set) {
  // Done before any value is touched, so handlers of the new day still find the old counts in
  // place.
  if (beginsDay(set)) beginDay();
  const auto before = *toldValues;
  // Removes this kind's values, save those that must outlast a full set; the other kinds aren't
  // affected.
  std::erase_if(*toldValues, [&](const auto& value) {
    return value.first.first == set.m_variant_type && !contains(keptByFullSets, value.first);
  });
  // The named fields are cleared by the same rule as the stored values, so the two agree for
  // anything the set leaves out.
  for (const Row& row : rows)
    if (row.type == set.m_variant_type &&
        !contains(keptByFullSets, std::pair<int64_t, int64_t>(row.type, row.index)))
      state->info.*row.field = 0;
  if (set.m_variant_type == valueOfWorld) {
    // The world level has no row in the table, so it is cleared by hand. The call below likewise
    // stands for value 99 being off until the set says otherwise.
    state->info.worldLevel = 0;
    PlatformToGame::SoundToString(false);
  }
  takeValues(set, true);
  // If entry 63 stood at 2 and the new set omits it, its hearers are told 0. Counts that were 0
  // already are passed over, and those kept by full sets are still stored, so they aren't reported
  // either.
  for (const auto& [variant, value] : before)  // daily counts that a full set doesn't name are 0 again
    if (variant.first == ofToday && value && !toldValues->contains(variant))
      guarded([&] { tellHearers(ofToday, variant.second, 0, true); });

  // The sets of a login come in a burst; what follows them is done once.
  timer::cancelDelay("VariantDataSetInfo_Reset");
  // Each set cancels the delay of the one before under the same name, so the settled event follows
  // the last set of the burst.
  timer::delay(5, tellSettled, "VariantDataSetInfo_Reset");
  send(msg::U2GS_ServerTime{});
  runCallbacks();
  onmsg("AfterResetVDSI");
}

void afterEachSet(std::string_view name, Callback<> callback) {
  state->callbacks.insert_or_assign(std::string(name), std::move(callback));
}

void forgetAccount() {  // keeps what stands below; the server tells all else anew at the login
  const ServerValues& info = state->info;
  // Fields that aren't named here fall back to their defaults, callbacks and toldValues aren't
  // touched. A new field that must survive a change of account has to be added to this list.
  state->info = {
      .worldServerState = info.worldServerState,
      .loginServerId = info.loginServerId,
      .homeServerId = info.homeServerId};
}

// Days are those of the server, counted from its opening: they don't turn at the device's midnight.
bool isNewDayFor(std::string_view tag) {
  // A tag that was never marked reads as -1, which is no day, and so counts as new. Marked on day
  // 12, it is old for the rest of day 12 and new on day 13.
  return PlayerPrefs::GetInt(keyOfPlayer(tag), -1) != timer::daysSinceOpening();
}

void markToday(std::string_view tag) {
  // A repeated mark returns early and spares another save.
  if (!isNewDayFor(tag)) return;
  PlayerPrefs::SetInt(keyOfPlayer(tag), timer::daysSinceOpening());
  PlayerPrefs::Save();
}

void unmarkToday(std::string_view tag) {
  // -1 is also what isNewDayFor assumes for a missing mark, so the tag is new again at once.
  PlayerPrefs::SetInt(keyOfPlayer(tag), -1);
  PlayerPrefs::Save();
}

// The mark is stored as text under the same key that the marks by day count use, so one tag can't
// serve both.
bool isNewDayOfMonth(std::string_view tag) {
  return PlayerPrefs::GetString(keyOfPlayer(tag)) != timer::dayOfMonth();
}

void markDayOfMonth(std::string_view tag) {
  if (!isNewDayOfMonth(tag)) return;
  PlayerPrefs::SetString(keyOfPlayer(tag), timer::dayOfMonth());
  PlayerPrefs::Save();
}

constexpr ServerValue emojis{ofPlayer, 160}, sentToOthers{ofToday, 13}, firstRecharge{ofPlayer, 13, 1, 1};

// Group 1 is open to everyone; group 5, for example, depends on bit 4 of the value.
bool emojisAreOpen(int64_t groupId) { return groupId == 1 || bit::isBitSet(emojis(), groupId - 1); }

int64_t freeCrossMessages() {
  int64_t free = VipManager::valueOf(2006, VipManager::levelInForce());
  return math::difference(free, sentToOthers());
}

// Reads one bit of the value. It is also true before the value has come, since that reads as 0.
bool hasNeverRecharged() { return firstRecharge() != 1; }

bool hasNoRechargeStreak() {  // true also before the server has told the value
  // An empty optional equals neither number, so a value that hasn't come gives true, just as a
  // told 2 does.
  const auto state = rawValue(ofPlayer, 23);
  return state != 1 && state != 0;
}

void GS2U_VipInfoSync(const msg::GS2U_VipInfoSync& vip) {
  ServerValues& info = state->info;
  info.boughtVipLevel = vip.m_lv;
  info.vipExp = vip.m_exp;
  info.vipExpireTime = vip.m_expire_time;
  info.lentVipLevel = vip.m_lv_tmp;
  info.lentVipExpireTime = vip.m_expire_time_tmp;
  // The bought level takes effect only while its time lasts; info keeps the number itself, so that
  // a later change of the expiry can bring it back. No event is sent from here.
  PlayerInfo::setVip(lasts(info.vipExpireTime) ? info.boughtVipLevel : 0);
  PlayerInfo::setLentVip(info.lentVipLevel);
}

namespace {

enum VipChange { expiry = 0, realLevel = 1, lentLevel = 2 };  // what the event hands over
// The values of an update, by the server's numbers.
enum VipValue : int64_t { level = 1, experience, expireTime, levelLent, expireTimeLent };

void gainVipExp(int64_t exp) {
  // Counts whole points passed, not the sum in hundredths: 250 to 320 goes from 2 to 3 and tells a
  // gain of 1, while 210 to 290 tells nothing.
  int64_t gain = exp / 100 - state->info.vipExp / 100;
  state->info.vipExp = exp;
  if (gain >= 1) onmsg(vipExpGained, gain);
}

void lendVip(int64_t level) {
  // Must be compared before setLentVip, which overwrites the level it is compared with. A lower
  // level is stored without the event.
  bool rises = level > PlayerInfo::record().lentVip;
  PlayerInfo::setLentVip(level);
  if (rises) onmsg(vipHigher);
}

void raiseVip(int64_t level) {
  // The level is set first, so handlers of both events find it in force.
  PlayerInfo::setVip(level);
  onmsg(vipHigher);
  onmsg(vipRisen, level);
}

void tellOfVip(VipChange change) { onmsg(vipChanged, int64_t{change}); }

}  // namespace

void GS2U_VipInfoUpdate(const msg::GS2U_VipInfoUpdate& update) {
  ServerValues& info = state->info;
  const int64_t before = info.boughtVipLevel;
  bool levelCame = false;
  // However many values an update holds, one event goes out after the loop, with the kind of the
  // last change that counts. Experience alone leaves this empty, as it has an event of its own.
  std::optional<VipChange> change;
  for (const auto& [index, value] : update.m_datas) {
    switch (index) {
      case level:
        info.boughtVipLevel = value;
        levelCame = true;
        change = realLevel;
        break;
      case experience: gainVipExp(value); break;
      case expireTime:
        info.vipExpireTime = value;
        PlayerInfo::setVip(lasts(value) ? info.boughtVipLevel : 0);
        change = expiry;
        break;
      case levelLent:
        info.lentVipLevel = value;
        // The same lent level again is no change: it neither sends an event nor alters what the
        // final one reports.
        if (value == PlayerInfo::record().lentVip) break;
        lendVip(value);
        change = lentLevel;
        break;
      case expireTimeLent:
        info.lentVipExpireTime = value;
        change = expiry;
        break;
    }
  }
  // Judged after the loop, because the level and its expiry may come in either order and both must
  // be in. A level that came without valid time gives 0; one that rose from 4 to 5 and lasts is
  // announced as 5.
  if (levelCame && !lasts(info.vipExpireTime)) PlayerInfo::setVip(0);
  else if (levelCame && info.boughtVipLevel > before) raiseVip(info.boughtVipLevel);
  if (change) tellOfVip(*change);
}

void GS2U_ServerInfo(const msg::GS2U_ServerInfo& server) {
  state->info.loginServerId = server.m_enter_server_id;
  state->info.homeServerId = server.m_real_server_id;
}

void GS2U_ServerTime(const msg::GS2U_ServerTime& time) {
  const int64_t before = std::exchange(state->info.serverDaysOpen, time.m_serverDay);
  // The first test clears the flag whatever the others say, so one lost connection is judged once.
  // With day 12 known before and 13 told now, the day begins here; if the earlier day is 0 there
  // is nothing to compare. By now serverDaysOpen holds the new day.
  if (std::exchange(*wasCutOff, false) && before && before < time.m_serverDay) beginDay();
  onmsg(dayTold);
  NextFunctionManager::updateNotices(true);
}

void GS2U_CopyMapProgress(const msg::GS2U_CopyMapProgress& progress) {
  struct Fields {
    int64_t dungeonType;
    int64_t V::*reached, V::*won;
  };
  // A null member means that the dungeon type has no such field. Type 37 fills abyssPassed alone,
  // and types that aren't listed are ignored. For type 17 the passed dungeon is taken from
  // m_dungeonID.
  static constexpr Fields all[] = {
      {1, &V::storyReached, &V::storyPassed},   {4, &V::teamDungeonReached, nullptr},
      {6, &V::artifactDungeonReached, nullptr}, {15, &V::eliteReached, nullptr},
      {17, &V::treasureDungeonPassed, nullptr}, {29, &V::secretReached, &V::secretPassed},
      {37, nullptr, &V::abyssPassed},
  };
  for (const auto& dungeon : progress.m_infoList) {
    for (const Fields& fields : all) {
      if (fields.dungeonType != dungeon.m_dungeonType) continue;
      if (fields.reached) state->info.*fields.reached = dungeon.m_dungeonID;
      if (fields.won) state->info.*fields.won = dungeon.m_winDungeonID;
    }
  }
}

void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& counts) {
  // Each count is replaced by the one told, never added to, so a repeated message does no harm to
  // them.
  ServerValues& info = state->info;
  info.dungeonFightsToday = counts.m_fightCount;
  info.teamDungeonEntriesLeft = counts.m_enterCount;
  info.helperEntries = counts.m_assistantCount;
  info.activityEntriesLeft = counts.m_activeCount;
  info.coupleTrialRunsLeft = counts.m_coupleCount;
  info.unchartedFightsToday = counts.m_activeExtendFightCountList;
}

}  // namespace ServerValueManager

HearsServerValue::HearsServerValue(
    ServerValueKind type, int64_t index, Callback<int64_t> hears, When when, std::source_location at)
    : Registered(at), type(type), index(index), hears(std::move(hears)), when(when) {}

int64_t ServerValue::operator()() const {
  const int64_t value = ServerValueManager::rawValue(type, index).value_or(0);
  // The full range returns the number as it was told, without masking.
  if (firstBit == 0 && lastBit == 63) return value;
  // Shifts the first bit down to place 0, then masks the width: bits 3 to 3 of 12 give 12 >> 3 =
  // 1, masked with 2 - 1 = 1, so 1. Bits 4 to 7 use the mask 16 - 1 = 15.
  return static_cast<int64_t>(bit::bits(value) >> firstBit & ((uint64_t{2} << (lastBit - firstBit)) - 1));
}

namespace VariantDataSetInfo = ServerValueManager;  // its name outside the layer
MODULE(
    "manager/VariantDataSetInfo", VariantDataSetInfo, onLoad, knownAs("SwitchAccount", forgetAccount),
    knownAs("IsOneNewDay", isNewDayFor), knownAs("SetDayVariableAsOld", markToday),
    knownAs("ClearDayVariable", unmarkToday), knownAs("IsNotRecharge", hasNeverRecharged),
    knownAs("IsNotContinuousCharge", hasNoRechargeStreak))

}  // namespace layer
