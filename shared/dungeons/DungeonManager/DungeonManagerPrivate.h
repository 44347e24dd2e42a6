/*
 * Gathers what the manager's sources need from one another: write access to the record of the
 * current map, the stop for a start countdown that is still pending, and the handlers of server
 * messages, each taking the message that it is named after.
 */
#pragma once
#include "schema/DungeonManager.h"
#include "schema/DungeonRequests.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

// Shared by the sources of DungeonManager.
namespace layer::DungeonManager {

// The id of a map. Its start countdown is shown a tenth of a second late, see announceStart.
inline constexpr int64_t resourceField = 2450003;

// The message handlers write the state, its time and the stage through this.
Map& mutableMap();
void cancelStartCountdown();  // the countdown to the start of the fight doesn't begin any more

void GS2U_dungeons_map_state(const msg::GS2U_dungeons_map_state& news);
void GS2U_MonsterTotalWave(const msg::GS2U_MonsterTotalWave& news);
void GS2U_dungeons_round(const msg::GS2U_dungeons_round& news);
void GS2U_MonsterDeadWave(int64_t waves);
void GS2U_CopyMapAwardList(const msg::GS2U_CopyMapAwardList& news);
void GS2U_StageAwardNowStage(const msg::GS2U_StageAwardNowStage& news);
void GS2U_GetStageAwardRet(const msg::GS2U_GetStageAwardRet& reply);

void GS2U_ChapterAndConqBox(const msg::GS2U_ChapterAndConqBox& news);
void GS2U_OpenChapterBoxResult(const msg::GS2U_OpenChapterBoxResult& reply);
void GS2U_GainConqAwardResult(const msg::GS2U_GainConqAwardResult& reply);
void GS2U_GetSecretDungeonInfoResult(const msg::GS2U_GetSecretDungeonInfoResult& reply);
void GS2U_SecretInviteCopyMapResult(const msg::GS2U_SecretInviteCopyMapResult& reply);

}  // namespace layer::DungeonManager
