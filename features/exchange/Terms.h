#pragma once
#include "features/exchange/BourseManagerPrivate.h"
#include "screens/Visited.h"
#include "shared/screens/MiniNumberPad.h"

namespace layer::BourseManager {

// How many, and for how much each.
class Terms final : public Page, public Visited {
 public:
  struct Told {
    std::string_view total;           // the keys of texts
    std::string_view tooLittle = {};  // for a price below the least; without one it is raised in silence
    std::string_view newToday;        // the mark of the day's first look, which points at the price
  };
  Terms(Page& owner, Told told);

  void offer(int64_t least, int64_t most, const Price& price);
  void reset();

  int64_t count() const { return count_.value(); }
  int64_t price() const { return price_.value(); }
  int64_t currency() const { return bounds_.currency; }

 private:
  Controls controls() override;
  void gone() override { seen(); }
  void seen();
  std::string percent() const;

  const Told told_;
  int64_t least_ = 1;
  Price bounds_;
  MiniNumberPad count_{*this, "Count", [this](int64_t, int64_t) { redraw(); }};
  MiniNumberPad price_{*this, "Price", [this](int64_t, int64_t) { redraw(); }};
};

// What the same goods are offered for elsewhere.
class References final : public Page {
 public:
  explicit References(Page& owner) : Page(owner, "References") { turn(true); }
  void ask(int64_t itemId, int64_t quality, int64_t star, int64_t currency);

 private:
  Controls controls() override;
  void awake() override { on(&References::GS2U_ConsignmentBankReferencePriceRet); }
  void GS2U_ConsignmentBankReferencePriceRet(const msg::GS2U_ConsignmentBankReferencePriceRet& reply);

  msg::U2GS_ConsignmentBankReferencePrice asked_;
  int64_t currency_ = 0;
  List<msg::MarketGoods> goods_;
};

std::string taxText(int64_t fromVip);  // as the player's VIP level has it
int64_t tax();                         // in 1/10000

}  // namespace layer::BourseManager
