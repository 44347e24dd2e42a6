/*
 * Keeps what the client knows of the trial and turns the server's messages into stored values,
 * events and open screens. Hours, the rankings for the screen outside and the prize lists belong
 * to the account, while the Fight belongs to the current map. Handlers store first and emit
 * afterwards, because listeners read the state when they hear the event. The end takes two steps:
 * the result brings the gains and asks for the final ranking, and that ranking's arrival opens the
 * end screen.
 */
#include "features/activities/demon/FlameDemonManager/FlameDemonManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/activities/Gathering.h"
#include "features/teams/TeamManager.h"
#include "host/BattleManager.h"
#include "host/BattleUIManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/StageNews.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/group/GuidedInspireManager.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace FlameDemonManager {
namespace {

constexpr int64_t dungeon = 1410001;

struct State {
  // Until the first reply, the reward tables are searched with server type 1 and world level 1.
  msg::GS2U_RequesYanMoInfoRet info{.m_server_type = 1, .m_worldLevel = 1};
  Ranking ranks;
  List<msg::DemonPrize> lucky, kills;
};
AccountState<State> state;
MapState<Fight> theFight;

const Gathering trial{
    {.name = "YanmoBtn",
     .gate = gate,
     .isHere = isHere,
     .preparation = "WorldBoss_PreTime",
     .soonKey = "即将开始",
     .leftKey = "{0}分{1}秒",
     .begunKey = "已经开始",
     .comeKey = "点击前往"}};
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openOnceTold(to.back); }};

}  // namespace

// When, and against what

const msg::GS2U_RequesYanMoInfoRet& info() { return state->info; }

int64_t startsAt() { return unlessOver(info().m_start_time); }
int64_t endsAt() { return unlessOver(info().m_end_time); }
double fightBegins() { return startsAt() ? trial.beginTime(startsAt()) : 0; }
int64_t enterLevel() { return entryLevel(DungeonBaseNewData.Get(dungeon).orEmpty()); }

void askSchedule() { send(msg::U2GS_RequesYanMoInfo{}); }
void openOnceTold(Callback<> back) {
  send(msg::U2GS_RequesYanMoInfo{}, FlameDemonMainPanel.onceAnswered(std::move(back)));
}
void enterMap() {
  BattleManager::SetMergeTimes(0);
  send(msg::U2GS_YanMoRequestEnterMap{});
}

// Who has done how much

const Ranking& ranks() { return state->ranks; }
// The request has numbers of its own: the final ranking is asked for with 4 but arrives with the
// type atEnd, which is 2.
enum AskedRanking : int64_t { forScreen = 0, forEnd = 4 };
static void askRanking(AskedRanking ranking) { send(msg::U2GS_RequestYanMoRank{ranking}); }
void askForRanking() { askRanking(forScreen); }
const List<msg::DemonPrize>& luckyPrizes() { return state->lucky; }
const List<msg::DemonPrize>& killPrizes() { return state->kills; }
Fight& fight() { return *theFight; }
bool isHere() { return DungeonManager::map().ai == MapAi::flameDemon || GuidedInspireManager::isHere(); }

void showEnd() {
  // Must be set before the panel opens, whose start() reads it. With a quit time of 60 seconds, a
  // fight that ends at 1000 is left at 1060.
  fight().leavesAt = timer::time() + double(GetGlobalSetupParam("Common_QuitTime", 60));
  FlameDemonBattleEndPanel.Open();
}
void openBesideFight() {
  // BattlePanel attaches itself to this area in awake(), so without it nothing is opened.
  if (!TeamManager::battleArea()) return;
  FlameDemonLeadersPanel.Open();
  FlameDemonBattlePanel.Open();
}

// The server

namespace {

void GS2U_RequesYanMoInfoRet(const msg::GS2U_RequesYanMoInfoRet& reply) {
  state->info = reply;
  eventHub::emit(scheduled);
}

void GS2U_YanMoHurtRankSync(const msg::GS2U_YanMoHurtRankSync& news) {
  enum Kind { ofScreen, inFight, atEnd };
  // Filled by position, so this order has to match the fields of Ranking; swapped numbers would
  // still compile.
  Ranking ranking{news.m_rank_list,       news.m_my_rank,       news.m_my_damage,
                  news.m_guild_rank_list, news.m_my_guild_rank, news.m_my_guild_damage};
  switch (news.m_type) {
    case ofScreen: state->ranks = std::move(ranking); break;
    case inFight:
      ranking.hunters = news.m_rank_list_up;
      fight().ranks = std::move(ranking);
      eventHub::emit(ranked);
      // Returns, as ranked has already been emitted; this second event is for the text about the
      // next stage, which depends on the new damage.
      return eventHub::emit(DungeonManager::stageChanged);
    case atEnd:
      fight().end = std::move(ranking);
      showEnd();
      BattleUIManager::DeleteYanmoTips();
  }
  eventHub::emit(ranked);
}

void show(List<msg::DemonPrize>& list, List<msg::DemonPrize> prizes) {
  // Stable, so that lines with the same time, such as the rewards of one kill, keep their order.
  std::ranges::stable_sort(prizes, std::greater(), &msg::DemonPrize::m_time);
  list = std::move(prizes);
  eventHub::emit(ranked);
}
void GS2U_YanMoLuckRankSync(const msg::GS2U_YanMoLuckRankSync& news) { show(state->lucky, news.m_lucks); }

// The list shows each reward of a kill in a line of its own, and no more than the first 50.
void GS2U_YanMoKillRankSync(const msg::GS2U_YanMoKillRankSync& news) {
  constexpr int64_t most = 50;
  List<msg::DemonPrize> kills;
  auto add = [&](msg::DemonPrize kill) {
    // Lines are counted in the order received, before show() sorts them: of 30 kills with two
    // rewards each, the last five are left out.
    if (kills.size() < most) kills.push_back(std::move(kill));
  };
  for (const auto& kill : news.m_ranks) {
    if (kill.m_awards.empty())
      add({.m_time = kill.m_time, .m_player_id = kill.m_player_id, .m_player_name = kill.m_player_name});
    for (const auto& reward : kill.m_awards)
      add({kill.m_time, kill.m_player_id, kill.m_serverName, kill.m_player_name, {reward}});
  }
  show(state->kills, std::move(kills));
}

void GS2U_YanMoRewardNotice(const msg::GS2U_YanMoRewardNotice& news) {
  enum Kind { kill = 1, luck };
  if (news.m_type != kill && news.m_type != luck) return;
  const auto& panel = news.m_type == kill ? FlameDemonKillRewardPanel : FlameDemonLuckyRewardPanel;
  // Only the panel of the same kind blocks the notice, so a kill's prize and a lucky one can be
  // open together.
  if (!panel.isOpen()) panel.Open({news.m_boss_lv, gains(news)});
}

void GS2U_YanMoStageAward(const msg::GS2U_YanMoStageAward& news) {
  auto stage = stageOf(PlayerInfo::myLevel(), news.m_stage);
  if (!stage) return print(str("没有对应阶段奖励数据 stage == ", news.m_stage));
  // Only the first reward of the stage flies in, and the check keeps reward[0] from reading an
  // empty list.
  if (Gains reward = CommonUI::rewards(stage->YanMoStageAward); !reward.empty())
    CommonUI::FlyingItemsPanel.Open({.items = {reward[0]}});
}

void GS2U_YanMoResult(const msg::GS2U_YanMoResult& news) {
  // Stored before the ranking is asked for, since its answer opens the panel that shows them.
  fight().gains = gains(news);
  askRanking(forEnd);
}

void GS2U_YanMoGuildResult(const msg::GS2U_YanMoGuildResult& news) {
  fight().ofGuild = gains(news);
  eventHub::emit(ranked);
}

const HearsServerValue revivals{revivedToday, [] { eventHub::emit(revivalsChanged); }};
const Handlers handlers{GS2U_RequesYanMoInfoRet, GS2U_YanMoHurtRankSync, GS2U_YanMoLuckRankSync,
                        GS2U_YanMoKillRankSync,  GS2U_YanMoRewardNotice, GS2U_YanMoStageAward,
                        GS2U_YanMoResult,        GS2U_YanMoGuildResult};

// The fight. If the player has just logged in on its map, its hours aren't known yet.
void arrived(int64_t /*map*/) {
  if (!startsAt()) askSchedule();
  // Doesn't wait for the hours: BattlePanel opens without a countdown and redraws on scheduled.
  openBesideFight();
}
const MapRule maps{{.ais = {MapAi::flameDemon}, .entered = arrived}};

const StageNews news{MapAi::flameDemon, [] {
                       const int64_t damage = fight().ranks.damage;
                       const auto next = nextStage(PlayerInfo::myLevel(), damage);
                       // Past the last stage the text is empty. With 3000 damage done and the next
                       // stage at 5000, it tells 2000.
                       if (!next) return std::string();
                       const int64_t missing = *next - damage;
                       return phrase("Yanmo_Missing", ScriptCallHost::GetNumberString(missing));
                     }};

}  // namespace

namespace byName {
static void RequestOpenPanel(Callback<> back, std::optional<bool> opensPanel) {
  // A caller that leaves opensPanel out gets the screen; an explicit false merely renews the
  // hours, and back then goes unused.
  if (opensPanel.value_or(true)) openOnceTold(std::move(back));
  else askSchedule();
}
}  // namespace byName
}  // namespace FlameDemonManager

namespace YanmoManager = FlameDemonManager;  // its name outside the layer
MODULE("manager/YanmoManager", YanmoManager, byName::RequestOpenPanel)

}  // namespace layer
