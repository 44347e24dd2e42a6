/*
 * Follows the guild's feast from the server's times to what the player sees. A sync fills `camp`,
 * the state shared with the boss's source, and whether the feast or the boss is on is worked out
 * from the times kept there. The sync then has watchPhases() set timers for the day's turns, which
 * lead to applyPhase(): it compares the feast with how it last was and does what the change
 * brings. Coming near the fire or leaving it is reported to the server, and starts or stops the
 * countdown to the next experience. The times must be stored before either of those two runs.
 */
#include "features/guild/camp/GuildCampManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/bits.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/guild/camp/GuildCampManagerPrivate.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/GuildCamp.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Walking.h"
#include "schema/DungeonManager.h"
#include "schema/FunctionFore.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::GetGlobalSetupTextParam2;

namespace GuildCampManager {

AccountState<CampState> camp;

namespace {

// `fireLevel` is the level last lit, kept so that lighting the same one again stays silent;
// `spoke` lets the call to the fire sound once.
struct Run {
  int64_t fireLevel = 0;
  bool spoke = false;
};
ModuleState<Run> run;

int64_t now() { return static_cast<int64_t>(timer::time()); }
// Both ends count, so in the very second in which the boss comes feastIsOn() and bossIsThere()
// both hold, while feastLeft() is already 0. Without times the answer is false.
bool isBetween(int64_t Times::* from, int64_t Times::* to) {
  const auto& times = camp->times;
  return times && (*times).*from <= now() && now() <= (*times).*to;
}

// Calls the player to the feast, until they have gone there that day.
const MainMenuEntry call{
    {.name = "GuildCampBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows =
         [] { return isRed() && feastIsOn() && !isInCamp() && camp->entered != timer::daysSinceOpening(); },
     .press = [] { GuildCampMainPanel.Open(); }}};

// A player who is thrown out of the guild during the fight stays on the map, and keeps its ranking.
const EventHandler onLeavingGuild{GuildManager::hasLeft, [] {
                                    GuildCampMainPanel.Close();
                                    if (isInCamp()) return;
                                    GuildBossRankPanel.Close();
                                    GuildBossRewardPanel.Close();
                                  }};

}  // namespace

bool isUnlocked() { return gate.isOpen(); }
bool bossIsUnlocked() { return bossGate.isOpen(); }
bool isRed() { return isUnlocked() && PlayerInfo::isInGuild() && isRunning(); }
void askForTimes() { send(msg::U2GS_bonfire_time_req{}); }
void enterCamp() {
  // A second request must not start while the first is under way: it would find today already
  // noted in `entered`, and a refusal could no longer bring the earlier day back.
  if (!DungeonManager::canEnterMapOrSays(mapID) || isUnderWay(msg::U2GS_EnterGuildCamp{})) return;
  // The day is noted before the server answers, so the menu entry goes away at once; the old value
  // is kept only for a failed request.
  const int64_t before = std::exchange(camp->entered, timer::daysSinceOpening());
  send(msg::U2GS_EnterGuildCamp{}, {.otherwise = [before] {
         camp->entered = before;  // the player didn't get in: the main menu calls them again
       }});
}
bool isInCamp() { return DungeonManager::map().id == mapID; }

// When

bool isRunning() { return isBetween(&Times::start, &Times::end); }
bool feastIsOn() { return isBetween(&Times::start, &Times::boss); }
bool bossIsThere() { return isBetween(&Times::boss, &Times::end); }
bool bossIsFought() { return bossIsThere() && !camp->bossGone; }
bool feastJustBegan() {
  // Without times feastStart() is 0 and `gone` is the whole clock, far past the limit. With a
  // GuildDinner_PreTime of 60, seconds 1 to 59 of the feast count, but not 0 or 60.
  const int64_t gone = now() - feastStart();
  return 0 < gone && gone < GetGlobalSetupParam("GuildDinner_PreTime");
}
int64_t feastStart() { return camp->times.value_or(Times()).start; }
// The times can be read without a check here, because feastIsOn() is false as long as there are
// none.
int64_t feastLeft() { return feastIsOn() ? camp->times->boss - now() : 0; }
int64_t bossTimeLeft() { return std::max<int64_t>(camp->times.value_or(Times()).end - now(), 0); }

// After the fight this counts to the same time tomorrow: with the boss at 5000 and the clock at
// 6000 it gives 5000 - 6000 + 86400 = 85400. Unknown times give 0, like a boss who is there.
int64_t untilBoss() {
  if (!camp->times || (bossIsThere() && now() < camp->times->end)) return 0;
  const int64_t day = 86400;
  return camp->times->boss - now() + (now() < camp->times->boss ? 0 : day);
}

std::optional<Hours> openingTime() {
  if (auto row = FunctionForeData.Get(key(gate.functionId, 1))) return Hours{row->TimeStart, row->TimeEnd};
  return {};
}
int64_t untilFeast() {
  if (feastIsOn()) return 0;
  // Inside the camp the server's own start counts; elsewhere the daily hours of the table do,
  // which are known even before the server has told the times.
  if (isInCamp() && now() < feastStart()) return feastStart() - now();
  const auto window = openingTime();
  const int64_t second = timer::timeOfDay(), day = 86400;
  if (!window || (window->start <= second && second <= window->end)) return 0;
  // Within the hours the answer was 0 above. For hours from 72000 to 73800, second 70000 gives
  // 2000, and second 80000 gives 72000 - 80000 + 86400 = 78400, the wait until tomorrow.
  return window->start - second + (second > window->end ? day : 0);
}

// How the player does at the feast

const msg::GuildCampInfo& info() { return camp->info; }
int64_t guildBonusGrowth() { return camp->guildBonusGrowth; }
int64_t allDrinks() { return math::sum(drinkCount(1), drinkCount(2)); }
int64_t drinkCount(int64_t kind) { return kind == 1 ? info().m_t1 : kind == 2 ? info().m_t2 : 0; }
int64_t drinkBonus(int64_t kind, Whose whose) {
  constexpr int64_t experience = 63;
  const auto& row = GuildDinneDrinkData.Get(kind).orEmpty();
  // The buff's value is in hundredths of a percent: 1000 becomes 10. A kind without a row is
  // looked up through an empty row.
  return ScriptCallHost::GetBuffAttrPara(
             whose == Whose::player ? row.PersonalBuff : row.WholeBuff, experience) /
         100;
}
void drink(int64_t kind) {
  auto row = GuildDinneDrinkData.Get(kind);
  if (!row) return;
  // The limit comes before the price, so a player who has had enough is told so and isn't asked to
  // pay.
  if (drinkCount(kind) >= row->DrinkLimit) return say("BanquetDrinkPanel_Enough");
  auto leave = [] {
    GuildFeastDrinkPanel.Close();
    GuildCampInfoPanel.Hide();
  };
  // Brings back what `leave` put away, but only if the player is still in the camp; openDrinks()
  // checks for itself that the feast goes on.
  auto back = [] {
    if (!isInCamp()) return;
    GuildCampInfoPanel.Open();
    openDrinks();
  };
  auto order = [kind] { send(msg::U2GS_GuildCampDrink{.m_type = kind}, until(allDrinks)); };
  // The order depends on the count of this kind and on the feast still being on: if either changes
  // before the payment is settled, the drink must not be ordered on the old terms.
  pay(allCosts(row->DrinkCost), "BanquetDrinkPanel_Short",
      unlessChanged([kind] { return std::pair(drinkCount(kind), feastLeft() > 0); }, order), {leave, back});
}

namespace {

// Finds the row whose range holds the world's level, both ends included. If none does, the first
// row serves.
const GuildDinnerAwardsRow& rewardsNow() {
  const int64_t level = ServerValueManager::info().worldLevel;
  const auto& rows = GuildDinnerAwardsData.rows();
  auto found =
      lookUpIf(rows, [=](const auto& row) { return row.WorldLvDown <= level && level <= row.WorldLvUp; });
  // Static, because a reference to it is returned. It stands in for an empty table, with a limit
  // of 200 and no rewards to show.
  static const GuildDinnerAwardsRow none{.RedGuildLimit = 200};
  return found ? *found : rows.empty() ? none : rows[0];
}

}  // namespace

List<TreatReward> treatRewards() {
  List<TreatReward> rewards;
  for (const auto& stage : rewardsNow().DinnerAllsward)
    guarded([&] { rewards.push_back({stage[0], stage[1]}); });
  // A reward is known by its place in this list, so the order must go by stage and not by how the
  // table happens to be written.
  std::ranges::sort(rewards, {}, &TreatReward::stage);
  return rewards;
}
bool rewardTaken(int64_t number) { return bit::isBitSet(info().m_award_mask, number); }
List<ItemCellData> rewardPreview() {
  // An empty table is only logged: rewardsNow() still gives a row, whose preview is then empty.
  if (GuildDinnerAwardsData.rows().empty())
    printError(str("没有找到合适的篝火预览,当前世界等级：", ServerValueManager::info().worldLevel));
  return CommonUI::rewards(rewardsNow().DinnerwardShow);
}
int64_t mostBoundDiamonds() { return rewardsNow().RedGuildLimit; }

// The fire

bool fireIsRed() {
  return ServerSwitchManager::activityIsOpen(gate.switchId) && camp->justCame && feastIsOn();
}

constexpr std::string_view expDelayTag = "GuildStationManager_CheckBenginAddExp";
// Opens the countdown at once if the fire already gives experience, or else calls itself again
// when it will. A period of 0 or less ends it early, as the remainder below needs a divisor.
void countDownToExp() {
  const int64_t period = GetGlobalSetupParam("GuildDinner_AwardTime");
  if (!isInCamp() || !isRunning() || period <= 0) return;
  const int64_t wait = GetGlobalSetupParam("GuildDinner_PreTime") - (now() - feastStart());
  // The place within the period goes by the clock, not by the feast's start: with a period of 10,
  // a clock that ends in 7 shows 7 seconds gone.
  if (wait <= 0)
    return CommonUI::ExpCountDownPanel.Open(
        {.seconds = double(period), .gone = double(now() % period), .empties = true});
  // Several paths lead here, so the earlier delay is dropped and one at most stays pending. With
  // 60 seconds of preparation and 40 gone, `wait` is 20 and the next try comes after 21, safely
  // past the limit.
  timer::cancelDelay(expDelayTag);
  timer::delay(double(wait + 1), countDownToExp, expDelayTag);
}

void walkToFire() {
  if (!isInCamp()) return;
  // Cleared before the points are looked up, so the red mark on the fire goes out even if the
  // setup names no point to walk to.
  camp->justCame = false;
  const auto& around = GetGlobalSetupTextParam2("SearchPoint");
  if (around.empty()) return;
  // One of the points is drawn at random, so that players don't all stand on one spot. The check
  // for an empty list must come first, or there would be no valid index.
  const auto& point = around[math::random(0, around.size() - 1)];
  LocalPlayer::MoveTo({double(point[0]), double(point[1])});
}

namespace {

// The host calls these two when the player comes near the fire, and when they go away from it.
void enterFireArea() {
  if (!feastIsOn()) return;
  send(msg::U2GS_GuildCampEnterArea{});
  countDownToExp();
}
void leaveFireArea() {
  if (!feastIsOn() || !LocalPlayer::skinAllRefreshDone()) return;
  send(msg::U2GS_GuildCampExitArea{});
  // On a day not yet marked for this question the player is asked about going back; otherwise they
  // are led back without asking.
  if (ServerValueManager::isNewDayFor("ConfirmToFire")) BackToFirePanel.Open();
  else walkToFire();
  // A delay left over from the wait for the first experience would otherwise open the countdown
  // again after the player has gone away.
  timer::cancelDelay(expDelayTag);
  CommonUI::closeExpCountDown();
}

bool isAtFire() {
  const auto& area = GetGlobalSetupTextParam2("FireArea");
  // The radius comes from the setup; without an entry it is 1000.
  return GameSceneManager::CheckPlayerIsInCampTrigger(area.empty() || area[0].empty() ? 1000 : area[0][0]);
}

}  // namespace

void joinFire(bool walksThere) {
  if (!feastIsOn()) return;
  // Only the walk depends on `walksThere` and the distance. The player is reported as being at the
  // fire in either case, even while still on the way.
  if (walksThere && !isAtFire()) walkToFire();
  enterFireArea();
}

void applyPhase() {
  // Swapping in the new state makes each change count once, so this can be called by timers and by
  // every sync without repeating what a beginning or an end brings.
  const bool feasts = feastLeft() > 0, feasted = std::exchange(camp->feastWasOn, feasts);
  if (feasts && !feasted) RedEnvelopes::forgetTaken();
  // A player who was at the fire before the feast began doesn't come near it any
  // more: it starts for them here.
  if (feasts && !feasted && isInCamp() && isAtFire()) enterFireArea();
  // GS2U_bonfire_end() sets `bossGone` before it calls this, so the feast's result doesn't open
  // over the end of the fight.
  if (feasted && !feasts && isInCamp() && !camp->bossGone) openResult();
  if (!isRunning()) CommonUI::closeExpCountDown();  // the message about the fight's end may have been missed
  eventHub::emit(GuildManager::redPoints);
  eventHub::emit(newInfo);
}

// Level 2 loads "FireEffect2" for the grill and then the base fire, which is the same for all
// levels; level 0 or less has the base fire alone. The voice is heard only when the level differs
// from the last one lit.
void lightFire(int64_t level) {
  if (level > 0) {
    if (std::exchange(run->fireLevel, level) != level) SpeechManager::playSpeech("Sounds/speech/yd_75");
    ScriptCallHost::LoadCampBBQLevel(level, str("FireEffect", level));
  }
  ScriptCallHost::LoadCampFire("FireEffect0");
}

void speakOnce() {
  if (!std::exchange(run->spoke, true)) SpeechManager::playSpeech("*yd_74");
}

// Screens

void openDrinks() {
  // The result panel may open while a payment is still being settled; the drinks must not come up
  // over it.
  if (feastLeft() > 0 && !GuildFeastResultPanel.isOpen()) GuildFeastDrinkPanel.Open();
}
// The two panels closed here offer things that make sense only during the feast. Its end is also
// close enough to the boss for the film to be scheduled.
void openResult() {
  BackToFirePanel.Close();
  GuildFeastDrinkPanel.Close();
  GuildFeastResultPanel.Open();
  scheduleBossFilm();
}

namespace {

void putOutFire() {
  ScriptCallHost::ClearCurCampFire();
  ScriptCallHost::ClearCurBBQ();
}

}  // namespace

void arriveOn(int64_t map) {
  if (map != mapID) return;
  camp->justCame = true;
  GuildBonfire::startVisit();
  GuildCampInfoPanel.Open();
  // With neither feast nor fight on, the camp is shown without its fire, and nothing about the
  // boss needs to be set up.
  if (!isRunning()) return putOutFire();
  scheduleBossFilm();
  goOnFightingBoss();  // after a lost connection the new figure would stand still
}

namespace {

// The server

void GS2U_GuildCampInfoSync(const msg::GS2U_GuildCampInfoSync& sync) {
  // The old start must be read before the new times replace it, since both checks below compare
  // the two.
  const double before = double(feastStart()), start = double(sync.m_start_timestamp);
  // Gains belong to one day. A start that moves within the same date keeps them, while one on
  // another date clears them, before any new info is copied in.
  if (camp->times && !timer::isSameDate(before, start)) camp->forgetInfo();
  if (!sync.m_info.empty()) {
    camp->info = sync.m_info[0];
    camp->knowsBonus = true;
  }
  // With `feastWasOn` reset, applyPhase() below takes a feast that is already on as just begun.
  if (start != before) {  // a new feast: the results of the last one are dropped
    forgetRanks();
    camp->bossGone = camp->feastWasOn = false;
  }
  camp->times = {sync.m_start_timestamp, sync.m_boss_timestamp, sync.m_end_timestamp};
  watchPhases();
  applyPhase();
}

constexpr int64_t experienceField = 4;  // the number of m_exp, as GS2U_GuildCampInfoUpdate counts fields
// Fields are numbered from 2, in the order of this list: index 4 is `m_exp`, index 9 is
// `m_award_mask`, and anything outside 2 to 11 is ignored. A new field must go to the place that
// matches its number.
void update(int64_t index, int64_t value) {
  using Info = msg::GuildCampInfo;
  constexpr int64_t first = 2;
  constexpr int64_t Info::* fields[] = {
      &Info::m_guild_ratio, &Info::m_personal_ratio, &Info::m_exp,
      &Info::m_coin,        &Info::m_treat_point,    &Info::m_t1,
      &Info::m_t2,          &Info::m_award_mask,     &Info::m_guild_money,
      &Info::m_guild_t2,
  };
  if (index < first || index >= first + std::ssize(fields)) return;
  int64_t& field = camp->info.*fields[index - first];
  // Must run before the field is overwritten. The first bonus told counts as no growth; after
  // that, going from 10 to 15 gives 5.
  if (index == first)
    camp->guildBonusGrowth = std::exchange(camp->knowsBonus, true) ? math::difference(value, field) : 0;
  field = value;
  eventHub::emit(updated, Value::Values{index, value});
}
void GS2U_GuildCampInfoUpdate(const msg::GS2U_GuildCampInfoUpdate& news) {
  for (const auto& change : news.m_updates) update(change.m_index, change.m_value);
}
// Takes the same path as the other fields, so listeners to `updated` see experience as field 4
// whichever message brought it.
void GS2U_GuildCampInfoExpUpdate(const msg::GS2U_GuildCampInfoExpUpdate& news) {
  update(experienceField, news.m_exp);
}
void GS2U_GuildCampDrinkRet(const msg::GS2U_GuildCampDrinkRet& reply) { refused(reply.m_err_code); }
void GS2U_GuildCampEnterAreaRet(const msg::GS2U_GuildCampEnterAreaRet&) {}
void GS2U_GuildCampExitAreaRet(const msg::GS2U_GuildCampExitAreaRet&) {}

const Handlers handlers{GS2U_GuildCampInfoSync,     GS2U_GuildCampInfoUpdate,  GS2U_GuildCampInfoExpUpdate,
                        GS2U_GuildCampEnterAreaRet, GS2U_GuildCampExitAreaRet, GS2U_GuildCampDrinkRet};
// The boss's handlers are registered here too, so that both sources start and stop together as one
// module.
void reg() {
  handlers.reg();
  bossHandlers.reg();
}
void unreg() {
  handlers.unreg();
  bossHandlers.unreg();
}

}  // namespace
}  // namespace GuildCampManager

namespace GuildStationManager = GuildCampManager;  // its name outside the layer
MODULE(
    "manager/GuildStationManager", GuildStationManager, reg, unreg, knownAs("CheckEnterGuildCamp", arriveOn),
    knownAs("DoTriggerIn", enterFireArea), knownAs("DoTriggerOut", leaveFireArea),
    knownAs("CheckInTrigger", joinFire), knownAs("RedPoint", isRed), knownAs("ReqBossInfo", askForTimes),
    knownAs("RequestEnterMap", enterCamp), knownAs("IsInCameMap", isInCamp), knownAs("InActivity", isRunning),
    knownAs("ServerIsOpen", feastIsOn), knownAs("InReady", feastJustBegan))

}  // namespace layer
