/*
 * Shows the daily packs, the pack for seven days and the free gift, and passes presses on to
 * DailyPacksManager. Neither panel keeps the state of a purchase: they read it from the manager
 * again when its event `changed` comes. Btn_Buy of a daily pack opens the offer of the seven days
 * while that can still be bought, and goes straight to buy() afterwards.
 */
#include "core/textAndNumbers.h"
#include "features/passes/DailyPacksManager.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace DailyPacksManager;
using RechargeManager::priceText;
using ScriptCallHost::phrase;

namespace {

bool offersAll() { return mayBuy(sevenDays); }  // until the first purchase of the day
std::string sevenPrice() { return priceText(productOf(sevenDays).orEmpty().discount_price); }

class Panel final : public PanelScript {
  Controls controls() override {
    // Before a purchase Worth, Price and Btn_Buy show, after it Taken and Left. Btn_Buy also needs
    // offersAll, so a daily pack bought today leaves it in sight but disabled. Left says 6 on the
    // first day and 0 on the seventh; on the eighth runsForSeven() ends and the price is back.
    auto isForSale = [] { return !runsForSeven() && productOf(sevenDays); };
    auto way = [this] { return wayBack(); };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Btn_Help", press([] { CommonNotice::showHelpText(phrase("DailyBag_Text21")); })},
        {"Title", label("DailyBag_Text1")},
        {"ComUI_currencyBar", CommonUI::topCoinBar(way)},
        {"Hint", label("DailyBag_Text11")},
        {"Columns/1", label("DailyBag_Text22")},
        {"Columns/2", label("DailyBag_Text23")},
        {"Columns/3", label("DailyBag_Text24")},
        {"Packs", rows(dayPacks, &Panel::draw)},

        {"Seven/Items", itemCells(preview)},
        {"Seven/Btn_More", pressableWhile(offersAll), press([] { SevenDayPackOfferPanel.Open(sevenDays); })},
        {"Seven/WorthText", label("DailyBag_Text7")},
        {"Seven/Worth", says([] { return phrase("DailyBag_Text8", priceText(priceOfAll())); }),
         showsWhile(isForSale)},
        {"Seven/Price", says([] { return phrase("DailyBag_Text9", sevenPrice()); }), showsWhile(isForSale)},
        {"Seven/Btn_Buy", label("DailyBag_Text10"), showsWhile(isForSale), enabledWhile(offersAll),
         press([] { buy(sevenDays); })},
        {"Seven/Taken", label("DailyBag_Text20"), showsWhile(runsForSeven)},
        {"Seven/Left", showsWhile(runsForSeven), says([] { return phrase("DailyBag_Text25", daysLeft()); })},

        {"Free/Title", label("DailyBag_Text1")},
        {"Free/Items", itemCells([] { return rewardsOf(freeGift); })},
        {"Free/Btn_Claim", label("DailyBag_Text18"), showsWhile([] { return !isFreeTaken(); }),
         redPoint(true), press([] { claimPack(freeGift); })},
        {"Free/Claimed", label("DailyBag_Text19"), showsWhile(isFreeTaken)},
    };
  }
  void enable() override {
    // Listens before it asks, so that the answer, which emits `changed`, finds the panel ready to
    // redraw.
    redrawsOn(changed);
    askForPacks();
  }

  void draw(Node row, int64_t index) {
    const int64_t pack = index + 1;
    const auto& packRow = rowOf(pack).orEmpty();
    const auto product = productOf(pack);
    const State state = stateOf(pack);
    row.child("Title").setText(phrase(packRow.Name));
    // Cost is in hundredths of what priceText takes: 600 is shown as the price 6.
    row.child("Worth").setText(phrase("DailyBag_Text5", priceText(double(packRow.Cost) / 100)));
    showItemCells(row.child("Items"), rewardsOf(pack));
    // A pack above 3 has no product, so being for sale isn't enough. In State::unknown none of
    // Btn_Buy, Btn_Claim and Claimed shows.
    row.child("Btn_Buy").setActive(state == State::forSale && product);
    row.child("Btn_Buy").setText(phrase("DailyBag_Text6", priceText(product.orEmpty().discount_price)));
    row.child("Btn_Buy").onPress([pack] {
      // Decided at the press, as a purchase may have come in since the row was drawn.
      if (offersAll()) SevenDayPackOfferPanel.Open(pack);
      else buy(pack);
    });
    row.child("Btn_Claim").setActive(state == State::waits);
    row.child("Btn_Claim").setRedPoint(state == State::waits);
    row.child("Btn_Claim").setText(phrase("DailyBag_Text18"));
    row.child("Btn_Claim").onPress([pack] { claimPack(pack); });
    row.child("Claimed").setActive(state == State::taken);
    row.child("Claimed").setText(phrase("DailyBag_Text19"));
  }
};

// Opens before the first purchase of a day: the pack for seven days costs less than the packs that it holds.
class OfferPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&OfferPanel::Close)},
        {"Title", label("DailyBag_Text2")},
        {"PreviewTitle", label("DailyBag_Text3")},
        {"PreviewText", label("DailyBag_Text4")},
        {"Preview", itemCells(preview)},
        {"Items", itemCells([] { return rewardsOf(sevenDays); })},
        {"Name", says([] {
           // The last reward gives the name, so the order of the rows in AwardNew decides what the
           // panel calls the pack.
           const auto rewards = rewardsOf(sevenDays);
           return rewards.empty() ? "" : ItemDisplay::itemName((rewards.end() - 1)->m_itemId);
         })},
        {"Hint", label("DailyBag_Text12")},
        {"Text", label("DailyBag_Text13")},
        {"Worth", says([] { return phrase("DailyBag_Text14", priceText(priceOfAll())); })},
        {"Price", says([] { return phrase("DailyBag_Text15", sevenPrice()); })},
        {"Btn_BuyDay", showsWhile([this] { return pack_ != sevenDays && productOf(pack_); }),
         says([this] { return phrase("DailyBag_Text16", priceText(productOf(pack_)->discount_price)); }),
         press([this] { buy(pack_); })},
        {"Btn_BuySeven", label("DailyBag_Text17"), showsWhile([] { return bool(productOf(sevenDays)); }),
         press([] { buy(sevenDays); })},
    };
  }
  void awake() override {
    // News that leaves the seven days for sale, such as that of a claimed free gift, keeps the
    // offer open. Once a daily pack or the seven days are bought, it closes.
    on(changed, [this] {
      if (!offersAll()) Close();
    });
    on(RechargeManager::firstGiftPaid, &OfferPanel::Close);
  }

  // With `sevenDays` here Btn_BuyDay stays hidden, as when Btn_More opened the panel.
  int64_t pack_ = sevenDays;

 public:
  void Show(int64_t pack) { pack_ = pack; }
};

}  // namespace

SCREEN(DailyPacksPanel, Panel)
SCREEN(SevenDayPackOfferPanel, OfferPanel)

}  // namespace layer
