/*
 * Fills the dialogs that open over a raffle's screen: the store of waiting prizes, the winners of
 * big prizes and the buyers of draws. Store and winners serve both raffles. They learn through
 * Show() which one they belong to, and read its state anew at each redraw. The list of buyers
 * knows only prizeRaffle and works on copies that it renews with each Raffle::changed.
 */
#include "core/message.h"
#include "core/timeText.h"
#include "features/raffles/LuckyDrawManager.h"
#include "features/raffles/PrizeDrawManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// A dialog over the screen of the raffle that has opened it.
class Dialog : public PanelScript {
 protected:
  // Null until Show() has run. The controls of the derived dialogs use it without a check, so
  // Show() has to come before their first draw.
  Raffle* raffle_ = nullptr;

  void enable() override { redrawsOn(Raffle::changed); }

 public:
  void Show(Raffle* raffle) { raffle_ = raffle; }
};

// The store in which prizes wait until the player takes them.
class StorePanel final : public Dialog {
  // The number of cells comes from the setup and not from the store, so the grid keeps its size
  // and has empty cells after the last prize. The red point and the rows ask the store itself, so
  // neither needs to be told when it changes.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StorePanel::Close)},
        {"Title", says([this] { return raffle_->text(Raffle::storeTitle); })},
        {"Grid",
         rows([] { return ScriptCallHost::GetGlobalSetupParam("Treasure_hunt1"); }, &StorePanel::draw)},
        {"Btn_TakeAll", says([this] { return raffle_->text(Raffle::takeAll); }),
         redPoint([this] { return !raffle_->store().empty(); }), press(&StorePanel::takeAll)},
    };
  }

  void draw(Node row, int64_t index) {
    const Node parent = row.child("Items");
    // A row is drawn again after prizes were taken, so the old cell has to go first, also where no
    // prize takes its place.
    clearCells(parent);
    if (index >= raffle_->store().size()) return;
    const msg::CloudPrize& prize = raffle_->store()[index];
    const ItemCellData item = prizeCell(
        prize.m_type, prize.m_param1, prize.m_param2, prize.m_bind, prize.m_chara, prize.m_star,
        prize.m_career);
    // The cell stays empty, but the prize still counts as part of the store, for the red point as
    // well as for takeAll().
    if (!item.m_itemId) return;  // for another career
    // The handler holds copies of the item and the prize, as the store's list can change before
    // the press and a reference into it would dangle. The button in the tips holds the raffle
    // instead of the panel, so it doesn't depend on this dialog.
    ItemDisplay::showItem(parent, item).frame.onPress(whileHere([this, item, prize] {
      Tips::showTips(
          item, wayBack(),
          {{.name = phrase("Xunbao_text40"),
            .press = [raffle = raffle_, prize] { raffle->takePrize(prize); },
            .image = "Atlas00/H00_btn_da03"}});
    }));
  }
  void takeAll() {
    if (raffle_->store().empty()) return say("Xunbao_text42");
    raffle_->takeAllPrizes();
  }
};

// Limits each list of winners or buyers. As the latest entries come first, it is the older ones
// that are left out.
constexpr int64_t mostRows = 50;

void write(Node row, int64_t time, std::string_view text) {
  row.child("Time").setText(timer::dashedDateToSecond(double(time)));
  row.child("Text").setText(text);
}

// The players who have won big prizes.
class WinnersPanel final : public Dialog {
  Controls controls() override {
    // The hint and the list share this count, so exactly one of them has something to show.
    auto count = [this] { return std::min(raffle_->wins().m_bonus_list.size(), mostRows); };
    return {
        {"Btn_Quit", press(&WinnersPanel::Close)},
        {"Title", says([this] { return raffle_->text(Raffle::winnersTitle); })},
        {"None", label("CloudManager_None"), showsWhile([=] { return count() == 0; })},
        {"List", rows(count, &WinnersPanel::draw)},
    };
  }
  void draw(Node row, int64_t index) const {
    const auto& win = raffle_->wins().m_bonus_list[index];
    std::string prize;
    int64_t count = 1;
    // An item goes before equipment. Only an item brings its own count; equipment counts as 1, and
    // its name gets the colour of its quality.
    if (!win.m_item_info.empty()) {
      prize = ItemDisplay::itemName(win.m_item_info[0].m_itemID);
      count = win.m_item_info[0].m_count;
    } else if (!win.m_eq_info.empty()) {
      const auto& [id, quality] = win.m_eq_info[0];
      prize = Markup::inColourOf(quality, ScriptCallHost::GetItemName(id), false, true);
    }
    write(row, win.m_time, raffle_->text(Raffle::winner, {win.m_name, prize, count}));
  }

 public:
  // Hides the function of the base and calls it first, since the request needs the raffle. Until
  // the answer is there, the list shows the winners known so far.
  void Show(Raffle* raffle) {
    Dialog::Show(raffle);
    raffle->kind.requestWins(*raffle);
  }
};

// The players who have bought draws, and beside them the player's own purchases.
class BuyersPanel final : public PanelScript {
  using Buys = decltype(msg::CloudBuys::m_all_buy_list);

  Controls controls() override {
    return {
        {"Btn_Quit", press(&BuyersPanel::Close)},
        {"Title", label("YunGouText22")},
        {"AllText", label("YunGouText23")},
        {"None", label("CloudManager_None"), showsWhile([this] { return all_.empty(); })},
        {"All", rows(
                    [this] { return std::min(all_.size(), mostRows); },
                    [this](Node row, int64_t index) { draw(row, all_[index]); })},
        {"Own", rows(
                    [this] { return std::min(own_.size(), mostRows); },
                    [this](Node row, int64_t index) { draw(row, own_[index]); })},
    };
  }
  // This panel isn't a Dialog and so listens for changes itself. It reads at once, so that buyers
  // already known show while the request is under way.
  void enable() override {
    on(Raffle::changed, &BuyersPanel::read);
    send(msg::U2GS_GetRouletteRecords{});
    read();
  }
  void read() {
    all_ = own_ = PrizeDrawManager::prizeRaffle.buys().m_all_buy_list;
    // Own purchases are told apart by the player's name alone. This happens before the limit of
    // rows applies: a purchase that is number 80 among all still shows among the player's own if
    // fewer than 50 of those are later.
    erase_if(own_, [](const auto& buy) { return buy.m_name != PlayerInfo::me().name; });
    redraw();
  }
  static void draw(Node row, const Buys::value_type& buy) {
    write(row, buy.m_time, phrase("YunGouText24", buy.m_name, buy.m_num));
  }

  // The rows index these copies, and read() redraws right after changing them, so rows and lists
  // stay in step.
  Buys all_, own_;
};

}  // namespace

// One class serves two screens here, so each raffle has its own screen name with the same code
// behind it.
static const PanelClass panels[] = {
    PanelClass::of<StorePanel>(PrizeDrawManager::PrizeDrawStorePanel),
    PanelClass::of<StorePanel>(LuckyDrawManager::LuckyDrawStorePanel),
    PanelClass::of<WinnersPanel>(PrizeDrawManager::PrizeDrawWinnersPanel),
    PanelClass::of<WinnersPanel>(LuckyDrawManager::LuckyDrawWinnersPanel)};
SCREEN(PrizeDrawManager::PrizeDrawBuyersPanel, BuyersPanel)

}  // namespace layer
