#include "features/activities/demon/FlameDemonGuide.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/Subscription.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"
#include "host/Activities.h"
#include "host/BattleUIManager.h"
#include "host/GuildContests.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using FlameDemonManager::fight;

namespace FlameDemonGuide {
namespace {

// Triggers in the scene: they make the other fighters act, or say something.
enum Trigger : int64_t {
  fightBegins = 1001,
  isWeak = 1010,
  leads = 2002,
  othersBegin = 2005,
  isSecond = 2011
};

struct Run {
  double since = 0;
  bool ledOnce = false, wasSecond = false, sawItWeak = false;  // the other fighters have said so
  Subscription countdown;
};
MapState<Run> run;
MapState<int64_t> demonId;  // in the scene; the host may tell it before the player has arrived

void setDemonId(int64_t id64) { *demonId = id64; }

void beginFight() {
  constexpr int64_t strength = 30008;
  GameSceneManager::ActiveTrigger(fightBegins);
  LocalPlayer::AddLocalBuff(strength);
  GameSceneManager::YanmoGuideRobotAddBuff(strength);
  GameSceneManager::ActiveTrigger(othersBegin);
}
void arrived(int64_t /*map*/) {
  if (fight().leavesAt > 0) return;  // the player is back after a lost connection, and the fight is over
  constexpr double preparation = 20, length = 180;
  const double now = timer::time();
  *run = {.since = now};
  fight() = {.taught = {now + preparation, now + length}};
  BattleUIManager::DestroyPopTips();
  Node tip =
      BattleUIManager::PopCountDownTip(ScriptCallHost::phrase("{0}秒后战斗开始"), preparation, beginFight);
  run->countdown = Subscription([tip] {
    if (tip) tip.destroy();
  });
  constexpr int64_t firstOther = 16, lastOther = 25;
  for (int64_t other = firstOther; other <= lastOther; ++other) BattleManager::CreateGuidePlayer(other);
  FlameDemonManager::openBesideFight();
}

// The other fighters comment on the player's place and the demon's life, on each event once.
void triggerTalk() {
  const auto& hunters = fight().ranks.hunters;
  auto isMine = [&](int64_t place) { return hunters[place].m_player_id == PlayerInfo::me().id; };
  auto once = [](bool& was, int64_t trigger) {
    if (!std::exchange(was, true)) GameSceneManager::ActiveTrigger(trigger);
  };
  if (hunters.empty()) return;
  constexpr double lesson = 50;  // seconds; places that the player takes sooner aren't talked about
  const bool knowsHow = timer::time() - run->since > lesson;
  if (knowsHow && isMine(0)) once(run->ledOnce, leads);
  if (knowsHow && hunters.size() > 2 && isMine(1)) once(run->wasSecond, isSecond);

  const auto life = double(ScriptCallHost::GetGuardGuildBuildHP(*demonId));
  const auto most = double(ScriptCallHost::GetGuardGuildBuildMaxHP(*demonId));
  const double share = most > 0 ? life / most : 0;
  if (isMine(0) && 0.22 <= share && share <= 0.24) once(run->sawItWeak, isWeak);
}

// In this fight the host ranks the fighters, not the server.
void setRanks(int64_t damage, int64_t rank, const List<msg::DemonHunter>& hunters) {
  fight().ranks = {.hunters = hunters, .rank = rank, .damage = damage};
  for (int64_t place = 0; auto& hunter : fight().ranks.hunters) hunter.m_rank = ++place;
  triggerTalk();
  eventHub::emit(FlameDemonManager::ranked);
}

// Gives the other fighters battle values within 30 % of the player's, the highest to the first places.
void inventStrength(List<msg::DemonHunter>& hunters) {
  constexpr int64_t others = 11;
  const int64_t mine = PlayerInfo::myBattleValue(), about = math::floor(double(mine) * 0.3);
  const int64_t least = mine > about ? mine - about : 10000, most = std::max(least, mine + about);
  List<int64_t> values;
  for (int64_t i = 0; i < others; ++i) values.push_back(math::random(least, most));
  std::ranges::sort(values, std::greater());
  for (int64_t i = 0; i < hunters.size(); ++i) {
    if (i < others) hunters[i].m_battle_value = values[i];
    if (hunters[i].m_player_id == PlayerInfo::me().id) hunters[i].m_battle_value = mine;
  }
}

Gains rewards(std::string_view setup) {
  return CommonUI::rewards(ScriptCallHost::GetGlobalSetupTextParam2(setup));
}
void showTaughtEnd(const msg::GS2U_CopyMapSettleAccounts& /*end*/) {
  constexpr int64_t level = 100;
  FlameDemonManager::FlameDemonKillRewardPanel.Open({level, rewards("YanMoYDKILReward")});
  fight().end = fight().ranks;
  inventStrength(fight().end.hunters);
  fight().gains = rewards("YanMoYDReward");
  FlameDemonManager::showEnd();
}

constexpr int64_t teachingMapKind = 9;  // the kind of the story's maps that teach the trial
const MapRule maps{
    {.ais = {MapAi::storyMap}, .kind = teachingMapKind, .entered = arrived, .ended = showTaughtEnd}};

}  // namespace

void enterMap() {
  constexpr int64_t dungeon = 2910004;
  StoryDungeonManager::enterDungeon(dungeon);
}

void unfoldBattlePanel() { eventHub::emit(unfolds); }

}  // namespace FlameDemonGuide

namespace YanMoGuideManager = FlameDemonGuide;  // its name outside the layer
MODULE(
    "manager/YanMoGuideManager", YanMoGuideManager, knownAs("SetBossid64", setDemonId),
    knownAs("SetRankInfo", setRanks), knownAs("OpenBattlePanel", unfoldBattlePanel))

}  // namespace layer
