/*
 * Tests the storm dragon city: when it opens, whose borders the player may enter, how the player
 * is led between maps, and the praise of its statues. The fixture opens the feature and puts three
 * servers into two groups; enter() then places the player on a map. Going somewhere may take
 * several steps, a walk to a gate and, after the next map has loaded, another walk or a request,
 * so the tests feed in map results and read the recorded walks. The statues keep the server's last
 * reply, the day's choices and the texts seen so far.
 */
#include "features/wars/storm/StormDCManager.h"

#include "core/Module.h"
#include "features/dungeons/FBManager.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/BenefitManager.h"
#include "schema/FBManager.h"
#include "schema/MarryManager.h"
#include "schema/VariantDataSetInfo.h"
#include "schema/WorldServer.h"
#include "tests/Game.h"

namespace {

using namespace StormDCManager;

constexpr int64_t ours = 12, ally = 14, stranger = 16, mainCity = 2000000, demonSquare = 2370001;

struct StormCity : InGame {
  StormCity() {
    opens({319, 320});
    PlayerPrefs::SetInt("ServerID", ours);
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{262}, {263}}});
    // Each entry is a server and its group. Ours and ally share group 3, which opens their borders
    // to each other; stranger is in group 4.
    receive(msg::GS2U_dragon_city_info_more{.m_more_list = {{ours, 3}, {ally, 3}, {stranger, 4}}});
    forgetSent();
  }
  // The border's owner has to be told before the map result, so that it is known on arrival. What
  // arriving sends or walks is dropped at the end, and a test sees only what it causes itself.
  void enter(int64_t map, int64_t border = 0) {
    receive(msg::GS2U_player_enter_server_id{.m_server_id = border});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
    forgetSent();
    walked();
  }
  static std::string walked() {
    std::string all;
    // Taking the list leaves it empty, so a call reports just the walks since the one before;
    // other requests in it are dropped.
    for (const auto& asked : std::exchange(headless::scene().asked, {}))
      if (asked.starts_with("MoveTo")) all += asked + ";";
    return all;
  }
};

TEST_F(StormCity, OpensOnceTheWorldServerHasGrown) {
  EXPECT_TRUE(StormDCManager::isOpen(true) && isOpenPraise(true));
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 8});
  EXPECT_FALSE(StormDCManager::isOpen() || isOpenPraise());
  EXPECT_EQ(floatTexts(), "");
  // Both calls run, since || goes on to the second when the first gives false, and so both texts
  // appear. Without the argument, as above, the refusal is silent.
  EXPECT_FALSE(StormDCManager::isOpen(true) || isOpenPraise(true));
  EXPECT_EQ(floatTexts(), "Storm dragon city isn't open yet.|The statues can't be praised yet.");
}

TEST_F(StormCity, TellsWhoseBorderThePlayerIsOn) {
  // 1 is the own border and 2 that of another server. Off the border map the answer is 0, even
  // with another server's ID still set.
  const std::tuple<int64_t, int64_t, int64_t> cases[] = {
      {BorderMapId, ours, 1}, {BorderMapId, ally, 2}, {StormDCMapId, ally, 0}, {mainCity, ally, 0}};
  for (auto [map, border, kind] : cases) {
    enter(map, border);
    EXPECT_EQ(callFeature("StormDCManager.GetBorderTypeByScript"), Value(kind)) << map << " " << border;
  }
}

TEST_F(StormCity, OnlyBordersOfTheOwnGroupLetThePlayerIn) {
  EXPECT_TRUE(CanGoTheBorderMap(ours) && CanGoTheBorderMap(ally));
  // Server 99 is in no group and is refused like a stranger. Only an empty list lets everyone in,
  // as the end of the test shows.
  EXPECT_FALSE(CanGoTheBorderMap(stranger) || CanGoTheBorderMap(99));
  EXPECT_EQ(GetMoreStormDCAllBorderNum(), 2);
  ReqGoBorder(stranger);
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  // Taking this message out first lets the next line prove that no request to enter went along
  // with it.
  sent<msg::U2GS_dragon_city_info>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_dragon_city_info_more{});
  EXPECT_TRUE(CanGoTheBorderMap(stranger)) << "nobody has told of them";
}

TEST_F(StormCity, AnothersBorderIsLeftThroughItsGate) {
  enter(BorderMapId, ally);
  // From another's border a direct map change is held back: the player walks to the gate and is
  // told why.
  FBManager::U2GS_RequestEnterMap(mainCity);
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0;");
  EXPECT_EQ(floatTexts(), "First leave this border through its gate.");
  EXPECT_TRUE(sentNothing());

  // The praise needs two stages: out through the gate, then, once the city has loaded, on to the
  // statues, where their info is requested. The goal has to outlast the change of map.
  GoToPraise();
  tick();
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0;");
  EXPECT_EQ(floatTexts(), "");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = StormDCMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 57.0 54.5;");
  tick();
  sent<msg::U2GS_dragon_city_statue_info>();

  receive(msg::GS2U_player_enter_server_id{.m_server_id = ally});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = BorderMapId});
  // The scene reports no map yet, so the answer must come from the map the server last named.
  headless::scene().mapId = 0;
  EXPECT_TRUE(IsInOtherBorder(true)) << "its scene hasn't loaded";
  sent<msg::U2GS_dragon_city_enter>();
}

TEST_F(StormCity, LeadsToTheOtherBorders) {
  enter(StormDCMapId);
  GoToOtherMap(ally);
  EXPECT_EQ(walked(), "MoveTo 0.0 90.0;");
  GoToOtherMap(ours);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ours);
  GoToOtherMap(stranger);
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  forgetSent();

  enter(BorderMapId, ally);
  GoToOtherMap(ally);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ally);
  // The city lies between two borders, so the walk first leads to the gate at 20 30, and the rest
  // waits for the city's map result.
  GoToOtherMap(ours);
  tick();
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0;");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = StormDCMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 10.0 90.0;") << "on to the gate of that border";
}

TEST_F(StormCity, AFightIsntLeftByAccident) {
  enter(demonSquare);
  GoToOtherMap(0, mainCity);
  tick();
  // Cancelling must also forget the journey, and asking again has to bring up a new confirmation.
  press("NewConfirm", "Cancel");
  EXPECT_TRUE(sentNothing());
  GoToOtherMap(0, mainCity);
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, mainCity);
}

TEST_F(StormCity, TheMiddleStatueIsTheLast) {
  ReqStatueInfo(true);
  // The server tells of one statue, yet all five are listed, the others with m_haveInfo unset.
  // 2106012 has the highest ID but stands third.
  receive(msg::GS2U_dragon_city_statue_info{.m_statue_list = {{.m_manor_id = 2106012, .m_up_num = 7}}});
  std::string order;
  for (const Statue& statue : StatueList()) order += str(statue.m_manor_id, statue.m_haveInfo ? "! " : " ");
  EXPECT_EQ(order, "2106008 2106009 2106012! 2106010 2106011 ");
  tick();
  EXPECT_TRUE(isOpen("StormDragonCityPraisePanel"));

  receive(msg::GS2U_dragon_city_statue_info{.m_error_code = 3});
  EXPECT_TRUE(StatueList().empty());
}

TEST_F(StormCity, EachDayHasItsChoices) {
  // Two bits belong to each statue, from bit 1 on: bit 1 praises 2106008 and bit 2 disapproves.
  // Four statues further, 2106012 has 2 * 4 + 2 = 10 for disapproval. With both bits set praise
  // wins; bit 0 means nothing, and IDs outside the five stay undecided whatever is set.
  const std::tuple<int64_t, int64_t, Praise> cases[] = {
      {0b10, 2106008, praised},        {0b110, 2106008, praised},          {0b100, 2106008, disapproved},
      {1 << 10, 2106012, disapproved}, {1 << 10, 2106011, undecided},      {1, 2106008, undecided},
      {-1, 2106007, undecided},        {(1 << 10) - 1, 2106013, undecided}};
  for (auto [bits, manor, choice] : cases) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{15, bits}}});
    EXPECT_EQ(GetPraiseState(manor), choice) << bits << " " << manor;
  }
}

TEST_F(StormCity, AsksOnlyForTextsThatItLacks) {
  receive(msg::GS2U_dragon_city_text_info{
      .m_manor_id = 2106009, .m_text_list = {{.m_index = 4}, {.m_index = 5}}});
  // A later reply goes in front as a block with its own order kept: 7, 6 before 4, 5.
  receive(msg::GS2U_dragon_city_text_info{
      .m_manor_id = 2106009, .m_text_list = {{.m_index = 7}, {.m_index = 6}}});
  std::string order;
  for (const auto& text : BarrageInfo(2106009)) order += str(text.m_index);
  EXPECT_EQ(order, "7645");
  ReqBarrage(2106009);
  // The request names the newest index held, 7, so that the server can send what came after; a
  // statue without texts asks from 0.
  EXPECT_EQ(sent<msg::U2GS_dragon_city_text_info>().m_last_index, 7);
  ReqBarrage(2106008);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_text_info>().m_last_index, 0);
}

}  // namespace
