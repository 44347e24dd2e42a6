/*
 * Asks the player to confirm the use of a growth card and shows what it will do. Show() works out
 * the card's effect on its target once, and both the texts and confirm() rely on that result.
 * Confirming closes the panel and uses the card, either at once or after the target's own screen
 * has opened and finished loading.
 */
#include "core/timer.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/loading.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/growth/Growable.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace CommonUI;

namespace {

class CardPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    const std::string box = "Box/bgBox/";
    return {
        {box + "title/Text", label("AstrolabeText59")},
        {box + "PanelSite/Text1", says([this] {
           return ScriptCallHost::phrase(
               "Sjsx_text1", ItemDisplay::itemName(used_.card.m_itemId),
               ItemDisplay::itemName(item().UseParam1));
         })},
        {box + "PanelSite/Text2", says([this] { return effect_.text; })},
        {box + "PanelSite/List",
         copies(
             box + "PanelSite/List/Item", [this] { return effect_.returned; }, &CardPanel::drawItem)},
        {box + "PanelSite/Commit", press(&CardPanel::confirm)},
        {box + "PanelSite/Commit/Text", label("AstrolabeText62")},
        {box + "PanelSite/Close", press(&CardPanel::Close)},
        {box + "PanelSite/Close/Text", label("AstrolabeText51")},
    };
  }
  // The card can leave the bag while the question is open, and with its stack gone there is
  // nothing left to confirm.
  void awake() override {
    on(ItemBags::itemsChanged, [this] {
      if (!ItemBags::findStack(used_.card.m_id)) Close();
    });
  }
  void drawItem(Node row, const ItemCellData& item) {
    row.child("Text").setText(ItemDisplay::itemName(item.m_itemId));
    showItemCells(row.child("IconTrans"), {item});
  }

  const ItemRow& item() const { return ItemData.Get(used_.card.m_itemId).orEmpty(); }

  // Opens the screen of the pet, mount and so on before the card is used, so that the player sees it rise.
  void confirm() {
    // Everything needed later is copied before Close(), so the steps that follow don't depend on
    // the panel's fields.
    const GrowthCard used = used_;
    const CardEffect effect = effect_;
    const Growable::Definition& kind = Growable::ofCard(item().UseType);
    const int64_t target = item().UseParam1;
    Close();
    auto use = [id = used.card.m_id, effect] {
      // The showcase is announced before the card is used, so that it is already expected when the
      // result arrives.
      if (effect.returnsStars) GrowthShowcaseManager::expectShowcase();
      ItemBags::useStack(id, 1);
    };
    // A card that raises neither level nor star has no rise to watch, so it is used without
    // changing screens.
    if (!effect.raisesLevel && !effect.raisesStar) return use();

    // The numbers are passed to kind.open() as the tab. If a card raises both, the stars tab wins.
    enum Tab : int64_t { levels = 1, stars };
    used.leave();
    kind.open(target, effect.raisesStar ? stars : levels, used.back);
    runOnceLoaded(use);
  }
  // Waits at least one pause even if nothing is loading, then checks again every 0.5 until loading
  // ends. It is static because the panel is already closed by then.
  static void runOnceLoaded(Callback<> use) {
    constexpr double pause = 0.5;
    timer::delay(pause, [use] {
      if (isLoading()) runOnceLoaded(use);
      else use();
    });
  }

  GrowthCard used_;
  CardEffect effect_;

 public:
  void Show(const GrowthCard& used) {
    // used_ has to be set first, since item() on the next line reads the card's id from it.
    used_ = used;
    effect_ = effectOf(Growable::ofCard(item().UseType).cardTarget(item().UseParam1), item());
  }
};

}  // namespace

SCREEN(GrowthCardPanel, CardPanel)

}  // namespace layer
