/*
 * Calls features through callFeature, with the function's name as text and its arguments as a list
 * of Values, and compares what comes back. plain turns a result into a short string, so that one
 * expected text covers numbers, flags and nested lists. Where an answer has to wait for the
 * server, a test passes in a callback, feeds the server's message with receive and then checks
 * what the callback wrote down or which panel opened. Jumps end in a target defined here, which
 * keeps the latest request in asked.
 */
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/str.h"
#include "schema/FlameDemonManager.h"
#include "schema/QuizManager.h"
#include "schema/ShopManager.h"
#include "schema/VipManager.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"
#include "shared/ways/JumpTarget.h"
#include "tests/Game.h"

namespace {

// Inside a list, texts and empty values are left out, so an expected (7 0) says nothing about
// entries of those kinds. An empty list gives (), while an empty value gives nil.
std::string plain(const Value& value) {
  if (value.empty()) return "nil";
  if (value.isText()) return value.text();
  if (!value.isList()) return value.isTruth() ? (value.truth() ? "yes" : "no") : str(value.whole());
  std::string all;
  for (const Value& one : value.list())
    if (one.isTruth() || one.isWhole() || one.isList()) all += (all.empty() ? "" : " ") + plain(one);
  return "(" + all + ")";
}

JumpRequest asked;
const JumpTarget target{{4242}, [](const JumpRequest& to) { asked = to; }};

TEST_F(InGame, OthersAskWithPlainValues) {
  table("vipFun", "ID tempVIP VIP0 VIP1 VIP2 VIP3\n3009 1 4 5 7 9");
  // The second argument picks the column: 2 reads VIP2, which holds 7. Without it the 4 of VIP0 is
  // expected.
  EXPECT_EQ(plain(callFeature("VipManager.GetVipFunData", {3009, 2})), "(7 0)");
  EXPECT_EQ(plain(callFeature("VipManager.GetVipFunData", {3009})), "(4 0)");
  EXPECT_EQ(plain(callFeature("VipManager.GetCurrMaxVipLv")), "(0 0)");
  EXPECT_EQ(plain(callFeature("PromotionCenterManager.GetMultyNew", {3})), "no");
  EXPECT_TRUE(callFeature("KingOfDragonCityManager.GetOpenWeeks").empty());
  EXPECT_TRUE(callFeature("TheOmenManager.GetCurMapBossList").empty());
  EXPECT_EQ(plain(callFeature("WorldServerManager.isOpenWorldServer")), "no");
  EXPECT_EQ(callFeature("WorldServerManager.GetServerIDByName", {"12_Oakham"}).text(), "[12]");

  table("ItemShortcutShop", "ID ShopId\n2001 31\n2002 31");
  std::string told;
  const Value::Function hears = [&](std::span<const Value> given) {
    told = plain(given[0]);
    return Value();
  };
  callFeature(
      "ShopManager.GetShopGoodsMsgByNoShopId",
      {Value::Values{Value::Values{2001, 3}, Value::Values{2002, 1}}, hears});
  EXPECT_EQ(sent<msg::U2GS_GetShopDataInfoReq>().m_data_list[0].m_item_id_list, (List<int64_t>{2001, 2002}));
  receive(msg::GS2U_GetShopDataInfoRet{
      .m_data_list = {
          {31,
           100,
           {{.m_item = {2001, 1}, .m_currency1 = {11, 20, 25}, .m_buyNum = 1},
            {.m_item = {2002, 1}, .m_currency1 = {1, 7, 7}}}}}});
  // Three of 2001 at 20 each make 60, then come the currency 11, the 1 already in m_buyNum and the
  // old price 25. One of 2002 costs 7, and its missing m_buyNum reads as 0.
  EXPECT_EQ(told, "((2001 60 11 1 25) (2002 7 1 0 7))");
  money(CurrencyType::diamonds, 100);
  callFeature(
      "ShopManager.OpenQuickBuyMoreNShopId",
      {Value::Values{Value(Value::Values{2001, 3})}, {}, {}, {}, true});
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 3) << "without a question";
  receive(msg::GS2U_ShopBuyAckNew{});
  tick(1);

  table("ShopShow", "ID Type\n31 1");
  // Both numbers differ from 1 and from each other, so the count sent at the end shows that
  // Btn_Max went up to most and didn't stay at first.
  constexpr int64_t first = 4, most = 6;
  callFeature(
      "ShopManager.OpenQuickBuyNShopId", {2001, {}, {}, Value::Values{{}, {}, first, most, "Take them"}});
  receive(msg::GS2U_ShopDataListAck{
      .m_shopID = 31, .m_shopInfo = {31, 100, {{.m_item = {2001, 1}, .m_currency1 = {11, 1, 1}}}}});
  tick();
  EXPECT_EQ(read("buyPreviewPanel", "Btn_Buy/Text"), "Take them");
  press("buyPreviewPanel", "Btn_Max");
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, most);
}

TEST_F(InGame, OthersGetWhatTheyAskFor) {
  table("ChangeRole", "Career Lv Name\n1004 0 Bow");
  table("ShopShow", "ID Type OpenCondition\n1 1 []\n5 1 [[1,2,99]]");
  opens({70});
  money(CurrencyType::boundDiamonds, 500);
  forgetSent();
  std::string heard;
  // The three callbacks write into the same string, so heard shows which of them ran and in what
  // order.
  const Value leave = asValue([&] { heard += "leave "; }), back = asValue([&] { heard += "back "; }),
              answer = Value::Function([&](std::span<const Value> given) {
                heard += plain(given[0]) + " ";
                return Value();
              });
  // The purse holds 500, so a price of 501 lacks 1 and the text "502" lacks 2. For 500.5 the
  // missing half counts as a whole 1.
  const std::tuple<const char*, List<Value>, const char*> cases[] = {
      {"UpCareerManager.GetCareerName", {}, "Bow"},
      {"ItemBagBaseClass.GetItemCount", {}, "0"},
      {"GetIconSprite.CheckOutMountAndHero", {}, "nil"},
      {"GetIconSprite.GetCampStr", {4}, "nil"},
      {"GetIconSprite.GetPlayerHead", {3, 1004}, "nil"},
      {"CfgComFunc.GetTextStringByString", {"NoSuchText"}, "nil"},
      {"ModelManager.getScript2DLayerUtils", {-1}, "nil"},
      {"ShopManager.CheckShopIdShowReturnLockStr", {1}, "(yes)"},
      {"ShopManager.CheckShopIdShowReturnLockStr", {5}, "(no)"},
      {"PlayerInfo.checkCurrencyEnough", {CurrencyType::boundDiamonds, 501, answer}, "(no 1)"},
      {"PlayerInfo.checkCurrencyEnough", {CurrencyType::boundDiamonds, "502"}, "(no 2)"},
      {"PlayerInfo.CheckCurrencyEnough", {CurrencyType::boundDiamonds, 500.5}, "(no 1)"},
      {"DressManager.OpenDressChildPanel", {2, back}, "nil"},
      {"OpenUI.Open", {999, {}, {}, leave, back}, "nil"},
      {"UIJumpManager.JumpUI", {4242, leave, back, 1, 2, 3, 4, 5, 6}, "nil"},
      {"XOManager.RequestOpenPanel", {back}, "nil"},
      {"YanmoManager.RequestOpenPanel", {back, false}, "nil"}};
  for (const auto& [function, given, told] : cases)
    EXPECT_EQ(plain(callFeature(function, given)), told) << function;
  // The 2 comes from answer, back from OpenDressChildPanel, and one leave each from OpenUI.Open
  // and JumpUI. The two RequestOpenPanel calls have added nothing by now, as their replies are
  // still to come.
  EXPECT_EQ(heard, "2 back leave leave ");
  // The arguments after the two callbacks are single digits, so this joined text proves which
  // field each one lands in: the third and fourth go to extra1 and extra2, ahead of p3 and p4.
  EXPECT_EQ(str(asked.p1, asked.p2, asked.extra1, asked.extra2, asked.p3, asked.p4), "123456");
  receive(msg::GS2U_RequestXOInfoRet{});
  receive(msg::GS2U_RequesYanMoInfoRet{});
  tick();
  EXPECT_TRUE(isOpen("XOPanel"));
  EXPECT_FALSE(isOpen("YanmoMainPanel"));
}

}  // namespace
