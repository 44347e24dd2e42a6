/*
 * Three screens about the camp's boss: the result after the fight, the full ranking by damage, and
 * a preview of rewards and auctioned lots. The result leads on to the ranking and hands it a way
 * back. In the ranking and the preview, a tab sets a field and redraws, and the lists read that
 * field, so a visit opens the right page by switching the tab.
 */
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/camp/bossDamage.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace GuildCampManager;
using ScriptCallHost::phrase;

namespace {

// Shows who did most damage once the fight is over.
class EndPanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Title", label("GuildBattleEndPanel_Title")},
        {"Btn_Ranks", label("GuildStationPanel_Ranks"), press([this] {
           // wayBack() yields two steps: one to leave this screen, one to return to it. The first
           // runs before the ranking opens, and the second goes along as the place its Back()
           // leads to.
           const auto [leave, back] = wayBack();
           leave();
           GuildBossRankPanel.Open({.back = back});
         })},
        {"Btn_Leave", label("BanquetRewardInfo_Leave"), press([this] {
           Close();
           GuildBonfire::quitMap();
         })},
        {"Btn_Stay", label("ConfirmToFire_Stay"), press(&EndPanel::Close)},
    };
  }
  void enable() override {
    redrawsOn(ranksChanged);
    keep(covering(scene(), 101, "OpenRedPackage"));
  }

  RankPage ranks_{*this, "Ranks", damageOf(topRanks, Ranks::players)};
};

// Ranks players or guilds by damage, one tab for each. The list is given a function instead of a
// fixed value, so it follows whose_ when the tab changes.
class RankPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RankPanel::Back)},
        {"Title", label("GuildStationPanel_Ranks")},
    };
  }
  // Show() uses the value of Ranks as the tab's number, so the order of the tabs here must agree
  // with those values.
  void awake() override {
    for (Ranks whose : {Ranks::players, Ranks::guilds})
      tabs_.addTab(
          {.name = phrase(whose == Ranks::players ? "GuildBossRank_Players" : "GuildBossRank_Guilds"),
           .turned = [=, this](bool on) {
             // A tab that is turned off must do nothing, or it could set whose_ back to the page
             // just left.
             if (!on) return;
             whose_ = whose;
             // The redraw shows what is already at hand; when the asked ranking arrives,
             // ranksChanged draws it.
             askForRanking(whose);
             redraw();
           }});
  }
  void enable() override { redrawsOn(ranksChanged); }

  TabStrip tabs_{*this, "Tabs"};
  Ranks whose_ = Ranks::players;
  RankPage ranks_{*this, "Ranks", damageOf(fullRanking, [this] { return whose_; })};

 public:
  void Show(const BossRanksVisit& shown) {
    comesBackTo(shown.back);
    tabs_.switchTo(static_cast<int64_t>(shown.whose));
  }
};

// Shows what the boss brings: page_ chooses between the rewards and the lots for auction. Both go
// through the same cells.
class RewardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&RewardPanel::Back)},
        {"Title", label("GuildStationPanel_Rewards")},
        {"Rewards",
         itemCells([this] { return CommonUI::rewards(page_ == rewards ? bossRewards() : bossLots()); })},
    };
  }
  void awake() override {
    // The tab for the auction appears only while bossLots() has something; the one for rewards is
    // always there. Show() passes a page on as the tab's number, so this order matters too.
    for (int64_t page : {rewards, auctioned})
      tabs_.addTab(
          {.name = phrase(page == rewards ? "GuildBossRank_Preview_Awards" : "GuildBossRank_Preview_Auction"),
           .turned =
               [=, this](bool on) {
                 if (!on) return;
                 page_ = page;
                 redraw();
               },
           .shows = [page] { return page == rewards || !bossLots().empty(); }});
  }

  TabStrip tabs_{*this, "Tabs"};
  int64_t page_ = rewards;

 public:
  void Show(const BossRewardsVisit& shown) {
    comesBackTo(shown.back);
    tabs_.switchTo(shown.page);
  }
};

}  // namespace

SCREEN(GuildCampManager::GuildBossEndPanel, EndPanel)
SCREEN(GuildCampManager::GuildBossRankPanel, RankPanel)
SCREEN(GuildCampManager::GuildBossRewardPanel, RewardPanel)

}  // namespace layer
