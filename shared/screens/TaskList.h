#pragma once
#include "core/guarded.h"
#include "screens/Page.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// A task with a reward that the player claims.
struct TaskShown {
  enum State : int64_t { claimed = -1, doing, ready } state = doing;
  static State stateOf(bool isClaimed, bool isReached) {
    return isClaimed ? claimed : isReached ? ready : doing;
  }
  int64_t id = 0;
  std::string text = {}, progress = {};
  List<ItemCellData> rewards = {};
  std::string sprite = {};  // beside the text
  bool isForSale = false;   // the player pays for the reward, so it has no red dot
};
// One task for each row of a table. A damaged row is left out, and the others still show.
template <class Rows, class Make>
List<TaskShown> tasksOf(const Rows& rows, Make make) {
  List<TaskShown> tasks;
  for (const auto& row : rows) guarded([&] { tasks.push_back(make(row)); });
  return tasks;
}
std::string taskProgress(int64_t value, int64_t target, bool isReached);  // "(2/5)", green once it is reached
void sortReadyFirst(List<TaskShown>& tasks);                              // and claimed ones last

// The keys of the texts in a row.
struct TaskTexts {
  std::string_view claim = "AwardItem_Get", claimed = "AwardItem_Geted";
  std::string_view doing = {};  // in place of the button, until there is something to claim
};

// Tasks as a part of any screen, in the order given. `claim` is handed the task's id.
class TaskList final : public Page {
 public:
  TaskList(
      Page& owner, std::string_view path, Function<List<TaskShown>()> tasks, Callback<int64_t> claim,
      TaskTexts texts = {});

 private:
  Controls controls() override;
  void draw(Node row, const TaskShown& task) const;

  const Function<List<TaskShown>()> tasks_;
  const Callback<int64_t> claim_;
  const TaskTexts texts_;
};

}  // namespace layer
