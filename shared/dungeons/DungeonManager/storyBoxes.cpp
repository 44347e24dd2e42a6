#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/say.h"

// The boxes that the player earns in the story, the grade in duels, and the purchases of runs.
namespace layer::DungeonManager {
namespace {

struct State {
  msg::GS2U_ChapterAndConqBox boxes;
  int64_t grade = 0;
};
AccountState<State> state;

}  // namespace

void U2GS_OpenChapterBox(int64_t chapter, int64_t index) {
  send(msg::U2GS_OpenChapterBox{.m_chapterID = chapter, .m_index = index});
}
void U2GS_GainConqAward(int64_t dungeonId, int64_t index) {
  send(msg::U2GS_GainConqAward{.m_dungeonID = dungeonId, .m_conqIndex = index});
}
void GS2U_ChapterAndConqBox(const msg::GS2U_ChapterAndConqBox& news) { state->boxes = news; }
bool hasChapterBox() { return state->boxes.m_isChapterBox != 0; }
bool hasConquestBox() { return state->boxes.m_isConqBox != 0; }

void GS2U_OpenChapterBoxResult(const msg::GS2U_OpenChapterBoxResult& reply) {
  if (refused(reply.m_result)) return;
  say("CHAPTER_SUCC");
  if (auto box = asked<msg::U2GS_OpenChapterBox>())
    send(msg::U2GS_GetSpecMainCopyMapInfo{{box->m_chapterID}});
}
void GS2U_GainConqAwardResult(const msg::GS2U_GainConqAwardResult& reply) {
  if (refused(reply.m_result)) return;
  auto dungeon = DungeonBaseNewData.Get(reply.m_dungeonID);
  if (reply.m_index != 1 || !dungeon ||
      (dungeon->Type != MapAi::storyMap && dungeon->Type != MapAi::eliteDungeon))
    return;
  if (dungeon->Type == MapAi::eliteDungeon) StoryDungeonManager::U2GS_GetExcellenceDungeonInfo();
  else send(msg::U2GS_GetSpecMainCopyMapInfo{{dungeon->Oder[0]}});
  say("CONQ_SUCC");
}

void U2GS_GetShopBuyCondition() { send(msg::U2GS_GetShopBuyCondition{}); }
void GS2U_ShopBuyCondition(const msg::GS2U_ShopBuyCondition& news) { state->grade = news.m_fight_1v1_grade; }
int64_t duelGrade() { return state->grade; }

void U2GS_BuyDungeonCount(int64_t dungeonId, int64_t count) {
  send(msg::U2GS_BuyDungeonCount{.m_dungeonID = dungeonId, .m_count = count});
}
void U2GS_BuyMainMopUpValue(int64_t count) { send(msg::U2GS_BuyMainMopUpValue{.m_count = count}); }
void U2GS_BuyFightValue(int64_t count) { send(msg::U2GS_BuyFightValue{.m_count = count}); }

}  // namespace layer::DungeonManager
