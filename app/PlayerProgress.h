#pragma once
#include <map>
#include <set>

#include "app/StandInServers.h"
#include "headless/Tasks.h"
#include "schema/TaskManager.h"

namespace layer {

// The tasks of somebody who plays by hand. The game's servers give them and see them done, and its engine goes hunting
// for the player who has said "Go": both are played here. Plays tell their tasks themselves.
class PlayerProgress {
 public:
  explicit PlayerProgress(StandInServers& servers);
  PlayerProgress(const PlayerProgress&) = delete;

  // After whatever the player did: ends what is done by now, gives the next tasks, and reckons the player's level and
  // battle value anew. True when anything came of it.
  bool goOn();
  bool isHunting() const;  // the player's figure, for a task; each monster takes it a while
  void beatMonster();

 private:
  using Task = HostTaskManager::Task;
  struct CharacterProgress {
    headless::Tasks tasks;
    std::map<int64_t, int64_t> done;  // the latest task of each type
    int64_t hour = 0;                 // the latest one that has begun, since the servers' first one
    int64_t pendingMidnights = 0;     // of these hours, with which the day is still to begin
    int64_t bounties = 0;             // of the day
    std::set<int64_t> feats, places;  // that they have reached
    std::map<int64_t, int64_t> featProgress;
    std::set<int64_t> deeds;           // that they have done, by the kind of task which asks for them
    int64_t countedVictories = 0;      // victories, for their tasks
    int64_t victoriesBeforeToday = 0;  // until this day began
    int64_t toldVictories = 0;         // dungeons, as their achievements were told
    struct {
      int64_t begin = 0, victories = 0, level = 0;
      std::set<std::string, std::less<>> taken;  // by the keys of their rows
      std::set<int64_t> stages;
    } firstDays;
    int64_t otherBattleValue = 0;  // beside what is reckoned
  };

  void switchToPlayer(int64_t player);
  bool serveGuild();
  bool rewardPart(const PartAwardRow& part);  // of the guild's tasks; false: they have had it
  std::vector<Task*> allTasks();
  void countDeeds();
  bool countVictories();
  bool takeCompletion(const Task& task);
  bool talkForTask();
  bool playStoryForAssistant();  // as the assistant has it
  void finishTask(const Task& task);
  bool serveFeats();
  bool serveCareer();
  bool serveBounties();
  bool serveFirstDays();
  bool serveMissed();
  bool serveInspiration();
  bool updateBattleValue();
  void countMissed();  // what the day that ends has left undone
  void countBounty();
  bool beginHoursAndDays(int64_t hour);  // false: it has begun before
  void beginHours(CharacterProgress& mine, int64_t latest);
  void beginDay();
  bool giveTask(std::optional<Task>& slot, int64_t type);
  bool charge(const List<Cost>& costs);  // false: they can't, and read so
  void reward(std::string_view news, const List<ItemCellData>& goods);

  StandInServers& servers_;
  int64_t player_ = 0, map_ = 0;
  bool isAtFire_ = false;  // of the guild's feast
  std::map<int64_t, CharacterProgress> progressByPlayer_;
};

}  // namespace layer
