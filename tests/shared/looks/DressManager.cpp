/*
 * Checks how heads are unlocked, starred, worn and fed to the album, through the object heads as
 * well as through the screens. A request such as raise, wear or feed takes effect with the
 * server's answer, so the tests first look at what was sent and then play the server.
 * GS2U_PlayerHeadUpdate tells the owned heads with their stars and the one worn. The tables keep
 * costs and levels small enough to reckon by hand.
 */
#include "shared/looks/DressManager.h"

#include "features/chat/ChatManager/ChatManager.h"
#include "schema/PlayerInfo.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/looks/HeadManager.h"
#include "tests/Game.h"

using HeadManager::heads;

namespace {

struct Dressing : InGame {
  Dressing() : InGame(80, giveTables) {
    // Function 209 and switch 78 stay closed, which leaves frames as the locked kind that one test
    // needs.
    opens({207, 208});
    ServerSwitchManager::setSwitch(77, true);
  }
  static void giveTables() {
    table(
        "PHeadBase",
        "ID Open Character Icon Gif ItemId Attribute\n1 0 1004 Archer 0 [] []\n2 1 0 Cat 0 [601,2] "
        "[[1,100]]\n"
        "3 1 0 Dog 9 [602,1] []\n4 0 0 Owl 0 [603,1] []\n5 0 0 Fox 0 [604,1] []\n6 1 0 Hen 0 [605,1] []\n");
    // Star costs lie apart from the unlocking cost in PHeadBase: the cat takes two of item 601 to
    // unlock and one for its single star. Heads 5 and 6 have StarMax 0, so unlocking is all they
    // offer.
    table(
        "PHeadStar",
        "ID Star StarMax ItemId Attribute\n2 0 1 [601,1] [[1,50]]\n2 1 1 [] []\n3 0 3 [602,5] []\n4 0 1 [] "
        "[]\n5 0 0 [] []\n6 0 0 [] []\n");
    table(
        "PHeadAlbum",
        "ID Star AttrIncrease Attribute\n0 0 0 []\n1 100 0 []\n2 200 2000 [[2,10]]\n3 500 3000 []\n");
    table("PHeadItemExp", "ID Type ItemExp\n601 1 30\n");
    table("PHeadFrame", "ID Icon\n1 Plain\n");
  }
  static std::string shown() {
    std::string ids;
    for (const auto& item : heads.shown()) ids += str(item.id, " ");
    return ids;
  }
  void openAlbum() {
    DressManager::openDressPage();
    press("DressHeadPanel", "Btn_Album");
  }
};

TEST_F(Dressing, ItemsAreUnlockedAndGainStars) {
  EXPECT_EQ(shown(), "2 3 6 ");
  EXPECT_FALSE(DressManager::isRed());
  own(601, 2);
  EXPECT_TRUE(DressManager::isRed());
  heads.raise(2);
  EXPECT_EQ(sent<msg::U2GS_PlayerHeadAddStar>().m_id, 2);
  receive(msg::GS2U_PlayerHeadAddStarRet{{.m_id = 2}});
  own(601, 1);
  EXPECT_TRUE(heads.nextRaise(*heads.find(2)).can()) << "a star costs less than it did to unlock it";
  // The owl has Open 0 and was absent until now; owning it is enough to list it, and it goes ahead
  // of the rest.
  receive(msg::GS2U_PlayerHeadUpdate{{{{4, 0}}, 4}});
  EXPECT_EQ(shown(), "4 2 3 6 ");
}

TEST_F(Dressing, WhatGainsNoStarsIsUnlockedToo) {
  // Naming head 5 with true tries to unlock it right away, which takes one of item 604.
  DressManager::openDressPage(1, {}, 5, true);
  EXPECT_TRUE(sentNothing()) << "without its item";
  own(604, 1);
  DressManager::openDressPage(1, {}, 5, true);
  EXPECT_EQ(sent<msg::U2GS_PlayerHeadAddStar>().m_id, 5);
  receive(msg::GS2U_PlayerHeadAddStarRet{{.m_id = 5}});
  EXPECT_TRUE(heads.nextRaise(*heads.find(5)).isFull());
  EXPECT_FALSE(heads.hasRedPoint());
  own(605, 1);
  EXPECT_TRUE(heads.hasRedPoint()) << "its tab says so as well";
}

TEST_F(Dressing, ALookUsedFromTheBagIsUnlockedAtOnce) {
  table("Item", "ID Name ItemType BagType UseType UseParam1 UseParam2 UseParam4\n604 Fox 2 1 0 9 5 [[1]]\n");
  own(604);
  BagMainPanel.Open();
  tick();
  press("PlayerItemBagPanel", "Grid/0");
  press("ItemTips", "Btn_Use");
  EXPECT_EQ(sent<msg::U2GS_PlayerHeadAddStar>().m_id, 5);
  EXPECT_TRUE(isOpen("DressPanel"));
}

TEST_F(Dressing, WhoWantsALockedKindLearnsWhyAndStays) {
  ChatManager::ChatSettingsPanel.Open();
  tick();
  press("Chat_SettingPanel", "Looks/Btn_2");
  EXPECT_EQ(floatTexts(), "From level 20 on");
  EXPECT_TRUE(isOpen("Chat_SettingPanel"));
  EXPECT_FALSE(isOpen("DressPanel"));
  press("Chat_SettingPanel", "Looks/Btn_1");
  EXPECT_TRUE(isOpen("DressPanel"));
  opens({207, 208, 209});
  EXPECT_FALSE(sees("DressPanel", "Tabs/btn_2")) << "the server has switched frames off";
  ServerSwitchManager::setSwitch(78, true);
  // The open screen picks up the switch within this second, without being opened anew.
  tick(1);
  EXPECT_TRUE(sees("DressPanel", "Tabs/btn_2"));
}

TEST_F(Dressing, TheChatsSettingsShowWhatThePlayerWears) {
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 0}}, 2}});
  ChatManager::ChatSettingsPanel.Open();
  tick();
  EXPECT_TRUE(sees("Chat_SettingPanel", "Looks/Head/HeadItem(Clone)/Image_Icon"));
  EXPECT_FALSE(sees("Chat_SettingPanel", "JobImage"));
}

TEST_F(Dressing, WhatIsLeftOverFeedsTheAlbum) {
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 0}}, 0}});
  // Each pair is an album level and the experience in all. Levels 1 and 2 take 100 and 200, so 350
  // leaves 50 towards level 3.
  receive(msg::GS2U_HeadAlbumUpdate{{{{1, 100}, {2, 350}}}});
  EXPECT_EQ(heads.nextAlbum().exp, 50);
  // Property 1 is the cat's 100 plus 50 from its star row, and the album's AttrIncrease of 2000
  // adds a fifth: 150 becomes 180. The album's own 10 of property 2 isn't raised.
  EXPECT_EQ(heads.attributes(), (PropertyList{{1, 180}, {2, 10}}));
  own(601, 4);
  EXPECT_TRUE(heads.spareItems().empty()) << "it can still be used";
  // With star 1 of 1 the cat needs no more of item 601, so all four are spare: 4 times 30 gives
  // 120.
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 1}}, 0}});
  EXPECT_EQ(heads.albumExpOf(heads.spareItems()[0]), 120);
  heads.feed();
  EXPECT_EQ(sent<msg::U2GS_PhotoAlbumAddLv>().m_costs, (List<msg::GrowthFood>{{601, 4}}));
  EXPECT_TRUE(heads.hasRedPoint());
  receive(msg::GS2U_HeadAlbumUpdate{{{{3, 800}}}});
  EXPECT_FALSE(heads.hasRedPoint()) << "it is full";
  heads.feed();
  EXPECT_TRUE(sentNothing());
  openAlbum();
  EXPECT_EQ(read("DressHeadResolvePanel", "Level"), "3/3");
  EXPECT_FALSE(sees("DressHeadResolvePanel", "Exp")) << "no more is needed";
}

TEST_F(Dressing, WhatComesWhileTheyAreAskedIsNotFedAlong) {
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 1}}, 0}});
  own(601, 27);
  openAlbum();
  press("DressHeadResolvePanel", "Btn_Feed");
  tick();
  // Changes the amount behind the open question. Going on then sends nothing, since the player
  // agreed to feed 27 and not what is there now.
  own(601, 40);
  press("NewConfirm", "Go on");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Dressing, WhoWantsToHearNoMoreOfTheOverflowIsNotAsked) {
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 1}}, 0}});
  own(601, 27);  // they give 810 experience, and the album takes only 800
  openAlbum();
  press("DressHeadResolvePanel", "Btn_Feed");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "Toggle");
  press("NewConfirm", "Go on");
  sent<msg::U2GS_PhotoAlbumAddLv>();
  // The answer carries no new album level, so the next press would overflow by the same 10; only
  // the toggle keeps the question away.
  receive(msg::GS2U_PhotoAlbumAddLvRet{});
  tick(0.3);
  press("DressHeadResolvePanel", "Btn_Feed");
  sent<msg::U2GS_PhotoAlbumAddLv>();
}

TEST_F(Dressing, WhatIsWornIsChosenOnTheScreen) {
  receive(msg::GS2U_PlayerHeadUpdate{{{{2, 0}, {3, 0}}, 2}});
  DressManager::openDressPage();
  EXPECT_TRUE(sees("DressHeadPanel", "List/1/Icon/Picture_Gif"));
  press("DressHeadPanel", "List/1");
  press("DressHeadPanel", "Btn_Wear");
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerHead>().m_id, 3);
  receive(msg::GS2U_ChangePlayerHead{{.m_id = 3}});
  EXPECT_EQ(DressManager::worn().head, 3);
  EXPECT_TRUE(sees("PlayerHeadPanel", "Head/HeadItem(Clone)/Frame_Image_Icon")) << "this one moves";
  tick(0.3);
  press("DressHeadPanel", "Btn_Wear");
  // The answer names head 3 both times. That it is taken off now follows from the request, which
  // was made while the head was worn.
  receive(msg::GS2U_ChangePlayerHead{{.m_id = 3}});
  EXPECT_EQ(DressManager::worn().head, 0);
  EXPECT_FALSE(sees("PlayerHeadPanel", "Head/HeadItem(Clone)/Frame_Image_Icon"));

  tick(0.3);
  heads.wear(3, true);
  heads.wear(3, false);  // isn't sent, so the next answer is about the first request
  receive(msg::GS2U_ChangePlayerHead{{.m_id = 3}});
  EXPECT_EQ(DressManager::worn().head, 3);
  press("DressPanel", "Btn_Quit");
}

TEST_F(Dressing, TheServersListsOfHeadsAreThereByName) {
  callFeature("FateManager.U2GS_PlayerHeadList");
  sent<msg::U2GS_PlayerHeadList>();
  // Two lists come in one message, 4 and 5 in the first and 6 in the second, and each is kept
  // under a name of its own until the account changes.
  receive(msg::GS2U_PlayerHeadList{{4, 5}, {6}});
  EXPECT_EQ(callFeature("FateManager.headIDList").list().size(), 2);
  EXPECT_EQ(callFeature("FateManager.headIDList2").list()[0], 6);
  callByPath("FBManager.SwitchAccount");
  EXPECT_TRUE(callFeature("FateManager.headIDList").list().empty()) << "they were another player's";
  callFeature("FateManager.U2GS_ChangePlayerHead", {6});
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerHead>().m_id, 6);
}

}  // namespace
