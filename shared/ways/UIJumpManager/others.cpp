/*
 * Describes jumps to features that are reached through calls stored by name. A row pairs function
 * ids with what to do with a request, and the rows made by the two helpers also carry a check that
 * the named call is there. The helpers pass a request on to callWithPage, which offers the page
 * and the way back, and a stored call picks from these by its argument list. Jumps that depend on
 * the world server are tested when the player jumps, and send them back if they fail.
 */
#include "core/StoredCall.h"
#include "shared/activities/WorldServer.h"
#include "shared/notices/say.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

// Targets of jumps to features that others bring along.
namespace {

// Positions in the array that callWithPage builds, so they have to follow its order. With p1 = 3,
// {page, back} stands for 3 and the way back, while {2, back} passes a fixed 2 and drops p1.
constexpr ArgumentPlace page{0}, back{1};
void callWithPage(const StoredCall& call, const JumpRequest& to) {
  call(std::array{Value(to.p1), asValue(to.back)});
}

// The lambdas copy `opens`, because they outlive this call.
JumpTarget featureJump(List<int64_t> functions, StoredCall opens) {
  return {
      std::move(functions), [=](const JumpRequest& to) { callWithPage(opens, to); },
      [=] { return opens.isThere(); }};
}

// A feature that opens once the world server is far enough.
JumpTarget worldServerJump(
    int64_t functionId, const char* isOpen, StoredCall opens, StoredCall opensPage1 = {}) {
  return {
      {functionId},
      [=](const JumpRequest& to) {
        // While the world server is closed the feature isn't asked at all, as || stops at the
        // first test.
        if (!WorldServerManager::isOpenWorldServer() || !callFeature(isOpen).truth()) {
          say("AutoExport1866");
          return to.back();
        }
        callWithPage(opens, to);
        // Only 568 gives this second call: p1 = 1 opens its shop panel after the main one.
        if (opensPage1 && to.p1 == 1) opensPage1();
      },
      [=] { return opens.isThere(); }};
}

// clang-format off
const JumpTarget jumps[]{
    featureJump({194, 198, 199, 200, 201}, {"PredictionBookManager.RequestOpenPredictionBoolMainPanel", {page, back}}),
    featureJump({227, 228, 229, 246, 247, 287, 381, 563}, {"TreasureHuntManager.RequestOpenTreasureHuntMainPanel", {page, back}}),
    featureJump({260}, {"TotalRechargeManager.OpenTotalRechargePanel", {back}}),
    featureJump({235}, {"ZeroRMBBuyManager.RequestData", {true, back}}),
    featureJump({537}, "NewBattlePassManager.OpenMainPanel"),

    worldServerJump(388, "DarkPhlogisticManager.FuncIsOpen", {"DarkPhlogisticManager.OpenDarkPhlogisticPanel", {back}}),
    worldServerJump(398, "LongYanChiefManager.FuncIsOpen", {"LongYanChiefManager.OpenLongYanChiefPanel", {back}}),
    worldServerJump(560, "AbysmalSeaChiefManager.FuncIsOpen", {"AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel", {back}}),
    worldServerJump(567, "RelicChiefManager.FuncIsOpen", {"RelicChiefManager.OpenRelicChiefPanel", {back}}),
    worldServerJump(568, "ResourceTreasureManager.FuncIsOpen", {"ResourceTreasureManager.OpenPanel", {back}}, "ResourceTreasureManager.OpenResourceFieldShopPanel"),
    worldServerJump(389, "DarkPhlogisticManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {1, back}}),
    worldServerJump(399, "LongYanChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {2, back}}),
    worldServerJump(561, "AbysmalSeaChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {3, back}}),
    worldServerJump(569, "RelicChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {4, back}}),

    // These lead nowhere.
    {{24, 62, 65, 67, 69, 74, 75, 83, 88, 99, 100, 106, 111, 112, 113, 120, 122, 126, 128, 129, 130, 135, 139, 193}, [](const JumpRequest& to) { to.refuse(); }},
};
// clang-format on

}  // namespace
}  // namespace layer
