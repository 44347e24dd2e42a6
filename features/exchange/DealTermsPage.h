#pragma once
#include "features/exchange/MarketManagerPrivate.h"
#include "screens/VisitListener.h"
#include "shared/screens/AmountPicker.h"

namespace layer::MarketManager {

// A part of the screens for an offer or a request: the player chooses how many items, and the price of one.
class DealTermsPage final : public Page, public VisitListener {
 public:
  struct DealTexts {
    std::string_view total;           // the key of the text before the whole price
    std::string_view tooLittle = {};  // the key of the text if the price is too low; "": none shows
    std::string_view newToday;        // the mark for today that hides the hint at the price
  };
  DealTermsPage(Page& owner, DealTexts texts);

  void setTerms(int64_t least, int64_t most, const Price& price);
  void reset();

  int64_t count() const { return count_.value(); }
  int64_t price() const { return price_.value(); }
  int64_t currency() const { return bounds_.currency; }

 private:
  Controls controls() override;
  void gone() override { markSeen(); }
  void markSeen();
  std::string percent() const;

  const DealTexts texts_;
  int64_t least_ = 1;
  Price bounds_;
  AmountPicker count_{*this, "Count", [this](int64_t, int64_t) { redraw(); }};
  AmountPicker price_{*this, "Price", [this](int64_t, int64_t) { redraw(); }};
};

// A part of these screens: offers of the same item, for comparing prices.
class ReferencePricesPage final : public Page {
 public:
  explicit ReferencePricesPage(Page& owner) : Page(owner, "References") { turnOn(true); }
  void askForPrices(int64_t itemId, int64_t quality, int64_t star, int64_t currency);

 private:
  Controls controls() override;
  void awake() override { on(&ReferencePricesPage::GS2U_ConsignmentBankReferencePriceRet); }
  void GS2U_ConsignmentBankReferencePriceRet(const msg::GS2U_ConsignmentBankReferencePriceRet& reply);

  msg::U2GS_ConsignmentBankReferencePrice asked_;
  int64_t currency_ = 0;
  List<msg::MarketGoods> goods_;
};

// Also tells the player's VIP level if that is at least `fromVip`, which differs from window to window.
std::string taxText(int64_t fromVip);
int64_t tax();  // what a seller pays at the player's VIP level, in 1/10000

}  // namespace layer::MarketManager
