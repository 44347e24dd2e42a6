/*
 * Draws the main menu: the player's name, level and battle value, three currencies, and a button
 * for each entry that the features list in MainMenuEntry. The panel is also the
 * MainMenuManager::Panel that enable() hands to the manager, so scene and lock notices reach it
 * through that interface. These notices, the events and the currency message all end in a redraw,
 * which reads the values afresh, as the panel keeps none of its own.
 */
#include "CommonClass/PanelScript.h"
#include "manager/MainMenuEntry.h"
#include "manager/MainMenuManager.h"
#include "manager/MaxLevelManager.h"
#include "manager/PlayerInfo.h"
#include "manager/PlayerPanleManager.h"
#include "schema/PlayerInfo.h"

using PlayerInfo::me;

namespace {

class Panel final : public PanelScript, public MainMenuManager::Panel {
  Controls controls() override {
    return {
        {"Player/Name", says([] { return me().name; }), press(&PlayerPanleManager::OpenPanel)},
        {"Player/Level", saysInLine([] { return MaxLevelManager::GetSelfLevelText(); })},
        {"Player/BattleValue", says([] { return me().battleValue; })},
        {"Money/Coins", amount(CurrencyType::money)},
        {"Money/Diamonds", amount(CurrencyType::gold)},
        {"Money/BoundDiamonds", amount(CurrencyType::goldBind)},
        {"Entries/Button", hidden()},
        {"Entries", copies("Entries/Button", entries, drawEntry)},
    };
  }
  // All that the features told of themselves, one after the other.
  static List<MainMenuEntry::Button> entries() {
    List<MainMenuEntry::Button> all;
    for (auto entry = MainMenuEntry::newest; entry; entry = entry->next)
      guarded([&] {
        // Moves each button out, so buttons() must return a list that nothing else still needs.
        // Each feature gets a guarded call of its own.
        for (auto& button : entry->buttons()) all.push_back(std::move(button));
      });
    return all;
  }
  // Needs nothing from the panel: text, icon, red point and the action on a press all come with
  // the entry.
  static void drawEntry(Node button, const MainMenuEntry::Button& entry) {
    button.child("Text").setText(entry.text);
    button.child("Icon").setSprite(entry.icon);
    button.setRedPoint(entry.red);
    button.onPress(entry.press);
  }

  void enable() override {
    keep(MainMenuManager::panel.take(*this));
    keep(PlayerInfo::setUpdateMainMenuBaseProp(whileHere(&Panel::redraw)));
    on(MainMenuEntry::changed, &Panel::redraw);
    // Level and currency changes come under separate event names, but one redraw renews all the
    // figures.
    for (auto event : {"ioc_lbrp", "Player_MoneyChange", "Player_GoldBindChange", "Player_GoldUnBindChange"})
      on(event, &Panel::redraw);
    on(&Panel::MoneyListed);
  }

  // Neither this notice nor the two after it carry anything that the panel keeps; the redraw asks
  // the entries for their buttons again.
  void ChangeScene() override { redraw(); }
  void HideLocked() override { redraw(); }
  void ShowLocked(int64_t) override { redraw(); }
  void CheckChangeFunOpenAdvanceNotice() override { notBuilt(); }
  void SwitchSkillPanel() override { notBuilt(); }
  void OpenAllNode() override {}  // nothing is folded away
  void showUITrigger(bool) override { notBuilt(); }
  void StrengthenBtnShow(bool) override { notBuilt(); }
  void FBClicked(Callback<>) override { notBuilt(); }

  // The list in the message isn't used, since the amounts are read from PlayerInfo on the redraw.
  void MoneyListed(const msg::GS2U_currency_list&) { redraw(); }

  // Captures the currency and not its amount, so the count is the one at the time of drawing.
  Trait amount(int64_t currency) {
    return says([currency] { return PlayerInfo::getCoinCountByTypes(currency); });
  }
};

}  // namespace

SCREEN(MainMenuManager::MainMenuPanel, Panel)
