/*
 * Shows how the player stands in the regular stage and takes them into its fights. What it shows
 * is read from the season and its calendar at each redraw, and news of the season causes one. A
 * match begins as a local wait: match() starts it and plans the request to the server, and
 * endWait() drops both, whether the player cancels, entry is refused or the page is hidden. Show()
 * can start the next match by itself after a fight.
 */
#include "config/MapAi.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/rankings/RankingManager.h"
#include "features/shops/Shops.h"
#include "host/Scrolling.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "screens/tabs.h"
#include "shared/activities/WorldServer.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/AutoMatchSwitch.h"
#include "shared/screens/MatchWait.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace {

constexpr double hour = 3600, day = 24 * hour;

// noSeason is 0 and regularSeason 1, so the page keeps its regular look with no season too; stages
// from 2 on count as over. isOpen() is stricter: it needs stage 1 itself and time left in today's
// hours.
bool isRegular() { return seasonStage() <= regularSeason; }
bool isOpen() { return seasonStage() == regularSeason && secondsOpen() > 0; }
// Falls below zero once the end has passed.
double secondsToEnd() { return calendar().regularEnd - timer::time(); }
std::string seasonDateText(std::string_view textKey, double time) {
  const auto date = timer::localDate(time);
  return phrase(textKey, date.year, date.month, date.day);
}

// The ladder's page for the regular stage: how the player does, and the way to the next fight.
class RegularPanel final : public PanelScript {
  Controls controls() override {
    // Makes a text from one number of the season. The member pointer is kept and the season looked
    // up at each drawing, so the text follows later news; without a season the number comes from
    // an empty one.
    auto own = [](std::string_view textKey, int64_t msg::KingSeason::* value) {
      return [=] { return phrase(textKey, season().orEmpty().*value); };
    };
    // The controls of a waiting player and of an idle one exclude each other through waits(). It
    // changes through match() and endWait(), which both redraw afterwards, so the two sets swap at
    // once.
    return {
        {"Season", says([] {
           if (!isRegular()) return phrase("NEW_1v1_Des39");
           const auto [start, end] = std::pair(calendar().start, calendar().regularEnd);
           return phrase(
               "NEW_1v1_Des37", seasonDateText("NEW_1v1_Des42", start), seasonDateText("NEW_1v1_Des42", end));
         })},
        {"Closes", showsWhile([] { return !isRegular() || secondsToEnd() > hour; }), says([] {
           if (!isRegular()) return seasonDateText("NEW_1v1_Des40", calendar().nextStart);
           // Rounded up, so that the time left is never shown as 0: 90000 seconds (25 hours) read
           // as 2 days, 5400 seconds as 2 hours. From the last hour on, ClosesSoon counts down in
           // its place.
           if (secondsToEnd() <= day) return phrase("NEW_1v1_Des41", math::ceil(secondsToEnd() / hour));
           return phrase("NEW_1v1_Des10", math::ceil(secondsToEnd() / day));
         })},
        {"ClosesSoon", showsWhile([] { return isRegular() && secondsToEnd() <= hour; }),
         countsDown("NEW_1v1_Des9", secondsToEnd, Node::Timer::hours)},
        {"OpenToday", showsWhile(isOpen), countsDown("NEW_1v1_Des38", secondsOpen, Node::Timer::hours)},
        {"OverToday", showsWhile([] { return !isRegular(); }), label("NEW_1v1_Des39")},

        {"Grade", says([] { return gradeName(season().orEmpty().m_grade); })},
        {"Grade/Emblem", Trait{.draw = drawEmblem}},
        {"Rank", says([] {
           // Rank 0 means that the player has no place yet, and gets a text without a number.
           const int64_t rank = season().orEmpty().m_rank;
           return rank ? phrase("NEW_1v1_Des29", rank) : phrase("NEW_1v1_Des136");
         })},
        {"WinRate", says([] {
           const auto& now = season().orEmpty();
           return phrase("NEW_1v1_Des30", winRate(now.m_season_fight_times, now.m_season_win_times));
         })},
        {"Ahead", says([] { return phrase("NEW_1v1_Des31", str(season().orEmpty().m_rank_per, '%')); })},
        {"Score", says(own("NEW_1v1_Des32", &msg::KingSeason::m_score))},

        {"Fights", showsWhile([this] { return isRegular() && !waits(); }),
         says([] { return phrase("NEW_1v1_Des11", fightsLeft()); })},
        {"Fights/Btn_Add", press(&RegularPanel::addFights)},
        {"Btn_Match", label("NEW_1v1_Des65"), showsOnceRead([this] { return isOpen() && !waits(); }),
         redPoint(canFight), press(&RegularPanel::match)},
        {"Btn_Cancel", label("NEW_1v1_Des66"), showsOnceRead([this] { return waits(); }),
         quits(&RegularPanel::endWait)},
        {"Waited", showsWhile([this] { return waits(); }), live(says([this] {
           return phrase("KF_Text20", timer::shortCountdownText(double(wait_.seconds())));
         }))},
        {"Guess", showsWhile([this] { return waits(); }),
         says([] { return phrase("KF_Text21", timer::shortCountdownText(usualWait)); })},

        {"Btn_Auto", showsWhile(isRegular)},
        {"Btn_Shop", label("NEW_1v1_Des5"), press(&RegularPanel::showShop)},
        {"Btn_Rank", label("NEW_1v1_Des3"), press(&RegularPanel::showRanking)},
        {"Btn_Award", label("NEW_1v1_Des6"), redPoint(LadderRewardManager::rewardsAreRed),
         press([] { LadderRewardManager::LadderRewardPanel.Open(LadderRewardManager::championsTab); })},
        {"Btn_Report", label("NEW_1v1_Des4"),
         press([] { LadderRewardManager::LadderHistoryPanel.Open(LadderRewardManager::own); })},
        {"Panel/Scroll/Content/Ts_PanelItem", hidden()},
        {"Panel/Scroll/Content",
         copies("Panel/Scroll/Content/Ts_PanelItem", bestOfCareers, &RegularPanel::drawBest)},
    };
  }
  void awake() override {
    snapToCells(child("Panel/Scroll"), 150);
    // The names scroll here but their figures stand on the main screen, so each movement is passed
    // on.
    onScroll(child("Panel/Scroll"), whileHere([this](double part) { scrollFigures(part); }));
    // Without this a refused entry would leave the page waiting, with the match button hidden.
    on(DungeonManager::enterRefused, &RegularPanel::endWait);
  }
  void enable() override {
    wait_.noteShown();
    redrawsOn(changed);
  }
  void disable() override {
    // Being hidden need not end the wait. noteHidden() is told whether this is a pause with no
    // other screen covering the page, and the wait is given up only if it returns true.
    if (wait_.noteHidden(isPause() && !isCovered())) endWait();
  }

  // A grade without a row in the table hides the emblem and leaves its pictures alone. The node is
  // switched on again as soon as a later redraw finds a row.
  static void drawEmblem(Node node) {
    const auto grade = LMatch1v1BaseData.Get(season().orEmpty().m_grade);
    node.setActive(bool(grade));
    if (!grade) return;
    node.child("Photo").setSprite("Atlas59/" + grade->Photo);
    node.child("Badge").setSprite(str("Atlas59/59_ic_BH", grade->Photo1));
  }

  static void drawBest(Node node, const msg::KingBest& best) {
    node.child("Name").setText(
        best.m_name.empty()
            ? phrase("NEW_1v1_Des20")
            : Markup::inSexColour(best.m_sex, str('[', best.m_server_name, ']', best.m_name)));
    // An empty text is set rather than the step skipped, so that a cell drawn before doesn't keep
    // the guild of another player.
    node.child("Guild").setText(best.m_guild_name.empty() ? "" : phrase("NEW_1v1_Des36", best.m_guild_name));
  }
  void scrollFigures(double part) const {  // on the main screen, so that each stays by its name
    // Does nothing if the page has no host.
    if (const PanelScript* main = tabs::hostOf(scene())) main->child("1V1ModelPanel/Scroll").scrollTo(part);
  }

  // The way to a fight. The server is asked for a rival only after a few seconds, in
  // which the player can cancel.

  static constexpr std::string_view askTag = "Regular1V1SendEnterMap";

  // Serves as the guess shown to the player and as the usual length given to wait_. It doesn't set
  // when the server is asked: that delay comes from the setup.
  static constexpr int64_t usualWait = 10;

  bool waits() const { return bool(wait_); }
  void match() {
    // A second call during a wait returns silently, so two requests can't be planned at once. If
    // the map can't be entered, canEnterMapOrSays() has already told the player why.
    if (waits() || !DungeonManager::canEnterMapOrSays(MapAi::ladderFight)) return;
    if (!opensToday()) return say("NEW_1v1_Des94");
    if (fightsLeft() <= 0) return say("NEW_1v1_Des95");
    wait_.start();
    after(
        double(GetGlobalSetupParam("LMatch1v1_Matchcount")),
        [this] {
          // Checked anew, since the stage or today's hours may have ended during the delay. If
          // still open, the wait goes on after the request, and a refusal ends it; otherwise the
          // player is told which of the two has ended.
          if (isOpen()) return LadderManager::requestFight(0, whileHere(&RegularPanel::endWait));
          say(isRegular() ? "NEW_1v1_Des94" : "NEW_1v1_Des39");
          endWait();
        },
        askTag);
    redraw();
  }
  void endWait() {
    // The planned request goes first: left in place, it would still ask for a rival after the
    // player has cancelled.
    cancel(askTag);
    wait_.end();
    redraw();
  }

  // Needs a season, because the count of fights already bought today is part of it. That count is
  // passed as a function, so it is read when needed, and the purchase is tied to the stage still
  // being what it was when the offer opened.
  void addFights() {
    if (!season()) return;
    const auto limits = SuitTimeData.Get(GetGlobalSetupParam("Fight1V1_IntTime"));
    CommonNotice::openBuyCountOrVip(
        limits.orEmpty().MaxBuyTimeID, [] { return season().orEmpty().m_day_buy_times; },
        GetGlobalSetupParam("Fight1V1Pay"), {}, unlessChanged(isRegular, buyFights), wayBack());
  }

  void showShop() { ShopManager::openShopFrom(ShopManager::honourShop, wayBack()); }
  void showRanking() {
    const auto [leave, back] = wayBack();
    leave();
    // Before the first round has pairs there are no rivals to show. The player is told so, but the
    // ranking opens all the same.
    if (fightsOf(1).empty()) say("King1V1Rivals_None");
    RankingManager::openRanking(
        RankingManager::contests,
        WorldServerManager::isOpenWorldServer() ? int64_t{RankingManager::ofLadder} : 0, back);
  }

  MatchWait wait_{usualWait};
  AutoMatchSwitch auto_{*this, "Btn_Auto", "King1V1IsAutoMatch"};

 public:
  // Both lists are scrolled to the end, names here and figures on the main screen. The next match
  // then starts only if fightsOn is set, the player's switch is on and the stage is open; with no
  // fights left, the offer to buy more opens instead.
  void Show(bool fightsOn) {
    redraw();
    constexpr double end = 1;  // of four careers the last three show
    child("Panel/Scroll").scrollTo(end);
    scrollFigures(end);
    if (!fightsOn || !auto_.isOn() || !isOpen()) return;
    if (fightsLeft() > 0) match();
    else addFights();
  }
};

}  // namespace

SCREEN(LadderRegularPanel, RegularPanel)

}  // namespace layer
