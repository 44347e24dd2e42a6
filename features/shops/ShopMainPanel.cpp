#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManager.h"
#include "features/guardians/GuardianManager.h"
#include "features/shops/Requirements.h"
#include "features/shops/Shops.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/PlayerInfo.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growable.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/scrollToFirst.h"

namespace layer {

using namespace ShopManager;
using ScriptCallHost::phrase;

namespace {

// For a good that is a piece, such as one of a pet: how many pieces the next step of that pet takes, and
// whether it is in battle now. Of other goods both say nothing.
struct Growing {
  bool fights = false;
  int64_t needs = 0;
};
int64_t firstCount(const Raise& raise) {
  return raise.isFull() || raise.costs.empty() ? 0 : raise.costs[0].count;
}
int64_t piecesForNextStar(const Growth& growth, const GrowthRecord& record) {
  const auto row = [&](int64_t star) { return growth.kind.stars.Get(key(record.m_cfgId, star)); };
  // Stars that come only after the reincarnation count, too.
  if (record.m_isHave && record.m_starLv >= row(1).orEmpty().StarMax) return 0;
  // The row of the first star tells how many pieces it takes to get the thing itself.
  if (const auto next = row(record.m_isHave ? record.m_starLv + 1 : 1); next && !next->NeedItem.empty())
    return firstCost(next->NeedItem)[0].count;
  return firstCount(growth.nextRaise(GrowthStep::star, record));
}
Growing growingFrom(int64_t itemId) {
  using enum DragonGodManager::Step;
  const int64_t id = ScriptCallHost::GetItemUseParam2(itemId);
  auto [kind, item] = Growable::ofItem(itemId);
  if (kind.growth && item.isPiece)
    if (auto record = kind.growth->find(id))
      return {record->m_isBattle, piecesForNextStar(*kind.growth, *record)};
  constexpr int64_t mainGod = 33, secondGod = 35, gear = 37, scroll = 39;
  const int64_t type = ScriptCallHost::GetItemType(itemId);
  if (!contains(List{mainGod, secondGod, gear, scroll}, type)) return {};
  const bool isAwake = DragonGodManager::ownsGod(id);
  constexpr int64_t byItems = 2;  // others awaken by different pieces, or by a dungeon
  if (!isAwake && DragonBaseNewData.Get(id).orEmpty().Activation != byItems) return {};
  const auto step = !isAwake ? activate : type == mainGod || type == secondGod ? star : awaken;
  return {
      type == mainGod && isAwake && DragonGodManager::battleGod() == id,
      firstCount(DragonGodManager::nextRaise(step, id))};
}

// How many more the player may buy.
std::string limitText(const msg::ShopGoodsRecord& goods) {
  const int64_t left = std::max<int64_t>(leftToBuy(goods), 0);  // below 0 after a lent VIP level has ended
  switch (goods.m_limitType) {
    case noLimit: return phrase("SHOP_Unlimited");
    case paramPerPeriod:
    case numPerPeriod: return phrase("Shop_LeftForYou", left);
    case perVipLevel: return str(phrase("AutoExport1184"), left, phrase("AutoExport1185"));
    case perGuild: return phrase("SHop_Guild", left);
    case perServer: return phrase("shop_Fullservice", left);
  }
  return "";
}
bool isSoldOut(const msg::ShopGoodsRecord& goods) {
  const int64_t limit = goods.m_limitType;
  return limit != noLimit && limit != perVipLevel && leftToBuy(goods) <= 0;  // a higher VIP level allows more
}

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", says([this] { return nameOf(shop().ID); })},
        {"Pages", copies("Pages/Page", pagesShown, &Panel::drawPage)},
        {"Shops", copies(
                      "Shops/Shop", [this] { return shopsOn(shop().Paging1); }, &Panel::drawShop)},
        {"Btn_Refresh", label("Shop_Refresh"), press(&Panel::refresh),
         showsWhile([this] { return shop().RefShow == 1; }), restsOnceChanged([this] { return offered(); })},
        {"None", label("Shop_None"), showsWhile([this] { return goods_.empty(); })},
        {"Goods", rows([this] { return goods_.size(); }, &Panel::draw)},
    };
  }
  void enable() override {
    on(&Panel::GS2U_ShopRefreshAck);
    on(&Panel::GS2U_ShopInfoExpire);
    on(&Panel::GS2U_ShopBuyCondition);
    for (auto event : {offersChanged, PlayerInfo::levelled, ItemBags::itemsChanged})
      on(event, &Panel::filterGoods);
    if (wanted_) visit(wanted_);  // after it was hidden, the shop is asked for again
  }
  void lookAgain() override {  // a player who has left the guild may no longer see its shop
    if (mayEnterShop(stock_.shopId)) return;
    GoodsPurchase::GoodsPurchasePanel.Close();  // it may offer a good of this shop
    Back();
  }
  WayBack wayBack() override {  // to the shop that shows now
    return keeping({whileHere(&Panel::Close), [left = left_] { ShopMainPanel.Open(*left); }});
  }

  static std::string nameOf(int64_t shopId) {
    auto row = rowOf(shopId);
    return row ? phrase(row->NameTop) : "";
  }
  const ShopShowRow& shop() const { return rowOf(stock_.shopId).orEmpty(); }

  void drawPage(Node tab, int64_t page) {
    const auto shops = shopsOn(page);
    drawTab(tab, shops[0], page == shop().Paging1, std::ranges::any_of(shops, isRed));
  }
  void drawShop(Node tab, int64_t shopId) { drawTab(tab, shopId, shopId == shop().ID, isRed(shopId)); }
  void drawTab(Node tab, int64_t shopId, bool isChosen, bool red) {
    tab.setText(nameOf(shopId));
    tab.child("Chosen").setActive(isChosen);
    tab.setRedPoint(red);
    tab.onPress(whileHere([this, shopId] { visit(shopId); }));
  }

  // Asks for a shop and shows it, unless the player has chosen another one by then.
  void visit(int64_t shopId) {
    wanted_ = shopId;
    sought_ = 0;
    askForStock(
        shopId, whileHere([this, shopId](const Stock& stock) {
          if (shopId == wanted_) showStock(stock);
        }),
        whileHere([this, shopId] {
          if (shopId == wanted_) wanted_ = stock_.shopId;
        }));
  }
  void renew(int64_t shopId) {  // only if the player still looks at that shop
    if (shopId == wanted_) visit(shopId);
  }
  void showStock(const Stock& stock) {
    const bool isOther = std::exchange(stock_, stock).shopId != stock.shopId;
    left_ = std::make_shared<const ShopVisit>(stock, cameFrom_, sought_, true);
    wanted_ = stock.shopId;
    markLookedAt(shop().ID);
    if (int64_t coin = shop().CoinType) bar_.showItem(CurrencyType::asItem(coin));
    else bar_.hideItem();
    filterGoods();
    if (isOther) child("Goods").scrollTo(0);
  }
  // Shops with ShowOnly leave out the goods whose requirements the player doesn't meet yet.
  void filterGoods() {
    goods_ = stock_.goods;
    if (shop().ShowOnly)
      erase_if(goods_, [this](const auto& goods) { return !requirementOf(conditionOf(goods)).isMet; });
    redraw();
  }
  void GS2U_ShopBuyCondition(const msg::GS2U_ShopBuyCondition&) { filterGoods(); }

  const ShopConditionRow& conditionOf(const msg::ShopGoodsRecord& goods) const {
    return ShopConditionData.Get(key(stock_.shopId, goods.m_shopDataID)).orEmpty();
  }
  bool isSought(const msg::ShopGoodsRecord& goods) const {
    return sought_ && CurrencyType::asItem(saleOf(goods).itemId) == sought_;
  }

  void draw(Node row, int64_t index) {
    const msg::ShopGoodsRecord goods = goods_[index];
    const Sale sale = saleOf(goods);
    ItemCellData cell{.m_itemId = sale.itemId, .m_itemNum = sale.count, .m_bind = goods.m_item.m_bind_show};
    if (sale.isEquip) {
      cell.m_bind = goods.m_equip.m_bind;
      cell.quality = goods.m_equip.m_chara;
      cell.m_star = goods.m_equip.m_star;
    }
    showItemCells(row.child("Icon"), {cell}, wayBack());
    row.child("Name").setText(ItemDisplay::itemName(cell.m_itemId, cell.quality));

    const auto cost = costOf(goods);
    const int64_t price = totalCost(goods);
    row.child("Price/Icon").setItemIcon(CurrencyType::asItem(cost.id));
    row.child("Price/Text").setText(price);
    row.child("OldPrice").setActive(cost.oldPrice > price);
    row.child("OldPrice").setText(cost.oldPrice);

    drawGrowing(row, sale.itemId);
    drawButton(row, goods);
    Node arrow = row.child("Image_Arrow");
    arrow.setActive(isSought(goods));
    if (isSought(goods) && std::exchange(arrowAt_, arrow.key()) != arrow.key())
      arrow.child("Image_Arrow2").play("ArrowTopDown");
  }
  static void drawGrowing(Node row, int64_t itemId) {
    const Growing growing = growingFrom(itemId);
    const int64_t held = ItemBags::countOf(itemId);
    row.child("NumText").setActive(held > 0 && growing.needs > 0);
    row.child("NumText").setText((held >= growing.needs ? Markup::inDarkGreen : Markup::inDarkRed)(
        str("(", held, "/", growing.needs, ")")));
    row.child("EquipedImage").setActive(growing.fights);
    row.child("EquipedImage/Text").setText(phrase("shop_text1001"));
  }

  // The button. If the player can't buy the good, the reason stands in place of how many are left.
  void drawButton(Node row, const msg::ShopGoodsRecord& goods) {
    const ShopConditionRow& condition = conditionOf(goods);
    const Requirement asks = requirementOf(condition);
    const bool hasGuardian = std::ranges::any_of(condition.Guardians, GuardianManager::ownsGuard);
    Node button = row.child("Btn_Buy");
    row.child("Limit").setText(asks.text.empty() ? limitText(goods) : asks.text);
    button.setSprite(asks.leads ? "Atlas00/H00_btn_xiaoneih" : "Atlas00/H00_btn_xiaoneil");
    const bool isUsable = asks.isMet ? !isSoldOut(goods) : asks.leads;
    button.setGrey(hasGuardian || !isUsable);
    button.setPressable(hasGuardian || isUsable);
    button.setText(phrase(
        hasGuardian        ? "AutoExport1084"
        : !asks.isMet      ? asks.button
        : isSoldOut(goods) ? "SHOP_AlreadyBuy"
                           : "SHOP_BUY"));
    button.onPress(whileHere([this, goods, condition, hasGuardian, isMet = asks.isMet] {
      if (hasGuardian) say("Shouhu38");
      else if (!isMet) leadTo(condition, wayBack());
      else buy(goods);
    }));
  }

  void buy(const msg::ShopGoodsRecord& goods) {
    const Sale sale = saleOf(goods);
    const bool isTold = !sale.isEquip && stock_.shopId != giftShop;
    auto again = whileHere([this, shopId = stock_.shopId] { renew(shopId); });
    auto bought = [isTold, item = sale.itemId, again](int64_t count) {
      if (isTold) CommonNotice::showGained({{.m_itemId = item, .m_itemNum = count}});
      again();
    };
    openPurchase(stock_, goods, {.bought = bought, .failed = again, .way = wayBack()});
  }

  std::string offered() const {
    std::string all;
    for (const auto& goods : stock_.goods) all += str(goods.m_shopDataID, ' ');
    return all;
  }
  void refresh() { send(msg::U2GS_ShopRefresh{stock_.shopId}); }
  void GS2U_ShopRefreshAck(const msg::GS2U_ShopRefreshAck& reply) {
    constexpr int64_t lacksBoundDiamonds = 144008;
    const WayBack way = wayBack();
    if (reply.m_errorCode == lacksBoundDiamonds)
      return ItemWayManager::show(CurrencyItem::boundDiamonds, way);
    if (refused(reply.m_errorCode) || !answersMine(&msg::U2GS_ShopRefresh::m_shopID, stock_.shopId)) return;
    showStock({stock_.shopId, reply.m_shopInfo.m_shopTime, reply.m_shopInfo.m_shopDataList});
  }
  void GS2U_ShopInfoExpire(const msg::GS2U_ShopInfoExpire& news) { renew(news.m_shopID); }

  Stock stock_;
  Callback<> cameFrom_;
  std::shared_ptr<const ShopVisit> left_;  // opens this shop again for whoever comes back to it
  List<msg::ShopGoodsRecord> goods_;       // those that the player sees
  int64_t wanted_ = 0, sought_ = 0;  // the shop that was chosen last; the item that the player looks for
  uint64_t arrowAt_ = 0;             // the node whose arrow moves
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};

 public:
  void Show(const ShopVisit& shown) {
    comesBackTo(cameFrom_ = shown.back);
    sought_ = shown.soughtItem;
    showStock(shown.stock);
    if (shown.isOld) visit(shown.stock.shopId);
    scrollToFirst(child("Goods"), goods_, [this](const auto& goods) { return isSought(goods); });
  }
};

}  // namespace

SCREEN(ShopManager::ShopMainPanel, Panel)

}  // namespace layer
