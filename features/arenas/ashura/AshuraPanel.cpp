/*
 * Draws the entry screen of the ashura ground from the latest state that the server told: last
 * time's winner, the opening time, what can be won, and the way in. The controls read that state
 * anew whenever they are drawn, so a redraw on the changed event brings the screen up to date.
 * While the state is closed, the opening time is compared with the clock; once it has passed, the
 * panel asks the server again and never declares the ground open by itself. The start button ends
 * in enterOrSayWhy, which checks the map first and then decides by state.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/arenas/ashura/AshuraManagerPrivate.h"
#include "features/shops/Shops.h"
#include "host/LayerUtils.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "host/UITouchRotate.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/CommonUI/Layers.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace AshuraManager;
using ScriptCallHost::phrase;

namespace {

// Only two values of m_state have a name here. Whatever else the server sends falls to the last
// branch of enterOrSayWhy, which asks before it enters.
enum State : int64_t { closed, gathers };
constexpr int64_t ashuraCoin = 6;  // a currency
int64_t stateNow() { return state().orEmpty().m_state; }
// In seconds, and negative once the time has passed; isOverdue and the limit in secondUpdate both
// need the sign.
double untilOpening() { return double(state().orEmpty().m_readyTime) - timer::time(); }

// Who won last time, when it opens, and the way in.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"ComUI_currencyBar",
         CommonUI::topMoneyBar(
             [this] { return wayBack(); },
             {ashuraCoin, CurrencyType::diamonds, CurrencyType::boundDiamonds, CurrencyType::coins})},
        {"Background", sprite("bg06/bg06")},
        {"ModelBackground", CommonUI::onOwnLayer(Chains::guardianScreens + 1, 5)},
        {"Title", label("XueSeDesc1")},

        {"Winner", showsWhile([] { return winner().m_player_id != 0; })},
        {"Winner/Title", Trait{.draw = showWinnersTitle}},
        {"Winner/Name", says([] { return winner().m_name; })},
        {"Winner/Model", Trait{.draw = [this](Node place) { showWinner(place); }}},
        {"NoWinner", label("XueSeDesc2"), showsWhile([] { return winner().m_player_id == 0; })},

        {"Entry", label("XueSeDesc6")},
        {"Entry/Time",
         says([] { return phrase("AutoExport695") + CommonUI::scheduleText(gate.functionId, true); })},
        {"Entry/Level", saysInLine(&Panel::levelNeeded)},
        {"Rule", label("XueSeDesc9")},
        {"Rule/Text", label("XueSeDesc10")},
        {"Btn_Help", press([] { CommonNotice::showHelp("Ashura_Desc"); })},

        {"WinnerRewards", label("XueSeDesc11")},
        {"AllRewards", label("XueSeDesc12")},
        {"AllRewards/Items", itemCells(&rewardsOfAll)},

        {"Btn_Ranks", label("XueSeDesc13"), press([] { AshuraRankPanel.Open(); })},
        {"Btn_Rewards", label("XueSeDesc22"), press([] { AshuraRewardPanel.Open(); })},
        {"Btn_Tasks", label("XueSeDesc23"), press([] { AshuraTaskPanel.Open(); }),
         redPoint([] { return rewardWaits(); })},
        {"Btn_Shop", label("AshuraPanel_Shop"), press(&Panel::visitShop)},

        {"Btn_Start", label("XueSeDesc5"), showsWhile([] { return stateNow() != closed; }),
         Trait{.draw = [](Node button) { ScriptCallHost::Pulse(button, stateNow() == gathers); }},
         press(&Panel::enterOrSayWhy)},
        {"Time", showsWhile([] { return stateNow() == closed; }), Trait{.draw = showOpeningTime}},
    };
  }
  void enable() override {
    redrawsOn(changed);
    showWinnerRewards(child("WinnerRewards/Items"));
    if (isOverdue()) askStateAgain();
  }
  void disable() override {
    figures_.releaseAll();
    shine_.end();
  }
  // The server may open the ground a little late: for 10 seconds this asks again each second.
  void secondUpdate() override {
    // At 3 seconds past the opening, -3 > -10 holds and it asks; from -10 on it stops, so a ground
    // that stays closed is not asked about for ever. The limit does not bind enable, which asks
    // once however late it is.
    constexpr double late = 10;
    if (isOverdue() && untilOpening() > -late) askStateAgain();
  }
  // Both halves are needed: an opening time in the past is ordinary once the ground has left the
  // closed state, and only together with closed does it mean that the known state is out of date.
  static bool isOverdue() { return stateNow() == closed && untilOpening() <= 0; }
  static void askStateAgain() { send(msg::U2GS_AshuraState{}, quietly); }

  static const msg::Contender& winner() { return state().orEmpty().m_ashuraWinner.m_player; }
  void showWinner(Node place) {
    Pattern look = figure(winner());
    look.scale = 0.6;
    look.clips = {"show_1", "show_LoopIdle"};
    const Node built = figures_.show(place, look);
    // There may be no figure to show, and then there is nothing to place or to turn.
    if (!built) return;
    LayerUtils::Set(built, LayerUtils::Named("UI3D"));  // between the background and the buttons
    built.setPosition({0, 40, 0});
    turnByDragging(child("RotateNode"), built);
  }

  // Red while the needed level is above the player's own, green from equality on: with 200 needed,
  // level 199 reads red and level 200 green.
  static std::string levelNeeded() {
    const int64_t level = OpenactionData.Get(gate.functionId).orEmpty().level;
    return Markup::withColour(
        level > PlayerInfo::me().level ? "#C80000FF" : "#039a0a", phrase("XueSeDesc8", level));
  }
  static void showOpeningTime(Node text) {
    constexpr double day = 24 * 60 * 60;
    const double left = untilOpening();
    // The same text may still be counting down from an earlier draw, which would write over the
    // number of days.
    text.stopCountDown();
    // 180000 seconds are more than 86400, so the text says floor(2.08) = 2 days. At exactly one
    // day or less it counts down instead, and an opening time already past is held at 0.
    if (left > day) text.setText(phrase("Melee_Desc2", phrase("{0}天", math::floor(left / day))));
    else text.countDown(phrase("Melee_Desc2", "{0}:{1}:{2}"), std::max(left, 0.0), Node::Timer::hours);
  }

  // The title goes in first, because showWinnerRewards puts its shine on the first cell. Of the
  // other rewards only the item ids are taken over, not the counts.
  static Gains winnerRewards() {
    Gains all{{.m_itemId = base().TitleShow}};
    for (auto& reward : CommonUI::rewards(base().AwardFirstNew, tier()))
      all.push_back({.m_itemId = reward.m_itemId});
    return all;
  }
  void showWinnerRewards(Node cells) {  // not with each redraw: the title would shine anew
    shine_.end();
    showItemCells(cells, winnerRewards());
    // Without any cell there is nothing to hang the shine on, and shown[0] would not exist.
    if (const auto shown = cells.children(); !shown.empty())
      shine_.play("Prefabs/VFX/UI/ui_shouchong1", shown[0], {-3, 1, 0});
  }
  static Gains rewardsOfAll() { return itemsForMe(base().AwardPartShow); }

  // The map check comes first and does its own telling when it refuses, hence the bare return.
  // While players gather, entering needs no question; in a later state the player is asked, and
  // AshuraManager::enter runs as the answer.
  static void enterOrSayWhy() {
    if (!DungeonManager::canEnterMapOrSays(firstMap)) return;
    if (stateNow() == closed) say("Ashura_Desc4");
    else if (stateNow() == gathers) AshuraManager::enter();
    else CommonNotice::askInTurn(phrase("Ashura_Desc5"), AshuraManager::enter);
  }
  void visitShop() { ShopManager::openShopFrom(ShopManager::ashuraShop, wayBack()); }

  ShownFigures figures_{*this};
  Effect shine_;  // on the winner's title, which is the first of their rewards
};

}  // namespace

SCREEN(AshuraPanel, Panel)

}  // namespace layer
