/*
 * Works out the hints on the main menu: a flag for skills, and whether anything in the groups of
 * activities and dungeons has a red dot. The flag is stored and announced by message; the two
 * group checks store nothing and ask other features by name each time they are called.
 */
#include "manager/MainMenuTipManager.h"

#include <algorithm>
#include <span>

#include "core/Call.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "manager/AcquireManager.h"
#include "manager/GuideManager.h"

namespace MainMenuTipManager {
namespace {

struct State {
  bool skillTag = false;
  bool handlingTask = false;
};
AccountState<State> state;

struct Hint {
  Call isRed;
  int64_t functionId = 0;  // only while that is open
};
const Hint activities[] = {
    {{"Fight1V1Manager.isRedPoint"}, 206},        {{"AshuraManager.isRed"}, 101},
    {{"CrossServerManager.isTaskRedpoint"}, 105}, {{"BattleFieldManager.redTag"}, 78},
    {{"SeaFightManager.ShowMainMenuRedPoint"}},   {{"King1V1Manager.Check1V1IsHaveRedPoint"}},
};
const Hint dungeons[] = {
    {{"LoversManager.HaveLoversMonthCardRedPoint"}},
    {{"DivinePowerBattlefieldManager.MainMneuRedPoint"}},
};
// The order of the tests matters: a feature that isn't there is never called, and neither is one
// whose function is locked. A functionId of 0 skips the lock test. The search ends at the first
// red one.
bool anyRed(std::span<const Hint> hints) {
  return std::ranges::any_of(hints, [](const Hint& hint) {
    return hint.isRed.there() && (!hint.functionId || !GuideManager::IsLock(hint.functionId)) &&
           hint.isRed().truth();
  });
}

void SetWillGotoTaskState(bool handling) { state->handlingTask = handling; }
bool GetWillGotoTaskState() { return state->handlingTask; }

}  // namespace

void setSkillTag(bool shows) {
  // exchange hands back the old value, so two calls with true, starting from false, send
  // ioc_skillchange once but fashionncall twice.
  if (std::exchange(state->skillTag, shows) != shows) iochandler::onmsg("ioc_skillchange");
  iochandler::onmsg("fashionncall");
}
bool skillTag() { return state->skillTag; }

bool CheakActiveBtnRed() { return anyRed(activities); }
bool CheakFBRed() {
  using namespace AcquireManager;
  constexpr int64_t tabs[] = {pet,    mount, wing,   treasury,       holy,
                              dragon, elite, secret, demonicHunting, seaOfAbyss};
  return std::ranges::any_of(tabs, showPoint) || anyRed(dungeons);
}

}  // namespace MainMenuTipManager

MODULE("manager/MainMenuTipManager", MainMenuTipManager, setSkillTag, skillTag, SetWillGotoTaskState,
       GetWillGotoTaskState, CheakActiveBtnRed, CheakFBRed)
