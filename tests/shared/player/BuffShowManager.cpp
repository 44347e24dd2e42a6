/*
 * Checks the screen that lists buffs and closes once none is left to show. The list comes through
 * a function that is read again while the screen is open, or as bare ids by the script path.
 */
#include "shared/player/BuffShowManager.h"
#include "core/Module.h"
#include "host/Screens.h"
#include "tests/Game.h"

namespace {

using Buffs = Game;

TEST_F(Buffs, BuffsHangInAListWhileThereAreAny) {
  for (auto key : {"short", "long", "Title_Time_Text1", "AutoExport1029"}) text(key, key);
  table(
      "BuffBase",
      "ID canBeenVisable ShowPara TimePara Name\n"
      "1 1 1 [0,0,0,5] long\n2 1 0 [0,0,0,1] short\n3 0 0 [0,0,0,1] hidden\n4 1 2 [] other");
  // Three of the five show: 3 has canBeenVisable 0 and 5 has no row. Buff 4 has an empty TimePara,
  // so a text stands in place of its clock.
  std::vector<Buff> buffs{{1, 3, 0, 11}, {2, 1, 59, 12}, {3, 1, 9, 13}, {4, 1, 9, 14}, {5, 1, 9, 15}};
  Node anchor = ScriptCallHost::TryOpenUIScene("Caller", 5).child("Btn_Buffs");
  const Value live = Value::object(LiveBuffs([&] { return buffs; }));
  EXPECT_EQ(callFeature("BuffShowManager.ReTurnBuffListNum", {live}), Value(3));
  BuffShowManager::openScreen(live, anchor);
  EXPECT_EQ(read("BuffShowPanel", "0/buffName"), "short");
  EXPECT_EQ(read("BuffShowPanel", "0/time"), "01:00");
  EXPECT_EQ(read("BuffShowPanel", "1/time"), "AutoExport1029");
  EXPECT_EQ(read("BuffShowPanel", "2/buffName"), "long x3");
  EXPECT_FALSE(sees("BuffShowPanel", "3"));
  buffs = {{3, 1, 9, 13}};
  tick(2);
  EXPECT_FALSE(isOpen("BuffShowPanel"));

  text("BuffShowPanel_None", "none");
  BuffShowManager::openScreen(live, anchor);
  EXPECT_EQ(floatTexts(), "none");

  // Of these ids 3 is hidden, so 4 and 1 fill rows 0 and 1.
  const std::array<Value, 4> ids{Value::Values{3, 4, 1}, Value::object(anchor), {}, 1};
  callByPath("BuffShowManager.OpenMainPanel", ids);
  EXPECT_EQ(read("BuffShowPanel", "1/buffName"), "long");
  EXPECT_FALSE(sees("BuffShowPanel", "2"));
}

}  // namespace
