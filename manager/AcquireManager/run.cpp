/*
 * Leads the player through a dungeon of the hub. The entry request goes to the server, an info
 * screen is opened for the dungeon, and wave messages update one shared record and announce the
 * change. The result closes the battle screens first, then shows the settle panel, whose button
 * leads back to the hub.
 */
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "host/Texts.h"
#include "manager/AcquireManager/battle.h"
#include "manager/FBManager.h"
#include "ui/Common/SharedScreens.h"

namespace AcquireManager {
namespace {
AccountState<Waves> waves;
}

void EnterDungeonMapMsg(int64_t dungeonId) { send(msg::U2GS_EnterActiveExtendDungeon{dungeonId}); }

void EnterAcquireMap(int64_t dungeonId) {
  auto row = DungeonBaseNewData.Get(dungeonId);
  // The first entry of Oder is compared with the hub's tab numbers, where treasury is 4. Without a
  // row, or with an empty Oder, the ordinary panel opens.
  bool isTreasury = row && !row->Oder.empty() && row->Oder[0] == treasury;
  (isTreasury ? StorehouseBattleInfoPanel : AcquireBattleInfoPanel).Open(dungeonId);
}

Waves GetWaveNum() { return *waves; }
void GS2U_MonsterTotalWave(double total) {
  // Rounds up, so 2.2 becomes 3.
  waves->total = math::ceil(total);
  iochandler::onmsg(wavesChanged);
}
void GS2U_MonsterDeadWave(double wave) {
  waves->current = math::ceil(wave);
  iochandler::onmsg(wavesChanged);
}

void leaveBattle() {
  StorehouseBattleInfoPanel.Close();
  AcquireBattleInfoPanel.Close();
  CommonNotice::BattleStarNoticeAnim.Close();
  // The total keeps its old value until the next message sets it.
  waves->current = 1;
}

void backToHub(int64_t tab) {
  // A hub that is already open keeps its tab and its own way back.
  if (AcquireMainPanel.isOpen()) return;
  OpenAcquireMainPanel(tab, [] {
    if (!FBManager::IsMainCity()) FBManager::U2GS_RequestEnterMap();
  });
}

void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result) {
  leaveBattle();
  bool isFirst = result.m_is_first_star == 1;
  // One star already wins, and three add the text. The tab is read when the button is pressed, not
  // when the result arrives.
  CommonNotice::ShowBattleSettlePanel(
      {.m_iswin = result.m_cur_star >= 1,
       .m_starCount = result.m_cur_star,
       .m_show3Star = isFirst,
       .m_showFirstIcon = isFirst,
       .gains = gains(result),
       .m_showText = result.m_cur_star == 3 ? ScriptCallHost::String("NewMiaoShuDesc21") : "",
       .m_dungeonID = result.m_dungeonID,
       .m_btn1CallBack = [] { backToHub(GetCurrIndex()); },
       .m_hideScene = true});
  if (result.m_cur_star == 0) callFeature("AiFridayHost.DungeonFail", {result.m_dungeonID});
}

}  // namespace AcquireManager
