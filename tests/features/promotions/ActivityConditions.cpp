/*
 * Checks how a condition of an activity becomes a tip to read and a way to go. A condition is a
 * short row of numbers, its id first and the count second; the id picks the text, and later
 * numbers can pick a variant of it. The helpers tip and go wrap the call, and go reports through
 * the shared string went whether the player left and was led back.
 */
#include "features/promotions/ActivityConditions.h"

#include "schema/GameMessageManager.h"
#include "schema/PromotionCenterManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/WheelManager.h"
#include "schema/WorldServer.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

std::string went;
// Both callbacks append to went, so the string also proves their order. A button pressed after go
// still adds to the same string.
const WayBack around{[] { went += "left "; }, [] { went += "back "; }};

struct Conditions : InGame {
  Conditions() {
    went.clear();
    table("rebate", "ID moneyProportion\n10744 1000\n");
    table("Item", "ID Name Character\n20005 Herb 2\n");
    table("Jump", "ID OpenAction\n233 176\n54 176\n271 176\n");
    opens({176});
  }
  static std::string tip(const ActivityCondition& condition, std::string_view suffix = "_2") {
    return wayOfCondition(condition, "T", suffix, around).tip;
  }
  // "nowhere" means that the condition offers no way at all. An empty result means that there was
  // a way, but taking it didn't make the player leave.
  static std::string go(const ActivityCondition& condition) {
    went.clear();
    const ConditionWay way = wayOfCondition(condition, "T", "", around);
    if (!way.go) return "nowhere";
    way.go();
    return went;
  }
  static msg::ActivityEntry entry(int64_t id, const List<int64_t>& limit) {
    return {.m_condition_list = {{id, 3, 0}}, .m_limit = limit};
  }
};

TEST_F(Conditions, TipsNameWhatIsToBeDone) {
  text("T5_2", "Win {0} times");
  text("T1", "Log in {0} times");
  text("T2_2", "Spend {0}");
  text("T18_2", "{0} times {1}");
  text("T34_2", "Bring {1} {0}");
  text("T99_2", "Kill the worm");
  text("T20", "Plain {0}");
  text("T20_2", "Limited {0}");
  EXPECT_EQ(tip({5, 3}), "Win 3 times");
  EXPECT_EQ(tip({1, 3}), "Log in 3 times") << "it has one text";
  // 95 at ten to one is 9.5, rounded up to 10. The next line turns 70 into 7.
  EXPECT_EQ(tip({2, 95}), "Spend 10") << "diamonds as money, rounded up";
  EXPECT_EQ(tip({18, 4, 70}), "4 times 7");
  EXPECT_NE(tip({34, 6, 20005}).find("Herb"), std::string::npos);
  EXPECT_EQ(tip({99, 8}), "Kill the worm");
  // The fourth number chooses between the two texts: 1 takes the plain one, 4 the one with the
  // suffix.
  EXPECT_EQ(tip({20, 3, 0, 1}) + "|" + tip({20, 3, 0, 4}), "Plain 3|Limited 3");
  EXPECT_EQ(tip({0, 3}) + tip({16, 3}) + tip({16, 3}), "");
  EXPECT_TRUE(logged("未知的conditionID：16"));
}

TEST_F(Conditions, WhoIsRefusedAtAWheelIsLedBack) {
  EXPECT_EQ(go({47, 3}), "") << "there is none";
  opens({86, 87});
  receive(msg::GS2U_ActivityOpenList{{{12}, {27}}});
  receive(msg::GS2U_sendLookRoulette{{{.m_id = 5, .m_type = 5, .m_teamType = 2}}});
  // The player leaves before the server has agreed, so its refusal has to run the way back.
  EXPECT_EQ(go({47, 3}), "left ");
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 3});
  EXPECT_EQ(went, "left back ");
}

TEST_F(Conditions, OnTheWorldServerBossesHaveOtherTips) {
  for (std::string_view suffix : {"_2", "_3", "_5", "_7"}) text(str("T55", suffix), suffix);
  EXPECT_EQ(tip({55, 3, 0, 2}), "_2");
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  // Once the state is 3, the fourth number decides: 2 takes _3, 4 takes _7 and 9 falls to _5.
  // Before that, 2 took _2.
  EXPECT_EQ(tip({55, 3, 0, 2}) + tip({55, 3, 0, 4}) + tip({55, 3, 0, 9}), "_3_7_5");
}

TEST_F(Conditions, EntriesAndTasksChooseTheirTextByTheLimit) {
  for (std::string_view suffix : {"", "_1", "_2"}) {
    text(str("YYHD_Des5", suffix), str("entry", suffix));
    text(str("YYHD_TaskDes5", suffix), str("task", suffix));
  }
  struct Case {
    List<int64_t> limit;
    std::string_view entry, task;
  };
  // An entry goes by the first number: 1 takes _1, 2 the bare text, and 3, 4 or no limit _2. A
  // task differs in two cases: {1, 5} takes _2, as only {1, 1} takes _1, and 3 shares the bare
  // text with 2.
  const Case cases[] = {{{1, 1}, "entry_1", "task_1"}, {{1, 5}, "entry_1", "task_2"},
                        {{2, 5}, "entry", "task"},     {{3, 5}, "entry_2", "task"},
                        {{4, 5}, "entry_2", "task_2"}, {{}, "entry_2", "task_2"}};
  for (const auto& [limit, ofEntry, ofTask] : cases) {
    EXPECT_EQ(wayOfEntry(entry(5, limit), around).tip, ofEntry);
    EXPECT_EQ(wayOfTask(entry(5, limit), around).tip, ofTask);
  }
}

TEST_F(Conditions, LeadToWhereTheyAreMet) {
  EXPECT_EQ(go({2, 3}), "left ");
  press("EquipAlchemyPanel", "Btn_Quit");
  EXPECT_EQ(went, "left back ");
  EXPECT_EQ(go({139, 3}), "left ");
  press("EquipAlchemyPanel", "Btn_Quit");
  EXPECT_EQ(went, "left ") << "from there nothing leads back";

  EXPECT_EQ(go({33, 3}) + go({41, 3}) + go({0, 3}), "nowherenowherenowhere");
  EXPECT_EQ(go({123, 3}), "") << "players don't hunt together yet";
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 3});
  EXPECT_EQ(go({123, 3}), "left ");
  press("EquipAlchemyPanel", "Btn_Quit");

  EXPECT_EQ(go({34, 3, 20005}), "");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel")) << "the bag has none";
  back();
  own(20005);
  EXPECT_EQ(go({34, 3, 20005}), "left ");
}

// It doesn't build on Conditions, so the test itself has to clear went, and also the floating
// texts left from logging in.
struct FromCamp : GuildCamp {};
TEST_F(FromCamp, SomeWaysAreClosed) {
  text("Guild_Limit_Text1", "Not from here");
  logIn();
  enter(camp);
  floatTexts();
  went.clear();
  for (const int64_t id : {1, 6, 11, 54}) wayOfCondition({id, 3}, "T", "", around).go();
  EXPECT_EQ(floatTexts(), "Not from here|Not from here|Not from here|Not from here");
  EXPECT_EQ(went, "");
}

}  // namespace
