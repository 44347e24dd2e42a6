/*
 * Draws the arena's ladder and turns presses into calls of ArenaManager, which keeps the state and
 * talks to the server. Opening the screen asks for the player's standing; when ArenaManager learns
 * something new it emits `changed`, and the screen redraws from rank(), info() and the counts.
 * Buttons that may lead elsewhere, such as the shop, take a way back along.
 */
#include "core/message.h"
#include "core/timeText.h"
#include "features/arenas/arena/ArenaManagerPrivate.h"
#include "features/rankings/RankingManager.h"
#include "features/shops/Shops.h"
#include "host/LayerUtils.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/models/ShownFigures.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/CommonUI/Layers.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/rankText.h"

namespace layer {

using namespace ArenaManager;
using ScriptCallHost::phrase;

namespace {

// The ladder: the player's own rank, and three rivals whom they can challenge.
class MainPanel final : public PanelScript {
  Controls controls() override {
    // A function rather than a value, so that the way back is made at the press and not when the
    // controls are built.
    auto around = [this] { return wayBack(); };
    return {
        {"Background", sprite("jingjichang001/jingjichang001"),
         CommonUI::onOwnLayer(ArenaMainPanel.chain)},  // behind the rivals
        {"Title", label("Arena_NewDesc19")},
        {"Btn_Quit", press(&MainPanel::Back), restsOnceUncovered()},
        {"Settlement",
         says([] { return phrase("Arena_NewDesc2", timer::hoursMinutes(double(settlement()))); })},
        {"Rank", says([] { return phrase("Arena_NewDesc20", rankText(rank())); })},
        {"Power", says([] { return phrase("Arena_NewDesc21", PlayerInfo::me().battleValue); })},
        {"Rivals/Rival", hidden()},
        {"Rivals", copies("Rivals/Rival", rivals, &MainPanel::draw)},

        {"Count", says([] { return phrase("Arena_NewDesc11", challengesLeft()); })},
        {"Btn_Add", press([=] {
           CommonNotice::openBuyCountOrVip(purchases, boughtToday, priceLadder, {}, buyChallenges, around());
         })},
        {"Btn_Sweep", label("Yjsd_text7"), live(showsWhile([] {
           // Showing and working have limits of their own: below the VIP level in `works`, sweep()
           // answers a press with a notice.
           return DungeonHubManager::limitOfSweeps(sweepLimit).shows <= PlayerInfo::me().vip;
         })),
         press([=] { sweep(around()); })},
        {"Btn_Refresh", live(greyWhile([] { return secondsToRefresh() > 0; })), press([this] {
           // Starts the wait at once, so the redraw already shows it; during the wait
           // refreshRivals() does nothing.
           refreshRivals();
           redraw();
         }),
         live(says([] {
           const int64_t left = secondsToRefresh();
           return left ? phrase("{0}秒", left) : phrase("点击刷新");
         }))},

        {"Btn_Rule", label("ArenaMainPanel_Rules"), press([] { CommonNotice::showHelp("CHALLENGE_RULE"); })},
        {"Btn_Reward", label("ArenaMainPanel_Awards"), press([] { ArenaRewardPanel.Open(); })},
        {"Btn_Report", label("ArenaMainPanel_Fights"), press([] { ArenaReportPanel.Open(); })},
        {"Btn_Shop", label("ArenaMainPanel_Shop"),
         press([=] { ShopManager::openShopFrom(ShopManager::honourShop, around()); })},
        {"Btn_Ranking", label("ArenaMainPanel_Ranking"), press(&MainPanel::showRanking)},
        {"Btn_Worship", label("ArenaMainPanel_Worship"), press(&MainPanel::showRanking)},
        {"ComUI_currencyBar", CommonUI::topMoneyBar(
                                  around, {CurrencyType::honour, CurrencyType::diamonds,
                                           CurrencyType::boundDiamonds, CurrencyType::coins})},
    };
  }
  void enable() override {
    if (DungeonManager::canEnterMapOrSays(mapId)) keep(covering(scene(), fromChain, keptScreens));
    redrawsOn(changed, message::reconnected);
    askStanding();
  }
  void disable() override { figures_.releaseAll(); }

  // Works on a copy, so cutting the list to three leaves the state whole. Before the first answer
  // it is empty and no rival is drawn.
  static List<msg::ArenaRival> rivals() {
    constexpr int64_t places = 3;
    List<msg::ArenaRival> all = info().orEmpty().m_playerList;
    if (all.size() > places) all.resize(places);
    return all;
  }
  void draw(Node node, const msg::ArenaRival& rival, int64_t index) {
    const msg::Contender& player = rival.m_player;
    auto [name, look] = appearanceOf(rival);
    // Of the indexes 0, 1 and 2, 1 is the middle one, whose figure is a little larger. Monsters
    // get smaller scales than other looks, and without a look no scale is set.
    const bool isInTheMiddle = index == 1;
    if (look && look->kind == Pattern::monster) look->scale = isInTheMiddle ? 0.27 : 0.24;
    else if (look) look->scale = isInTheMiddle ? 0.4 : 0.37;
    if (const Node built = figures_.show(node.child("Model"), look))
      LayerUtils::Set(built, LayerUtils::Named("UI3D"));  // between the background and the buttons
    node.child("Name").setText(name);
    node.child("Rank").setText(phrase("第{0}名", rival.m_rankNumber));
    node.child("Power").setText(phrase("Arena_NewDesc9", player.m_battle_value));

    const Node button = node.child("Btn_Challenge");
    // The list can be older than the rank, since a fight's result changes the rank but not the
    // list. So the place that the player has just taken is ruled out as well as their own id.
    button.setActive(rival.m_rankNumber != rank() && player.m_player_id != PlayerInfo::me().id);
    button.setSprite(isEasy(player) ? "Atlas20/20_btn_SaoDang" : "Atlas20/20_btn_TiaoZhan");
    // Robots share the id 0, so the rank is part of the key, as in "12 0". The rival is copied, so
    // that a later press means the one drawn here.
    onPressOnceRead(button, str(rival.m_rankNumber, ' ', player.m_player_id), [rival] { challenge(rival); });
  }

  void showRanking() {
    // Both halves come from one call: the ladder is left first, and `back` goes along to the
    // ranking.
    const auto [leave, back] = wayBack();
    leave();
    RankingManager::openRanking(RankingManager::contests, RankingManager::ofArena, back);
  }

  ShownFigures figures_{*this};
};

}  // namespace

SCREEN(ArenaMainPanel, MainPanel)

}  // namespace layer
