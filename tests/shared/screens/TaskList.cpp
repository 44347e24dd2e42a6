/*
 * Checks lists of tasks by the columns their rows show and by the ids that their claim buttons
 * hand over. Two boards read the same shared list through a callback once enable() turns their
 * list on, so a test fills the list before it opens its board. They differ in what a task shows
 * that is not done yet.
 */
#include "shared/screens/TaskList.h"

#include "screens/PanelScript.h"
#include "tests/Game.h"

namespace {

List<TaskShown> tasks;
std::string claims;

class Board final : public PanelScript {
  void enable() override { list_.turnOn(true); }
  TaskList list_{*this, "Tasks", [] { return tasks; }, [](int64_t id) { claims += str(id, " "); }};
};
const Screen<> board{.path = "tests/TasksPanel", .chain = 5};
SCREEN(board, Board)

class WordyBoard final : public PanelScript {
  void enable() override { list_.turnOn(true); }
  // "Later" is the key of a text, not the text itself: the row shows "Not yet", which the test
  // sets for it.
  TaskList list_{*this, "Tasks", [] { return tasks; }, [](int64_t) {}, {.doing = "Later"}};
};
const Screen<> wordyBoard{.path = "tests/WordyTasksPanel", .chain = 5};
SCREEN(wordyBoard, WordyBoard)

TEST_F(Game, TasksAreClaimedOnceTheyAreDone) {
  text("AwardItem_Geted", "Taken");
  tasks = {
      {.state = TaskShown::claimed, .id = 3, .text = "Win"},
      {.id = 7, .text = "Win twice", .progress = "1/2"},
      {.state = TaskShown::ready,
       .id = 9,
       .text = "Lose",
       .progress = "1/1",
       .rewards = {{.m_itemId = 20001}}},
      {.state = TaskShown::ready, .id = 8, .text = "Fight", .progress = "4/4"},
  };
  // Tasks that are ready come first, then those under way, then the claimed ones. Among the ready
  // ones 8 goes before 9, although it was added later.
  sortReadyFirst(tasks);
  board.Open();
  EXPECT_EQ(column("TasksPanel", "List", "Text"), "Fight|Lose|Win twice|Win");
  EXPECT_EQ(column("TasksPanel", "List", "Progress"), "4/4|1/1|1/2|");
  EXPECT_EQ(column("TasksPanel", "List", "Claimed"), "|||Taken");
  // Rows count from 0, so this is "Win twice", which offers no button to press.
  EXPECT_THROW(press("TasksPanel", "List/2/Btn_Claim"), std::exception) << "there is more to do";
  press("TasksPanel", "List/1/Btn_Claim");
  // Row 1 after sorting is "Lose", so its id 9 must arrive, not the id of whatever stood there
  // before.
  EXPECT_EQ(claims, "9 ");
}

TEST_F(Game, TasksMaySayInPlaceOfTheirButtonThatThereIsMoreToDo) {
  text("Later", "Not yet");
  tasks = {{.id = 7, .text = "Win twice"}, {.state = TaskShown::ready, .id = 8, .text = "Fight"}};
  wordyBoard.Open();
  // A ready task leaves this column empty and keeps its button; a task never shows both.
  EXPECT_EQ(column("WordyTasksPanel", "List", "Doing"), "Not yet|");
  EXPECT_FALSE(sees("WordyTasksPanel", "List/0/Btn_Claim"));
  EXPECT_TRUE(sees("WordyTasksPanel", "List/1/Btn_Claim"));
}

}  // namespace
