#pragma once
#include <array>

#include "features/exchange/Categories.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"

namespace layer::MarketManager {

// The lists of the market, by category. `offers` are for sale, `requests` are items that players ask for, and
// `requestable` those that this player can ask for.
class MarketListPage final : public Page, public VisitListener {
 public:
  enum View { offers, requests, requestable };

  using Page::Page;

  void lookAt(Category category);  // from the next open() on
  void renewFilters();
  void open(View view);

 private:
  static constexpr int64_t perPage = 6;

  Controls controls() override;
  void awake() override;
  void enable() override;
  void gone() override { clearEntries(); }

  void askForEntries();
  void clearEntries();
  void choose(Category category);
  void chooseFilter(size_t filter, int64_t option);
  std::string captionOf(size_t filter) const;
  std::optional<int64_t> remembered(size_t filter) const;
  void sort(int64_t& order, int64_t& otherOrder, std::string_view otherList, int64_t option);
  msg::U2GS_GetConsignmentInfo query() const;

  void GS2U_ConsignmentRet(const msg::GS2U_ConsignmentRet& reply);
  void drawCategory(Node row, Category category);
  void drawRow(Node node, int64_t index);
  struct Row;
  Row offerRow(const msg::MarketEntry& entry);
  Row requestRow(const msg::MarketEntry& entry);
  Row requestableRow(const RequestableItem& wanted);
  void askForMore();
  void buy(const msg::MarketEntry& entry, const std::string& password);

  View view_ = offers;
  Category category_;
  bool mustScroll_ = false;  // the list of categories has yet to scroll to category_
  // For each filter the chosen option (0: any), and the value that was
  // chosen last, for those that remember it.
  std::vector<int64_t> options_{std::vector<int64_t>(filters.size())};
  std::vector<std::optional<int64_t>> chosen_{std::vector<std::optional<int64_t>>(filters.size())};
  // The chosen options; sorted by unit price at first.
  int64_t unitPriceOrder_ = 1, totalPriceOrder_ = 0, kind_ = 0;

  msg::U2GS_GetConsignmentInfo asked_;
  List<msg::MarketEntry> entries_;
  List<RequestableItem> wanted_;
  int64_t total_ = 0;
  bool isAnswered_ = false;
};

}  // namespace layer::MarketManager
