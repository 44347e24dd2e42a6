#pragma once
#include <string>

#include "features/assistant/AssistantManager.h"
#include "features/assistant/StepSequence.h"
#include "screens/Once.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/gains/Gains.h"

// Sweeps dungeons that the player chose, one run after the other, until nothing can be swept any more.
namespace layer::AssistantManager {

enum DungeonKind : int64_t { story = 1, elite, secret, abyss };
bool isMastered(DungeonKind kind, int64_t dungeonId);  // so well that it can be swept

enum DungeonSweepOption : int64_t {
  buysTimes = 1,
  usesStamina,
  buysStamina,
  buysSweepTickets,
  callsBoss,
  usesExpPotion,
  buysExpPotion,
  smeltsEquipment,
};

struct DungeonRun {
  int64_t dungeonId = 0;
  Gains gains = {};
};

class DungeonSweep {
 public:
  struct Selection {
    DungeonKind kind = story;
    List<int64_t> dungeons = {};  // in this order
    List<int64_t> options = {};   // that are on
  };
  DungeonSweep(Callback<> changed) : changed_(std::move(changed)) {}

  void begin(const Selection& wanted);
  void pause();  // once the present run is over
  void goOn();

  enum Stage { runs, pauses, ended };
  Stage stage() const { return stage_; }
  const List<DungeonRun>& done() const { return done_; }
  Gains allGains() const;  // what all runs gave together

 private:
  bool has(DungeonSweepOption option) const { return contains(wanted_.options, int64_t{option}); }
  bool hasRuns(int64_t dungeonId) const;
  PriceLadder::Costs priceOfRun(int64_t dungeonId) const;  // of a further run that day
  bool sellsRuns(int64_t dungeonId) const;
  List<int64_t> candidates() const;  // for the next run
  // What has to be bought for a run. Without a value it can't be had, or the player doesn't allow it.
  std::optional<PurchaseBundle> neededPurchases(int64_t dungeonId) const;
  bool canBeHad(int64_t dungeonId) const;
  int64_t nextDungeon() const;  // 0: none
  int64_t staminaFor(int64_t dungeonId) const;
  int64_t staminaMissing(int64_t dungeonId) const;
  int64_t stamina() const;
  void assumeStamina(int64_t stamina);
  void end(int64_t error = 0);

  using Next = Callback<>;
  void nextRun(Next next);
  void hearStamina(Next next);
  void askShop(Next next);
  void hearSpent(Next next);
  void beginRun(Next next);
  void makeRoom(Next next);
  void hearRoom(const List<int64_t>& smelted, double until, Next next);
  void endWithoutRoom(Next next);
  void buyRuns(Next next);
  void endIfRefused(Next next);
  void buyGoods(Next next);
  void drinkStamina(Next next);
  void drinkPotion(Next next);
  void sweep(Next next);
  void sweepAbyss(Next next);
  template <class Reply>
  void takeSweepReply(int64_t error, const Reply& reply, Next next);

  Selection wanted_;
  Callback<> changed_;
  Stage stage_ = ended;
  int64_t dungeon_ = 0;  // of this run
  // What to buy for it. No value: not all of it can be had, so nothing is bought, and the server will refuse.
  std::optional<PurchaseBundle> purchases_;
  bool went_ = false;  // the latest purchase or sweep has worked
  bool callsBoss_ = false;
  Callback<> spends_;    // notes what this sweep has cost, once it has worked
  int64_t stamina_ = 0;  // what must be left: it counts until staminaToldBy_, as the server may tell it late
  double staminaToldBy_ = 0;
  List<DungeonRun> done_;
  Gains all_, demons_;  // what all runs gave; items of demons stand apart, as they aren't added up
  StepSequence sequence_;
};
inline const Screen<Once<DungeonSweep::Selection>> DungeonSweepProgressPanel{
    .path = "ui/AiFriday/AiFridayLogicCBash", .chain = 2000};

}  // namespace layer::AssistantManager
