/*
 * Asks for other players by id, answers in the server's place and checks which view opens, what it
 * shows and where quitting leads. A request may carry two callbacks, one run on leaving and one on
 * coming back. An answer counts only for the player asked for last and while the request still
 * stands. Views and comparisons pile up, so quitting one uncovers the one before it, and the first
 * one's callback runs at the very end.
 */
#include "features/people/ViewPlayerManager.h"

#include "features/chat/ChatManager/ChatManager.h"
#include "features/people/SocialManager.h"
#include "headless/EngineFlaws.h"
#include "tests/Game.h"

using namespace ViewPlayerManager;

namespace {

struct OtherPlayer : InGame {
  OtherPlayer() {
    for (auto [key, value] :
         {std::pair{"ViewPlayer13", "nobody"},
          {"ViewPlayer20", "not open yet"},
          {"UNOPENED", "closed"},
          {"AutoExport2124", "empty"},
          {"AutoExport2125", "Lv {0}"}})
      text(key, value);
  }
  void shows(const msg::GS2U_player_view& player) {
    receive(player);
    tick();  // the frame opens
    tick();  // and then the screen in it
  }
  msg::GS2U_player_view rolf() {
    msg::GS2U_player_view player;
    player.m_player_id = 7, player.m_name = "Rolf", player.m_sex = 0, player.m_level = 90, player.m_vip = 3;
    // The second place names piece 99, which the list of pieces below doesn't contain. It has to
    // be skipped, so the figure wears one piece.
    player.m_equipment.m_eqps = {
        {.m_pos = 1, .m_equid = 11, .m_intensity_lv = 14}, {.m_pos = 2, .m_equid = 99}};
    player.m_equipment.m_eqs = {{.m_equid = 11, .m_cfg_id = 4001}};
    // The systems are out of order and of different kinds: 6 differs between the players, 4 is
    // equal, 8 has no values and reads "not open yet", and 11 gets no row at all. The list then
    // shows 6, 4 and 8.
    player.m_battle_value_list = {
        {.m_id = 6,
         .m_value = 200,
         .m_other_value = 800,
         .m_playerInfo =
             {.m_self = {{.m_pos = 1, .m_open = true}},
              .m_other = {{.m_pos = 2}, {.m_pos = 1, .m_open = true, .m_id = 5001, .m_level = 6}}}},
        {.m_id = 11, .m_other_value = 50},
        {.m_id = 4, .m_value = 500, .m_other_value = 500},
        {.m_id = 8}};
    return player;
  }
};

// The player opens the friends panel while the answer is still on its way. When it comes, it must
// neither open the view nor close that panel.
TEST_F(OtherPlayer, HidesNothingOfWhoeverHasGoneElsewhere) {
  openView(7);
  tick();
  tick();
  SocialManager::Open();
  ASSERT_TRUE(isOpen("Social_FriendsPanel"));
  shows(rolf());
  EXPECT_TRUE(isOpen("Social_FriendsPanel"));
  EXPECT_FALSE(isOpen("ViewPlayerMainPanel"));
}

TEST_F(OtherPlayer, ShowsOnlyWhomThePlayerAskedForLast) {
  table("Item", "ID Name ItemType\n4001 Sword 8");
  bool left = false, backAgain = false;
  openView(8);
  // The second request replaces the first, though both have gone out to the server. The first
  // callback runs at once, before any answer.
  SocialManager::openPlayer(7, {[&] { left = true; }, [&] { backAgain = true; }});
  EXPECT_TRUE(left);
  EXPECT_EQ(sent<msg::U2GS_player_view>().m_player_id, 8);
  EXPECT_EQ(sent<msg::U2GS_player_view>().m_player_id, 7);

  // The answer for player 8 comes after player 7 was asked for, so it is dropped.
  auto late = rolf();
  late.m_player_id = 8;
  receive(late);
  tick();
  EXPECT_FALSE(isOpen("ViewPlayerMainPanel"));

  shows(rolf());
  EXPECT_EQ(read("ViewPlayerAttributesPanel", "Vip"), "VIP3");
  EXPECT_EQ(read("ViewPlayerAttributesPanel", "Partner"), "nobody");
  ASSERT_EQ(viewedFigure().equipment.size(), 1);
  EXPECT_EQ(viewedFigure().equipment[0].level, 2);  // for 14 levels

  press("ViewPlayerAttributesPanel", "Equipment/1/UIItem/Image1");
  EXPECT_TRUE(isOpen("EquipTips"));
  back();

  press("ViewPlayerMainPanel", "Btn_Quit");
  EXPECT_TRUE(backAgain);
  EXPECT_FALSE(isOpen("ViewPlayerAttributesPanel"));
  shows(rolf());
  EXPECT_FALSE(isOpen("ViewPlayerMainPanel")) << "told again, though nobody asks any more";
}

// The chat settings stay underneath through the view, the comparison and the way back. The presses
// at the end are checks as well, since press throws when its button isn't there to be pressed.
TEST_F(OtherPlayer, ShowsInFrontOfWhereThePlayerMetThem) {
  ChatManager::ChatSettingsPanel.Open();
  tick();
  openView(7);
  EXPECT_TRUE(isOpen("Chat_SettingPanel")) << "until there is something to see";
  shows(rolf());
  press("ViewPlayerAttributesPanel", "Btn_Compare");
  shows(rolf());
  press("ContrastViewPanel", "Btn_Quit");
  shows(rolf());
  press("ViewPlayerMainPanel", "Btn_Quit");
  press("Chat_SettingPanel", "Btn_Quit");
}

// The two players differ in their VIP level, which tells the views apart. Quitting the second
// shows the first again without running the callback; only quitting the first runs it, and just
// once.
TEST_F(OtherPlayer, LeadsFromOneToTheNextAndBackToWhereTheFirstWasMet) {
  int64_t came = 0;
  auto ida = rolf();
  ida.m_player_id = 8;
  ida.m_vip = 5;
  openView(7, {.back = [&] { ++came; }});
  shows(rolf());
  openView(8);  // from the chat
  shows(ida);
  EXPECT_EQ(read("ViewPlayerAttributesPanel", "Vip"), "VIP5");
  press("ViewPlayerMainPanel", "Btn_Quit");
  tick(1);
  EXPECT_EQ(read("ViewPlayerAttributesPanel", "Vip"), "VIP3");
  EXPECT_EQ(came, 0);
  press("ViewPlayerMainPanel", "Btn_Quit");
  EXPECT_EQ(came, 1);
}

// Both rounds compare with the same player, so the second comparison lies on top of an equal one.
// Closing it must leave both panels of the first standing, the list and the models.
TEST_F(OtherPlayer, ComparedWithASecondOneTheFirstStillStandsThereAfterwards) {
  for (int i = 0; i < 2; ++i) {
    openComparison(7);
    shows(rolf());
    tick();
  }
  press("ContrastViewPanel", "Btn_Quit");
  tick(1);
  EXPECT_TRUE(isOpen("ContrastViewPanel"));
  EXPECT_TRUE(isOpen("ContrastViewModelPanel"));
}

TEST_F(OtherPlayer, WhoCantBeShownLeadsBack) {
  int64_t back = 0;
  // Both requests share the counter. The refusal of player 6 leaves it at 0 because player 8 has
  // been asked for since; the refusal of player 8 makes it 1.
  for (int64_t player : {6, 8}) openView(player, {.back = [&] { ++back; }});
  receive(msg::GS2U_player_view{.m_error = 5, .m_player_id = 6});
  EXPECT_EQ(back, 0) << "that was asked before";
  receive(msg::GS2U_player_view{.m_error = 5, .m_player_id = 8});
  EXPECT_EQ(back, 1);
  openView(8, {.back = [&] { ++back; }});
  // A lost connection isn't a refusal: the request goes out again and the callback waits. When no
  // answer comes within the following tick(11), the wait ends and leads back.
  eventHub::emit(message::reconnected);
  EXPECT_EQ(back, 1) << "it is asked again";
  tick(11);
  EXPECT_EQ(back, 2);
}

TEST_F(OtherPlayer, ComparesSystemsAndWhatTheyAreMadeOf) {
  openView(7);
  shows(rolf());
  press("ViewPlayerAttributesPanel", "Btn_Compare");
  EXPECT_TRUE(isOpen("ViewPlayerMainPanel")) << "the server may refuse";
  shows(rolf());
  EXPECT_FALSE(isOpen("ViewPlayerMainPanel"));
  // "Other" shows m_other_value. The way to improve, Btn_Jump, is offered for 200 against 800 but
  // not for 500 against 500.
  EXPECT_EQ(column("ContrastViewPanel", "Systems", "Other"), "800|500|0");
  EXPECT_EQ(column("ContrastViewPanel", "Systems", "Note"), "||not open yet");
  EXPECT_TRUE(sees("ContrastViewPanel", "Systems/0/Btn_Jump"));
  EXPECT_FALSE(sees("ContrastViewPanel", "Systems/1/Btn_Jump"));  // both are equal

  EXPECT_FALSE(sees("ContrastViewPanel", "Systems/1/Btn_Details"));  // the server told no places
  press("ContrastViewPanel", "Systems/0/Btn_Details");
  tick();
  // Left is the other player, sorted by place although place 2 was told first: place 1 holds an
  // item of level 6, place 2 is closed. On the right, place 1 is open but empty, and place 2,
  // which the server didn't mention for this side, counts as closed.
  EXPECT_EQ(column("ContrastViewDetailPanel", "Slots", "Left/Level"), "Lv 6|");
  EXPECT_EQ(column("ContrastViewDetailPanel", "Slots", "Left/Note"), "|closed");
  EXPECT_EQ(column("ContrastViewDetailPanel", "Slots", "Right/Note"), "empty|closed");
  press("ContrastViewDetailPanel", "Btn_Return");
  EXPECT_TRUE(isOpen("ContrastViewPanel"));

  // Forgets the earlier requests, so that sentNothing speaks of the return alone: the view comes
  // back from what is already known.
  forgetSent();
  press("ContrastViewPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("ViewPlayerAttributesPanel")) << "the view that led here shows again";
  EXPECT_FALSE(isOpen("ContrastViewModelPanel"));
  EXPECT_TRUE(sentNothing());
}

TEST_F(OtherPlayer, ReadsOnInTheListIfTheDetailsCantBeLoaded) {
  // The flaw must be set before the details are opened. It is shared by all tests, hence the reset
  // as soon as the loading has failed.
  headless::engineFlaws.missingNodes = {"ContrastPagingRunePanel"};
  openComparison(7);
  shows(rolf());
  press("ContrastViewPanel", "Systems/0/Btn_Details");
  tick();
  headless::engineFlaws = {};
  EXPECT_FALSE(isOpen("ContrastViewDetailPanel"));
  EXPECT_TRUE(isOpen("ContrastViewPanel"));
  EXPECT_TRUE(logged("ContrastPagingRunePanel 预制加载失败"));
  press("ContrastViewPanel", "Btn_Quit");
}

}  // namespace
