/*
 * Plays weddings through on the client's side: messages from the server set the state, and the
 * checks look at the screens that open and the requests that go out. The wedding is in one of the
 * states none, ceremony and cruise; `wedding` brings the news of it and `enter` puts the player on
 * a map, and what is shown depends on both. Reading a request with `sent` takes it off the record,
 * so a later `sentNothing` speaks only of what came after it.
 */
#include "features/couples/wedding/WeddingManager.h"

#include "features/couples/CoupleManager.h"
#include "schema/RedEnvelopes.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "tests/features/couples/Palace.h"
#include "tests/tapAgain.h"

using namespace WeddingManager;

namespace {

// LoveCereBless has rows for the blessings 1 and 2, so a blessing of type 3 is unknown to the
// client. The texts name the menu entries and messages that the tests look for.
struct Weddings : Palace {
  Weddings() : Palace({}, "chuansong_map [[2000000,2600001]]\nLoveCereBless [[1,0,1,20],[2,0,1,40]]\n") {
    text("AutoExport1541", "Ask for an invitation");
    text("MainMenu_InviteCard", "An invitation");
    text("MainMenu_Wedding", "A wedding");
    text("No_chuansong", "Not from here");
  }
};

TEST_F(Weddings, TheCoupleIsBroughtToTheirParade) {
  // Many frames pass before a check, so that a request made a little after the message is still
  // noticed, also where none is expected.
  auto frames = [this] {
    for (int frame = 0; frame < 61; ++frame) tick();
  };
  logIn();
  wedding(ceremony);
  frames();
  EXPECT_TRUE(sentNothing());
  wedding(cruise);
  frames();
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, palace);
  enter(palace);
  EXPECT_TRUE(isOpen("MarrySkipPanel"));
  EXPECT_FALSE(isOpen("NewMainMenuPanel"));
  NpcDialoguePanel.Open({.text = "Well?", .atOnce = true});  // a dialogue hides the other screens
  // The parade ends while the dialogue hides the screens, so closing it must bring back the main
  // menu and not the skip panel.
  wedding(none);
  frames();
  NpcDialoguePanel.Close();
  EXPECT_FALSE(isOpen("MarrySkipPanel"));
  EXPECT_TRUE(isOpen("NewMainMenuPanel")) << "the parade is over";
  EXPECT_TRUE(sentNothing());
}

TEST_F(Weddings, WhoRidesInTheParadeMountsAgainAfterwards) {
  auto mountButton = [] {  // as the host was told last
    auto& asked = headless::scene().hostRequests;
    // Other requests are dropped from the host's list, but those for the mount button stay, so the
    // answer may be an old one. The expected answers alternate between false and true, so a
    // missing request would show.
    std::erase_if(asked, [](const std::string& what) { return !what.starts_with("mount button"); });
    return asked.empty() ? "" : asked.back();
  };
  logIn();
  // The parade ends in two ways: during a lost connection, with the player still in the palace,
  // and by moving on to the hall.
  for (bool isLost : {true, false}) {
    wedding(cruise);
    enter(palace);
    EXPECT_EQ(mountButton(), "mount button false");
    if (isLost) headless::loseConnection();  // and the parade is over when it is back
    wedding(ceremony);
    enter(isLost ? palace : hall);
    EXPECT_EQ(mountButton(), "mount button true") << isLost;
  }
}

TEST_F(Weddings, GuestsGoWhereTheWeddingIs) {
  logIn(field);
  wedding(cruise);
  goToWedding();
  EXPECT_EQ(floatTexts(), "Not from here");
  enter(city);
  EXPECT_TRUE(menuShows("A wedding"));
  press("MainMenuPanelDy", "A wedding");
  box();
  EXPECT_TRUE(menuShows("A wedding")) << "they may think better of it";
  // Sets the state first, then asks to go and confirms the question. The state decides the answer:
  // a refusal for none, a request with the bride's ID for the cruise, another request for the
  // ceremony.
  auto go = [this](int64_t state) {
    wedding(state);
    goToWedding();
    press("RedConfirmUI", "Btn_Right");
  };
  go(none);
  EXPECT_EQ(floatTexts(), "You can't go there now.");
  go(cruise);
  EXPECT_EQ(sent<msg::U2GS_transToWeddingCruise>().m_brideID, me);
  receive(msg::GS2U_transToWeddingCruiseResult{});
  enter(palace);
  EXPECT_FALSE(menuShows("A wedding")) << "they are there";
  wedding(ceremony);
  tick(2);
  EXPECT_TRUE(menuShows("A wedding")) << "it goes on in the hall";
  enter(city);
  go(ceremony);
  sent<msg::U2GS_RequestEnterCeremonyMap>();
  enter(hall);
  EXPECT_TRUE(isOpen("BaiTangPanel"));
  go(ceremony);
  EXPECT_TRUE(sentNothing()) << "they are there already";
  enter(city);
  EXPECT_TRUE(menuShows("A wedding")) << "who has left the hall may go back, also the couple";
}

TEST_F(Weddings, WhoIsRefusedAsksTheGroomForAnInvitation) {
  // Both codes have a text, so the only difference is what follows: 144306 leads to the question
  // about an invitation, 5 does not.
  table("ErrorMessage", "ID ErrorString\n144306 Guests_only\n5 Full");
  logIn();
  wedding(ceremony);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = hall});
  EXPECT_FALSE(isOpen("RedConfirmUI"));
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 144306, .m_mapDataID = hall});
  press("RedConfirmUI", "Btn_Right");
  EXPECT_EQ(sent<msg::U2GS_WeddingInviteAsk>().m_playerID, tom);
}

TEST_F(Weddings, ANoticeOfTheWeddingStaysUntilItIsOver) {
  logIn();
  wedding(ceremony);
  receive(msg::GS2U_WeddingInviteSendNotify{{.m_name1 = "Rob", .m_isMarryNotify = true}});
  receive(msg::GS2U_WeddingInviteSendNotify{{.m_name1 = "Sam"}});
  // Opens the next card, notes the first three letters of its names and closes it again. An empty
  // string means that the menu has no card to offer.
  auto next = [this] {
    if (!menuShows("An invitation")) return std::string();
    press("MainMenuPanelDy", "An invitation");
    tick();
    const std::string names = read("InviteCardPanel", "Names");
    press("InviteCardPanel", "Btn_Quit");
    return names.substr(0, 3);
  };
  EXPECT_EQ(next(), "Rob");
  EXPECT_EQ(next(), "Rob");
  for (auto [groom, goes] : {std::pair("Tom", true), {"Rob", false}}) {
    WeddingInvitationPanel.Open({{.m_name1 = groom, .m_name2 = "Mira"}});
    EXPECT_EQ(sees("InviteCardPanel", "Btn_Go"), goes) << "the wedding under way is Tom's";
    back();
  }
  wedding(none);
  // Rob's notice was kept while the wedding went on. Now it is shown one last time, and only then
  // comes Sam's card, which had waited behind it.
  EXPECT_EQ(next(), "Rob");
  EXPECT_EQ(next(), "Sam");
  EXPECT_EQ(next(), "");
}

TEST_F(Weddings, InTheHallTheCoupleInvitesAndGuestsBless) {
  logIn(hall);
  EXPECT_FALSE(sees("BaiTangPanel", "Btn_Add"));
  press("BaiTangPanel", "Blessings/1");
  EXPECT_EQ(sent<msg::U2GS_blessWedding>().m_type, 2);
  // Type 3 has no row in LoveCereBless and plays nothing; type 2 is the second blessing, the one
  // pressed above.
  receive(msg::GS2U_blessWeddingResult{.m_type = 3});
  tick();
  EXPECT_FALSE(isOpen("CommonAnim"));
  receive(msg::GS2U_blessWeddingResult{.m_type = 2});
  tick();
  EXPECT_TRUE(isOpen("CommonAnim"));
  tick(1);
  back();

  wedding(ceremony);
  receive(msg::GS2U_WeddingInviteAskNotify{});
  headless::scene().hostRequests.clear();
  enter(hall);
  EXPECT_TRUE(contains(headless::scene().hostRequests, "SetSendInvitedRedPoint true")) << "the button is new";
  press("BaiTangPanel", "Btn_Add");
  receive(msg::GS2U_WeddingInviteList{
      .m_friendsInviteList = {{.m_playerID = 8, .m_playerName = "Ann"}},
      .m_askInviteList = {{.m_playerID = 9, .m_playerName = "Sam"}}});
  EXPECT_EQ(column("SendInvitePanel", "Guests", "Name"), "Sam");
  forgetSent();
  press("SendInvitePanel", "Guests/0/Btn_Invite");
  EXPECT_TRUE(sentNothing()) << "each guest takes a card";
  own(CoupleManager::invitationItem, 1);
  press("SendInvitePanel", "Guests/0/Btn_Invite");
  EXPECT_EQ(sent<msg::U2GS_WeddingInviteSend>().m_playerID, 9);
  // The new list puts guest 10 in the row where 9 was. A second tap meant for 9 must not invite
  // 10.
  receive(msg::GS2U_WeddingInviteList{.m_askInviteList = {{.m_playerID = 10}}});
  forgetSent();
  tapAgain("SendInvitePanel", "Guests/0/Btn_Invite");
  EXPECT_TRUE(sentNothing()) << "the next one has moved up";
  EXPECT_FALSE(guestsAreRed());
}

TEST_F(Weddings, WhoComesBackToTheirOwnHallIsKnownThere) {
  logIn(hall);
  EXPECT_FALSE(sees("BaiTangPanel", "Names"));
  // The player is in the hall before the news of the wedding comes, so the open panel has to
  // change from a guest's to the couple's.
  wedding(ceremony);
  EXPECT_EQ(read("BaiTangPanel", "Names"), "Tom & Mira");
  EXPECT_TRUE(sees("BaiTangPanel", "Btn_Add"));
  EXPECT_TRUE(isOpen("BaiTangPanelBG"));
}

TEST_F(Weddings, ButtonsInTheHallShareTheirRow) {
  logIn(hall);
  // The frames give the row time to settle. One button stands at 0; two stand 0.2 apart around the
  // middle, at -0.1 and 0.1.
  auto place = [this](std::string_view button) {
    for (int frame = 0; frame < 11; ++frame) tick();
    return ScriptCallHost::FindUISceneByName("BaiTangPanel").child(button).position().x;
  };
  EXPECT_DOUBLE_EQ(place("Btn_Red"), 0);
  receive(msg::GS2U_Red_EnvelopeNotify{.m_red_Envelope = {{.m_id = 5, .m_type = 4}}});
  EXPECT_DOUBLE_EQ(place("Btn_Red"), -0.1);
  EXPECT_DOUBLE_EQ(place("Btn_Envelopes"), 0.1);
}

TEST_F(Weddings, TheEndIsShownFromLevel100On) {
  logIn(city, 99);
  receive(msg::GS2U_WeddingMarryFinishNotify{.m_playerName1 = "Tom", .m_playerName2 = "Mira"});
  EXPECT_FALSE(isOpen("MarryComplete"));
  receive(msg::PlayerBaseInfo{.m_id = me, .m_name = "Mira", .m_level = 100});
  receive(msg::GS2U_WeddingMarryFinishNotify{.m_playerName1 = "Tom", .m_playerName2 = "Mira"});
  EXPECT_EQ(read("MarryComplete", "Names"), "Tom & Mira");
}

}  // namespace
