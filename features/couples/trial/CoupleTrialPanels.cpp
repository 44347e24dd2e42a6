/*
 * Draws the couple's screens: the one before a trial with its runs, rewards and partner, the wave
 * counter and the picture choice inside it, and the month card's screen. The controls are lists of
 * functions that read the manager's counts, waves, info and card when drawn, so those values
 * aren't copied into the panels, and the events named in enable make them draw again. A press
 * sends a message or calls the manager, and the new state comes back through such an event. The
 * trial's screen hands the card's screen a way back to itself.
 */
#include "core/message.h"
#include "core/timeText.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/teams/TeamManager.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/RowCells.h"
#include "screens/restingButtons.h"
#include "shared/activities/PromotionTag.h"
#include "shared/cells/ItemDisplay/OtherPlayers.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace CoupleTrialManager;
using ScriptCallHost::phrase;

namespace {

// An empty price gives an empty row; a price of two costs gives two cells in the same order.
List<ItemCellData> cells(const List<Cost>& price) {
  List<ItemCellData> cells;
  for (const Cost& cost : price) cells.push_back({.m_itemId = cost.item, .m_itemNum = cost.count});
  return cells;
}

// The screen before a trial: the runs of today, the rewards, and the partner with their equipment.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("情侣试炼")},
        {"Btn_Quit", press(&Panel::Back)},
        {"Runs", says([] { return phrase("Lovers_Runs", counts().m_fightCount, counts().m_maxFightCount); })},
        {"Btn_Add", press(buyRun)},
        {"Price", itemCells([] { return cells(runPrice()); })},
        {"Btn_Ask", showsWhile(PlayerInfo::partnerId), press(askPartnerToBuy)},
        {"Btn_Ask/Text", label("Lovers_AskToBuy")},
        {"Tog_Merge", label("DemonSquare_Desc13"), onWhile([] { return runs().merges(); }),
         toggles([](bool on) {
           // The number panel opens on a chain of its own, and disable closes it together with
           // this screen.
           toggleMerging(runs(), on, MergeNumberPanel.onChain(Chains::welfareScreens + 2).onLayer(1));
         })},
        {"Text_Awards", label("Lovers_AllAwards")},
        {"Awards", itemCells(allRewards)},
        {"Text_Sure", label("Lovers_SureAwards")},
        {"Sure", itemCells(sureRewards)},
        {"Partner", showsWhile([] { return !info().m_couple_info.m_name.empty(); }),
         says([] { return Markup::safe(info().m_couple_info.m_name); })},
        {"Partner/BattleValue", says([] { return info().m_couple_info.m_battle_value; })},
        {"Equipment", Trait{.draw = drawEquipment}},
        {"Btn_Card", label("Lovers_Card"), showsWhile(cardIsOpen), redPoint(cardIsRed),
         press(&Panel::showCard)},
        {"Btn_Enter", press(&Panel::enter), redPoint(isRed)},
        {"Btn_Enter/Text", label("DemonSquare_Desc14")},
    };
  }
  void enable() override {
    keep(opened(CoupleTrialBackdropPanel));
    // The card's event matters here too: the red point on Btn_Card comes from cardIsRed, which can
    // change when a reward is taken or a new day begins.
    redrawsOn(runsChanged, cardChanged);
    const WayBack around = wayBack();
    PromotionCenterManager::showTag(
        child("PromotionTag"), PromotionCenterManager::couplesTrial, around.leave, around.back);
  }
  // The number panel is a separate screen, so it could outlive this one if it weren't closed here.
  void disable() override { MergeNumberPanel.Close(); }

  // Pairs the partner's places with their pieces by m_equid, because the two levels are stored
  // with the place and not with the piece. A place that matches no piece draws nothing. Places
  // with the ids 11 and 12 and a single piece 12 give one cell, with the levels of the second
  // place.
  static void drawEquipment(Node places) {
    // Each redraw shows the pieces anew, so those of the last drawing have to go first.
    clearCells(places);
    const auto& worn = info().m_couple_info.m_equipment;
    for (const auto& place : worn.m_eqps)
      for (const auto& piece : worn.m_eqs)
        if (piece.m_equid == place.m_equid)
          ItemDisplay::showOthersPiece(places, piece, place.m_suit_lv, place.m_add_lv);
  }
  void showCard() {  // closes this screen; the card's screen leads back to it
    // Only the back half is handed on: the card's screen gets it as its callback, while leave has
    // already run here.
    const WayBack around = wayBack();
    around.leave();
    openCard(around.back);
  }
  // Leads to the team screen for mapID, not straight into the trial. A team that isn't of two gets
  // a notice, and the team screen opens all the same. With runs left the method ends there; with
  // none it also says so and starts buyRun.
  void enter() {
    const WayBack around = wayBack();
    around.leave();
    if (TeamManager::team().members.size() != 2) say("Lovers_NeedsTwo");
    TeamManager::openTeamPanel(around.back, mapID);
    if (counts().left()) return;
    say("DemonSquare_Desc24");
    buyRun();
  }
};

// Shows in the trial which wave it is, and how many monsters of it have fallen.
class InfoPanel final : public PanelScript {
  // A total of 0, the starting value, hides both the wave text and the boss sign. With 5 waves the
  // text tells 3/5 in the third, and the boss sign appears only at 5/5.
  Controls controls() override {
    return {
        {"Wave", showsWhile([] { return waves().total > 0; }),
         says([] { return phrase("DemonSquare_Desc33", waves().now, "/", waves().total); })},
        {"Boss", label("Lovers_Boss"),
         showsWhile([] { return waves().total > 0 && waves().now == waves().total; })},
        {"Kills", says(killsText)},
        {"Exp", says([] {
           return phrase("Lovers_Exp", ScriptCallHost::GetNumberString(BattleManager::TotalGainExp()));
         })},
    };
  }
  void enable() override { redrawsOn(wavesChanged, DungeonWays::monstersKilled, DungeonWays::expOfKills); }

  // The size of the wave comes from the map's table, under the map, the wave and 1. A missing row
  // counts as 0, and then only the fallen are told: with 12 listed and 4 fallen the text has 4/12,
  // without a row just 4.
  static std::string killsText() {
    const int64_t all = MapMonsterData.Get(key(mapID, waves().now, 1)).orEmpty().Monster.size();
    return phrase("Lovers_Kills", all ? str(waves().fallen, "/", all) : str(waves().fallen));
  }
};

// Both partners choose a picture, and should choose the same one.
class PicturesPanel final : public PanelScript {
  // When the countdown runs out the panel closes by itself, and no choice is sent for a player who
  // pressed nothing.
  Controls controls() override {
    return {
        {"Text", label("Lovers_Choose")},
        {"Time", countsDown(
                     "{0}", [] { return ScriptCallHost::GetGlobalSetupParam("coupleFB_ChooseTime", 10); },
                     Node::Timer::seconds, &PicturesPanel::Close)},
        {"Pictures", copies(
                         "Picture", [this] { return pictures_; }, &PicturesPanel::draw)},
    };
  }
  void draw(Node node, int64_t picture) {
    // The id picks both the sprite and the name: picture 3 uses CoupleFB/Picture3 and
    // Lovers_Picture3.
    node.setSprite(str("CoupleFB/Picture", picture));
    node.child("Name").setText(phrase(str("Lovers_Picture", picture)));
    node.child("Chosen").setActive(picture == chosen_);
    node.onPress(whileHere([this, picture] { choose(picture); }));
  }
  void awake() override { on(&PicturesPanel::GS2U_GenErrorNotify); }

  // The server answers only if it refuses. Without an answer the screen closes after a moment.
  void choose(int64_t picture) {
    // 0 stands for no choice, so it can't be the id of a picture. Further presses are ignored
    // until the server refuses the first.
    if (chosen_) return;
    send(msg::U2GS_playerChoicePic{picture});
    chosen_ = picture;
    redraw();
    constexpr double patience = 1;
    // The timer has a name so that a refusal can cancel it; otherwise the panel would close while
    // the player chooses again.
    after(patience, [this] { Close(); }, "chosen");
  }
  // An error notice that comes while a choice is pending counts as its refusal: the choice is
  // cleared and the player can press again. With none pending the exchange returns 0, and the
  // notice is left alone.
  void GS2U_GenErrorNotify(const msg::GS2U_GenErrorNotify&) {
    if (!std::exchange(chosen_, 0)) return;
    cancel("chosen");
    redraw();
  }

  int64_t chosen_ = 0;
  List<int64_t> pictures_;

 public:
  void Show(const List<int64_t>& pictures) { pictures_ = pictures; }
};

// The couple's month card: the player buys it, or asks their partner to, and takes its rewards.
class CardPanel final : public PanelScript, public QuickTapGuard {
  // Buying and asking both need a partner, so their buttons hide without one. The two buttons for
  // rewards need a card that still lasts.
  Controls controls() override {
    auto row = [] { return MonthCardLoversData.Get(1).orEmpty(); };
    auto until = [](int64_t ends) {
      // An end that isn't later than now reads as no card, and so does the 0 of a card never
      // bought.
      return double(ends) > timer::time() ? dateText("Y-MM-DD hh:mm", double(ends)) : phrase("Lovers_NoCard");
    };
    return {
        {"Title", label("Lovers_Card")},
        {"Btn_Quit", press(&CardPanel::Back)},
        {"Own", says([=] { return phrase("Lovers_CardUntil", until(card().ends)); })},
        {"Partner", says([=] { return phrase("Lovers_PartnersCardUntil", until(card().partnersEnds)); })},
        {"Intimacy", says([=] { return phrase("Lovers_CardIntimacy", row().Intimacy); })},
        {"Price", itemCells([] {
           // Without a usable price in the table the row stays empty.
           const auto price = cardPrice();
           return price ? cells({*price}) : List<ItemCellData>();
         })},
        {"Btn_Buy", press([this] { buyCard(wayBack()); }), restsOnceChanged([] { return card().ends; }),
         showsWhile(PlayerInfo::partnerId)},
        {"Btn_Buy/Text", label("Lovers_BuyCard")},
        {"Btn_Ask", showsWhile(PlayerInfo::partnerId), press(askForCard)},
        {"Btn_Ask/Text", label("Lovers_AskForCard")},
        {"AwardOnce", itemCells([=] { return goods(row().Award); })},
        {"Btn_Once", press([] { takeReward(atOnce); }),
         showsWhile([] { return card().lasts() && !card().tookOnce; })},
        {"Btn_Once/Text", label("Lovers_Take")},
        {"AwardToday", itemCells([=] { return goods(row().DayAward); })},
        {"Btn_Today", press([] { takeReward(daily); }),
         showsWhile([] { return card().lasts() && !card().tookToday(); })},
        {"Btn_Today/Text", label("Lovers_Take")},
    };
  }
  void enable() override {
    redrawsOn(cardChanged);
    keep(opened(CoupleMonthCardBackdropPanel));
  }

  static List<ItemCellData> goods(const Rows& column) {
    List<ItemCellData> cells;
    addGoods(cells, column);
    return cells;
  }
  // Nothing is marked as taken here. The reply's handler does that and emits cardChanged, so after
  // a refusal the button is still there.
  static void takeReward(CardReward reward) { send(msg::U2GS_CPMonthCardAward{reward}); }
};

}  // namespace

SCREEN(CoupleTrialManager::CoupleTrialPanel, Panel)
SCREEN(CoupleTrialBackdropPanel, Backdrop)
SCREEN(CoupleTrialInfoPanel, InfoPanel)
SCREEN(CoupleTrialPicturesPanel, PicturesPanel)
SCREEN(CoupleMonthCardPanel, CardPanel)
using CardBackdrop = Backdrop;
SCREEN(CoupleMonthCardBackdropPanel, CardBackdrop)

}  // namespace layer
