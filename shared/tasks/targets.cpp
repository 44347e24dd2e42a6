/*
 * Leads the player to where a task can be done. openTarget() prefers the row's own JumpId and
 * otherwise looks for target_type in a table of handlers, which receive the row and may read their
 * parameters from it. If neither fits, nothing happens and the player is told nothing.
 */
#include "core/Module.h"
#include "host/Texts.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/tasks/TaskManager.h"
#include "shared/tasks/TaskManagerPrivate.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

// Where the player is led to do a task.
namespace TaskManager {
namespace {

// This only asks; the dungeon is entered from the SURE button. The callback holds a copy of the
// map's id because it runs later. If leaveThroughGate() returns true, that press doesn't enter the
// dungeon.
void enterDungeon(const TaskRow& task) {
  auto enter = [map = task.mapid] {
    if (!DungeonManager::leaveThroughGate()) StoryDungeonManager::enterDungeon(map);
  };
  CommonNotice::confirm(
      {.title = ScriptCallHost::phrase("Yingqin_text100"),
       .content = ScriptCallHost::phrase("AutoExport1927"),
       .buttons = {
           {ScriptCallHost::phrase("CANCEL"), {}, "Atlas00/H00_btn_da01"},
           {ScriptCallHost::phrase("SURE"), enter}}});
}

// A quality or order of 0 in the row is replaced by 2 or 5: with target_num1 at 0 and target_num2
// at 4, the piece needs order 5 and quality 4. Stars stay at 0. Guild rows count from 1, so
// testing `now` first also keeps the index from falling below 0.
void turnInEquipment(const TaskRow& task) {
  auto orElse = [](int64_t number, int64_t fallback) { return number ? number : fallback; };
  int64_t now = guildTaskStage().row;
  TurnInEquipmentPanel.Open(
      {.taskId = task.ID,
       .price = now && task.type == guild ? GuildTaskNewData.rows()[now - 1].NeedYB : 0,
       .quality = orElse(task.target_num2, 2),
       .order = orElse(task.target_num1, 5),
       .stars = task.target_num3});
}

void becomeStronger(const TaskRow&) {
  if (StrengthenManager::hasHints()) StrengthenManager::openScreen();
  else say("PowerUpShow");
}

constexpr int64_t dungeonTarget = 12, arenaFunction = 6, fieldBossesFunction = 123;
// clang-format off
constexpr struct {
  // Each type is listed once, so the order of the entries doesn't matter. The lambdas must not
  // capture anything, or they wouldn't convert to the function pointer below.
  int64_t type;
  void (*open)(const TaskRow& task);
} targets[] = {
    {dungeonTarget, enterDungeon},
    {58, [](const TaskRow& task) { EquipScreens::strengthenAt(task.target_num1); }},
    {59, [](const TaskRow& task) { EquipScreens::refineAt(task.target_num1); }},
    {60, [](const TaskRow& task) { EquipScreens::strengthenBelow(task.target_num1); }},
    {61, [](const TaskRow& task) { EquipScreens::refineBelow(task.target_num1); }},
    {62, [](const TaskRow&) { EquipScreens::openCareerPage(2, true); }},
    {63, [](const TaskRow&) { EquipScreens::openCareerPage(2, true); }},
    {64, [](const TaskRow&) { openWornEquipment(); }},
    {65, [](const TaskRow&) { UIJumpManager::jumpToFunction(fieldBossesFunction); }},
    {66, [](const TaskRow&) { DungeonWays::openHavoc(); }},
    {67, [](const TaskRow&) { UIJumpManager::jumpToFunction(arenaFunction); }},
    {74, turnInEquipment},
    {1007, becomeStronger},
};
// clang-format on

}  // namespace

void openTarget(int64_t taskId) {
  auto task = TaskData.Get(taskId);
  if (!task) return;
  if (task->JumpId) return UIJumpManager::jumpTo(task->JumpId);
  for (const auto& target : targets)
    if (target.type == task->target_type) return target.open(*task);
}

// This has to agree with openTarget(): a JumpId bypasses the table, and enterDungeon() is the
// handler that asks for confirmation. Another handler that asks would have to be added here.
bool asksFirst(int64_t taskId) {
  const auto& task = TaskData.Get(taskId).orEmpty();
  return !task.JumpId && task.target_type == dungeonTarget;
}

}  // namespace TaskManager

// Outside, openTarget() is known as OpenTargetUI, a name to keep if the function is renamed.
MODULE("manager/TaskManager", TaskManager, knownAs("OpenTargetUI", openTarget))

}  // namespace layer
