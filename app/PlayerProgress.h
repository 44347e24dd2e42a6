#pragma once
#include <map>
#include <set>

#include "app/StandInServers.h"
#include "headless/Tasks.h"
#include "schema/TaskManager.h"

namespace layer {

// What the servers and the engine do by themselves for somebody who plays by hand: tasks, levels, feats, the
// battle value, new days, and hunting for tasks. Plays say all this themselves.
class PlayerProgress {
 public:
  explicit PlayerProgress(StandInServers& servers);
  PlayerProgress(const PlayerProgress&) = delete;

  // Called after each command. Completes tasks, gives the next ones, and updates the player's level and
  // battle value. True when anything has changed.
  bool goOn();
  bool isHunting() const;  // the player's figure hunts monsters by itself, for a task
  void beatMonster();

 private:
  using Task = HostTaskManager::Task;
  struct CharacterProgress {
    headless::Tasks tasks;
    std::map<int64_t, int64_t> done;  // by type of task, the id of the one completed last
    int64_t hour = 0;                 // the latest hour that has begun for them, counted since 1970
    int64_t pendingMidnights = 0;  // midnights that have passed, but whose new day hasn't begun for them yet
    int64_t bounties = 0;          // completed today
    // Ids of the feats that they have reached, and of the maps where they have been.
    std::set<int64_t> feats, places;
    std::map<int64_t, int64_t> featProgress;
    // Kinds of tasks (target_type) that they have fulfilled, though maybe before any task asked for it.
    std::set<int64_t> deeds;
    int64_t countedVictories = 0;  // how many of their victories were counted for tasks
    int64_t victoriesBeforeToday = 0;
    int64_t toldVictories = 0;  // how many were told to achievements
    struct {
      int64_t begin = 0, victories = 0, level = 0;
      std::set<std::string, std::less<>> taken;  // keys of rows in RewardSevenNew
      std::set<int64_t> stages;
    } firstDays;
    int64_t otherBattleValue = 0;  // what a play has given them beyond battleValueOfPlayer()
  };

  void switchToPlayer(int64_t player);
  bool serveGuild();
  bool rewardPart(const PartAwardRow& part);  // of the guild's tasks; false: the player has had it
  std::vector<Task*> allTasks();
  void countDeeds();
  bool countVictories();
  bool takeCompletion(const Task& task);
  bool talkForTask();
  bool playStoryForAssistant();  // while the assistant plays: it can't answer questions itself
  void finishTask(const Task& task);
  bool serveFeats();
  bool serveCareer();
  bool serveBounties();
  bool serveFirstDays();
  bool serveMissed();
  bool serveInspiration();
  bool updateBattleValue();
  void countMissed();  // what was left undone on the day that ends can be made up for
  void countBounty();
  // False: no new hour has begun.
  bool beginHoursAndDays(int64_t hour);
  void beginHours(CharacterProgress& mine, int64_t latest);
  void beginDay();
  bool giveTask(std::optional<Task>& slot, int64_t type);
  bool charge(const List<Cost>& costs);  // false: the player can't pay, and has read so
  void reward(std::string_view news, const List<ItemCellData>& goods);

  StandInServers& servers_;
  int64_t player_ = 0;
  bool isAtFire_ = false;  // the player stands at the fire of the guild's feast
  std::map<int64_t, CharacterProgress> progressByPlayer_;
};

}  // namespace layer
