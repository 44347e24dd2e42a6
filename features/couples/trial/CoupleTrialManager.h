#pragma once
#include <optional>

#include "config/MapAi.h"
#include "schema/CoupleTrialManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/gains/Gains.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

// The trial for couples, and their month card.
namespace layer::CoupleTrialManager {

inline constexpr Gate gate{.functionId = 195}, cardGate{.functionId = 255, .switchId = 197};
inline constexpr int64_t mapID = 1901001, mapAI = MapAi::coupleTrial;

RunCounts& counts();
void askForTrial();
void openTrial(Callback<> back = {});  // its screen opens
const msg::GS2U_sendDungeonCoupleInfo& info();
bool isRed();

MergeableRuns& runs();  // several in one
List<Cost> runPrice();  // of the next one
void buyRun();
void askPartnerToBuy();

struct Waves {
  int64_t total = 0, now = 1;
  int64_t fallen = 0;  // in this one
};
const Waves& waves();
inline constexpr std::string_view wavesChanged = "SpriteRefreshWave";

Gains allRewards();   // that the trial may give the player
Gains sureRewards();  // that it gives at their level each time

// The card. While it lasts there is something at once and every day.
struct CoupleMonthCard {
  int64_t ends = 0, partnersEnds = 0;
  bool tookOnce = false;
  bool tookToday() const;
  bool lasts() const;
};
enum CardReward : int64_t { atOnce = 1, daily };
const CoupleMonthCard& card();
inline constexpr std::string_view cardChanged = "RefreshLoversMonthCard";
bool cardIsOpen();  // it can be had at all
bool cardIsRed();
std::optional<Cost> cardPrice();
void buyCard(const WayBack& around = {});
void askForCard();  // the partner
void openCard(Callback<> back = {});

inline const Screen<> CoupleTrialBackdropPanel{
    .path = "ui/LoversDungeonPanel/LoversDungeonBgPanel", .chain = 136, .later = true};
inline const Screen<Callback<>> CoupleTrialPanel{
    .path = "ui/LoversDungeonPanel/LoversDungeonPanel", .chain = 137, .layer = 1, .later = true};
inline const Screen<> CoupleTrialInfoPanel{
    .path = "ui/LoversDungeonPanel/LoversBattleInfoPanel", .chain = 101, .later = true};
// Takes the pictures, of which both should choose the same.
inline const Screen<List<int64_t>> CoupleTrialPicturesPanel{
    .path = "ui/LoversDungeonPanel/LoversMoqiPanel", .chain = 101, .later = true};
inline const Screen<> CoupleMonthCardBackdropPanel{
    .path = "ui/LoversDungeonPanel/LoversMonthCardBgPanel", .chain = 136, .later = true};
inline const Screen<Callback<>> CoupleMonthCardPanel{
    .path = "ui/LoversDungeonPanel/LoversMonthCardPanel", .chain = 137, .layer = 1, .later = true};

}  // namespace layer::CoupleTrialManager
