/*
 * Holds three screens that are opened from the ashura entry: the ranking, the rewards and the
 * tasks. The ranking asks the server each time it is enabled and draws from the stored reply,
 * while the rewards are worked out from config tables, the tier and the dragon tower alone. The
 * task screen filters tasks() by the kind of the chosen tab and redraws on the changed event.
 * RankPage, RewardBands and TaskList are handed functions rather than finished lists, so they can
 * fetch the current content when they draw.
 */
#include "core/message.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/CW.h"
#include "shared/gains/GotItems.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/RankPage.h"
#include "shared/screens/RewardBands.h"
#include "shared/screens/TogToggleGroup.h"

using namespace AshuraManager;
using ScriptCallHost::phrase;

namespace {

// ---- the ranking of the last time ----

class RankPanel final : public PanelScript {
  using Reply = msg::GS2U_AshuraRankList;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&RankPanel::Close)},
        {"Title", label("XueSeDesc13")},
        {"TitleImage", Trait{.draw = showWinnersTitle}},
        {"Heads/Rank", label("XueSeDesc14")},
        {"Heads/Name", label("XueSeDesc15")},
        {"Heads/Value1", label("XueSeDesc16")},
        {"Heads/Value2", label("XueSeDesc17")},
        {"Heads/Value3", label("XueSeDesc18")},
        {"Heads/Value4", label("XueSeDesc19")},
        {"Own/ValueLabel", label("XueSeDesc20")},
        {"Own/Value", says([this] { return told_.m_myRankValue; })},
        {"Own/RankLabel", label("XueSeDesc21")},
        {"Own/Rank",
         says([this] { return told_.m_myRank > 0 ? str(told_.m_myRank) : phrase("ManorWar_MainDesc18"); })},
        {"Btn_Rewards", label("XueSeDesc22"), press([] { AshuraRewardPanel.Open(); })},
    };
  }
  void awake() override { ranks_.turn(true); }
  void enable() override {
    // Registered before the request is sent, so that the reply finds its handler.
    on(&RankPanel::GS2U_AshuraRankList);
    send(msg::U2GS_AshuraRankList{}, answeredBy<Reply>);
  }
  void GS2U_AshuraRankList(const Reply& reply) {
    told_ = reply;
    redraw();
  }

  static std::string guildOf(std::string_view server, const std::string& guild) {
    // This has to come before the server is looked at, or a player without a guild would show a
    // server name with nothing below it.
    if (guild.empty()) return phrase("no");
    return WorldServerManager::isOpenWorldServer() && !server.empty() ? str(server, "\n", guild) : guild;
  }
  // Keeps the order of the reply and takes the ranks from its rows. With the world server open the
  // page gets 0 instead of a player id.
  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& row : told_.m_rankList)
      places.push_back(
          {.rank = row.m_rank,
           .playerId = WorldServerManager::isOpenWorldServer() ? 0 : row.m_playerID,
           .name = row.m_playerName,
           .values = {
               guildOf(row.m_serverName, row.m_guildName), ScriptCallHost::GetNumberString(row.m_battleValue),
               str(row.m_totalKillNum), str(row.m_rankValue)}});
    return places;
  }

  // Empty until the first reply, and replaced as a whole by each later one, so the own rank and
  // the list always belong to the same answer.
  Reply told_;
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [this] { return places(); },
       .shades = true,
       .most = INT64_MAX,
       .medals = "Atlas54/54_bb_Di"}};
};

// ---- what places are awarded ----

// More for those who have climbed the dragon tower. Where there is but one tier, everybody is in it.
Gains towerRewards(const AshuraRankRow& row) {
  // No value means that no step has been reached, which differs from tier 0: a row without any
  // steps gives 0 and can still match a box below.
  std::optional<int64_t> tower;
  if (row.Hierarchy.empty()) tower = 0;
  else if (row.Hierarchy.size() == 1) tower = row.Hierarchy[0][1];
  // The last step that fits wins, so the steps have to rise by floors. With steps {10, 1}, {50,
  // 2}, {100, 3} and 60 floors passed, tower goes to 1, then to 2, and stays there. A single step
  // was already taken above, whatever the floors.
  for (const auto& step : row.Hierarchy)
    if (step[0] <= VariantDataSetInfo::info().DragonTowerPassCount) tower = step[1];
  if (!tower) return {};

  using Column = AshuraRewardColumnRow;
  constexpr List<List<int64_t>> Column::*columns[] = {
      &Column::AwardBoxTwo1, &Column::AwardBoxTwo2, &Column::AwardBoxTwo3, &Column::AwardBoxTwo4,
      &Column::AwardBoxTwo5, &Column::AwardBoxTwo6, &Column::AwardBoxTwo7, &Column::AwardBoxTwo8,
      &Column::AwardBoxTwo9, &Column::AwardBoxTwo10};
  // A box holds the tower tier, the id of a reward row and a column number, in this order. The
  // first box of the right tier settles the result.
  for (const auto& box : row.AwardBoxTwo) {
    if (box[0] != *tower) continue;
    const auto rewards = AshuraRewardColumnData.Get(box[1]);
    // The column counts from 1, so it is checked before it becomes an index: 1 reads columns[0],
    // 10 reads columns[9], and 0 or 11 gives no rewards.
    if (!rewards || box[2] < 1 || box[2] > std::ssize(columns)) return {};
    return CommonUI::awards((*rewards).*columns[box[2] - 1], tier());
  }
  return {};
}

RewardBand bandOf(const AshuraRankRow& row) {
  RewardBand band{
      .name = phrase("AutoExport1458"),
      .range = phrase(
          "XueSeDesc31", row.Param1 == row.Param2 ? str(row.Param1) : str(row.Param1, "-", row.Param2)),
      .rewards = CommonUI::awards(row.AwardBoxNew, tier())};
  // The band is already complete for its places here; the tower rewards are only appended, under a
  // guard of their own.
  guarded([&] {
    for (auto& more : towerRewards(row)) band.rewards.push_back(std::move(more));
  });
  return band;
}

List<RewardBand> bands() {
  List<RewardBand> all{
      {.name = phrase("Ashura_Desc18"),
       .range = phrase("Ashura_Desc13"),
       .rewards = CommonUI::awards(base().AwardFirstNew, tier())}};
  const auto& rows = AshuraRankData.rows();
  // The last row stands apart from the places. With 8 rows, rows 0 to 6 become bands in the loop
  // at the end, and rows[7] is shown ahead of them. An empty table gives -1, so the test for
  // places >= 0 must come before the index.
  const int64_t places = std::ssize(rows) - 1;
  if (places >= 0 && !rows[places].AwardBoxNew.empty())
    all.push_back(
        {.name = phrase("Ashura_Desc19"),
         .range = phrase("Ashura_Desc14"),
         .rewards = CommonUI::awards(rows[places].AwardBoxNew, tier())});
  RewardBand forPoints{.name = phrase("AutoExport1459"), .range = phrase("AutoExport1704")};
  // Each row gives a tier, an item and a count. Shorter rows are passed over, since row[2] would
  // lie beyond their end.
  for (const auto& row : base().ShowAward)
    if (row.size() > 2 && row[0] == tier())
      forPoints.rewards.push_back({.m_itemId = row[1], .m_itemNum = row[2]});
  if (!base().ShowAward.empty()) all.push_back(forPoints);
  for (int64_t i = 0; i < places; ++i) all.push_back(bandOf(rows[i]));
  return all;
}

class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&RewardPanel::Close)}, {"Title", label("MeleeNewDesc24")}};
  }
  void awake() override {
    bands_.turn(true);
    child("Bands/List").setScrollArrows(child("Up"), child("Down"));
  }

  RewardBands bands_{*this, "Bands", bands};
};

// ---- tasks ----

List<TaskShown> shown(int64_t kind) {
  List<TaskShown> all;
  // The phrase key follows from the kind: 1 gives Ashura_Desc27 and 5 gives Ashura_Desc31. The
  // progress changes colour as soon as the task is no longer being done, whether or not its reward
  // has been claimed.
  for (const Task& task : tasks())
    if (task.kind == kind)
      all.push_back(
          {.state = task.state,
           .id = task.id,
           .text = phrase(str("Ashura_Desc", 26 + kind), task.target),
           .progress = CW::W(
               task.state == TaskShown::doing ? "#C32E03" : "#039A0A",
               str("(", task.progress, "/", task.target, ")")),
           .rewards = rewardOf(task.id)});
  readyFirst(all);
  return all;
}

class TaskPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&TaskPanel::Close)},
        {"Title", label("XueSeDesc23")},
        {"Desc", label("XueSeDesc30")},
    };
  }
  void awake() override {
    constexpr int64_t kinds = 5;
    // Kinds count from 1 to match the task table, and the tab names run from XueSeDesc24 to
    // XueSeDesc28. The functions copy kind, because the loop variable is gone by the time a tab
    // calls them.
    for (int64_t kind = 1; kind <= kinds; ++kind)
      tabs_.AddToggle(
          {.name = phrase(str("XueSeDesc", 23 + kind)),
           .func =
               [this, kind](bool on) {
                 // A tab is also told when it is turned off; acting on that would bring back the
                 // kind that the player has just left.
                 if (on) choose(kind);
               },
           .redPoint = [kind] { return waits(kind); }});
    tasks_.turn(true);
    // Comes after the loop, since a tab must have been added before it can be chosen.
    tabs_.SwitchToggle(kind_);
  }
  void enable() override {
    redrawsOn(changed);
    on(&TaskPanel::GS2U_AshuraAchieveFinish);
  }
  void choose(int64_t kind) {
    kind_ = kind;
    redraw();
  }
  void GS2U_AshuraAchieveFinish(const msg::GS2U_AshuraAchieveFinish& reply) {
    // An error code of 0 means success, and only then is a gain shown. The index in the reply is
    // used as the task's id.
    if (!reply.m_errorCode) CommonNotice::Common_animNoticeNew(rewardOf(reply.m_index));
  }

  // The list reads this at each draw, so choose has only to set it and redraw.
  int64_t kind_ = 1;
  TogToggleGroup tabs_{*this, "Tabs"};
  TaskList tasks_{*this, "Tasks", [this] { return shown(kind_); }, claim, {.claim = "XueSeDesc29"}};
};

}  // namespace

SCREEN(AshuraRankPanel, RankPanel)
SCREEN(AshuraRewardPanel, RewardPanel)
SCREEN(AshuraTaskPanel, TaskPanel)
