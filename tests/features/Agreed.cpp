#include "core/timer.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/recharge/LimitedGiftsManager.h"
#include "features/welfare/WelfareManager.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "headless/Clock.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "schema/GameMessageManager.h"
#include "schema/WelfareManager.h"
#include "schema/WheelManager.h"
#include "schema/signIn.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"

// The server tells another price while a question is open, or a window that asks how many: the player's yes
// then buys nothing.

namespace {

constexpr int64_t noon = 1'700'049'600, later = noon + 86400, bound = 0, diamonds = 11;

struct Agreed : InGame {
  using Activity = PromotionCenterManager::Activity;

  Agreed() {
    headless::clock::set(double(noon));
    timer::set_cur_ser_time(double(noon));
    opens({86, 87, 109, 156, 243});
    for (int64_t number : {9, 12, 27, 32}) ServerSwitchManager::setSwitch(number, true);
    text("Notice_Changed", "look again");
    table("Item", "ID Name\n5 Herb\n20005 Egg\n1000 Bound\n1011 Diamonds");
    money(bound, 5);
    money(diamonds, 2000);
    forgetSent();
  }

  void tell(Activity told, PromotionCenterManager::Player player = {}) {
    told.m_id = player.m_id = 3;
    if (!told.m_startTime) told.m_startTime = noon;
    told.m_endTime = told.m_showEndTime = later;
    receive(msg::GS2U_updatePlayerActivityData{player});
    receive(msg::GS2U_sendActivityBaseList{.m_activity_list = {told}});
  }
  static int64_t asked(const RecordType& type) {
    return std::ranges::count_if(
        headless::net::sentRecords(), [&](const auto& request) { return request.id == type.id; });
  }
};

TEST_F(Agreed, APriceIsPaidOnlyAsItWasTold) {
  const auto page = [](int64_t type) { return [type] { ActivityKind::of(type).page->Open(3); }; };
  const std::pair<std::string_view, std::string_view> question{"NewConfirm", "Buttons/1"},
      window{"PromotionBuyPanel", "Btn_Buy"}, exchange{"PromotionExchangePanel", "Btn_Buy"};
  const struct {
    std::string_view what;
    Function<void(int64_t price)> tell;
    Callback<> open;
    std::pair<std::string_view, std::string_view> buy, agree;
    const RecordType& request;
  } purchases[] = {
      {"a gift",
       [&](int64_t price) {
         receive(msg::GS2U_TimeLimitGiftUpdate{
             {{.m_giftID = 7,
               .m_triTime = noon,
               .m_endTime = later,
               .m_coinType = bound,
               .m_price = price}}});
       },
       [] { LimitedGiftsManager::openGifts(); },
       {"LimitPanel", "Gifts/0/Btn_Buy"},
       question,
       msg::U2GS_BuyTimeLimitGift::type},
      {"a turn of a wheel",
       [&](int64_t price) {
         const msg::RouletteRecord wheel{
             .m_id = 7,
             .m_type = 1,
             .m_pic_list = {"8", "", "3"},
             .m_endTime = later,
             .m_times = {1, 10},
             .m_pro_list = {{2, bound, price, 1}}};
         receive(msg::GS2U_sendLookRoulette{{wheel}});
         receive(msg::GS2U_sendRouletteInfo{{wheel}});
       },
       [] { WheelManager::WheelPanel.named("rotaryPanel_3").Open({.id = 7}); },
       {"rotaryPanel_3", "Turn 1x"},
       question,
       msg::U2GS_rouletteDraw::type},
      {"a good for VIPs",
       [&](int64_t price) { receive(msg::GS2U_sendVipWeeklyShop{{{{6, 0, 0, 2, 5, 1, bound, price}}}}); },
       [] { WelfareManager::WelfareMainPanel.Open({WelfareManager::vip}); },
       {"LoginGiftMainPanel", "Awards/List/1/Btn_Claim"},
       question,
       msg::U2GS_takeWelfare::type},
      {"a tier of the pass",
       [&](int64_t price) {
         Activity season{.m_type = 16};
         season.m_glory_badge.m_reward_list = {{.m_level = 1}};
         season.m_glory_badge.m_consume_list = {
             {.m_coin_id = bound, .m_coin_num = price, .m_recharge_coin = "0"}};
         tell(season);
       },
       [] { BattlePassManager::BattlePassBuyTiersPanel.Open(); },
       {"BattlePassBuyPanel", "First/Btn_Buy"},
       question,
       msg::U2GS_UpGloryBadgeReq::type},
      {"a good of the pass",
       [&](int64_t price) {
         Activity season{.m_type = 16};
         season.m_glory_badge.m_reward_list = {{.m_level = 1}};
         tell(
             season,
             {.m_player_glory_badge = {
                  .m_battle_lv = 1,
                  .m_shop = {
                      {.m_shop_id = 2, .m_goods_id = 11, .m_item = {5, 1}, .m_price = {diamonds, price}}}}});
       },
       [] { BattlePassManager::openScreen(BattlePassManager::store); },
       {"BattlePassStorePanel", "Goods/0/Btn_Buy"},
       window,
       msg::U2GS_BuyGloryBadgeGoodsReq::type},
      {"a bundle",
       [&](int64_t price) {
         tell(
             {.m_type = 3, .m_shop_list = {{.m_shopID = 7, .m_buyItem_list = {{5, 2, 1, diamonds, price}}}}});
       },
       page(3),
       {"PromotionNew_Task", "Lines/0/Button"},
       window,
       msg::U2GS_activityAction::type},
      {"goods with a discount",
       [&](int64_t price) {
         tell(
             {.m_type = 11,
              .m_dcs_shop = {
                  {.m_shop_id = 1, .m_goods_id = 7, .m_item = {5, 9, 1}, .m_price = {diamonds, price}}}});
       },
       page(11),
       {"PromotionNew_Task", "Lines/0/Button"},
       window,
       msg::U2GS_activityAction::type},
      {"an exchange",
       [&](int64_t price) {
         own(20005, 2000);
         tell(
             {.m_type = 4,
              .m_exchange_list = {
                  {.m_changeID = 5, .m_cost_list = {{20005, price}}, .m_get_list = {{5, 1}}}}});
       },
       page(4),
       {"PromotionNew_Task", "Lines/0/Button"},
       exchange,
       msg::U2GS_activityAction::type},
      {"a ticket",
       [&](int64_t price) {
         tell(
             {.m_type = 10,
              .m_activityList = {{.m_id = 4}},
              .m_ticket_list = {{.m_type = bound, .m_price = price}}});
       },
       page(10),
       {"PromotionNew_Task", "Buttons/0"},
       question,
       msg::U2GS_activityAction::type},
      {"a day that was missed",
       [&](int64_t price) {
         tell(
             {.m_type = 113,
              .m_startTime = noon - 86400,
              .m_f_sign_list = {
                  {.m_id = 4,
                   .m_type = 2,
                   .m_cond_list = {{1, 2, 100, 2, bound, price}},
                   .m_award_list = {{.m_day = 1, .m_type = 1, .m_id = 5, .m_num = 1}}}}});
       },
       page(113),
       {"PromotionNew_SignIn", "Lines/0/Button"},
       question,
       msg::U2GS_activitySign::type},
      {"a donation",
       [&](int64_t price) {
         own(20005, 2000);
         tell({.m_type = 127, .m_donate_roulette = {{.m_consWay = {{1, 20005, price}}}}});
       },
       page(127),
       {"PromotionNew_Donation", "Buttons/0"},
       {"DonationSelectPanel", "Btn_Buy"},
       msg::U2GS_activityAction::type},
      {"what the points of a wheel buy",
       [&](int64_t price) {
         receive(msg::GS2U_sendRouletteInfo{
             {{.m_id = 7,
               .m_changeInfo_list = {
                   {.m_index = 1,
                    .m_integral = price,
                    .m_changeTimes = 3,
                    .m_item = {.m_tp = 1, .m_p1 = 5}}}}}});
         receive(msg::GS2U_sendRouletteSaveInfo{{{.m_changeIntegral = 2000}}});
       },
       [] { WheelManager::WheelShopPanel.Open(7); },
       {"RotaryShopPanel", "Goods/0/Btn_Exchange"},
       exchange,
       msg::U2GS_rouletteTake::type},
      {"a good of a store of the player's own",
       [&](int64_t price) {
         tell(
             {.m_type = 114, .m_m_shop_list = {{4, 600}}},
             {.m_player_mystery = {
                  {.m_shop_id = 4, .m_cur_turns = 2, .m_goods_list = {{2, {5, 1, 0}, {bound, price}}}}}});
       },
       page(114),
       {"PromotionNew_MysteryStore", "Lines/0/Button"},
       question,
       msg::U2GS_activityAction::type},
  };
  for (const auto& [what, tell, open, buy, agree, request] : purchases) {
    SCOPED_TRACE(what);

    tell(30);
    open();
    for (const int64_t price : {900, 30}) {
      tell(30);
      tick();
      press(buy.first, buy.second);
      tick();
      tell(price);
      forgetSent();
      floatTexts();
      press(agree.first, agree.second);
      EXPECT_EQ(asked(request), price == 30);
      EXPECT_EQ(floatTexts(), price == 30 ? "" : "look again");
    }
    receive(msg::GS2U_GenErrorNotify{.m_errorCode = 1});
    tick(2.5);
    while (headless::pressBack()) tick();
  }
}

}  // namespace
