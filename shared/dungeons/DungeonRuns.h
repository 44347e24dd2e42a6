#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"

namespace layer {
namespace msg {
struct GS2U_buyDungeonFightCountResult;
struct GS2U_mergeFightCountResult;
}  // namespace msg

// Today's runs of a dungeon, which are bought and merged by the rules of the demon square.
struct DungeonRuns final : MergeableRuns {
  DungeonRuns(int64_t dungeonId, WayBack (*around)(), bool limited = false)
      : dungeonId(dungeonId), limited(limited), around(around) {}

  int64_t dungeonId;
  bool limited;  // the dungeon itself tells how many may become one
  RunCounts told = {};
  WayBack (*around)();  // leaves the feature's screens, and opens them again

  const RunCounts& counts() const override { return told; }
  int64_t most() const override;
  int64_t mergePrice() const override;
  bool canMerge(bool showTips, Callback<bool> answer = {}) override;
  void buyMore() override;
  bool askToMerge() override;
  void showMerging(bool on) override;

  int64_t vipFunctionId() const;  // the VIP function that tells how many may be bought
  int64_t seriesOfPrices() const;
  void buy(int64_t times = 1) const;
  void applyPurchase(const msg::GS2U_buyDungeonFightCountResult& reply);
};

// Whatever of their numbers has changed.
inline constexpr std::string_view runsChanged = "DSRefreshReminCount";

// Asks how many runs become one. It serves every feature whose runs can be merged.
inline const Screen<MergeableRuns*> MergeNumberPanel{
    .path = "ui/DemonSquarePanel/MergeNumberPanel", .chain = Chains::mergedRunScreens + 1};
// The dungeon of which runs were bought. A refusal may not name it.
int64_t dungeonOfPurchase(const msg::GS2U_buyDungeonFightCountResult& reply);
// The server's answer, heard by the managers of such runs: the dungeon that it is about, or 0.
int64_t mergedDungeon();
void applyMerge(MergeableRuns& runs, const msg::GS2U_mergeFightCountResult& reply);
// Tells the server how many; what it refuses is taken back. False: not now.
bool requestMerge(MergeableRuns& runs, int64_t dungeonId);
// What the toggle on the feature's own screen does.
void toggleMerging(
    MergeableRuns& runs, bool on, const Screen<MergeableRuns*>& asksHowMany = MergeNumberPanel);

// Who of the team has come closer to the player by a run; nothing when nobody has.
std::string intimacyGainText(const List<std::string>& names, int64_t intimacy);

}  // namespace layer
