/*
 * Tests what couples see around their wedding: the way to the palace, the day the function opens,
 * the red dots for guests and proposals, the countdown, ranking titles and the list of weddings.
 * The Palace fixture gives the players, maps and clock; its two arguments here are setup rows for
 * the opening day and the titles of ranking 2. Most tests log in first and then send server
 * messages that change the state step by step.
 */
#include "features/couples/CoupleManager.h"

#include "features/couples/wedding/WeddingManager.h"
#include "schema/RedPoint.h"
#include "schema/ServerValueManager.h"
#include "schema/WeddingManager.h"
#include "tests/features/couples/Palace.h"

using namespace CoupleManager;

namespace {

struct Couples : Palace {
  Couples() : Palace("Open_jiehun 5\n", "LoveRankTitle2 [[0,501],[1,502]]\n") {}
  void serverOpened(int64_t time) {
    receive(
        msg::GS2U_VariantDataSetAll{.m_variant_type = 3, .m_info_list = {{.m_index = 3, .m_value = time}}});
  }
};

TEST_F(Couples, OnlyTheLastWayIsWalkedAndOnlyOnce) {
  logIn();
  goToPalace(LoveFountain);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, palace);
  // Replaces the way to the fountain before the palace is entered, so the menu entry on arrival
  // belongs to this goal.
  goToPalace(Wedding);
  EXPECT_FALSE(menuShows("What is here"));
  enter(palace);
  ASSERT_TRUE(menuShows("What is here"));
  text("Yingqin_text1", "Hello, you two");
  press("MainMenuPanelDy", "What is here");
  tick();
  EXPECT_EQ(read("NpcDialoguePanel", "Content"), "Hello, you two");
  EXPECT_TRUE(logged("NPC信息是空的"));

  // The goal was used up by the first arrival, so coming back brings no entry.
  enter(city);
  enter(palace);
  EXPECT_FALSE(menuShows("What is here"));

  enter(city);
  goToPalace(Wedding);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 7, .m_mapDataID = palace});
  enter(palace);
  EXPECT_FALSE(menuShows("What is here")) << "the player wasn't let in, and comes for something else now";

  enter(city);
  goToPalace(Wedding);
  enter(field);  // the team has led the player elsewhere before the server answered
  // A goal without an answer lapses with time. Otherwise it would come up on a later visit made
  // for another reason.
  tick(60);
  enter(palace);
  EXPECT_FALSE(menuShows("What is here")) << "that was long ago";
}

TEST_F(Couples, AllOfItOpensSomeDaysAfterTheServer) {
  logIn();
  text("Jiehun_no6", "No proposals yet");
  // The day of opening is day 1, so day 5 begins after four full days. This is one second short of
  // that.
  serverOpened(now - 4 * day + 1);
  EXPECT_FALSE(CoupleManager::isOpen());
  openGuide(2);
  EXPECT_EQ(floatTexts(), "No proposals yet");
  serverOpened(now - 4 * day);
  EXPECT_TRUE(CoupleManager::isOpen());
}

TEST_F(Couples, WhoeverIsMissingFromTheGuestsIsARedDot) {
  logIn();
  // Sends a list with one player and tells whether the dot is lit. The dot also needs an
  // invitation in the bag and a wedding with guests that hasn't ended.
  auto told = [&](bool isInvited) {
    receive(msg::GS2U_WeddingInviteList{.m_askInviteList = {{.m_playerID = 9, .m_isInvited = isInvited}}});
    return invitationsAreRed();
  };
  couple(2, 2, now, now + hour);
  EXPECT_FALSE(told(false)) << "there is no invitation to send";
  askInvitations();
  EXPECT_TRUE(sentNothing());

  own(invitationItem, 1);
  EXPECT_TRUE(told(false));
  EXPECT_FALSE(told(true));
  couple(2, 1, now, now + hour);
  EXPECT_FALSE(told(false)) << "a quiet wedding has no guests";
  // The end equals the present time, which already counts as over.
  couple(2, 2, now, now);
  EXPECT_FALSE(told(false)) << "it is over";

  // Gets past the wait of a minute that an earlier request may have started, and drops what was
  // sent, so that the two calls below are counted alone.
  tick(61);
  headless::net::sentRecords().clear();
  askInvitations();
  askInvitations();
  sent<msg::U2GS_WeddingInviteList>();
  EXPECT_TRUE(sentNothing()) << "once a minute is enough";
}

TEST_F(Couples, ProposalsAreForThoseWithoutAPartner) {
  logIn();
  receive(msg::GS2U_genRedDotPush{.m_type = 1});
  EXPECT_TRUE(proposalWaits());
  couple(1);
  EXPECT_FALSE(proposalWaits()) << "nothing that shows would put it out";
}

TEST_F(Couples, TheNextWeddingIsCountedDownTo) {
  logIn();
  text("AutoExport1371", "Under way");
  EXPECT_EQ(nextWeddingText(), "");
  receive(
      msg::GS2U_sendReservationRecord{.m_res_list = {{.m_orTime = now - 5}, {.m_orTime = now + 2 * hour}}});
  EXPECT_EQ(nextWeddingText(), "02:00:00");
  // A wedding in progress goes ahead of the countdown, though the next one is still two hours
  // away.
  wedding(WeddingManager::cruise);
  EXPECT_EQ(nextWeddingText(), "Under way");
}

TEST_F(Couples, OnlyTheFirstThreeOfARankingHaveTitles) {
  // Places count from 0, and the last number picks the setup row: place 1 in LoveRankTitle2 has
  // title 502. A place without an entry and a ranking without a row both give 0.
  EXPECT_EQ(rankingTitle("LoveRankTitle", 1, 2), 502);
  EXPECT_EQ(rankingTitle("LoveRankTitle", 2, 2), 0);
  EXPECT_EQ(rankingTitle("LoveRankTitle", 0, 4), 0);
}

TEST_F(Couples, RecordsShowWhatWasHeldAndWhatIsToCome) {
  logIn();
  openWeddings(1);
  sent<msg::U2GS_getReservationRecord>();
  receive(msg::GS2U_sendReservationRecord{
      .m_res_list = {
          {.m_orTime = now - 5, .m_bridegroomName = "Rob", .m_bridegName = "Lia"},
          {.m_orTime = now + hour, .m_bridegroomName = "Tom", .m_bridegName = "Ann"}}});
  // The first tab has what is to come, the second what has begun. The split is by time until a
  // ceremony is reported.
  EXPECT_EQ(column("MarryRecoderListPanel", "Weddings", "Names"), "Tom & Ann");
  press("MarryRecoderListPanel", "Tabs/btn_2");
  EXPECT_EQ(column("MarryRecoderListPanel", "Weddings", "Names"), "Rob & Lia");
  press("MarryRecoderListPanel", "Btn_Quit");
  // While a ceremony runs, its wedding belongs on the first tab although its time has passed.
  receive(msg::GS2U_WeddingCeremonyInfo{.m_state = 3});
  openWeddings(1);
  EXPECT_EQ(column("MarryRecoderListPanel", "Weddings", "Names"), "Rob & Lia|Tom & Ann")
      << "the first one is under way";
}

}  // namespace
