/*
 * Ends a battle with two screens, one for the ranking and one for the rewards, that the player can
 * switch between. showBattleEnd() fixes the moment of leaving and opens the ranking; from then on
 * each screen hands the other the whole message and that same moment, so switching doesn't restart
 * the countdown. EndPanel holds what both share; each derived screen appends its own controls and
 * reads its rows from ended_, which Show() must have filled.
 */
#include "features/arenas/BattleEnd.h"

#include "core/lookUp.h"
#include "core/timer.h"
#include "features/arenas/rewardedItem.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/FightEndPanel.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RankPage.h"

namespace layer {

using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

const Screen<BattleEndVisit> BattleEndRewardPanel{
    .path = "ui/AshuraPanel/SettleAwardPanel", .chain = BattleEndRankPanel.chain, .layer = 1};

// What the screens with the ranking and with the rewards share: each opens the other, and both have the
// same countdown.
class EndPanel : public FightEndPanel {
 protected:
  // The other screen is held by reference and the keys as views, so they must outlive the panel;
  // constants and literals do.
  EndPanel(std::string_view titleKey, const Screen<BattleEndVisit>& other, std::string_view otherKey)
      : titleKey_(titleKey), other_(other), otherKey_(otherKey) {}

  Controls controls() override {
    return {
        {"Title", label(titleKey_)},
        {"Btn_Quit", label("退出"), quits(&EndPanel::leave)},
        {"Btn_Other", label(otherKey_), press(&EndPanel::openOtherPanel)},
        {"Time", showsWhile(&EndPanel::leavesSoon),
         countsDown("Barlogs_Desc2", &EndPanel::secondsLeft, Node::Timer::seconds, &EndPanel::leave)},
    };
  }
  void enable() override { keep(covering(scene(), 0)); }
  void openOtherPanel() {
    // Passes on the moment of leaving, not the seconds left: if it is 1060 and the player switches
    // at 1020, the other screen counts on from 40.
    other_.Open({ended_.end, leaveAt()});
    Close();
  }

  BattleEndVisit ended_;

 private:
  const std::string_view titleKey_;
  const Screen<BattleEndVisit>& other_;
  const std::string_view otherKey_;

 public:
  void Show(const BattleEndVisit& ended) {
    ended_ = ended;
    leaveAt(ended.leavesAt);
  }
};

class EndRankPanel final : public EndPanel {
  Controls controls() override {
    Controls all = EndPanel::controls();
    all.insert(
        all.end(), {{"Head/Rank", label("Barlogs_Desc6")},
                    {"Head/Name", label("玩家名字")},
                    {"Head/Power", label("战斗力")},
                    {"Head/Kills", label("杀敌")},
                    {"Head/Score", label("积分")},
                    {"Winner", says(&EndRankPanel::winner)}});
    return all;
  }

  // A first player's name takes precedence over a winner's id; with neither, the last text is
  // used.
  std::string winner() const {
    const msg::BattleEnd& end = ended_.end;
    if (!end.m_firstPlayerName.empty())
      return phrase("AutoExport1287", fighterName(end.m_firstServerName, end.m_firstPlayerName));
    if (end.m_winnerPlayerID)
      return phrase("AutoExport1288", fighterName(end.m_serverName, end.m_winnerPlayerName));
    return phrase("AutoExport1051");
  }

  // The values follow the order of the headings: power, kills, score. The player's own row and the
  // listed rows both come from here, so they are formatted alike.
  static Ranker rankerOf(const msg::BattleEndRow& row) {
    return {
        .rank = row.m_rank,
        .name = fighterName(row.m_serverName, row.m_playerName),
        .values = {GetNumberString(row.m_power), str(row.m_killNum), str(row.m_score)}};
  }
  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& row : ended_.end.m_resultRankList) places.push_back(rankerOf(row));
    return places;
  }
  // A Ranker carries no head, so its row is looked up again in the message. The name must be built
  // with fighterName() as in rankerOf(), or no row would match.
  void drawHead(Node row, const Ranker& ranker) const {
    const auto found = lookUpIf(ended_.end.m_resultRankList, [&](const msg::BattleEndRow& listed) {
      return listed.m_rank == ranker.rank &&  // unranked players all have the same rank
             fighterName(listed.m_serverName, listed.m_playerName) == ranker.name;
    });
    // The player's own line may match nobody on the list; then their own row supplies the head.
    const msg::BattleEndRow& shown = found ? *found : ended_.end.m_myResultRank;
    CommonUI::createPlayerHead(
        row.child("Head"),
        {.headId = shown.m_headID, .frameId = shown.m_frame, .career = shown.m_career, .scale = 0.5});
  }

  // The callbacks read ended_ only when they are called, so the page can be built before Show()
  // fills it.
  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [this] { return places(); },
       .mine = [this] { return rankerOf(ended_.end.m_myResultRank); },
       .shades = true,
       .most = INT64_MAX,
       .medals = "Atlas54/54_bb_Di",
       .more = [this](Node row, const Ranker& ranker) { drawHead(row, ranker); }}};

 public:
  EndRankPanel() : EndPanel("战斗统计", BattleEndRewardPanel, "查看奖励") {}
};

class RewardPanel final : public EndPanel {
  struct Coins {
    int64_t item = 0, amount = 0;
  };

  Controls controls() override {
    Controls all = EndPanel::controls();
    all.insert(
        all.end(), {{"Coins/Coin", hidden()},
                    {"Coins", copies("Coins/Coin", &RewardPanel::coins, &RewardPanel::drawCoins)},
                    {"Items", itemCells([this] { return items(); })}});
    return all;
  }
  void enable() override {
    // This override replaces the shared one, so without this call the other screens wouldn't be
    // covered.
    EndPanel::enable();
    effect_.playBehind(child("Title"), child("Title"), scene().chain());
  }
  void disable() override { effect_.end(); }

  // The server may list a currency twice: then the later amount is the right one.
  List<Coins> coins() const {
    List<Coins> all;
    for (const auto& coin : ended_.end.m_coinList) {
      // Types become items first, so that two types with the same item also share one entry: 50
      // and then 80 leave 80.
      const int64_t item = rewardedItem(coin.m_type);
      auto same = lookUp(all, item, &Coins::item);
      if (!same) all.push_back({item, coin.m_amount});
      else same->amount = coin.m_amount;
    }
    return all;
  }
  void drawCoins(Node node, const Coins& coins) {
    node.child("Icon").setItemIcon(coins.item);
    node.child("Num").setText(GetNumberString(coins.amount));
  }
  // Unlike currencies, an item listed twice gets two cells.
  List<ItemCellData> items() const {
    List<ItemCellData> cells;
    for (const auto& item : ended_.end.m_itemList)
      cells.push_back({.m_itemId = item.m_itemID, .m_itemNum = item.m_count});
    return cells;
  }

  Effect effect_;

 public:
  RewardPanel() : EndPanel("活动结束", BattleEndRankPanel, "战斗统计") {}
};

}  // namespace

SCREEN(BattleEndRankPanel, EndRankPanel)
SCREEN(BattleEndRewardPanel, RewardPanel)

void showBattleEnd(const msg::BattleEnd& end) {
  // With a setup value of 60, a battle shown at 1000 is left at 1060.
  BattleEndRankPanel.Open(
      {end, timer::time() + double(ScriptCallHost::GetGlobalSetupParam("Common_QuitTime", 60))});
}

std::string fighterName(std::string_view server, std::string_view player) {
  return str(WorldServerManager::isOpenWorldServer() ? WorldServerManager::serverTag(server) : "", player);
}

}  // namespace layer
