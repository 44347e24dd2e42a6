/*
 * Drives the world server screen through a headless client: the tests feed it the server's
 * messages, press its buttons and read what it shows. The fixture logs in and opens what the menu
 * entry needs; a test then raises the stage with grow and looks with visit, which leaves the
 * screen closed again. News is told once, so two visits in a row are meant to differ. The later
 * tests open the screen by direct call or by a jump, and follow the callbacks that lead the player
 * back.
 */
#include "features/wars/WorldServerManager.h"

#include "core/timer.h"
#include "schema/OlderPieces.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/LoggedIn.h"

namespace {

using namespace WorldServerManager;

struct WorldServerScreen : LoggedIn {
  WorldServerScreen() {
    table("Mapsetting", "ID MapAi Level_min\n2000000 999 0\n3110001 111 81\n3110002 111 80\n3140001 114 0");
    table("globalSetup", "ID Param\nServerLinkRule4 3");
    logIn();
    opens({266, 274});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{208}}});
  }
  void grow(int64_t stage) {
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = stage});
    tick(1);
  }
  std::string page() {  // the title of the page of news that is open; closes it
    std::string page =
        isOpen("WorldServerForeshowPanel") ? read("WorldServerForeshowPanel", "Text_Title") : "";
    if (!page.empty()) press("WorldServerForeshowPanel", "Btn_Quit");
    return page;
  }
  // Gives the title of the news, if there is any, and then " tab N" for the visible tab that is
  // on. "The steppe is open tab 2" is thus news over the second tab, and " tab 2" alone means no
  // news. The news is closed first, as the tabs are read afterwards.
  std::string visit() {
    press("NewMainMenuPanel", "World server");
    tick();
    std::string seen = page();
    if (panel.isOpen()) {
      for (auto tab = panel.tabs; tab; tab = tab->next)
        if (sees(panel.name, str("Tabs/btn_", tab->number)) && isOn(tab->number))
          seen += str(" tab ", tab->number);
      press(panel.name, "Btn_Quit");
      tick();
    }
    return seen;
  }
  static bool isOn(int64_t tab) {
    return ScriptCallHost::FindUISceneByName(panel.name).child(str("Tabs/btn_", tab)).isOn();
  }
};

TEST_F(WorldServerScreen, EachStageLeadsToWhatIsNew) {
  EXPECT_FALSE(sees("NewMainMenuPanel", "World server"));
  grow(1);
  EXPECT_EQ(visit(), "The world server is near");
  grow(2);
  EXPECT_EQ(visit(), "The world server is open tab 1");
  EXPECT_EQ(visit(), " tab 1") << "once a day";
  grow(4);
  EXPECT_EQ(visit(), "The steppe is open tab 2");
  EXPECT_EQ(visit(), " tab 2");
  grow(5);
  EXPECT_EQ(visit(), " tab 5") << "what comes next";
  grow(6);
  EXPECT_EQ(visit(), " tab 5");
  grow(9);
  EXPECT_EQ(visit(), " tab 3");
  EXPECT_EQ(visit(), " tab 1");
}

TEST_F(WorldServerScreen, ATabSaysWhyItIsClosed) {
  int back = 0;
  auto open = [&](int64_t tab, int64_t map = 0) {
    openScreen(tab, map, 0, [&] { ++back; });
    tick();
    return floatTexts();
  };
  grow(2);
  EXPECT_EQ(open(bosses), "The world server has to grow before you can go there.");
  grow(3);
  EXPECT_EQ(open(bosses, 3110001), "You need level 81.");
  // Both refusals above have led back at once, without a panel.
  EXPECT_EQ(back, 2);
  EXPECT_FALSE(panel.isOpen());
  EXPECT_EQ(open(bosses, 3110002), "");
  EXPECT_TRUE(isOn(bosses));
  EXPECT_EQ(open(ruins, 3140001), "");
  EXPECT_TRUE(isOn(islands)) << "the island is a tab of its own";
  press(panel.name, "Btn_Quit");
  // Two openings succeeded, yet quitting adds a single call.
  EXPECT_EQ(back, 3);
}

TEST_F(WorldServerScreen, JumpsLeadBackUntilItHasGrown) {
  std::string went;
  auto jump = [&](int64_t function) {
    UIJumpManager::jumpToFunction(function, {[&] { went += "leave "; }, [&] { went += "back "; }});
    // The exchange empties the record, so the next jump is judged by its own callbacks.
    return std::exchange(went, {}) + floatTexts();
  };
  grow(2);
  EXPECT_EQ(jump(293), "leave back This isn't open yet.");
  grow(3);
  EXPECT_EQ(jump(293), "leave ");
  tick();
  EXPECT_TRUE(isOn(bosses));
  EXPECT_EQ(jump(274), "leave ");
  EXPECT_TRUE(isOn(islands));
}

TEST_F(WorldServerScreen, NewGroupsAreTold) {
  constexpr double now = 1'700'006'400, day = 86400;
  timer::set_cur_ser_time(now);
  // Entry 6 carries the group and entry 9 the second at which the groups are made anew.
  auto tell = [this](int64_t group, double resetsAt) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 3, .m_info_list = {{6, group}, {9, int64_t(resetsAt)}}});
  };
  grow(5);
  tell(3, 0);
  EXPECT_EQ(visit(), " tab 5") << "the first group that the player sees is no news";
  tell(4, now + 4 * day);
  EXPECT_EQ(visit(), "New neighbours tab 1");
  EXPECT_EQ(visit(), " tab 1");
  // The group is new here too, but with two days left the coming change is told instead; with four
  // days left it was the neighbours.
  tell(5, now + 2 * day);
  EXPECT_EQ(visit(), "The groups change soon tab 1");
  EXPECT_EQ(visit(), " tab 1") << "once a day, and nothing of the group meanwhile";
}

TEST(WorldServerNames, HaveTheServersNumberAhead) {
  // The number ends at the first underscore; a name without one comes back whole.
  EXPECT_EQ(serverNumber("12_Oak_ham"), "12");
  EXPECT_EQ(serverNumber("Oakham"), "Oakham");
  EXPECT_EQ(serverNumber(""), "");
}

}  // namespace
