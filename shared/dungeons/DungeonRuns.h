#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"

namespace layer {
namespace msg {
struct GS2U_buyDungeonFightCountResult;
struct GS2U_mergeFightCountResult;
}  // namespace msg

// Today's runs of a dungeon. More can be bought, and several be merged into one that gives all their rewards.
// The requests and prices for that are those of the demon square.
struct DungeonRuns final : MergeableRuns {
  DungeonRuns(int64_t dungeonId, WayBack (*around)(), bool limited = false)
      : dungeonId(dungeonId), limited(limited), around(around) {}

  int64_t dungeonId;
  bool limited;          // the dungeon's row limits how many may be merged (MaxTime)
  RunCounts today = {};  // as the server told them last
  WayBack (*around)();   // leaves the feature's screens, and opens them again

  const RunCounts& counts() const override { return today; }
  int64_t most() const override;
  int64_t mergePrice() const override;
  bool canMergeOrSays(bool showTips, Callback<bool> answer = {}) override;
  void buyMore() override;
  bool askToMerge() override;
  void showMerging(bool on) override;

  int64_t vipFunctionId() const;  // the VIP function that tells how many may be bought
  int64_t priceLadder() const;    // the PriceLadder of what further runs cost
  void buy(int64_t times = 1) const;
  void applyPurchase(const msg::GS2U_buyDungeonFightCountResult& reply);
};

// Event: the runs of some dungeon have changed, their number or whether they are merged.
inline constexpr std::string_view runsChanged = "DSRefreshReminCount";

// Asks how many runs to merge into one. Every feature whose runs can be merged opens it.
inline const Screen<MergeableRuns*> MergeNumberPanel{
    .path = "ui/DemonSquarePanel/MergeNumberPanel", .chain = Chains::mergedRunScreens + 1};
// The dungeon for which runs were bought: a refusal may not name it, and then the request does.
int64_t dungeonOfPurchase(const msg::GS2U_buyDungeonFightCountResult& reply);
// The server answers a merge without naming the dungeon, and each manager of such runs hears it. This is the
// dungeon that was asked for, or 0; only its manager applies the answer.
int64_t mergedDungeon();
void applyMerge(MergeableRuns& runs, const msg::GS2U_mergeFightCountResult& reply);
// Tells the server how many runs to merge; if it refuses, the choice is undone.
// False: the last request isn't over.
bool requestMerge(MergeableRuns& runs, int64_t dungeonId);
// For the toggle on a feature's screen that turns merging on and off.
void toggleMerging(
    MergeableRuns& runs, bool on, const Screen<MergeableRuns*>& asksHowMany = MergeNumberPanel);

// Says which team mates have come closer to the player by a run, and by how much; empty if nobody has.
std::string intimacyGainText(const List<std::string>& names, int64_t intimacy);

}  // namespace layer
