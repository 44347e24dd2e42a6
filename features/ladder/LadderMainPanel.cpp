#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

enum Tab : int64_t { none, regularStage, knockout };

bool isKnockout() { return seasonStage() > regularSeason; }
Tab currentStage() {
  const bool hasFighters = std::ranges::any_of(fightsOf(1), [](const auto& fight) {
    return fight.m_attacker.m_player_id || fight.m_defender.m_player_id;
  });
  return isKnockout() && hasFighters ? knockout : regularStage;
}

// The frame around two pages, for the regular stage and for the knockout. Each page is a screen of its own.
class MainPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Title", label("NEW_1v1_Des132")},
        {"Btn_Help", label("King1V1MainPanel_Help"),
         press([] { CommonNotice::showHelpText(phrase("NEW_1v1_Des7")); })},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
        {"1V1ModelPanel", showsWhile([this] { return tabs_.currentTab() == regularStage; })},
        {"1V1ModelPanel/Scroll", arrows("1V1ModelPanel/Btn_Left", "1V1ModelPanel/Btn_Right")},
        {"1V1ModelPanel/Scroll/Content/Ts_PanelItem", hidden()},
        {"1V1ModelPanel/Scroll/Content",
         copies("1V1ModelPanel/Scroll/Content/Ts_PanelItem", bestOfCareers, &MainPanel::drawBest)},
    };
  }
  void awake() override {
    using LadderRewardManager::rewardsAreRed;
    for (std::string_view page : {LadderRegularPanel.name, LadderKnockoutPanel.name})
      tabs::setHost(page, LadderMainPanel.name);
    tabs_.addTab(
        {.name = phrase("NEW_1v1_Des1"),
         .turned = [this](bool on) { turnRegular(on); },
         .redPoint = [] { return canFight() || rewardsAreRed(); }});
    tabs_.addTab(
        {.name = phrase("NEW_1v1_Des2"),
         .turned = [this](bool on) { turnKnockout(on); },
         .redPoint = [] { return isKnockout() && (fightWaits() || wonBetWaits() || rewardsAreRed()); }});
  }
  void enable() override {
    on(changed, &MainPanel::followStage);
    send(
        msg::U2GS_GetKing1v1UI{}, {.then = whileHere(&MainPanel::continueFighting),
                                   .otherwise = whileHere([this] { opened_.fightsOn.take(); })});
    // The page has closed if another screen had hidden this one.
    if (const int64_t page = tabs_.currentTab()) tabs_.switchTo(page);
  }
  void disable() override { figures_.releaseAll(); }
  void gone() override {
    LadderRegularPanel.Close();
    LadderKnockoutPanel.Close();
  }

  void drawBest(Node node, const msg::KingBest& best, int64_t career) {
    node.child("Career").setText(phrase(str("NEW_1v1_Des", 61 + career)));
    std::optional<Pattern> look;
    if (!best.m_name.empty()) {
      look = figure(best);
      look->scale = 0.3;
      look->clips = {"idle_mount2"};
    }
    figures_.show(node.child("Model"), look);
  }

  // Turns to the other page only when the ladder comes to its other stage, so that the player can read on.
  void followStage() {
    if (const Tab now = currentStage(); std::exchange(stage_, now) != now) tabs_.switchTo(now);
    redraw();
  }
  void turnRegular(bool on) {
    redraw();  // the figures belong to this page, which scrolls them as soon as it opens
    if (on) LadderRegularPanel.Open(false);
    else if (isKnockout()) LadderRegularPanel.Close();
  }
  // Runs once the server has told how many fights are left after the last one.
  void continueFighting() {
    if (opened_.fightsOn.take() && tabs_.currentTab() == regularStage) LadderRegularPanel.Open(true);
  }
  void turnKnockout(bool on) {
    if (on && isKnockout()) return LadderKnockoutPanel.Open();
    LadderKnockoutPanel.Close();
    if (!on) return;
    say("NEW_1v1_Des93");
    tabs_.switchTo(regularStage);
  }

  LadderVisit opened_;
  Tab stage_ = none;
  TabStrip tabs_{*this, "Tabs"};
  ShownFigures figures_{*this};

 public:
  void Show(const LadderVisit& opened) {
    const Callback<> back = opened.back ? opened.back : opened_.back;
    opened_ = {opened.fightsOn, back};
    comesBackTo(back);
    if (season()) tabs_.switchTo(stage_ = currentStage());  // else followStage() does it later
  }
};

}  // namespace

SCREEN(LadderMainPanel, MainPanel)

}  // namespace layer
