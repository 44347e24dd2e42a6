/*
 * Plays the guild's screens as a player who joins, leads, leaves or is thrown out, with the tests
 * writing the server's part. A test typically joins with a rank, opens a page by two numbers,
 * waits with shown() for it to appear, then presses buttons and checks what was sent. forgetSent()
 * comes before the tap that matters, because showing a page can send requests of its own. Many
 * tests deliver news at an awkward moment: after the page is drawn, between a question and its
 * answer, or once the player has left.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "features/guild/help/SOSManager.h"
#include "features/shops/Shops.h"
#include "headless/Screens.h"
#include "schema/EquipManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "schema/ShopManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "tests/features/guild/InGuild.h"
#include "tests/tapAgain.h"
#include "tests/wayFrom.h"

using namespace GuildManager;

namespace {

// The tables come before logIn(), as that method wants. They give what a level costs and the hall
// it needs: altar level 2 takes hall 2 and 200 of the guild's money, level 3 takes 400.
struct GuildScreen : InGuild {
  GuildScreen() {
    table("Openaction", "ID Name\n13 Guild");
    table(
        "GuildBuilding",
        "ID Level HallLv LevelMax NeedItem AttrAdd\n1 1 0 2 100 []\n1 2 0 2 300 []\n"
        "2 1 1 3 100 []\n2 2 2 3 200 []\n2 3 2 3 400 []");
    logIn();
    opens({13});
  }
  // Leaving takes two messages: the notice, then the player's own record without a guild. The
  // second that follows lets the screens react.
  void leave() {
    receive(msg::GS2U_KickOutGuild{});
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 80});
    tick(1);
  }
  void shown() {  // a screen opens in the next frame
    tick();
    tick();
  }
};

TEST_F(GuildScreen, LeadsOnOnlyOnce) {
  join();
  // Part 5 of page 1 opens the well above the guild's screen. That must happen for this call
  // alone, not again when the player comes back to that page.
  openPage(1, 5);
  shown();
  ASSERT_TRUE(isOpen("GuildWishingWellPanel"));
  back();
  const WayBack way = wayFrom("GuildBasePanel");
  way.leave();
  openPage(2, 0, way.back);
  shown();
  press("GuildBasePanel", "Btn_Quit");
  shown();
  EXPECT_TRUE(isOpen("GuildBasePanel"));
  EXPECT_FALSE(isOpen("GuildWishingWellPanel"));
}

TEST_F(GuildScreen, CoinsAreGivenOnlyOnceThePlayerIsSure) {
  join();
  money(CurrencyType::coins, 500);
  openPage(1, 4);
  shown();
  press("GuildBasePanel", "Btn_Contribute");
  tick();
  press("NumberPad", "5");
  forgetSent();
  back();  // closes the number pad
  // Closing the pad without its OK still takes the 5, but only as far as a question; the coins go
  // with the OK below.
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "OK");
  sent<msg::U2GS_RequestGuildContribute>();

  press("GuildBasePanel", "Btn_Contribute");
  tick();
  // C empties the pad, and an empty amount mustn't fall back to one coin.
  press("NumberPad", "C");
  press("NumberPad", "OK");
  tick();
  EXPECT_FALSE(isOpen("NewConfirm")) << "about one coin";
}

TEST_F(GuildScreen, ItsHeadStaysWhereAFingerMayRest) {
  openGuildOrList();
  shown();
  auto head = [] { return headless::findScreen("GuildBasePanel").child("Head").children()[0].key(); };
  // The key tells one node from another, so an equal key shows that the new coins changed the head
  // in place rather than building it anew under a finger.
  const auto before = head();
  money(CurrencyType::coins, 500);
  tick(1);
  EXPECT_EQ(head(), before);
}

TEST_F(GuildScreen, NoMoreIsClearedAwayThanTheGuildHadSet) {
  join();
  openPage(1, 4);
  shown();
  receive(msg::GS2U_GuildDepotAutoClearStateSync{{true, 3, 2, 0}});  // comes after the page
  forgetSent();
  press("GuildBasePanel", "Clear/Btn_On");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "OK");
  // The request repeats the guild's own 3 and 2. Had the page kept what it held before the message
  // came, other limits would go out and more might be cleared.
  const auto set = sent<msg::U2GS_GuildDepotAutoClearSet>();
  EXPECT_EQ(set, (msg::U2GS_GuildDepotAutoClearSet{{true, 3, 2, 0}}));
}

TEST_F(GuildScreen, WhatIsTheGuildsIsThrownAwayOnlyOnceThePlayerIsSure) {
  join();
  openPage(1, 4);
  receive(msg::GS2U_SendGuildBagData{{{.m_equid = 8}, {.m_equid = 9}}});
  shown();
  press("GuildBasePanel", "Pieces/1/Icon/UIItem/Image1");
  tick();
  forgetSent();
  press("GuildItemTips", "Btn_Remove");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_deleteFromGuildBag>().m_equidList, List<int64_t>{9});
}

TEST_F(GuildScreen, AnAnnouncementBeginsWithTodaysAndIsNeverEmpty) {
  join();
  receive(
      msg::GS2U_GuildFullInfo{.m_stBase = {.m_guildID = 7, .m_strAnnouncement = "Hello"}, .m_my_rank = 5});
  openGuildOrList();
  shown();
  EXPECT_EQ(read("GuildBasePanel", "Own/Edit/Text"), "Hello");
  type("GuildBasePanel", "Own/Edit/Text", " ");
  forgetSent();
  press("GuildBasePanel", "Own/Edit/Btn_Announce");
  EXPECT_TRUE(sentNothing());
  type("GuildBasePanel", "Own/Edit/Text", "Hello all");
  press("GuildBasePanel", "Own/Edit/Btn_Announce");
  sent<msg::U2GS_RequestChangeGuildAnnouncement>();
}

TEST_F(GuildScreen, WhoLooksForAGuildSeesItOnceItHasTakenThem) {
  auto isLit = [this] {
    // The mark is looked for in the drawn text, a second later so that the menu has had time to
    // change.
    tick(1);
    return headless::show().find("[Guild] (!)") != std::string::npos;
  };
  EXPECT_TRUE(isLit());
  press("NewMainMenuPanel", "Guild");
  shown();
  EXPECT_TRUE(sees("GuildBasePanel", "Btn_Create"));
  press("GuildBasePanel", "Btn_Quit");
  EXPECT_FALSE(isLit()) << "there is still no guild";
  openGuildOrList();
  shown();
  forgetSent();
  receive(msg::GS2U_JoinGuildSuccess{1, "Larks"});  // comes ahead of the player's own record
  sent<msg::U2GS_GetMyGuildInfo>();
  shown();
  // The success alone must not turn the page: until join() brings the player's own record, the
  // list stays.
  EXPECT_TRUE(sees("GuildBasePanel", "List"));
  join();
  tick(1);
  EXPECT_TRUE(sees("GuildBasePanel", "Own"));
  EXPECT_FALSE(sees("GuildBasePanel", "Btn_Create"));
  openGuildList();
  tick(2);
  EXPECT_TRUE(sees("GuildBasePanel", "List")) << "a member looks at the others";
}

TEST_F(GuildScreen, ANameIsNoAnnouncement) {
  join();
  openGuildOrList();
  shown();
  // The announcement has been edited and the name hasn't, so Btn_Rename must complain instead of
  // taking the text beside it.
  type("GuildBasePanel", "Own/Edit/Text", "Tonight we feast!");
  press("GuildBasePanel", "Own/Edit/Btn_Rename");
  EXPECT_NE(floatTexts(), "") << "it needs a name";
  type("GuildBasePanel", "Own/Edit/Name", "Owls ");
  forgetSent();
  press("GuildBasePanel", "Own/Edit/Btn_Rename");
  tick();
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_ChangeGuildName>().m_strGuildName, "Owls");
}

TEST_F(GuildScreen, ABuildingSaysWhatItLacks) {
  text("Guild_NeedsHall", "hall {0}");
  text("Guild_NeedsFunds", "funds {0}");
  auto raise = [this](int64_t money, int64_t hallLevel) {
    receive(msg::GS2U_GuildFullInfo{
        .m_stBase =
            {.m_guildID = 7, .m_guildMoney = money, .m_building_list = {{hall, hallLevel}, {altar, 1}}},
        .m_my_rank = viceChairman});
    forgetSent();
    press("GuildBasePanel", "Buildings/List/1/Btn_Raise");
    return floatTexts();
  };
  join();
  openPage(1, 2);
  shown();
  // Altar level 2 needs hall 2 and 200: first the hall is one short, then the money, then both
  // just suffice.
  EXPECT_EQ(raise(200, 1), "hall 2");
  EXPECT_EQ(raise(199, 2), "funds 200");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(raise(200, 2), "");
}

TEST_F(GuildScreen, ABuildingIsRaisedFromTheLevelThatShowed) {
  auto told = [](int64_t level) {
    return msg::GS2U_GuildFullInfo{
        .m_stBase = {.m_guildID = 7, .m_guildMoney = 1000, .m_building_list = {{hall, 2}, {altar, level}}},
        .m_my_rank = viceChairman};
  };
  join();
  openPage(1, 2);
  shown();
  receive(told(1));
  forgetSent();
  // The tap asks for the guild first and raises only if the answer has the level that showed. Here
  // level 1 showed and 2 comes back, so a tap that agreed to 200 would have paid 400.
  press("GuildBasePanel", "Buildings/List/1/Btn_Raise");
  sent<msg::U2GS_GetMyGuildInfo>();
  receive(told(2));  // another officer has raised the building
  EXPECT_NE(floatTexts(), "");
  EXPECT_TRUE(sentNothing()) << "the next level costs twice as much";
  press("GuildBasePanel", "Buildings/List/1/Btn_Raise");
  receive(told(2));
  EXPECT_EQ(sent<msg::U2GS_GuildBuildingLevelUp>().m_buildingID, altar);
}

TEST_F(GuildScreen, ASecondTapAnswersNobodyElseAndTakesNoWishBack) {
  join(viceChairman);
  openPage(2, 1);
  shown();
  press("GuildBasePanel", "Entries/1");
  receive(msg::GS2U_GuildApplicantInfoList{{{.m_nPlayerID = 4}, {.m_nPlayerID = 5}}});
  press("GuildBasePanel", "Applicants/List/0/Btn_Refuse");
  EXPECT_EQ(sent<msg::U2GS_RequestGuildApplicant>().m_nPlayerID, 4);
  receive(msg::GS2U_RequestGuildApplicantResult{});
  // Applicant 4 is gone and 5 takes row 0, right under the finger. The quick second tap was meant
  // for 4 and is dropped; a separate press then refuses 5.
  receive(msg::GS2U_GuildApplicantInfoList{{{.m_nPlayerID = 5}}});
  tick(0.1);
  forgetSent();
  tapAgain("GuildBasePanel", "Own/Pages/Applicants/List/0/Btn_Refuse");
  EXPECT_TRUE(sentNothing()) << "who has moved up";
  press("GuildBasePanel", "Applicants/List/0/Btn_Refuse");
  EXPECT_EQ(sent<msg::U2GS_RequestGuildApplicant>().m_nPlayerID, 5);

  leave();
  openGuildOrList();
  shown();
  receive(msg::GS2U_GuildInfoSmallList{.m_info_list = {{.m_nGuildID = 8}}});
  press("GuildBasePanel", "Btn_Join");
  sent<msg::U2GS_RequestJoinGuild>();
  receive(msg::GS2U_RequestJoinGuildResult{});
  // The same button now takes the request back, so a double tap would undo what its first half
  // asked for.
  receive(msg::GS2U_GuildInfoSmallList{.m_info_list = {{.m_nGuildID = 8, .m_bRequested = true}}});
  tick(0.1);
  forgetSent();
  tapAgain("GuildBasePanel", "List/Guilds/0/Btn_Join");
  EXPECT_TRUE(sentNothing()) << "it takes that back by now";
  press("GuildBasePanel", "Btn_Join");
  sent<msg::U2GS_CancelJoinGuild>();
}

TEST_F(GuildScreen, TheWayBackSurvivesADetour) {
  bool isBack = false;
  join();
  // The callback has to be kept through the trip to the dungeons and run when the player quits the
  // guild's screen.
  openGuildOrList([&] { isBack = true; });
  shown();
  press("GuildBasePanel", "Benefits");
  press("GuildBasePanel", "Guild dungeons");
  EXPECT_FALSE(isOpen("GuildBasePanel"));
  press("GuildCopyMapPanel", "Btn_Quit");
  shown();
  EXPECT_TRUE(sees("GuildBasePanel", "Guild dungeons")) << "the same page";
  press("GuildBasePanel", "Btn_Quit");
  EXPECT_TRUE(isBack);
}

TEST_F(GuildScreen, AGuildWithoutAPlaceIsntTheNoughth) {
  join();
  GuildDungeonRankPanel.Open();
  shown();
  const auto own = [this](int64_t placeOfGuild) {
    receive(msg::GS2U_GuildDungeonRank{.m_damage = 500, .m_myGuildRank = 2, .m_serverRank = placeOfGuild});
    return read("CopyMapRankPanel", "Own");
  };
  EXPECT_EQ(own(0), "Your damage: 500. You are 2 in your guild, which has no place yet.");
  EXPECT_EQ(own(3), "Your damage: 500. Your guild is 3 of all; you are 2 in it.");
}

TEST_F(GuildScreen, WhoCantGiveAPieceLearnsWhy) {
  // Row 12 asks for 3 stars and gives 2 pieces, the two numbers that the refusal fills in.
  table("GuildMakeWish", "ID PieceID GivenNeedStar GivenNum\n12 1012 3 2");
  table("vipFun", "ID tempVIP VIP0\n2002 0 1");
  text("Guild_CantGive", "{0} stars, {1} pieces");
  join();
  GuildWishingWellPanel.Open({});
  receive(msg::GS2U_GetMyGuildWishDataRet{
      {{.m_playerID = 4, .m_pieceID = 12},
       {.m_playerID = 5, .m_pieceID = 12, .m_reciveCount = 1},
       {.m_playerID = 1, .m_pieceID = 12}}});
  press("GuildWishingWellPanel", "Wishes/1/Btn_Give");
  EXPECT_EQ(floatTexts(), "3 stars, 2 pieces");
  // Links skip the list's buttons, so openGiftFor() has to refuse by itself: player 1 is the one
  // playing, and player 5 has received a piece already.
  for (int64_t player : {1, 5}) openGiftFor(player);  // as links in the chat do
  EXPECT_EQ(floatTexts(), "This wish is your own.|They have all that they wished for.");
  tick();
  EXPECT_FALSE(isOpen("GuildGivePiecePanel"));
}

TEST_F(GuildScreen, MembersAreAskedForOnceWheneverTheyShow) {
  join();
  openPage(2, 0);
  shown();
  receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = 1}}});
  // The members are known from before, yet coming back to the entry asks again, once and not in
  // the next frame too.
  for (int i = 0; i < 2; ++i) {
    forgetSent();
    press("GuildBasePanel", "Entries/0");
    sent<msg::U2GS_GetMyGuildMemberInfo>();
    tick();
    EXPECT_TRUE(sentNothing());
    receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = 1}}});
    press("GuildBasePanel", "Entries/1");
  }
}

TEST_F(GuildScreen, WhatTheGuildDidTogetherEndsForWhoLeavesIt) {
  table("ShopShow", "ID Type OpenCondition\n25 1 [[1,3,0]]\n");
  opens({70, 186, 188, 189, 271});
  ServerSwitchManager::setSwitch(66, true);
  text("GuildAuction_New", "New lots");
  join();
  receive(msg::GS2U_GARedDotShow{{2, 5}});
  EXPECT_TRUE(menuShows("New lots"));
  GuildAuctionManager::openScreen(GuildAuctionManager::contest);
  receive(msg::GS2U_RequestGAInfoRet{.m_info = {{.m_ga_id = 1, .m_ac_id = 2}}});
  GuildDefenceManager::openScreen();
  GuildContestManager::openScreen();
  GuildCampManager::GuildCampMainPanel.Open();
  ShopManager::ShopMainPanel.Open({.stock = {.shopId = ShopManager::guildShop}});
  openGuildDungeons({});
  SOSManager::SOSListPanel.Open({});
  shown();
  const std::string_view screens[] = {
      "GuildAuctionMainPanel", "GuardGuildPanel", "GuildContendHegemonyPanel", "GuildStationPanel",
      "GuildCopyMapPanel",     "SOSListPanel",    "ShopShangDianPanel"};
  for (auto screen : screens) EXPECT_TRUE(isOpen(screen)) << screen;
  // These seven screens lie outside the guild's own page, and each must close without a tap once
  // the guild is gone.
  leave();
  for (auto screen : screens) EXPECT_FALSE(isOpen(screen)) << screen;
  EXPECT_FALSE(GuildAuctionManager::isRed());
  EXPECT_TRUE(GuildAuctionManager::lotsOf(GuildAuctionManager::contest).empty());
  receive(msg::GS2U_GARedDotShow{{2}});
  EXPECT_FALSE(menuShows("New lots")) << "it was on its way";
}

TEST_F(GuildScreen, WhatWasAskedAboutOneGuildIsntDoneInAnother) {
  table("Item", "ID Name ItemType DetailedType Order BagType Character\n901 Axe 8 1 5 1 2\n");
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{8, 901, 1}}, {}});
  receive(msg::GS2U_EqUpdate{{{.m_equid = 8, .m_cfg_id = 901}}});
  money(CurrencyType::coins, 500);
  // Each row is a place with a button that asks before it acts. The post comes last with a
  // default, so that only the impeachment has to name another: the chairman is the one it is aimed
  // at.
  constexpr struct {
    int64_t page, part;
    std::string_view button;
    int64_t post = chairman;
  } questions[] = {{2, 1, "Btn_Leave"},
                   {2, 1, "Btn_Dissolve"},
                   {2, 1, "Btn_Impeach", grandElder},
                   {2, 1, "Chosen/Btn_Kick"},
                   {2, 1, "Posts/List/5"},
                   {1, 4, "Clear/Btn_On"},
                   {1, 4, "Own/0/Icon/UIItem/Image1"},
                   {1, 4, "Btn_Contribute"},
                   {1, 0, "Btn_Rename"}};
  // Each question is put twice. With a change, the player is in guild 9 before OK, and nothing may
  // be sent; without one the same OK must send something, which proves that the steps do reach the
  // question.
  for (const auto& [page, part, button, post] : questions)
    for (const bool changes : {true, false}) {
      join(post);
      openPage(page, part);
      shown();
      // Tom has to be chosen first, since kicking and handing over act on the chosen member.
      if (page == 2) {
        receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = 1, .m_nRank = post}, {2, "Tom"}}});
        press("GuildBasePanel", "Members/List/1");
      }
      if (button == "Btn_Rename") type("GuildBasePanel", "Edit/Name", "Finches");
      press("GuildBasePanel", button);
      tick();
      if (button == "Btn_Contribute") {
        press("NumberPad", "5");
        back();
        tick();
      }
      if (changes) {
        leave();
        receive(msg::PlayerBaseInfo{.m_id = 1, .m_guildID = 9, .m_guildName = "Owls"});
      }
      forgetSent();
      press("NewConfirm", "OK");
      EXPECT_EQ(sentNothing(), changes) << button;
      receive(msg::GS2U_GenErrorNotify{});
      tick(3);
      if (!changes) leave();
    }
}

TEST_F(GuildScreen, WhoeverIsSentAwayFromItsShopIsOnTheirOwn) {
  table("ShopShow", "ID Type Paging1 OpenCondition\n25 1 1 [[1,3,0]]\n");
  opens({70});
  join();
  openPage(3, 2);
  shown();
  receive(msg::GS2U_ShopDataListAck{.m_shopID = ShopManager::guildShop, .m_shopInfo = {25}});
  shown();
  EXPECT_TRUE(isOpen("ShopShangDianPanel"));
  // The shop was reached through the guild's page, so closing it could lead back there, and
  // without a guild that page would be the list of guilds.
  leave();
  shown();
  EXPECT_FALSE(isOpen("ShopShangDianPanel"));
  EXPECT_FALSE(isOpen("GuildBasePanel")) << "nobody asked for a list of guilds";
}

TEST_F(GuildScreen, OnlyWhoLeadsTheGuildHandsItOver) {
  for (const int64_t post : {grandElder, chairman}) {
    join(post);
    openPage(2, 1);
    shown();
    receive(msg::GS2U_GuildAllMemberInfo{{{.m_nPlayerID = 1, .m_nRank = post}, {2, "Tom"}}});
    press("GuildBasePanel", "Members/List/1");
    EXPECT_TRUE(sees("GuildBasePanel", "Posts/List/4"));
    // A grand elder can give post 4 but not 5, which is the chairman's own to hand over.
    EXPECT_EQ(sees("GuildBasePanel", "Posts/List/5"), post == chairman);
    closeGuildScreens();
  }
}

TEST_F(GuildScreen, APieceThatIsWornByThenIsNotGivenAway) {
  table("Item", "ID Name ItemType DetailedType Order BagType Character\n901 Axe 8 1 5 1 2\n");
  join();
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{8, 901, 1}}, {}});
  receive(msg::GS2U_EqUpdate{{{.m_equid = 8, .m_cfg_id = 901}}});
  openPage(1, 4);
  shown();
  for (bool isWorn : {true, false}) {
    press("GuildBasePanel", "Own/0/Icon/UIItem/Image1");
    tick();
    // The piece moves from bag 1 to bag 9 while the question is open, so OK finds it gone and must
    // send nothing. It moves back afterwards, and the second round shows that the same steps do
    // send it.
    if (isWorn) receive(msg::GS2U_item_bag_transfer{0, 1, {8}, 9});
    forgetSent();
    press("NewConfirm", "OK");
    EXPECT_EQ(sentNothing(), isWorn);
    if (isWorn) receive(msg::GS2U_item_bag_transfer{0, 9, {8}, 1});
    tick(0.3);
  }
}

TEST_F(GuildScreen, TheQuestionAboutAnInvitationEndsWithIt) {
  for (int seconds : {1, 31}) {
    receive(msg::GS2U_GuildInviteTip{9, "Owls", 4, "Anna"});
    tick(1);
    press("MainMenuPanelDy", "A guild invites you");
    // With the second before the tap, the invitation is 2 or 32 seconds old here; the question is
    // still open at 2 and gone at 32.
    tick(seconds);
    forgetSent();
    EXPECT_EQ(isOpen("NewConfirm"), seconds == 1);
    if (seconds != 1) continue;
    press("NewConfirm", "Accept");
    EXPECT_EQ(sent<msg::U2GS_GuildApplyInvite>().m_guildID, 9);
  }
}

TEST_F(GuildScreen, ThePlayersOwnRecordMayTellOfTheGuildByItself) {
  // Changes nothing but the guild's number in the player's record, with no word of success or
  // dismissal.
  auto guildIs = [this](int64_t id) {
    receive(msg::PlayerBasePropertyChanged{.m_index = 47, .m_value = id});
    tick();
  };
  text("AutoExport689", "Join a guild");
  forgetSent();
  guildIs(7);  // an invitation was accepted
  sent<msg::U2GS_GetMyGuildInfo>();
  receive(msg::GS2U_GuildFullInfo{.m_stBase = {.m_guildID = 7, .m_strGuildName = "Larks"}});
  EXPECT_EQ(PlayerInfo::me().guildName, "Larks");
  ChatManager::openScreen();
  shown();
  press("Chat_MainPanel", "Guild");
  // The notice alone leaves the chat as it is; the number 0 that follows changes it and takes the
  // guild's name away too.
  receive(msg::GS2U_KickOutGuild{});
  EXPECT_EQ(headless::show().find("Join a guild"), std::string::npos);
  guildIs(0);
  EXPECT_NE(headless::show().find("Join a guild"), std::string::npos);
  EXPECT_EQ(PlayerInfo::me().guildName, "");
}

TEST_F(GuildScreen, WhoHasTakenABoxSeesWhichAreStillClosed) {
  join();
  receive(msg::GS2U_GuildDungeonInfo{
      {{.m_dungeonID = 5, .m_award_list = {{1}, {0}}},
       {.m_dungeonID = 6, .m_award_list = {{0}}, .m_member_list = {1}}}});
  GuildDungeonBoxPanel.Open(5);
  tick();
  EXPECT_FALSE(sees("GuildBoxAwardPanel", "Boxes/0/Btn_Take"));
  EXPECT_TRUE(sees("GuildBoxAwardPanel", "Boxes/1/Btn_Take"));
  // The button shows but can't be pressed, so press() throws. Seeing it isn't enough to tell this
  // dungeon from the next, where the press goes through.
  EXPECT_THROW(press("GuildBoxAwardPanel", "Boxes/1/Btn_Take"), std::exception);
  GuildDungeonBoxPanel.Open(6);
  tick();
  press("GuildBoxAwardPanel", "Boxes/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_GetGuildDungeonBox>().m_dungeonID, 6);
}

TEST_F(GuildScreen, WhoIsThrownOutOfItsDungeonComesBackToTheCity) {
  join();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2111001});
  tick();
  receive(msg::GS2U_GuildDungeonFightResult{.m_damage = 5});
  // The result brings up the end panel, and losing the guild must not strand the player there:
  // Btn_Quit still asks for another map.
  leave();
  forgetSent();
  press("GuildCopyMapEndPanel", "Btn_Quit");
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(GuildScreen, WhoIsThrownOutInAFightStaysThereWithItsScreens) {
  join();
  GuildDefenceManager::GuildDefenceBattlePanel.Open();
  GuildDefenceManager::GuildDefenceCountdownPanel.Open();
  shown();
  // These two belong to a running battle, so they outlast the guild, unlike the screens that close
  // when a member leaves.
  leave();
  EXPECT_TRUE(isOpen("GuardGuildBattleUI"));
  EXPECT_TRUE(isOpen("GuardGuildCountdownPanel"));
}

TEST_F(GuildScreen, WhoIsntLetOutOfABattleStaysAsLongAsTheyLike) {
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2111001});
  tick();
  GuildDefenceManager::GuildDefenceCountdownPanel.Open();
  tick();
  forgetSent();
  // After 31 seconds the countdown asks by itself to leave. The refusal ends that: ten minutes
  // bring no second request, and it takes the button to ask again.
  tick(31);
  sent<msg::U2GS_RequestEnterMap>();
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  for (int minute = 0; minute < 10; ++minute) tick(60);
  EXPECT_TRUE(sentNothing());
  press("GuardGuildCountdownPanel", "Btn_Leave");
  sent<msg::U2GS_RequestEnterMap>();
}

TEST_F(GuildScreen, WhatLeadsToAPageOfTheGuildMakesRoomForIt) {
  // The way runs from item 501 to its GetWay 4, to row 4 of Jump, and from there to page 2, part 1
  // of the guild.
  table("Item", "ID Name GetWay\n501 Incense [4]\n");
  table("Jump", "ID OpenAction Pram1 Pram2\n4 166 2 1\n");
  table("GuildSacrifice", "ID SacriType NeedNumber\n6 2 [501,4]\n");
  opens({166});
  join();
  openPage(1, 0);
  shown();
  GuildSacrificePanel.Open();
  shown();
  press("GuildSacrificePanel", "Gifts/0/Needs/UIItem/Image1");
  tick();
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  shown();
  EXPECT_TRUE(isOpen("GuildMenuPanel"));
  EXPECT_FALSE(isOpen("GuildSacrificePanel")) << "it lies above that page";
  press("GuildMenuPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("GuildBasePanel"));
}

}  // namespace
