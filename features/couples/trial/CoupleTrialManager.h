#pragma once
#include <optional>

#include "config/MapAi.h"
#include "schema/CoupleTrialManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/gains/Gains.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

// The trial, a dungeon for the two partners of a couple, and the couple's month card.
namespace layer::CoupleTrialManager {

inline constexpr Gate gate{.functionId = 195}, cardGate{.functionId = 255, .switchId = 197};
inline constexpr int64_t mapID = 1901001, mapAI = MapAi::coupleTrial;

RunCounts& counts();
void askForTrial();                    // asks the server for the runs and the partner's equipment
void openTrial(Callback<> back = {});  // asks for them, and opens the screen
const msg::GS2U_sendDungeonCoupleInfo& info();
bool isRed();

MergeableRuns& runs();  // the player can spend several runs in one
List<Cost> runPrice();  // of the next run that the player buys
void buyRun();
void askPartnerToBuy();

struct Waves {  // of monsters
  int64_t total = 0, now = 1;
  int64_t fallen = 0;  // monsters of this wave
};
const Waves& waves();
inline constexpr std::string_view wavesChanged = "SpriteRefreshWave";

Gains allRewards();   // all that the trial may give to the player's career, at any level
Gains sureRewards();  // what it gives each time at the player's level

// The month card gives one reward at once, and another one each day as long as it lasts.
struct CoupleMonthCard {
  int64_t ends = 0, partnersEnds = 0;  // when the player's card ends, and when the partner's
  bool tookOnce = false;               // the reward that the card gives at once was taken
  bool tookToday() const;
  bool lasts() const;
};
enum CardReward : int64_t { atOnce = 1, daily };
const CoupleMonthCard& card();
inline constexpr std::string_view cardChanged = "RefreshLoversMonthCard";
bool cardIsOpen();  // the game already offers it to the player
bool cardIsRed();
std::optional<Cost> cardPrice();
void buyCard(const WayBack& around = {});
void askForCard();  // asks the partner to pay for it
void openCard(Callback<> back = {});

inline const Screen<> CoupleTrialBackdropPanel{
    .path = "ui/LoversDungeonPanel/LoversDungeonBgPanel", .chain = 136, .later = true};
inline const Screen<Callback<>> CoupleTrialPanel{
    .path = "ui/LoversDungeonPanel/LoversDungeonPanel", .chain = 137, .layer = 1, .later = true};
inline const Screen<> CoupleTrialInfoPanel{
    .path = "ui/LoversDungeonPanel/LoversBattleInfoPanel", .chain = 101, .later = true};
// In the trial both partners choose one of these pictures, and should choose the same.
inline const Screen<List<int64_t>> CoupleTrialPicturesPanel{
    .path = "ui/LoversDungeonPanel/LoversMoqiPanel", .chain = 101, .later = true};
inline const Screen<> CoupleMonthCardBackdropPanel{
    .path = "ui/LoversDungeonPanel/LoversMonthCardBgPanel", .chain = 136, .later = true};
inline const Screen<Callback<>> CoupleMonthCardPanel{
    .path = "ui/LoversDungeonPanel/LoversMonthCardPanel", .chain = 137, .layer = 1, .later = true};

}  // namespace layer::CoupleTrialManager
