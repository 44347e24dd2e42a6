/*
 * Draws two panels: the rewards for each place of the ranking, and the list of past fights. The
 * first turns the rows of LMatch1v1RankingData into bands, marks the player's own, and takes the
 * player's rewards from those same bands, so the two can't differ. The second asks the server for
 * the player's own fights when that tab is turned on, and reads the knockout's from the season
 * already at hand. Its tab_ decides which of the two lists has anything in it.
 */
#include "config/MapAi.h"
#include "config/columns.h"
#include "core/lookUp.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RewardBands.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/rankText.h"

namespace layer {

using namespace LadderRewardManager;
using LadderManager::season;
using ScriptCallHost::phrase;

namespace {

// Lists the rewards for each place of the season's ranking.
class RankRewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RankRewardPanel::Close)},
        {"Title", label("YiWeiYi_Desc25")},
        {"Bands/Place", label("Barlogs_Desc39")},
        {"Bands/Awards", label("YiWeiYi_Desc16")},
        {"Own", label("Arena_NewDesc34")},
        {"Own/Rank", says([] {
           const bool isForAll = WorldServerManager::isSharedMap(MapAi::duel1v1);
           return phrase(isForAll ? "KF_Text9" : "KF_Text11", rankText(season().orEmpty().m_rank));
         })},
        {"Own/Score", says([] { return str(phrase("KF_Text4"), season().orEmpty().m_score); })},
        {"Own/Awards", label("NEW_1v1_Des104"), showsWhile([] { return !ownRewards().empty(); })},
        {"Own/Awards/Items", itemCells(ownRewards)},
    };
  }
  void enable() override { redrawsOn(LadderManager::changed); }

  // The result is compared with a row's ID: ranks 1 to 4 keep their own band, 5 to 8 give 5, 9 to
  // 16 give 6, and higher ones 7. Rank 11 so finds band 6. A rank of 0 stays 0.
  static int64_t bandOf(int64_t rank) {  // players who have left the knockout in the same round share one
    if (rank <= 4) return rank;
    if (rank <= 8) return 5;
    return rank <= 16 ? 6 : 7;
  }
  // The table's first row is for players outside of the knockout, and stands last here.
  static List<RewardBand> bands() {
    constexpr std::string_view names[]{"NEW_1v1_Des86",  "NEW_1v1_Des87",  "NEW_1v1_Des88",
                                       "NEW_1v1_Des122", "NEW_1v1_Des123", "NEW_1v1_Des124",
                                       "NEW_1v1_Des125", "NEW_1v1_Des121"};
    const auto& rows = LMatch1v1RankingData.rows();
    List<RewardBand> bands;
    // The rows are shifted by one: of eight, steps 0 to 6 take rows 1 to 7, and step 7 takes row
    // 0. That last band gets the id 0, by which drawTitle knows it, and is never marked as the
    // player's. The names follow the order shown here, not the table's; a band beyond them has an
    // empty name.
    for (int64_t i = 0; i < rows.size(); ++i) {
      const bool isLast = i + 1 == rows.size();
      const auto& row = rows[isLast ? 0 : i + 1];
      bands.push_back(
          {.id = isLast ? 0 : row.ID,
           .name = i < std::ssize(names) ? phrase(names[i]) : "",
           .rewards = rewardsOfRow(row),
           .isMine = !isLast && row.ID == bandOf(season().orEmpty().m_rank)});
    }
    return bands;
  }
  // If no band is marked, the list is empty and Own/Awards stays hidden. The rewards are returned
  // as a copy, since the bands end with this call.
  static List<ItemCellData> ownRewards() {
    const auto all = bands();
    const auto mine = lookUpIf(all, &RewardBand::isMine);
    return mine ? mine->rewards : List<ItemCellData>();
  }
  static void drawTitle(Node node, const RewardBand& band) {
    const auto& row = LMatch1v1RankingData.Get(band.id).orEmpty();
    int64_t title = 0;
    // The title goes by the same tier as the rewards. With band 0, or a world's level below the
    // first tier, no pair matches and the title stays 0.
    for (const auto& [ofTier, titleId] : rowsOf<2>(row.TitleID))
      if (band.id && ofTier == tier(row)) title = titleId;
    PlayerTitleManager::showTitle(node.child("TitleImage"), title);
  }

  RewardBands bands_{*this, "Bands", bands, drawTitle};
};

// Lists past fights: the player's own, and those of the knockout.
class HistoryPanel final : public PanelScript {
  using Fight = msg::KingFight;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&HistoryPanel::Close)},
        {"Title", label("NEW_1v1_Des4")},
        {"Own", copies("Own/Fight", &HistoryPanel::ownFights, drawOwn)},
        {"Knockout", copies("Knockout/Fight", &HistoryPanel::finishedFights, drawFinished)},
        {"None", showsWhile([this] {
           // For the player's own fights this waits until fights_ has a value, or a list still on
           // its way would pass for an empty one. The knockout's fights come from the season and
           // need no reply.
           return tab_ == knockout ? finishedFights().empty() : fights_ && ownFights().empty();
         }),
         says([this] { return phrase(tab_ == knockout ? "NEW_1v1_Des131" : "NEW_1v1_Des130"); })},
    };
  }
  void awake() override {
    // A tab that is turned off gets a call too, so tab_ is set only by the one that is turned on.
    for (const auto& [tab, name] : {std::pair(Report::own, "NEW_1v1_Des34"), {knockout, "NEW_1v1_Des35"}})
      tabs_.addTab({.name = phrase(name), .turned = [this, tab = tab](bool on) {
                      if (on) showReport(tab);
                    }});
    on(&HistoryPanel::GS2U_King1v1GetRecordRet);
  }
  void enable() override { redrawsOn(LadderManager::changed); }
  // Replies of another type are passed over, so fights_ holds the player's own fights only. A
  // reply without records still gives it a value, and that lets None appear.
  void GS2U_King1v1GetRecordRet(const msg::GS2U_King1v1GetRecordRet& reply) {
    if (reply.m_type != Report::own) return;
    fights_ = reply.m_records;
    redraw();
  }
  // tab_ is set before the redraw because both lists depend on it. Own fights are asked for at
  // each turn to their tab; until the reply comes, those of the last one are shown.
  void showReport(Report tab) {
    tab_ = tab;
    if (tab == Report::own) send(msg::U2GS_King1v1GetRecord{Report::own});
    redraw();
  }

  // Gives nothing while the other tab is on, which clears the copies under Own.
  List<Fight> ownFights() const {
    return tab_ == Report::own ? fights_.value_or(List<Fight>()) : List<Fight>();
  }
  List<Fight> finishedFights() const {  // the latest first
    List<Fight> fights;
    if (tab_ != knockout) return fights;
    // A fight is listed once both fighters are known and it has an end time, so open pairs and
    // fights still going are left out. Fights that ended at the same time keep the season's order.
    for (const Fight& fight : season().orEmpty().m_rounds)
      if (fight.m_attacker.m_player_id && fight.m_defender.m_player_id && fight.m_end_time)
        fights.push_back(fight);
    std::ranges::stable_sort(fights, std::greater(), &Fight::m_end_time);
    return fights;
  }

  static void drawFighter(Node node, const msg::KingPlayer& player) {
    LadderManager::showFighter(node, player);
    node.child("WinRate").setActive(false);  // past fights don't tell it
  }
  static void drawOwn(Node row, const Fight& fight) {
    // A result of 1 means that the attacker won, and comparing it with the player's side gives the
    // player's own outcome. For a defender, a result of 2 makes both sides false, and equal, so
    // the fight was won.
    const bool attacked = LadderManager::isOwn(fight.m_attacker), won = (fight.m_result == 1) == attacked;
    const msg::KingPlayer& rival = attacked ? fight.m_defender : fight.m_attacker;
    row.child("State").setText(phrase(attacked ? "NEW_1v1_Des126" : "NEW_1v1_Des127"));
    row.child("Result").setText(phrase(won ? "NEW_1v1_Des56" : "NEW_1v1_Des57"));
    drawFighter(row.child("Rival"), rival);
    row.child("Rank").setText(phrase("NEW_1v1_Des128", rankText(rival.m_rank)));
  }
  static void drawFinished(Node row, const Fight& fight) {
    const auto& rounds = LadderManager::rounds;
    // Rounds count from 1 and the table from 0: round 2 takes entry 1. A number outside of the
    // table sets no text.
    if (fight.m_round >= 1 && fight.m_round <= std::ssize(rounds))
      row.child("Round").setText(phrase(rounds[fight.m_round - 1].name));
    auto draw = [&](std::string_view side, const msg::KingPlayer& player, bool won) {
      drawFighter(row.child(side), player);
      row.child(side).child("Result").setText(phrase(won ? "NEW_1v1_Des54" : "NEW_1v1_Des55"));
    };
    // The two tests are opposites, so exactly one side is shown as the winner.
    draw("Attacker", fight.m_attacker, fight.m_result == 1);
    draw("Defender", fight.m_defender, fight.m_result != 1);
  }

  Report tab_ = Report::own;
  std::optional<List<Fight>> fights_;  // the player's own; nothing until the server has answered
  TabStrip tabs_{*this, "Tabs"};

 public:
  // The numbers of Report are those of the tabs, in the order in which awake adds them.
  void Show(int64_t tab) { tabs_.switchTo(tab); }
};

}  // namespace

SCREEN(LadderRankRewardPanel, RankRewardPanel)
SCREEN(LadderHistoryPanel, HistoryPanel)

}  // namespace layer
