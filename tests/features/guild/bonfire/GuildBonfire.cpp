#include "features/guild/bonfire/GuildBonfire.h"

#include "core/Module.h"
#include "headless/Clock.h"
#include "schema/VariantDataSetInfo.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

using namespace GuildBonfire;

struct Fire : GuildCamp {
  static constexpr int64_t midnight = 1'700'006'400, start = 75'600, end = 77'400;

  Fire() {
    headless::clock::setZone("UTC");
    table(
        "globalSetup",
        "ID Param\nBarbecue_EXP_DoubleMajor 20\nBarbecue_BuffExpMax 25\nGuildRedPacket_NotVIPNum 50\n"
        "GuildRedPacket_VIPNum 90");
    table(
        "globalSetupText",
        "ID Param2\nBarbecue_Buff_text1 [[0,15]]\nBarbecue_Buff_text2 [[0,15]]\nBarbecue_EXP_Time [[0,600]]");
    text("GuildBonfireHarvist_Rate", "{0}% of {1}%");
    text("GuildBonfireHarvist_SitBeside", "Beside {0}");
    text("RedPackage_From", "From {0}");
    text("Barbecue_Start_Timetext12", "None left");
    text("Zmhb_sxts", "Enough; subscribers may take {0}");
    logIn();
    timer::set_cur_ser_time(midnight + start + 60);
  }
  ~Fire() override { headless::clock::reset(); }
  void arrive(const List<msg::RedEnvelope>& envelopes) {
    receive(msg::GS2U_Red_EnvelopeNotify{.m_red_Envelope = envelopes});
    tick();
  }
};

TEST_F(Fire, GivesMoreInCompanyAndForRoasts) {
  receive(msg::GS2U_GuildCamp_ActivityTimeRet{.m_start_time = start, .m_end_time = end});
  EXPECT_EQ(GetStartTime(), "21:00-21:30");
  enter(camp);
  press("BanquetRewardInfo", "Btn_Bonfire");
  receive(
      msg::GS2U_Guild_Camp_PlayerNotify{.m_playerInfo = {{1, "Mira"}, {2, "Tom"}, {3, "Ann"}, {4, "Bo"}}});
  receive(msg::GS2U_Guild_Camp_PlayerLeave{.m_playerId = 4});
  receive(
      msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{5, 2, 0}, {6, 0, 3}, {7, 4, 0}, {8, 0, 0}}});
  EXPECT_EQ(column("GuildBonfireHarvist", "Neighbours", ""), "Beside Tom|Beside Ann");
  press("GuildBonfireHarvist", "Neighbours/1");
  EXPECT_EQ(sent<msg::U2GS_Guild_Camp_Seat>().m_seat_id, 6);

  asked();
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 1}, {5, 0, 0}}});
  EXPECT_EQ(asked(), "ClearPlayerSit 2|GuildSceneLoadSetInfo 6:3+1 7:4+0|") << "Ann only moved over";
  EXPECT_EQ(GetPairPlayerName(), "Ann");
  receive(msg::GS2U_Guild_Camp_SeatRecord{.m_cost_time = 500, .m_curr_exp = 40});
  const int64_t now = midnight + start + 60;
  receive(msg::GS2U_Guild_Camp_BuffNotify{.m_buffInfo = {{1, 1, now + 100}, {2, 2, now + 50}}});
  EXPECT_EQ(read("GuildBonfireHarvist", "Sits/Rate"), "145% of 145%");
  EXPECT_EQ(asked(), "RefreshBBQModel Prefabs/Item/shaokao_yang|");
  timer::set_cur_ser_time(double(now + 60));
  EXPECT_EQ(RefreshAddPercent().percent, 135);
  EXPECT_EQ(asked(), "RefreshBBQModel Prefabs/Item/shaokao_zhu|");

  callFeature("GuildBonfire.CellTime", {99.0, 10});
  EXPECT_EQ(selfBonefireExp(), 50);
  EXPECT_FALSE(isOpen("GuildBonfireFinish"));
  callFeature("GuildBonfire.CellTime", {1.0, 10});
  EXPECT_EQ(RefreshAddPercent().percent, 0);
  press("GuildBonfireFinish", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_Guild_Camp_Quit_Seat>().m_seat_id, 6);
  EXPECT_FALSE(PlayerIsHappying());
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{5, 2, 0}}});
  EXPECT_FALSE(PlayerIsHappying()) << "only Tom sat down, and nobody has yet told that the player rose";

  enter(city);
  enter(camp);
  asked();
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 1}}});
  EXPECT_EQ(asked(), "GuildSceneLoadSetInfo 6:3+1|RefreshBBQModel Prefabs/Item/shaokao_zhu|")
      << "the scene is a new one";
  sent<msg::U2GS_Guild_Camp_SeatRecord_request>();
  EXPECT_GT(RefreshAddPercent().percent, 0) << "it may be another day";
  receive(msg::GS2U_Guild_Camp_SeatCouple_Notify{.m_seatCouple = {{6, 3, 0}}});
  EXPECT_FALSE(PlayerIsHappying()) << "the server has made them rise";
}

TEST_F(Fire, EnvelopesAreOfferedOnceAndInTheirOrder) {
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom", .m_time = 30},
       {.m_id = 2, .m_type = 2, .m_sender_name = "Ann", .m_time = 10},
       {.m_id = 3, .m_type = ofCamp, .m_sender_name = "Bo"},
       {.m_id = 4, .m_type = ofWealth, .m_sender_name = "Mira", .m_title = "7"}});
  tick();
  EXPECT_EQ(read("RedPackage", "From"), "From Ann") << "Bo's is for those in the camp";
  arrive({{.m_id = 1}, {.m_id = 2}});
  EXPECT_EQ(GetRedCount(), 2);

  press("RedPackage", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_RedEnvelop_Rest_Number>().m_id, 2);
  EXPECT_EQ(read("RedPackage", "From"), "From Ann") << "it isn't taken yet";
  receive(msg::GS2U_RedEnvelop_Rest_NumberRet{.m_rest_number = 1});
  press("OpenRedPackage", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_Red_Envelope_Take>().m_id, 2);
  receive(msg::GS2U_Red_Envelope_TakeRet{.m_type = 2, .m_sender_name = "Ann", .m_gold = 12});
  EXPECT_FALSE(isOpen("OpenRedPackage"));
  EXPECT_EQ(GotRedGold(), 12);
  EXPECT_EQ(read("RedPackage", "From"), "From Tom");
  tick(3);
  EXPECT_FALSE(isOpen("OpenRedVfxPanel"));
  back();

  floatTexts();
  press("RedPackage", "Btn_Open");
  receive(msg::GS2U_RedEnvelop_Rest_NumberRet{});
  EXPECT_EQ(floatTexts(), "None left");
  EXPECT_FALSE(isOpen("RedPackage"));
}

TEST_F(Fire, WhoGoesToTheCampLeavesTheirEnvelopes) {
  arrive({{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"}});
  tick();
  EXPECT_EQ(read("RedPackage", "From"), "From Tom");
  EXPECT_FALSE(EnterMap());
  EXPECT_FALSE(isOpen("RedPackage"));
}

TEST_F(Fire, AfterALostConnectionOnlyThoseWaitThatComeAgain) {
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"}, {.m_id = 2, .m_type = 2, .m_sender_name = "Ann"}});
  headless::loseConnection();
  arrive({{.m_id = 2, .m_type = 2, .m_sender_name = "Ann"}});
  tick();
  EXPECT_EQ(GetRedCount(), 1);
  EXPECT_EQ(read("RedPackage", "From"), "From Ann");
  arrive({});
  EXPECT_FALSE(isOpen("RedPackage"));
  arrive({{.m_id = 3, .m_type = ofWedding, .m_sender_name = "Ann"}});
  tick();
  EXPECT_FALSE(isOpen("RedPackage")) << "weddings have theirs in their hall";
}

TEST_F(Fire, ThereIsOnlySoMuchGoldADay) {
  receive(msg::GS2U_VariantDataSet{2, {{81, 50}}, {}});
  arrive({{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"}, {.m_id = 2, .m_type = ofWedding}});
  tick();
  EXPECT_FALSE(isOpen("RedPackage"));
  PushRedPackge();
  EXPECT_EQ(GetRedCount(), 1);
  press("RedPackage", "Btn_Open");
  EXPECT_EQ(floatTexts(), "Enough; subscribers may take 90");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(GetRedCount(), 1) << "there is another day";
}

}  // namespace
