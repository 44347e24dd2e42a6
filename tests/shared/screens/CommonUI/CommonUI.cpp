/*
 * Drives the shared screens and helpers on a headless host and compares what a player would see,
 * hear or send. A case typically fills tables and texts, feeds server messages through receive,
 * opens a screen, then reads or presses its nodes by path or label. Some effects appear after a
 * tick, so its place between the steps matters. The fixture gathers callback names in one string,
 * and comparing it checks both which callbacks ran and in what order.
 */
#include "schema/CommonUI.h"
#include "core/Module.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Overlap.h"
#include "headless/Platform.h"
#include "headless/Screens.h"
#include "host/ItemCells.h"
#include "host/LayerUtils.h"
#include "host/Screens.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/ViewPlayerManager.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "shared/activities/Schedule.h"
#include "shared/buying/Buying.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/cells/Markup.h"
#include "shared/gains/RewardManager.h"
#include "shared/models/Models.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/CommonUI/Layers.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/CommonUI/StarConditions.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/NodeTools.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

using namespace CommonUI;

namespace {

const Screen<> barScreen{.path = "tests/BarPanel", .chain = 100};
// Three nodes carry currency bars, and Both puts two kinds on one node to see which of them wins.
// Model gets no control: later cases use it as a bare node for model previews, a stage bar, star
// rows and battle lines.
class BarPanel final : public PanelScript {
  Controls controls() override {
    const auto way = [] { return WayBack(); };
    return {
        {"Coins", topCoinBar(way, 15)},
        {"Money", topMoneyBar(way, {4, 11})},
        {"Both", topCoinBar(way), topMoneyBar(way, {5, 11})},
        {"Model"}};
  }
};
SCREEN(barScreen, BarPanel)

constexpr int64_t modelLayer = 7;
const Screen<> backdropScreens[] = {
    {.path = "tests/Behind", .chain = 300},
    {.path = "tests/Between", .chain = 300},
    {.path = "tests/Third", .chain = 300}};
// All three screens use this class, so up to three pictures at once ask for a layer at 299, one
// below the 300 their screens open on.
class BackdropPanel final : public PanelScript {
  Controls controls() override { return {{"Picture", onOwnLayer(299, modelLayer)}}; }
};
const PanelClass backdropPanels[] = {
    PanelClass::of<BackdropPanel>(backdropScreens[0]), PanelClass::of<BackdropPanel>(backdropScreens[1]),
    PanelClass::of<BackdropPanel>(backdropScreens[2])};

struct Shared : Game {
  Shared() {
    SessionManager::beginSession();
    for (auto [key, value] : {std::pair("SURE", "yes"), {"CANCEL", "no"}}) text(key, value);
  }
  void hold(std::initializer_list<std::pair<int64_t, int64_t>> amounts) {
    for (auto [type, amount] : amounts)
      receive(msg::GS2U_currency_update{.m_currency = {.m_id = type, .m_value = amount}});
  }
  std::string did;
  // The callback keeps a string_view and the fixture's address, so both must outlive it; the
  // callers pass literals.
  auto does(std::string_view what) {
    return [this, what] { did += str(what, " "); };
  }
  auto tells(std::string_view what) {
    return [this, what](int64_t value) { did += str(what, "=", value, " "); };
  }
  static std::string heard(headless::HostAnnouncement::Kind kind) {
    std::string all;
    // The exchange empties the whole list, so announcements of other kinds are dropped too, and a
    // second call hears just what came after the first.
    for (const auto& asked : std::exchange(headless::announcements(), {}))
      if (asked.kind == kind) all += asked.text + "|";
    return all;
  }
};

TEST_F(Shared, AMessageBoxTellsItsToggleAndItsPrice) {
  using namespace MessageBoxManager;
  hold({{0, 30}, {11, 100}});
  // Currency 0 is spent first and 11 covers the rest: of a price of 50, the 30 held leave 20 to
  // show in Text. With a price given, the content is not visible.
  openTeamBox({.content = "hidden", .sure = tells("sure"), .toggleText = "always", .boundDiamondCost = 50});
  EXPECT_EQ(read("MessageBoxTeamPanel", "goldCostPanel/bText"), "50");
  EXPECT_EQ(read("MessageBoxTeamPanel", "goldCostPanel/Text"), "20");
  EXPECT_FALSE(sees("MessageBoxTeamPanel", "hidden"));
  press("MessageBoxTeamPanel", "Toggle");
  press("MessageBoxTeamPanel", "yes");

  // The answer opens the same panel again from inside its own callback; the new question must
  // survive the closing of the first.
  MessageBoxPanel.Open({.content = "first?", .sure = [] { MessageBoxPanel.Open({.content = "second?"}); }});
  press("MessageBoxUIPanel", "yes");
  EXPECT_EQ(read("MessageBoxUIPanel", "Context"), "second?");
  press("MessageBoxUIPanel", "no");
  openCoinBox("Costs ", 1, 500, does("paid"), does("kept"));
  EXPECT_EQ(read("CoinCostPanel", "Context"), "Costs <Item size=30 style=1 cfgid=1001>500");
  press("CoinCostPanel", "no");
  EXPECT_EQ(std::exchange(did, ""), "sure=1 kept ");

  // Boxes of one kind stack with the latest on top, so second is answered before first. Each team
  // box must bring its own text, toggle and callback back when it comes up again, which the
  // different toggleIsOn values make visible.
  for (auto name : {"first", "second"}) {
    openTeamBox({.content = name, .sure = tells(name), .toggleIsOn = name == std::string("first")});
    openCoinBox(name, 1, 5, does(name));
  }
  for (auto name : {"second", "first"}) {
    EXPECT_EQ(read("MessageBoxTeamPanel", "Context"), name);
    EXPECT_EQ(sees("MessageBoxTeamPanel", "Toggle"), name == std::string("first"));
    press("MessageBoxTeamPanel", "yes");
  }
  for (int i = 0; i < 2; ++i) press("CoinCostPanel", "yes");
  EXPECT_EQ(did, "second=0 first=1 second first ");
}

TEST_F(Shared, RewardsShowWithTheirButtons) {
  using namespace RewardManager;
  table("Item", "ID Name\n1001 Coin\n1100029 Sword");
  const List<Reward> rewards{{Reward::coin, 1, 50}, {Reward::item, 1100029, 2}, {Reward::artifact, 7}};
  const auto [coins, items, artifacts] = toRecords(rewards);
  EXPECT_EQ(coins, (List<RewardRecords::Coin>{{.m_type = 1, .m_amount = 50}}));
  EXPECT_EQ(items, (List<RewardRecords::Item>{{.m_itemID = 1100029, .m_count = 2}}));
  EXPECT_EQ(artifacts, (List<RewardRecords::Artifact>{{.m_artiID = 7}}));
  RewardPanel.Open(
      {.title = "Won", .rewards = rewards, .buttons = {{"Take", does("take")}, {"Later", {}, true}}});
  EXPECT_EQ(headless::handedOut().itemCells, 3);
  EXPECT_FALSE(sees("RewardPanel", "Btn_Quit"));
  EXPECT_THROW(press("RewardPanel", "Later"), std::exception);
  press("RewardPanel", "Take");
  EXPECT_EQ(did, "take ");
}

TEST_F(Shared, ThePlayerChoosesHowManyToBuy) {
  table("Item", "ID Name\n20001 Potion");
  text("Task_optimization2", "too poor");
  hold({{1, 100}});
  // The offer starts at 5 pieces for 30 each, 150 in all, against 100 held: the price is red, and
  // Btn_Add leaves it at 150.
  auto offer = GoodsPurchase::offerOf({.m_itemId = 20001, .m_itemNum = 5}, 30, 1, tells("buy"));
  GoodsPurchase::GoodsPurchasePanel.Open(offer);
  tick();
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "5");
  press("buyPreviewPanel", "Btn_Add");
  EXPECT_EQ(read("buyPreviewPanel", "Price/Text"), Markup::inDarkRed(150));
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_EQ(floatTexts(), "") << "the market only shows the way to more money";
  tick();
  back();
  press("buyPreviewPanel", "Num");
  tick();
  press("NumberPad", "3");
  press("NumberPad", "OK");
  EXPECT_EQ(read("buyPreviewPanel", "Price/Text"), Markup::inDarkGreen(90));
  // A balance that changes while the panel is open recolours the price: 3 * 30 = 90 is red against
  // 80.
  hold({{1, 80}});
  tick();
  EXPECT_EQ(read("buyPreviewPanel", "Price/Text"), Markup::inDarkRed(90)) << "the money went elsewhere";
  hold({{1, 100}});
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_FALSE(isOpen("buyPreviewPanel"));

  offer.saysShort = offer.ignoreMoneyEnough = true;
  offer.closed = does("closed");
  GoodsPurchase::GoodsPurchasePanel.Open(offer);
  tick();
  press("buyPreviewPanel", "Btn_Buy");
  GoodsPurchase::GoodsPurchasePanel.Open(offer);
  tick();
  // Six presses would take 5 to -1; the count stops at 1.
  for (int i = 0; i < 6; ++i) press("buyPreviewPanel", "Btn_Reduce");
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "1");
  press("buyPreviewPanel", "Btn_Quit");
  EXPECT_EQ(did, "buy=3 buy=5 closed ");
}

TEST_F(Shared, AShopGoodHasItsLimits) {
  table("Item", "ID Name MaxBuyLimit\n20001 Potion 0\n20002 Scroll 2");
  text("SHOP_ItemBuyMax", "no more");
  hold({{0, 40}, {1, 100}, {11, 50}});
  struct Case {
    int64_t item, currency, price, limitType, limit, bought, first, most;
  };
  // The last two columns are the count on opening and after Btn_Max. 100 / 30 gives 3; a price of
  // 300 still offers 1; for currency 0 the balances of 0 and 11 add up, (40 + 50) / 30 = 3; a
  // limit of 5 with 2 bought leaves 3; the item's own MaxBuyLimit of 2 beats the shop's 10.
  const Case cases[] = {
      {20001, 1, 30, 0, 0, 0, 1, 3}, {20001, 1, 300, 0, 0, 0, 1, 1}, {20001, 0, 30, 0, 0, 0, 1, 3},
      {20001, 1, 1, 1, 5, 2, 3, 3},  {20002, 1, 1, 1, 10, 0, 2, 2},
  };
  for (const auto& [item, currency, price, limitType, limit, bought, first, most] : cases) {
    msg::ShopGoodsRecord goods{
        .m_shopDataID = 7,
        .m_item = {.m_itemDataID = item, .m_oldCount = 1},
        .m_currency1 = {.m_currencyType = currency, .m_price = price},
        .m_buyNum = bought,
        .m_limitType = limitType,
        .m_limitParam = limit};
    // Limited goods ask for 10 pieces at first, more than either row allows, so the number on
    // opening shows the cut to the limit.
    GoodsPurchase::GoodsPurchasePanel.Open(GoodsPurchase::offerOf(goods, {}, {.first = limitType ? 10 : 1}));
    tick();
    EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), str(first));
    if (most > 1) press("buyPreviewPanel", "Btn_Max");  // else there is nothing to choose
    EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), str(most));
    press("buyPreviewPanel", "Btn_Quit");
  }
  EXPECT_EQ(floatTexts(), "no more");

  // Currency 0 draws on both balances, and twice INT64_MAX would overflow; at a price of 1 the
  // count must stop at a fixed ceiling, which Btn_Add does not pass either.
  hold({{0, INT64_MAX}, {11, INT64_MAX}});
  GoodsPurchase::GoodsPurchasePanel.Open(GoodsPurchase::offerOf(
      {.m_item = {.m_itemDataID = 20001}, .m_currency1 = {.m_currencyType = 0, .m_price = 1}}, {}));
  tick();
  for (auto button : {"Btn_Max", "Btn_Add"}) press("buyPreviewPanel", button);
  EXPECT_EQ(read("buyPreviewPanel", "Num/Text"), "3999999999") << "as many as can be typed";

  GoodsPurchase::GoodsPurchasePanel.Open(GoodsPurchase::offerOf(
      {.m_item = {.m_itemDataID = 20001}, .m_limitType = 2, .m_limitParam = 9}, does("bought")));
  tick();
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_TRUE(isOpen("buyPreviewPanel")) << "a higher VIP level allows more";
  EXPECT_EQ(did, "");
}

TEST_F(Shared, DiscountsFollowThePurchases) {
  // Rates are in ten-thousandths, and the last step goes on for later pieces: 50 + 60 + 60 = 170,
  // or 60 + 60 = 120 with one already bought. Each piece is rounded up by itself, so 4.2 becomes 5
  // and four cost 20, not 17. The last row must saturate at INT64_MAX, and its 2^60 pieces rule
  // out a loop over single pieces.
  const std::tuple<int64_t, int64_t, int64_t, List<msg::Discount>, int64_t> cases[] = {
      {100, 0, 3, {{1, 5000}, {2, 6000}}, 170},
      {100, 1, 2, {{1, 5000}, {2, 6000}}, 120},
      {7, 2, 4, {{1, 2000}, {2, 4000}, {3, 6000}}, 20},
      {15, 0, 3, {}, 45},
      {100, 0, int64_t{1} << 60, {{1, 5000}, {int64_t{1} << 60, 6000}}, INT64_MAX},
  };
  for (const auto& [price, bought, count, discounts, total] : cases) {
    msg::ShopGoodsRecord goods{
        .m_currency1 =
            {.m_currencyType = 11, .m_price = price, .m_oldPrice = price, .m_discountList = discounts},
        .m_buyNum = bought};
    EXPECT_EQ(ShopManager::totalCost(goods, count), total);
  }
  // 60 at 5000 of 10000 is 30 a piece, although the steps hang on m_needItem1 and m_currency1 has
  // none.
  const msg::ShopGoodsRecord bound{
      .m_currency1 = {.m_currencyType = 0, .m_price = 60, .m_oldPrice = 60},
      .m_needItem1 = {.m_discountList = {{1, 5000}}}};
  EXPECT_EQ(ShopManager::totalCost(bound, 2), 60)
      << "its steps stand beside the item that it doesn't ask for";
}

TEST_F(Shared, CurrencyBarsStayCurrentWhileTheyShow) {
  hold({{11, 7}, {15, 3}, {4, 9}});
  barScreen.Open();
  EXPECT_EQ(read("BarPanel", "Coins/ComUI_currencyBar_Zuan/Text"), "7");
  EXPECT_EQ(read("BarPanel", "Coins/ComUI_currencyBar_RawImg/Text"), "3");
  EXPECT_EQ(read("BarPanel", "Money/ComUI_currencyBar_RawImg1/Text"), "9");
  EXPECT_FALSE(sees("BarPanel", "Money/ComUI_currencyBar_Zuan"));
  EXPECT_EQ(read("BarPanel", "Both/ComUI_currencyBar_RawImg1/Text"), "0");
  EXPECT_FALSE(sees("BarPanel", "Both/ComUI_currencyBar_Zuan")) << "the list stands in place of the three";
  hold({{11, 8}});
  EXPECT_EQ(read("BarPanel", "Coins/ComUI_currencyBar_Zuan/Text"), "8");
  EXPECT_EQ(read("BarPanel", "Money/ComUI_currencyBar_RawImg2/Text"), "8");
  // Hiding and reopening must not leave a currency listener behind: after the close, the next
  // update would otherwise reach a node that no longer exists and log it.
  barScreen.Hide();
  barScreen.Open();
  barScreen.Close();
  tick();
  hold({{11, 9}});
  EXPECT_FALSE(logged("this node is gone"));
}

TEST_F(Shared, AnUpgradeBuysAsksOrShowsTheWay) {
  text("AutoExport2004", "go on?");
  text("Hallows_Desc7", "get some");
  // Enough materials upgrade at once without a question. With some, and buying ruled out, the box
  // asks, and no leaves the upgrade undone; with none the hint is shown.
  RaiseAttempt up{.materials = RaiseAttempt::enough, .missingItem = 20001, .upgrade = does("up")};
  raiseOrBuy(up);
  up.neverBuys = true;
  up.materials = RaiseAttempt::some;
  for (auto answer : {"no", "yes"}) {
    raiseOrBuy(up);
    tick();
    EXPECT_EQ(read("NewConfirm", "Content"), "go on?");
    press("NewConfirm", answer);
  }
  up.materials = RaiseAttempt::none;
  raiseOrBuy(up);
  EXPECT_EQ(floatTexts(), "get some");
  EXPECT_EQ(did, "up up ");
}

TEST_F(Shared, RevivingByItselfIsAcceptedOnceADay) {
  auto& asked = headless::scene().hostRequests;
  hold({{0, 10}});
  const Value arguments[] = {Value(0), Value(10)};
  auto revive = [&] {
    callByPath("CommonUI.OpenAutoRecToggle", arguments);
    tick();
  };
  revive();
  press("NewConfirm", "no");
  EXPECT_EQ(std::exchange(asked, {}), std::vector<std::string>{"LocalDeadPanelToggleSet false"});
  revive();
  // Ticking the toggle before yes keeps the consent: the next call opens no box and sends the host
  // nothing.
  press("NewConfirm", "Toggle");
  press("NewConfirm", "yes");
  revive();
  EXPECT_FALSE(isOpen("NewConfirm"));
  EXPECT_TRUE(asked.empty());
  // Kept consent does not stand in for money: at 9, one short of the price, the host is told false
  // again.
  hold({{0, 9}});
  revive();
  EXPECT_EQ(asked, std::vector<std::string>{"LocalDeadPanelToggleSet false"});
}

TEST_F(Shared, NoKeysAreOfferedWhileNoShopSellsThem) {
  table("globalSetupText", "ID Param2");
  buyBoxKey();
  EXPECT_EQ(floatTexts(), "This isn't open yet.");
  EXPECT_FALSE(isOpen("BuySearch"));
}

TEST_F(Shared, KeysAreBoughtOneScreenAtATime) {
  table("Item", "ID Name\n70 Key\n71 Coin");
  table("globalSetupText", "ID Param2\nBuySearch [[1,71],[2,70]]");
  // BuySearch pairs a kind of key with an item: kind 1 sells 71, and boxKeys finds 70. Opening the
  // panel for another kind replaces what it shows, so a single purchase closes it.
  BuyKeyPanel.Open({1});
  EXPECT_EQ(read("BuySearch", "Name"), "Coin");
  BuyKeyPanel.Open({boxKeys});
  EXPECT_EQ(read("BuySearch", "Name"), "Key");
  press("BuySearch", "Btn_Buy");
  EXPECT_FALSE(isOpen("BuySearch"));
  // Kind 3 has no pair: the panel opens, buying throws, and quitting still works.
  BuyKeyPanel.Open({3});
  EXPECT_THROW(press("BuySearch", "Btn_Buy"), std::exception);
  press("BuySearch", "Btn_Quit");
  table("vipFun", "ID tempVIP Count VIP0 VIP1\n2 1 1 0 3");
  table("vipLevelNew", "ID NeedExp\n1 10");
  receive(msg::GS2U_VipInfoSync{.m_lv_tmp = 1, .m_expire_time_tmp = 4'000'000'000});
  buyBoxKey();
  EXPECT_TRUE(isOpen("VipMainPanel")) << "a higher VIP may buy more of them";
}

TEST_F(Shared, ALevelUpShowsAndIsReported) {
  headless::platform().loginType = LOGIN_TYPE::SDK;
  // A battle value of 2^40 does not fit into 32 bits; the report caps it at 2147483640, slightly
  // under the 32-bit maximum of 2147483647.
  receive(msg::PlayerBaseInfo{.m_id = 9, .m_guildName = "Owls", .m_battleValue = int64_t{1} << 40});
  openLevelUp(12);
  tick(1);
  EXPECT_TRUE(isOpen("LevelUpShowPanel"));
  ASSERT_TRUE(headless::platform().role);
  EXPECT_EQ(headless::platform().role->battleValue, 2147483640);
  EXPECT_EQ(headless::platform().role->guildName, "Owls");
  LevelUpShowPanel.Close();
  // While this panel is open, the level-up panel does not appear.
  ScriptCallHost::TryOpenUIScene("NewFunctionPanel", 100);
  openLevelUp(13);
  tick(1);
  EXPECT_FALSE(isOpen("LevelUpShowPanel"));
}

TEST_F(Shared, NodesStandOnLayersOfTheirOwnWhileTheirScreenShows) {
  Node pictures[3];
  for (int i = 0; i < 3; ++i) {
    const Screen<>& screen = backdropScreens[i];
    screen.Open();
    // The first two pictures move into holder screens. Each place must have exactly one child, so
    // that children[0] is surely the picture.
    const std::string_view places[] = {"NullPanel", "NullPanel1", "Third"};  // the third node stays at home
    const auto children = headless::findScreen(places[i]).children();
    ASSERT_EQ(children.size(), 1);
    pictures[i] = children[0];
  }
  EXPECT_EQ(headless::widget(pictures[0]).renderLayer, modelLayer);
  // Hiding gives the picture back to its own screen and layer and closes its holder, while the
  // other holder stays. The freed holder is taken again when the screen reopens.
  backdropScreens[0].Hide();
  EXPECT_EQ(pictures[0].parent(), headless::findScreen("Behind"));
  EXPECT_EQ(headless::widget(pictures[0]).renderLayer, LayerUtils::UI());
  EXPECT_FALSE(isOpen("NullPanel"));
  EXPECT_TRUE(isOpen("NullPanel1")) << "in any order";
  tick();
  backdropScreens[0].Open();
  EXPECT_EQ(pictures[0].parent(), headless::findScreen("NullPanel"));
  // A picture must go down with its screen although it hangs under a holder.
  for (const auto& screen : backdropScreens) screen.Close();
  tick();
  EXPECT_FALSE(pictures[0] || pictures[1] || isOpen("NullPanel") || isOpen("NullPanel1"));
}

TEST_F(Shared, AModelMayGoAsSoonAsItShows) {
  const Pattern mount{.configId = 1, .autoRelease = false};
  openModelPanel();
  // Showing must cope with a callback that replaces the model it was just told of: one model may
  // remain, not two. The second callback closes the whole panel, after which none may be left.
  ShowMountModel(0, {.what = mount, .shown = [&](Node, Node) { ShowMountModel(0, {.what = mount}); }});
  EXPECT_EQ(headless::handedOut().models, 1);
  ShowMountModel(0, {.what = mount, .shown = [](Node, Node) { closeModelPanel(); }});
  EXPECT_EQ(headless::handedOut().models, 0);
}

TEST_F(Shared, AModelComesBackOnceTheScreenAboveItHasClosed) {
  static const Screen<ModelPresentation> preview{
      .path = ModelPresentation::screen, .name = "PreviewPanel", .chain = 500};
  preview.Open({.model = {7}, .effect = "Prefabs/VFX/UI/Shine", .shower = &ShowMountModel});
  tick();
  // A printout of the scene serves as the reference: after another model has come and gone above
  // it, and after a hide and return, the scene must print the same again.
  const std::string shown = headless::show();
  EXPECT_NE(shown.find("<mount 7>"), shown.npos) << shown;
  openModelPanel();
  ShowMountModel(0, {.what = {.configId = 8}});
  closeModelPanel();
  EXPECT_EQ(headless::show(), shown);

  UIManager::HideTopScene(preview.chain);
  UIManager::ShowBeHideScene();
  EXPECT_EQ(headless::show(), shown);
  EXPECT_TRUE(headless::find(headless::findScreen("PreviewPanel"), "Effect/Shine")) << "and its light";
}

TEST_F(Shared, EachModelStartsAtRestOnThePlatformOfItsKind) {
  using namespace ModelPurpose;
  openModelPanel(0, Pet_Main);
  UIScene panel = headless::findScreen("Common3DModelPanel0");
  Node model, platform, first;
  auto shown = [&](Node shows, Node on) { model = shows, platform = on; };
  // The turn is added at each tick, so two ticks of 2 give 4, and a god weapon raises modelRoot to
  // 10. The mount that follows must inherit neither: both are back at 0.
  ShowGodWeaponModel(0, {.what = {.configId = 1, .turn = {0, 2, 0}}, .shown = shown});
  tick();
  tick();
  EXPECT_EQ(headless::widget(model).rotation, Vector3(0, 4, 0));
  EXPECT_EQ(panel.child("modelRoot").position().y, 10);
  ShowMountModel(0, {.what = {.configId = 1}, .origin = panel.child("Here"), .shown = shown});
  tick();
  EXPECT_EQ(headless::widget(model).rotation, Vector3());
  EXPECT_EQ(panel.child("modelRoot").position().y, 0);
  // The platform goes by the show type and is kept while that stays the same: a pet shown as
  // Mount_Main keeps the mount's, while a pet under its own type makes the old one go.
  first = platform;
  ShowPetModel(0, {.what = {.configId = 1}, .showType = Mount_Main, .shown = shown});
  EXPECT_EQ(platform, first);
  ShowPetModel(0, {.what = {.configId = 1}, .shown = shown});
  EXPECT_FALSE(first);
  ShowDragonModel(0, {.what = {.configId = 1}});
  EXPECT_FALSE(platform) << "a dragon stands on none";
  showPlayerModel(0, {.what = {.configId = 1004}, .shown = shown});
  EXPECT_EQ(headless::widget(model).rotation, Vector3(0, 180, 0)) << "towards the viewer";

  table("HorcuxShow", "ID Show\n2 VFX/second");
  showHorcruxModel(0, {.what = {.configId = 1, .isGrowing = true}});
  // Order effects are looked up by the emitted number, here row 2, not by the model's configId of
  // 1.
  eventHub::emit("CreateHorcruxModelOrderVfx", 2);
  EXPECT_TRUE(headless::find(panel, "HorcruxBg/vfx/Fx_ui_hunqi_huanraomoxing"));
  EXPECT_TRUE(headless::find(panel, "HorcruxBg/OrderVfx/second"));
  eventHub::emit("ClearHorcruxModelVfx");
  EXPECT_FALSE(headless::find(panel, "HorcruxBg/vfx/Fx_ui_hunqi_huanraomoxing"));

  const std::tuple<int64_t, std::string_view, std::string_view, bool, std::string_view> backdrops[] = {
      {Bag_Main, "Background", "Atlas00/00_bg_03", true, "UI/Atlas/Atlas00/Atlas00Mat"},
      {GodWeapon_Preview, "Background", "bg03/bg03", false, ""},
      {Wing_Fly, "WingFlyBg/back", "bg02/bg02", true, ""}};
  // The panel is reused from one show type to the next, so each round must also undo what the last
  // one set: the atlas material is gone after Bag_Main, and the ground goes off for
  // GodWeapon_Preview and on again for Wing_Fly.
  for (auto [showType, node, sprite, hasGround, material] : backdrops) {
    openModelPanel(0, showType);
    EXPECT_TRUE(panel.child(node).isActive());
    EXPECT_EQ(headless::widget(panel.child(node)).image, sprite);
    EXPECT_EQ(panel.child("ground").isActive(), hasGround);
    EXPECT_EQ(headless::widget(panel.child(node)).material, material);
  }
  EXPECT_FALSE(panel.child("Background").isActive());
  openModelPanel(0, Bag_Main);
  closeModelPanel();
  EXPECT_EQ(headless::widget(panel.child("Background")).material, "");
}

TEST_F(Shared, AModelThatTheHostLacksLeavesNoOtherInItsPlace) {
  table("Item", "ID Name ItemType UseParam1\n1 Relic 30 5\n2 Other 30 6\n3 Blade 43 9");
  table("WeaponStar", "ID Star MaxStar\n9 1 8");
  // The host has no model 6. Item 2 asks for it, so showing fails, and the relic of item 1 must be
  // gone rather than pass for item 2.
  headless::lackModel(6);
  openModelPanel();
  EXPECT_TRUE(showItemModel(1, 0, {}));
  EXPECT_NE(headless::show().find("<relic 5>"), std::string::npos);
  EXPECT_FALSE(showItemModel(2, 0, {}));
  EXPECT_EQ(headless::show().find("relic"), std::string::npos);
  // Weapons are shown at the MaxStar of their WeaponStar row, 8, not at its Star of 1.
  EXPECT_TRUE(showItemModel(3, 0, {}));
  EXPECT_NE(headless::show().find("<weapon 9 of star 8>"), std::string::npos);
}

TEST_F(Shared, TheBackKeyLeavesAScreenWithoutAModule) {
  Screen<>{.path = "ui/Common/NotThereYet"}.Open();
  EXPECT_TRUE(headless::pressBack());
  EXPECT_FALSE(isOpen("NotThereYet"));
  // A holder for layers is no screen to leave, so the back key reports that it did nothing.
  ScriptCallHost::TryOpenUIScene("NullPanel", 100);
  EXPECT_FALSE(headless::pressBack());
}

TEST_F(Shared, TheHostShowsATappedPlayer) {
  const Value player[] = {Value::object(Vector3()), Value(5), Value("Mira"), Value(1001), Value(2)};
  callByPath("TipManager.showRemotePlayerPanel", player);
  EXPECT_TRUE(isOpen("RemotePlayerPanel"));
  callByPath("TipManager.hideRemotePlayerPanel");
  EXPECT_FALSE(isOpen("RemotePlayerPanel"));
  callByPath("TipManager.showRemotePlayerPanel", player);
  press("RemotePlayerPanel", "Head/HeadItem(Clone)");
  EXPECT_EQ(sent<msg::U2GS_player_view>().m_player_id, 5);
  EXPECT_FALSE(isOpen("RemotePlayerPanel"));
}

TEST_F(Shared, AnItemPreviewsWhatGrows) {
  table(
      "Item",
      "ID Name ItemType DetailedType UseType UseParam1 UseParam2\n1 Horse 15 0 0 5 0\n2 Saddle 16 0 0 5 0\n"
      "3 Bridle 16 0 1 5 6\n4 Knight 2 26 0 9 0\n5 Angel 2 40 0 0 0\n6 Egg 3 0 0 0 0\n8 Ember 35 0 0 5 0\n9 "
      "Scroll 38 0 0 0 0");
  struct Case {
    int64_t item, type;
    std::string_view model;
  };
  // Where the model id comes from depends on the item: UseParam1 for the horse (5), UseParam2 for
  // the bridle (6), the item's own id for the angel (5) and the scroll (9). The saddle differs
  // from the bridle by its UseType of 0 and stands for nothing. The egg is a pet without a model
  // id, which is logged.
  const Case cases[] = {
      {1, ItemStandsFor::Mount, "mount 5"},
      {2, 0, ""},
      {3, ItemStandsFor::Mount, "mount 6"},
      {4, ItemStandsFor::Title, ""},
      {5, 10, "guardian 5"},
      {6, ItemStandsFor::Pet, ""},
      {8, ItemStandsFor::SpriteDragon, "dragon gear 5"},
      {9, ItemStandsFor::DragonScroll, "dragon gear 9"}};
  barScreen.Open();
  UIScene screen = headless::findScreen("BarPanel");
  Node shown;
  ModelToShow show{.origin = screen.child("Model"), .shown = [&](Node model, Node) { shown = model; }};
  EXPECT_FALSE(showItemModel(1, 0, show));
  EXPECT_TRUE(logged("ShowMountModel ins is nil."));
  ASSERT_TRUE(openModelPanel());
  EXPECT_FALSE(openModelPanel(2));
  EXPECT_TRUE(logged("CreateCommon3DModelPanel chain error!"));
  for (auto [item, type, model] : cases) {
    EXPECT_EQ(whatItemStandsFor(item), type);
    for (bool inPanel : {true, false}) {
      // An item without a model leaves shown untouched in the panel, so the node of the round
      // before must be cleared first.
      shown = {};
      if (inPanel) showItemModel(item, 0, show);
      else shown = showItemModelOn(item, screen, show);
      EXPECT_EQ(shown ? headless::widget(shown).model : "", model) << item;
    }
  }
  EXPECT_TRUE(logged("模型id配置为空，检查道具配置：6"));
  EXPECT_EQ(
      headless::widget(showModelOn(screen, show)).renderLayer,
      LayerUtils::Named("UI3D"));  // the only layer on which the player sees it
  closeModelPanel();
  EXPECT_FALSE(showItemModel(7, 0, show));
  EXPECT_TRUE(logged("传的ID找不到物品啦"));
}

TEST_F(Shared, APieceIsPreviewedAtItsQualityAndStar) {
  table(
      "EquipTrade",
      "ID ChaStar Attribute1 Attribute2 Attribute4\n30001 [[3,1],[4,2]] [[1,10],[2,20]] [[0,0],[]] "
      "[[5,1],[6,2]]");
  // ChaStar pairs quality with star, and the position of the match picks the entry in each
  // attribute column: [4,2] is second, giving [2,20] and [6,2]. The empty second entry of
  // Attribute2 adds nothing. Without a match, as for star 9, the first entry is used.
  auto best = newPiece({.m_itemId = 30001, .quality = 4, .m_star = 2});
  EXPECT_EQ(best.m_rand_prop, (List<msg::EquipProp>{{.m_index = 2, .m_value = 20}}));
  EXPECT_EQ(best.m_beyond_prop, (List<msg::EquipProp>{{.m_index = 6, .m_value = 2}}));
  EXPECT_EQ(newPiece({.m_itemId = 30001, .m_star = 9}).m_rand_prop[0].m_index, 1);
  EXPECT_TRUE(newPiece({.m_itemId = 1}).m_rand_prop.empty());
}

TEST_F(Shared, AFilmIsShownOnceToEachPlayer) {
  table("Item", "ID Name Cinematic\n1 Crown crowning\n2 Hat \"\"");
  // Player 5 comes twice and sees the film once, and player 6 has a showing of his own: two films.
  // The callback runs whether or not a film plays, hence four ends, including the hat that has
  // none.
  for (int64_t player : {5, 5, 6}) {
    receive(msg::PlayerBaseInfo{.m_id = player});
    playItemFilm(1, 0, does("end"));
  }
  playItemFilm(2, 0, does("end"));
  const auto& asked = headless::scene().hostRequests;
  EXPECT_EQ(std::ranges::count(asked, "PlayCinematic crowning"), 2);
  EXPECT_EQ(did, "end end end end ");
}

TEST_F(Shared, StagesFillABar) {
  barScreen.Open();
  Node slider = headless::findScreen("BarPanel").child("Model");
  auto shown = [=] { return headless::widget(slider).slider->value; };
  const int64_t thresholds[] = {10, 30, 60};
  // The ratio is the width of the first stretch, against 1 for each of the others. With 1, 20 lies
  // half-way through the second third: 1/3 + 1/6 = 0.5. With 0 the first stretch vanishes and the
  // same 20 gives 0.25; with 0.5 it takes 0.5 / 2.5 = 0.2, of which 5 fills half, 0.1.
  const std::tuple<int64_t, double, double> cases[] = {{0, 1, 0},     {5, 1, 1 / 6.0}, {20, 1, 0.5},
                                                       {60, 1, 1},    {99, 1, 1},      {5, 0, 0},
                                                       {20, 0, 0.25}, {5, 0.5, 0.1}};
  for (auto [current, ratio, value] : cases) {
    fillStageBar(slider, thresholds, current, ratio);
    EXPECT_DOUBLE_EQ(shown(), value) << current << " with " << ratio;
  }
  fillStageBar(slider, {}, 5);
  EXPECT_EQ(shown(), 0);
  placeStageMark(slider, 300, 3, 3, 0);
  EXPECT_EQ(slider.position().x, 300);
}

TEST_F(Shared, RewardsAreThoseOfThePlayersTierAndCareer) {
  receive(msg::PlayerBaseInfo{.m_career = 1001});
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{16, 60}}});
  // Columns are tier, career, type, id, bound and count, and career 0 is for everyone. The player
  // is of career 1001 in tier 2, so the rows for 1003 and tier 1 drop out, and the short row {2}
  // is logged and skipped.
  const List<List<int64_t>> rows{
      {2, 0, 1, 2001, 1, 5}, {2, 1003, 1, 2002, 0, 1}, {1, 0, 1, 2003, 0, 1}, {2}, {2, 1001, 2, 11, 0, 9}};
  EXPECT_EQ(
      rewardsOfTier({{0, 1, 2}}, rows, RewardRows::counted),
      (List<TierReward>{
          {.itemId = 2001, .itemType = 1, .itemBind = 1, .itemNum = 5},
          {.itemId = 11, .itemType = 2, .itemNum = 9}}));
  EXPECT_TRUE(rewardsOfTier({}, rows, RewardRows::items).empty());
  EXPECT_TRUE(logged("没有奖励序号") && logged("entry 1 of a list of 1"));
  auto inTier = rewards(rows, 2),
       all = rewards({{0, 2, 11, 0, 9}, {1003, 1, 2001, 1, 5}, {1001, 1, 2002, 1, 1}});
  EXPECT_EQ(
      inTier,
      (List<ItemCellData>{
          {.m_itemId = 2001, .m_itemNum = 5, .m_bind = 1}, {.m_itemId = 1011, .m_itemNum = 9, .m_bind = 0}}));
  EXPECT_EQ(
      all,
      (List<ItemCellData>{
          {.m_itemId = 1011, .m_itemNum = 9, .m_bind = 0}, {.m_itemId = 2002, .m_itemNum = 1, .m_bind = 1}}));
  // Ids below 100 get 1000 added, as 11 became 1011 above: 99 turns into 1099, while 100 stays.
  EXPECT_EQ(
      rewards({{0, 1, 99, 1}, {0, 1, 100, 0}}),
      (List<ItemCellData>{{.m_itemId = 1099, .m_bind = 1}, {.m_itemId = 100, .m_bind = 0}}));
}

TEST_F(Shared, StarsTellWhatTheyAskFor) {
  table("DungeonBaseNew", "ID EvalCond\n1 [[2,0,1500],[4,0,1550],[5,7,3],[9,8,200],[14,0,20001],[99,0,4]]");
  table("SkillBase", "ID Name\n7 Fireball");
  table("Item", "ID Name\n20001 Potion");
  text("Havo_hint_text0", "clear");
  for (int64_t kind : {2, 4, 9, 14, 99}) text(str("Havo_hint_text", kind), str(kind, ": {0}"));
  text("Havo_hint_text5", "5: {0} {1}");
  barScreen.Open();
  Node rows = headless::findScreen("BarPanel").child("Model");
  // Index 0 is the plain clear condition and the EvalCond entries follow from 1, so six entries
  // make seven texts. Kinds 2, 4 and 9 divide their value by 100, 5 and 14 look up a name, and 99
  // prints its bare number.
  constexpr std::string_view texts[] = {"clear", "2: 15",      "4: 15.5", "5: Fireball 3",
                                        "9: 2",  "14: Potion", "99: 4"};
  for (int64_t index = 0; index < std::ssize(texts); ++index)
    EXPECT_EQ(addMainStarCondition(rows, {index, 1, true}).text(), texts[index]);

  table("MonsterBase", "ID Name\n8 Wolf");
  text("Havo_hint_text9", "9: {0} {1}");
  // This wording differs in three kinds: 4 keeps the raw 1550, 9 names monster 8 before the count,
  // and 14 keeps the item's id.
  constexpr std::string_view named[] = {"clear",     "2: 15",     "4: 1550", "5: Fireball 3",
                                        "9: Wolf 2", "14: 20001", "99: 4"};
  for (int64_t index = 0; index < std::ssize(named); ++index)
    EXPECT_EQ(addStarCondition(rows, {index, 1, true}).text(), Markup::withColour("white", named[index]));
  EXPECT_EQ(
      addStarCondition(rows, {0, 1, true}, MetColour::green).text(),
      Markup::withColour("'#5ACA2E'", "clear"));
  const Node missed = addStarCondition(rows, {.dungeonId = 1, .stars = 2}, MetColour::green);
  EXPECT_EQ(missed.text(), Markup::withColour("grey", "clear"));
  EXPECT_TRUE(headless::widget(missed.child("Image/2")).grey);
}

TEST_F(Shared, WhoHasWonNoDungeonComesToTheWholeStory) {
  openWayIn(202);
  tick();
  EXPECT_TRUE(isOpen("PlotMainPanel") && isOpen("QuickUseVitPanel"));
}

TEST_F(Shared, LargeNumbersAreShortened) {
  text("itemcount_count", "{0}w");
  // Shortening starts at 100000 and cuts instead of rounding up: 1100087 / 10000 gives 110.
  for (auto [number, shown] : {std::pair(99999, "99999"), {100000, "10w"}, {1100087, "110w"}})
    EXPECT_EQ(shortAmount(number), shown);
}

TEST_F(Shared, OneVoiceAtATime) {
  using headless::HostAnnouncement;
  SpeechManager::playSpeech("Sounds/speech/yd_53");
  SpeechManager::playSpeech("Sounds/speech/yd_54");
  tick(10);
  SpeechManager::playSpeech("Sounds/speech/yd_54");
  SpeechManager::stopAllSpeech();
  SpeechManager::playSpeech("Sounds/speech/yd_55");
  EXPECT_EQ(heard(HostAnnouncement::sound), "Sounds/speech/yd_53|Sounds/speech/yd_54|Sounds/speech/yd_55|");
}

TEST_F(Shared, AGridIsAsHighAsItsRows) {
  const Node grid = ScriptCallHost::TryOpenUIScene("Grid", 100);
  headless::widget(grid).grid = Node::Grid{{80, 100}, {5, 10}};
  for (int cell = 0; cell < 7; ++cell) headless::make("Cell", grid);
  // Seven cells in 3 columns make 3 rows, each 100 high plus 10 of spacing, the last one included:
  // 330. In 7 columns one row would need 110, but the height stays at the 440 of the case before,
  // so the order of the cases counts.
  for (auto [columns, height] : {std::pair(3, 330), {2, 440}, {7, 440}}) {
    GridTool::stretchGrid(grid, columns);
    EXPECT_EQ(grid.size().height, height);
  }
}

TEST_F(Shared, TheBattleTellsItsNumbers) {
  BattleStatusPanel.Open(
      {.second = {"Ranking", tells("ranking")},
       .lines = {
           {.tag = "myKill", .labelText = "Kills", .value = "0", .valueColor = "00FF00"},
           {.tag = "downTime",
            .labelText = "Ends in",
            .value = "{0}:{1}",
            .valueColor = "00FF00",
            .secondsLeft = 65}}});
  detours::cover(0);
  // The value arrives while the screen is covered and must show once it is uncovered.
  refreshBattleValue("myKill", "3");
  detours::uncover();
  EXPECT_EQ(read("BattleLeftPanel", "myKill/Value"), Markup::withColour("#00FF00", "3"));
  EXPECT_EQ(read("BattleLeftPanel", "downTime/Value"), Markup::withColour("#00FF00", "01:05"));
  refreshBattleValue("myKill", "4", false);
  EXPECT_FALSE(sees("BattleLeftPanel", "myKill"));
  press("BattleLeftPanel", "Second");
  EXPECT_EQ(did, "ranking=1 ");

  barScreen.Open();
  BattleStatusPanel.Open(
      {.parent = headless::findScreen("BarPanel").child("Model"),
       .lines = {{.tag = "myKill", .labelText = "Kills", .value = "5"}}});
  EXPECT_TRUE(sees("BarPanel", "myKill/Value"));
  barScreen.Close();
  tick();
  EXPECT_FALSE(isOpen("BattleLeftPanel")) << "it goes with the battle's screen";
}

TEST_F(Shared, TheWayThereShowsOnce) {
  auto effects = [] {
    return std::ranges::count(
        headless::announcements(), headless::HostAnnouncement::effect, &headless::HostAnnouncement::kind);
  };
  callByPath("UIVFXPlayer.stopPathFindingVFX");
  // The second play adds nothing while the first effect lasts; clear lets the next one start anew.
  // The announcements are not emptied in between, so the count goes from 1 to 2.
  for (int i = 0; i < 2; ++i) callByPath("UIVFXPlayer.playPathFindingVFX");
  EXPECT_EQ(effects(), 1);
  callByPath("UIVFXPlayer.clear");
  callByPath("UIVFXPlayer.playPathFindingVFX");
  EXPECT_EQ(effects(), 2);
}

}  // namespace
