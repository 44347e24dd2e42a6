/*
 * Opens the red-pack panel when a GS2U_sendPacketCount message arrives, from reg() until unreg(),
 * and tells by a monster's table row whether it is a boss.
 */
#include "manager/GameBattleManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "schema/GameBattleManager.h"
#include "ui/Common/RedPackPanel.h"

namespace GameBattleManager {
namespace {

void GS2U_sendPacketCount(const msg::GS2U_sendPacketCount& earned) { RedPackPanel::showRedPackPanel(earned); }

const Handlers handlers{GS2U_sendPacketCount};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

bool isMonsterBoss(int64_t monsterId) {
  constexpr int64_t bosses[] = {3, 4, 5, 10, 14};
  // A monster without a row is no boss.
  auto row = MonsterBaseData.Get(monsterId);
  return row && contains(bosses, row->MonsterType);
}

}  // namespace GameBattleManager

MODULE("manager/GameBattleManager", GameBattleManager, reg, unreg)
