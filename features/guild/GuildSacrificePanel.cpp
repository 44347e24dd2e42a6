/*
 * Draws a guild's gift offers and reward boxes as two lists, both cut from GuildSacrificeData by
 * the row's kind. A press sends a request to the server, and the panel draws itself again from the
 * guild's shared state when changed or redPoints fires. No count of gifts or boxes is kept in the
 * panel, so prices, limits and buttons are worked out anew at each drawing.
 */
#include "core/textAndNumbers.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Texts.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/Markup.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildManager;
using ScriptCallHost::phrase;

namespace {

// Indexed by the gift's distance from firstGift, so a gift row beyond the third needs a colour
// here first.
const List<std::string_view> colours{"#039A0A", "#350DD6", "#EC44D3"};
// Adds up the three gift counts, so one condition fits whichever gift was sent: counts of 1, 0 and
// 2 give 3, and one more gift of any kind gives 4.
constexpr Awaited untilGiftCounts =
    until([] { return math::sum(math::sum(giftsToday[0](), giftsToday[1]()), giftsToday[2]()); });

class SacrificePanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&SacrificePanel::Close)},
        {"Favour", says([] { return phrase("Guild_Favour", guildRecord().orEmpty().m_feteValue); })},
        {"Box", hidden()},
        {"Boxes", copies(
                      "Box", [] { return rowsOf(box); }, &SacrificePanel::drawBox)},
        {"Btn_Take", showsWhile(boxesAreRed), press(&SacrificePanel::claimBoxes)},
        {"Btn_Take/Text", label("Guild_TakeBoxes")},
        {"Gift", hidden()},
        {"Gifts", copies(
                      "Gift", [] { return rowsOf(gift); }, &SacrificePanel::drawGift)},
    };
  }
  void enable() override { redrawsOn(changed, redPoints); }
  void gone() override { markLookedAt(theGifts); }

  static List<GuildSacrificeRow> rowsOf(Sacrifice kind) {
    List<GuildSacrificeRow> rows;
    for (const auto& row : GuildSacrificeData.rows())
      if (row.SacriType == kind) rows.push_back(row);
    return rows;
  }
  static void drawRewards(Node row, const GuildSacrificeRow& gives) {
    List<ItemCellData> goods;
    addGoods(goods, gives.ItemReward);
    addGoods(goods, gives.CurrencyReward);
    showItemCells(row.child("Awards"), goods);
  }

  void drawBox(Node node, const GuildSacrificeRow& row) {
    node.child("Needs").setText(sacrificeCost(row).count);
    node.child("Taken").setActive(hasTakenBox(row.ID));
    node.setRedPoint(canTakeBox(row));
    drawRewards(node, row);
  }
  // Asks for the boxes that can be taken in one message, not one message per box. The ids in the
  // answer, not those asked for, go to receiveBoxes.
  void claimBoxes() {
    List<int64_t> boxes;
    for (const auto& row : rowsOf(box))
      if (canTakeBox(row)) boxes.push_back(row.ID);
    send(msg::U2GS_getFeteGodAward{boxes}, {.then = [] {
           receiveBoxes(message::answer<msg::GS2U_getFeteGodAwardResult>().m_feteIdList);
         }});
  }

  void drawGift(Node node, const GuildSacrificeRow& row) {
    const int64_t kind = row.ID - firstGift, left = giftsLeft(row.ID);
    const Cost need = sacrificeCost(row);
    node.child("Name").setText(Markup::withColour(colours[kind], phrase(str("Guild_Gift", kind + 1))));
    const int64_t vip = vipForGift(row.ID);
    const bool isForMe = VipManager::levelInForce() >= vip;
    node.child("Left").setText(isForMe ? phrase("Guild_GiftsLeft", left) : phrase("Guild_GiftForVip", vip));
    showItemCells(node.child("Needs"), {costCell(need.item, need.count, need.held())});
    drawRewards(node, row);
    drawButton(node.child("Btn_Give"), "Guild_Give", row.ID, need, isForMe ? std::min<int64_t>(left, 1) : 0);
    const bool takesDiamonds = need.item == CurrencyItem::boundDiamonds;
    // Diamonds count towards a price in bound diamonds. With a price of 20, 50 bound diamonds, 30
    // diamonds and 3 gifts left, 80 / 20 would pay for 4, so the result is 3. A price of 0 skips
    // the division and leaves the gifts left as the limit.
    const int64_t held = math::sum(need.held(), takesDiamonds ? PlayerInfo::purse().diamonds : 0),
                  all = need.count > 0 ? std::min(left, held / need.count) : left;
    // Giving one is the other button's work, so this one needs at least 2; 0 hides it.
    drawButton(node.child("Btn_GiveAll"), "Guild_GiveAll", row.ID, need, isForMe && all > 1 ? all : 0);
  }
  // need comes by value, as it turns here from the price of one gift into that of several: 20
  // becomes 60 for 3.
  void drawButton(Node button, std::string_view text, int64_t id, Cost need, int64_t times) {
    need.count = math::product(need.count, times);
    button.setActive(times > 0);
    button.child("Text").setText(phrase(text, times, need.count));
    button.onPress([id, times, need, way = wayBack()] {
      auto give = [id, times] { send(msg::U2GS_FeteGod{id, times}, untilGiftCounts); };
      pay(need, "Guild_CantPay", unlessChanged(ownGuildId, give), way);
    });
  }
};

}  // namespace

SCREEN(GuildSacrificePanel, SacrificePanel)

}  // namespace layer
