#include "schema/GameBattleManager.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "shared/dungeons/GuildCalls.h"
#include "shared/gains/BossChestPanel.h"
#include "shared/notices/CommonNotice.h"
#include "shared/start/SceneReports.h"

namespace layer {

// What the host calls during fights, and notices that the server sends there.
namespace GameBattleManager {
namespace {

void tellResumed() { eventHub::emit(SceneReports::connectionResumed); }

void GS2U_MapMessage(const msg::GS2U_MapMessage& news) { CommonNotice::showPlayNotice(news.m_message); }
void GS2U_sendPacketCount(const msg::GS2U_sendPacketCount& earned) { BossChest::showBossChest(earned); }
const Handlers handlers{GS2U_MapMessage, GS2U_sendPacketCount};

}  // namespace
}  // namespace GameBattleManager

MODULE(
    "manager/GameBattleManager", GameBattleManager, knownAs("OnHeartResume", tellResumed),
    knownAs("InitGuildCallBtn", GuildCalls::addCallButton))

}  // namespace layer
