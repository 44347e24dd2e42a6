/*
 * Takes the player through a ladder fight: entering one of its two maps opens the matching screen,
 * and the server's reports then drive the view of the fight and the result panels. It also fills
 * the ladder's ranking with the knockout's fighters, whom the player can challenge from there. The
 * score on entering is remembered so that the result can be set against it.
 */
#include "config/MapAi.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/rankings/RankingManager.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/guides/FeatureWays.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

// Fights of the ladder, from the way there to their end.
namespace LadderManager {
namespace {

MapState<std::optional<int64_t>> scoreAtStart;

const MapRule fight{{.ais = {MapAi::ladderFight}, .entered = [](int64_t /*map*/) {
                       // Only the first entry with a known season sets the score. Overwriting it
                       // later would lose the value from before the fight.
                       if (season() && !*scoreAtStart) *scoreAtStart = season()->m_score;
                       LadderBattlePanel.Open();
                     }}};
const MapRule waiting{{.ais = {MapAi::ladderPreparation}, .entered = [](int64_t /*map*/) {
                         forgetPair();
                         LadderPreparePanel.Open();
                       }}};

// The fighters of the knockout: the player can challenge each of them.
List<Ranker> rivals() {
  List<Ranker> all;
  // The first round's fights are enough, as they hold all the fighters. A player id of 0 is an
  // empty place and is skipped.
  for (const msg::KingFight& fight : fightsOf(1))
    for (const msg::KingPlayer& player : {fight.m_attacker, fight.m_defender})
      if (player.m_player_id)
        all.push_back(
            {.rank = player.m_king_rank,
             .playerId = player.m_player_id,
             .name = player.m_player_name,
             .values = {player.m_server_name, ScriptCallHost::GetNumberString(player.m_battle_value)},
             .sex = player.m_sex});
  return all;
}
Ranker standing() {
  const auto& me = PlayerInfo::me();
  // The values keep the columns of rivals(): the server's name, left empty here, and then the
  // battle value. Without a season the rank comes from an empty record.
  return {
      .rank = season().orEmpty().m_rank,
      .playerId = me.id,
      .name = me.name,
      .values = {"", ScriptCallHost::GetNumberString(me.battleValue)}};
}
const RankingManager::OwnList list{
    {.page = RankingManager::contests,
     .list = RankingManager::ofLadder,
     .places = rivals,
     .mine = standing,
     .button = "King1V1Rivals_Challenge",
     .press =
         [](const Ranker& rival) {
           // The map is checked first, so no request goes out when the player can't enter.
           if (DungeonManager::canEnterMapOrSays(MapAi::ladderFight)) requestFight(rival.playerId);
         },
     .event = changed}};

// What the server tells

void GS2U_King1v1Info(const msg::GS2U_King1v1Info& news) { fightView.tell(&FightView::Show, news); }

// The rival didn't come, so the player has won. If they wait on a map of the
// ladder, they go back to the city.
void endWithoutFight() {
  auto tells = [] {
    openLadder();
    ConfirmQuestion news = notice(phrase("NEW_1v1_Des153"));
    news.news = {{"rival stayed away"}};
    CommonNotice::confirm(std::move(news));
  };
  const int64_t map = DungeonManager::map().ai;
  const bool isOnLadder = map == MapAi::ladderFight || map == MapAi::ladderPreparation;
  // From a ladder map or the city the way is taken at once. On other maps the news is handed to
  // planForCity(), so the player isn't pulled out of what they are doing.
  if (isOnLadder || DungeonManager::isMainCity()) FeatureWays::leaveFor(tells);
  else FeatureWays::planForCity(tells);
}

// One comes after each game of a fight; the last one ends it.
void GS2U_King1v1SettleAccounts(const msg::GS2U_King1v1SettleAccounts& end) {
  // The view is told before any of the returns below, so it learns of each end, wherever the
  // player is.
  fightView.tell(&FightView::gameOver, end);
  if (end.m_isDirect) return endWithoutFight();
  // Results are shown only on the map of the fight; elsewhere the message goes no further.
  if (DungeonManager::map().ai != MapAi::ladderFight) return;
  LadderLoadingPanel.Close();
  if (!end.m_isFinal) return LadderGameResultPanel.Open(end);
  // The panel of the previous game may still be open and has to make way for the result of the
  // whole fight.
  LadderGameResultPanel.Close();
  (end.m_type == ofRegularStage ? LadderRegularResultPanel : LadderKnockoutResultPanel).Open(end);
}

const Handlers handlers{GS2U_King1v1Info, GS2U_King1v1SettleAccounts};

}  // namespace

// Falls back to the current score if none was kept, so a difference between the two comes out as
// 0.
int64_t scoreBefore() { return scoreAtStart->value_or(season().orEmpty().m_score); }

void askToLeave(Callback<> inCity) {
  CommonNotice::confirm(
      {.title = phrase("SZYJText9"),
       .content = phrase("SMHY_H34"),
       .buttons = {
           {phrase("CANCEL"), {}, "Atlas00/H00_btn_da01"},
           {phrase("SURE"), [=](bool) { FeatureWays::leaveFor(inCity); }, "Atlas00/H00_btn_da03"}}});
}

void showRivals() { RankingManager::openRanking(RankingManager::contests, RankingManager::ofLadder); }

}  // namespace LadderManager
}  // namespace layer
