#include "core/FeatureCall.h"
#include "shared/activities/WorldServer.h"
#include "shared/notices/say.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

// Where the jumps lead that belong to features which others bring along.
namespace {

constexpr ArgumentPlace page{0}, back{1};
void run(const FeatureCall& call, const JumpRequest& to) { call(std::array{Value(to.p1), asValue(to.back)}); }

JumpTarget leadsTo(List<int64_t> functions, FeatureCall opens) {
  return {
      std::move(functions), [=](const JumpRequest& to) { run(opens, to); }, [=] { return opens.there(); }};
}

// What opens as the world server grows.
JumpTarget grown(int64_t functionId, const char* isOpen, FeatureCall opens, FeatureCall opensPage1 = {}) {
  return {
      {functionId},
      [=](const JumpRequest& to) {
        if (!WorldServerManager::isOpenWorldServer() || !callFeature(isOpen).truth()) {
          say("AutoExport1866");
          return to.back();
        }
        run(opens, to);
        if (opensPage1 && to.p1 == 1) opensPage1();
      },
      [=] { return opens.there(); }};
}

// clang-format off
const JumpTarget jumps[]{
    leadsTo({194, 198, 199, 200, 201}, {"PredictionBookManager.RequestOpenPredictionBoolMainPanel", {page, back}}),
    leadsTo({227, 228, 229, 246, 247, 287, 381, 563}, {"TreasureHuntManager.RequestOpenTreasureHuntMainPanel", {page, back}}),
    leadsTo({260}, {"TotalRechargeManager.OpenTotalRechargePanel", {back}}),
    leadsTo({235}, {"ZeroRMBBuyManager.RequestData", {true, back}}),
    leadsTo({537}, "NewBattlePassManager.OpenMainPanel"),

    grown(388, "DarkPhlogisticManager.FuncIsOpen", {"DarkPhlogisticManager.OpenDarkPhlogisticPanel", {back}}),
    grown(398, "LongYanChiefManager.FuncIsOpen", {"LongYanChiefManager.OpenLongYanChiefPanel", {back}}),
    grown(560, "AbysmalSeaChiefManager.FuncIsOpen", {"AbysmalSeaChiefManager.OpenAbysmalSeaChiefPanel", {back}}),
    grown(567, "RelicChiefManager.FuncIsOpen", {"RelicChiefManager.OpenRelicChiefPanel", {back}}),
    grown(568, "ResourceTreasureManager.FuncIsOpen", {"ResourceTreasureManager.OpenPanel", {back}}, "ResourceTreasureManager.OpenResourceFieldShopPanel"),
    grown(389, "DarkPhlogisticManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {1, back}}),
    grown(399, "LongYanChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {2, back}}),
    grown(561, "AbysmalSeaChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {3, back}}),
    grown(569, "RelicChiefManager.FuncIsOpen", {"RewardOrderManager.OpenMainPanel", {4, back}}),

    // These lead nowhere.
    {{24, 62, 65, 67, 69, 74, 75, 83, 88, 99, 100, 106, 111, 112, 113, 120, 122, 126, 128, 129, 130, 135, 139, 193}, [](const JumpRequest& to) { to.toNothing(); }},
};
// clang-format on

}  // namespace
}  // namespace layer
