/*
 * Keeps the count, unit price and currency of a deal, and lists other offers of the same item for
 * comparison. setTerms() comes first: it stores the bounds that reset(), percent() and currency()
 * read, and gives both pickers their range. A change in a picker redraws the texts that depend on
 * it. askForPrices() remembers its question, so that a reply can be matched against it before the
 * rows are replaced.
 */
#include "features/exchange/DealTermsPage.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace MarketManager {

DealTermsPage::DealTermsPage(Page& owner, DealTexts texts) : Page(owner, "Terms"), texts_(texts) {
  price_.follow(
      [this](bool above) {
        if (above) say("Bank_Desc19");
        else if (!texts_.tooLittle.empty()) say(texts_.tooLittle);
      },
      [this] {
        // Today must be marked before the redraw: Price/New asks for the same mark and is hidden
        // by it.
        markSeen();
        redraw();
      });
  turnOn(true);
}
Controls DealTermsPage::controls() {
  return {
      {"Count/Label", label("TradeBase_Desc21")},
      {"Price/Label", label("TradeBase_Desc22")},
      {"Price/New", showsWhile([this] { return ServerValueManager::isNewDayFor(texts_.newToday); })},
      {"Total/Label", label(texts_.total)},
      {"Total/Text", saysInLine([this] { return priceText(math::product(count(), price()), currency()); })},
      {"Percent", says([this] { return phrase("TradeBase_Desc36", percent()); })},
  };
}
void DealTermsPage::markSeen() { ServerValueManager::markToday(texts_.newToday); }

void DealTermsPage::setTerms(int64_t least, int64_t most, const Price& price) {
  least_ = least;
  bounds_ = price;
  // Both init() calls take the start, the lowest and the highest value. The highest is raised to
  // the lowest if it is smaller, so least 5 and most 3 give the range 5 to 5.
  count_.init(least, least, std::max(least, most));
  price_.init(price.usual, price.least, std::max(price.least, price.most));
  redraw();
}
void DealTermsPage::reset() {
  count_.setQuietly(least_);
  price_.setQuietly(bounds_.usual);
  redraw();
}
std::string DealTermsPage::percent() const {  // how much more than the usual price the player has chosen
  // A config row that is too short yields a usual price of 0, and nothing can be divided by that.
  if (bounds_.usual <= 0) return "0";
  // With a usual price of 200, choosing 250 gives 50 * 100 / 200 = 25, shown as "+25". Choosing
  // 150 gives "-25", where the sign comes from the number itself.
  const int64_t more =
      math::floor(double(math::difference(price(), bounds_.usual)) * 100 / double(bounds_.usual));
  return str(more > 0 ? "+" : "", more);
}

void ReferencePricesPage::askForPrices(int64_t itemId, int64_t quality, int64_t star, int64_t currency) {
  asked_ = {.m_id = itemId};
  if (isEquipment(itemId)) {
    asked_.m_star = star;
    asked_.m_equipCharacter = quality;
  }
  currency_ = currency;
  // The old rows must go at once: they would otherwise be drawn with the currency of the new item.
  goods_.clear();
  send(asked_);
  redraw();
}
Controls ReferencePricesPage::controls() {
  auto draw = [this](Node row, int64_t index) {
    const auto& goods = goods_[index];
    showGoods(row.child("Icon"), goods, wayBack());
    row.child("Name").setText(nameOf(goods.m_id, goods.m_equipCharacter));
    row.child("Total").setInLineText(priceText(math::product(goods.m_num, goods.m_price), currency_));
  };
  return {
      {"Title", label("TradeBase_Desc27")},
      {"List", rows([this] { return goods_.size(); }, draw)},
  };
}
void ReferencePricesPage::GS2U_ConsignmentBankReferencePriceRet(
    const msg::GS2U_ConsignmentBankReferencePriceRet& reply) {
  const auto question = asked<msg::U2GS_ConsignmentBankReferencePrice>();
  // Drops the answer to a question about an earlier item. If the question isn't known, the reply
  // is accepted.
  if (question && *question != asked_) return;
  goods_ = reply.m_info;
  redraw();
}

constexpr int64_t taxFunction = 3020;  // the VIP function that tells the tax
int64_t tax() { return VipManager::valueOf(taxFunction); }
std::string taxText(int64_t fromVip) {
  const std::string percent = percentText(tax());
  const int64_t level = VipManager::levelInForce();
  return level >= fromVip ? phrase("TradeBase_Desc31", percent, level) : phrase("DoceDesc_3020", percent);
}

}  // namespace MarketManager
}  // namespace layer
