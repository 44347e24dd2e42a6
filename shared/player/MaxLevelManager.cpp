/*
 * Turns a raw player level into a level within its band and the text for it, and opens the screen
 * for a player who is stopped at a cap. Caps and career tiers are read from the global setup at
 * each call, with defaults here. The level event, the menu button and the jump target all lead to
 * that one screen. Being at a cap takes more than the level: a function must still be locked or a
 * career tier not yet reached.
 */
#include "shared/player/MaxLevelManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace MaxLevelManager {
namespace {

constexpr int64_t PeakFunction = 196, MythFunction = 336;

int64_t firstCap() { return ScriptCallHost::GetGlobalSetupParam("LevelMax2", 500); }
int64_t secondCap() { return ScriptCallHost::GetGlobalSetupParam("LevelMax_shenhua1", 900); }
int64_t firstCapTier() { return ScriptCallHost::GetGlobalSetupParam("LevelMax3", 4); }
int64_t secondCapTier() { return ScriptCallHost::GetGlobalSetupParam("LevelMax_shenhua2", 10); }

struct Band {
  std::string_view nameStr, iconStr;  // {0} the level; {0} and {1} the size of the image, {2} the level
};
// Indexed by band - 1, so the order must match the numbers that bandLevel() returns. The ordinary
// band uses {2} alone, so that levelText() can pass the same three arguments whatever the band.
constexpr Band bands[] = {
    {"{0}", "{2}"},
    {"巅峰{0}", "<Image x={0} y={1} align=1 path=Atlas03/03_ic_DianFengDJ|H>{2}"},
    {"神话{0}", "<Image x={0} y={1} align=1 path=Atlas03/03_ic_shenhuaDJ>{2}"},
};
constexpr std::string_view withUnit = "{0}级";

ModuleState<Subscription> levelChange;

void openAtCap() {
  int64_t level = PlayerInfo::me().level;
  if ((level == firstCap() && GuideManager::isLocked(PeakFunction)) ||
      (level == secondCap() && GuideManager::isLocked(MythFunction)))
    openMaxLevel();
}

}  // namespace

void openMaxLevel(Callback<> closed) { MaxLevelPanel.Open(std::move(closed)); }

// A cap itself still belongs to the band below it. With the defaults 500 and 900, level 500 gives
// {1, 500}, 501 gives {2, 1}, 900 gives {2, 400} and 901 gives {3, 1}. The higher cap is tested
// first, since a level above it is above both.
BandLevel bandLevel(int64_t level) {
  if (level > secondCap()) return {3, level - secondCap()};
  if (level > firstCap()) return {2, level - firstCap()};
  return {1, level};
}

std::string levelText(int64_t level, int64_t picSize, bool noSuffix) {
  auto [band, inBand] = bandLevel(level);
  std::string text = ScriptCallHost::GetStringWithParams(bands[band - 1].iconStr, picSize, picSize, inBand);
  return noSuffix ? text : ScriptCallHost::phrase(withUnit, text);
}

std::string ownLevelText(int64_t picSize, bool noSuffix) {
  return levelText(PlayerInfo::me().level, picSize, noSuffix);
}

std::string plainLevelText(int64_t level, bool withSuffix) {
  auto [band, inBand] = bandLevel(level);
  std::string text = ScriptCallHost::phrase(bands[band - 1].nameStr, inBand);
  return withSuffix ? ScriptCallHost::phrase(withUnit, text) : text;
}

// Once the first tier is reached the answer stays at the second, even when that one is reached
// too.
int64_t nextCapTier() {
  return CareerStageManager::currentStage() >= firstCapTier() ? secondCapTier() : firstCapTier();
}

int64_t nextCap() { return CareerStageManager::currentStage() >= firstCapTier() ? secondCap() : firstCap(); }

bool isAtSecondCap() {
  return PlayerInfo::me().level == secondCap() && CareerStageManager::currentStage() < secondCapTier();
}

bool isAtFirstCap() { return PlayerInfo::me().level == firstCap() && GuideManager::isLocked(PeakFunction); }

void reg() { *levelChange = eventHub::subscribe(PlayerInfo::levelChanged, openAtCap); }
void unreg() { levelChange->end(); }

// The screen opens when the player reaches a cap. This button opens it for those who log in there.
const MainMenuEntry entry{
    {.name = "MaxLevelBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return isAtFirstCap() || isAtSecondCap(); },
     .press = [] { openMaxLevel(); },
     .textKey = "MaxLevelPanel_Title"}};

// The way back of the jump is passed as the screen's `closed` call, so closing the screen returns
// the player.
const JumpTarget jump{{PeakFunction}, [](const JumpRequest& to) { openMaxLevel(to.back); }};

}  // namespace MaxLevelManager

MODULE(
    "manager/MaxLevelManager", MaxLevelManager, reg, knownAs("UnReg", unreg),
    knownAs("OpenMaxLevelPanel", openMaxLevel))

}  // namespace layer
