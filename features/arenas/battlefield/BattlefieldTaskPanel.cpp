/*
 * Lists the day's battlefield tasks on two tabs, the player's own and the guild's, with progress
 * and rewards. shownTasks turns the manager's tasks into rows, and rewardsOf finds what each one
 * gives in the table for the current tier. A press on a row's claim goes to claim with the task's
 * id; when the server confirms it, the same lookup tells what was gained.
 */
#include "config/MapAi.h"
#include "config/columns.h"
#include "core/lookUp.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "features/guild/GuildManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/player/Me.h"
#include "shared/screens/KeptOrder.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BattlefieldManager;
using ScriptCallHost::phrase;

namespace {

// Both reward tables have rows for several tiers; this picks the one that applies to the player.
int64_t tier() { return CommonUI::rewardTier(rewards().OrderReward, MapAi::battlefield); }

// A task gives at most one item and one currency.
Gains rewardsOf(int64_t taskId) {
  const int64_t order = tier();
  Gains all;
  // The first row with this tier and task wins. Of its columns only the item and the count reach
  // the cell.
  for (const auto& [ofTier, task, kind, item, isBound, count] : rowsOf<6>(rewards().EveryDayNew))
    if (ofTier == order && task == taskId) {
      all.push_back({.m_itemId = item, .m_itemNum = count});
      break;
    }
  // Currencies have a table of their own with four columns, searched in the same way.
  for (const auto& [ofTier, task, currency, amount] : rowsOf<4>(rewards().EveryDayCoinNew))
    if (ofTier == order && task == taskId) {
      gained::addCoin(all, currency, amount, 0);
      break;
    }
  return all;
}

List<TaskShown> shownTasks(Whose whose) {
  List<TaskShown> all;
  // Without a guild the page stays empty, whatever tasks(Whose::guild) holds.
  if (whose == Whose::guild && !PlayerInfo::isInGuild()) return all;
  for (const Task& task : tasks(whose))
    all.push_back(
        {.state = task.state,
         .id = task.id,
         .text = phrase(str("BattleFieldTaskDes", task.kind)),
         .progress = taskProgress(task.progress, task.target, task.state != TaskShown::doing),
         .rewards = rewardsOf(task.id)});
  // Tasks whose reward can be claimed move to the top.
  sortReadyFirst(all);
  return all;
}

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("AutoExport994")},
        {"Desc", label("AutoExport995")},
        {"Desc/Text", label("AutoExport996")},
    };
  }
  void awake() override {
    tabs_.addTab(
        {.name = phrase("AutoExport997"),
         .page = &own_,
         .redPoint = [] { return rewardWaits(Whose::player); },
         .decorate = Prefabs::colourArenaTab});
    tabs_.addTab(
        {.name = phrase("AutoExport998"),
         .page = &ofGuild_,
         .redPoint = [] { return rewardWaits(Whose::guild); },
         .decorate = Prefabs::colourArenaTab});
    // Tabs count from 1, so the panel starts with the player's own tasks.
    tabs_.switchTo(1);
    on(&Panel::GS2U_BattlefieldTaskFinish);
  }
  // Joining or leaving a guild changes the second page, hence the guild's event as well.
  void enable() override { redrawsOn(changed, GuildManager::changed); }
  void GS2U_BattlefieldTaskFinish(const msg::GS2U_BattlefieldTaskFinish& reply) {
    // The gains are looked up by the task's id; a reply with an error shows none.
    if (!reply.m_errorCode) CommonNotice::showGained(rewardsOf(reply.m_taskID));
  }

  TabStrip tabs_{*this, "Tabs"};
  // One order for each page, keyed by task id, so that the two lists do not affect each other.
  // Declared before the lists whose callbacks use them.
  KeptOrder ownOrder_, guildOrder_;
  TaskList own_{
      *this, "Own", [this] { return ownOrder_.of(shownTasks(Whose::player), &TaskShown::id); },
      [](int64_t id) { claim(id, Whose::player); }};
  TaskList ofGuild_{
      *this, "Guild", [this] { return guildOrder_.of(shownTasks(Whose::guild), &TaskShown::id); },
      [](int64_t id) { claim(id, Whose::guild); }};
};

}  // namespace

SCREEN(BattlefieldTaskPanel, Panel)

}  // namespace layer
