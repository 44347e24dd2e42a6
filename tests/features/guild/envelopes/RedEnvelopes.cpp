/*
 * Follows red envelopes from the server's notification to the gold in the player's hands. A
 * notification adds envelopes to a waiting list, and the RedPackage popup offers those that may be
 * taken where the player is. Taking one needs two exchanges in order: the number left is asked
 * first, then the envelope itself. The tests also cover what removes or delays an envelope:
 * refusals, changes of map, a lost connection and the daily limit.
 */
#include "features/guild/envelopes/RedEnvelopes.h"

#include "features/guild/bonfire/GuildBonfire.h"
#include "schema/ServerValueManager.h"
#include "screens/detours.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

using namespace RedEnvelopes;

struct Envelopes : GuildCamp {
  Envelopes() {
    table("globalSetup", "ID Param\nGuildRedPacket_NotVIPNum 50\nGuildRedPacket_VIPNum 90");
    text("RedPackage_From", "From {0}");
    text("Barbecue_Start_Timetext12", "None left");
    text("Zmhb_sxts", "Enough; subscribers may take {0}");
    logIn();
  }
  // The tick lets the popup react to the list before a test looks at it.
  void arrive(const List<msg::RedEnvelope>& envelopes) {
    receive(msg::GS2U_Red_EnvelopeNotify{.m_red_Envelope = envelopes});
    tick();
  }
};

TEST_F(Envelopes, AreOfferedOnceAndInTheirOrder) {
  // The list goes by m_time and not by arrival, so Ann's 10 comes before Tom's 30.
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom", .m_time = 30},
       {.m_id = 2, .m_type = 2, .m_sender_name = "Ann", .m_time = 10},
       {.m_id = 3, .m_type = ofCamp, .m_sender_name = "Bo"},
       {.m_id = 4, .m_type = ofWealth, .m_sender_name = "Mira", .m_title = "7"}});
  tick();
  EXPECT_EQ(read("RedPackage", "From"), "From Ann") << "Bo's is for those in the camp";
  // Known ids must neither be added twice nor overwrite what is stored: these copies have no
  // sender, yet Tom's name is still read below.
  arrive({{.m_id = 1}, {.m_id = 2}});
  EXPECT_EQ(countHere(), 2);

  press("RedPackage", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_RedEnvelop_Rest_Number>().m_id, 2);
  EXPECT_EQ(read("RedPackage", "From"), "From Ann") << "it isn't taken yet";
  receive(msg::GS2U_RedEnvelop_Rest_NumberRet{.m_rest_number = 1});
  press("OpenRedPackage", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_Red_Envelope_Take>().m_id, 2);
  // The answer comes while the screen is covered; the gold and the next offer must be right all
  // the same.
  detours::cover(0);
  receive(msg::GS2U_Red_Envelope_TakeRet{.m_type = 2, .m_sender_name = "Ann", .m_gold = 12});
  detours::uncover();
  EXPECT_FALSE(isOpen("OpenRedPackage"));
  EXPECT_EQ(goldTaken(), 12);
  EXPECT_EQ(read("RedPackage", "From"), "From Tom");
  tick(3);
  EXPECT_FALSE(isOpen("OpenRedVfxPanel"));
  back();

  floatTexts();
  press("RedPackage", "Btn_Open");
  // A rest number of 0 drops the envelope without a take request, and as Tom's was the last one
  // here the popup closes.
  receive(msg::GS2U_RedEnvelop_Rest_NumberRet{});
  EXPECT_EQ(floatTexts(), "None left");
  EXPECT_FALSE(isOpen("RedPackage"));
}

TEST_F(Envelopes, ThoseOfAPlaceWaitUntilThePlayerIsThere) {
  arrive({{.m_id = 1, .m_type = ofWedding, .m_sender_name = "Ann"}, {.m_id = 2, .m_type = ofCamp}});
  showWaiting();
  EXPECT_EQ(countHere(), 0);
  enter(hall);
  tick();
  EXPECT_EQ(read("RedPackage", "From"), "From Ann");
  EXPECT_EQ(countHere(), 1);
}

TEST_F(Envelopes, WhoGoesToTheCampLosesOnlyThoseOfAWedding) {
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"},
       {.m_id = 2, .m_type = ofCamp, .m_sender_name = "Bo"},
       {.m_id = 3, .m_type = ofWedding, .m_sender_name = "Ann"}});
  // Going to the camp takes two answers, and only the second tells whether the player is let in;
  // wedding envelopes must not be dropped before that.
  auto goToCamp = [this](int64_t code) {
    EXPECT_FALSE(GuildBonfire::enterMap());
    receive(msg::GS2U_Guild_enter_CampRet{});
    receive(msg::GS2U_RequestEnterMapResult{.m_result = code, .m_mapDataID = camp});
  };
  goToCamp(7);
  enter(hall);
  EXPECT_EQ(countHere(), 2) << "who isn't let in keeps them all";
  enter(city);
  goToCamp(0);
  // Tom's and Bo's count in the camp. Back in the hall Ann's is gone, which leaves Tom's alone.
  EXPECT_EQ(countHere(), 2);
  enter(hall);
  EXPECT_EQ(countHere(), 1);
  EXPECT_EQ(envelopeHere()->m_id, 1);
}

TEST_F(Envelopes, ARefusedOneCanBeTriedAgainAfterTheOthers) {
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom", .m_time = 10},
       {.m_id = 2, .m_type = 2, .m_sender_name = "Ann", .m_time = 20}});
  tick();
  // Takes the offered envelope through both exchanges; a code other than 0 refuses it at the last
  // step.
  auto open = [this](int64_t code) {
    press("RedPackage", "Btn_Open");
    receive(msg::GS2U_RedEnvelop_Rest_NumberRet{.m_rest_number = 1});
    press("OpenRedPackage", "Btn_Open");
    receive(msg::GS2U_Red_Envelope_TakeRet{.m_errorCode = code, .m_type = 2});
    tick();
  };
  open(7);
  arrive({{.m_id = 3, .m_type = 2, .m_sender_name = "Bo", .m_time = 30}});
  tick();
  // Tom's was refused and goes behind even Bo's, which arrived later. A tooLate answer removes an
  // envelope for good, so the list ends empty.
  for (auto who : {"Ann", "Bo", "Tom"}) {
    EXPECT_EQ(read("RedPackage", "From"), str("From ", who));
    open(who == std::string_view("Bo") ? tooLate : 0);
  }
  EXPECT_EQ(countHere(), 0);
}

TEST_F(Envelopes, AfterALostConnectionOnlyThoseWaitThatComeAgain) {
  arrive(
      {{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"}, {.m_id = 2, .m_type = 2, .m_sender_name = "Ann"}});
  headless::loseConnection();
  // The first notification after the loss replaces the old list instead of adding to it, so Tom's
  // is gone.
  arrive({{.m_id = 2, .m_type = 2, .m_sender_name = "Ann"}});
  tick();
  EXPECT_EQ(countHere(), 1);
  EXPECT_EQ(read("RedPackage", "From"), "From Ann");
  // An empty notification is not ignored: it closes the popup.
  arrive({});
  EXPECT_FALSE(isOpen("RedPackage"));
  arrive({{.m_id = 3, .m_type = ofWedding, .m_sender_name = "Ann"}});
  tick();
  EXPECT_FALSE(isOpen("RedPackage")) << "weddings have theirs in their hall";
}

TEST_F(Envelopes, ThereIsOnlySoMuchGoldADay) {
  // The 50 taken today reach GuildRedPacket_NotVIPNum, so the popup no longer comes by itself. It
  // can still be opened by hand, and the text then names the 90 of subscribers.
  receive(msg::GS2U_VariantDataSet{2, {{81, 50}}, {}});
  arrive({{.m_id = 1, .m_type = 2, .m_sender_name = "Tom"}, {.m_id = 2, .m_type = ofWedding}});
  tick();
  EXPECT_FALSE(isOpen("RedPackage"));
  showWaiting();
  EXPECT_EQ(countHere(), 1);
  press("RedPackage", "Btn_Open");
  EXPECT_EQ(floatTexts(), "Enough; subscribers may take 90");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(countHere(), 1) << "there is another day";
}

}  // namespace
