/*
 * Sends the requests for chapter boxes, conquest rewards and further runs, and handles the answers
 * to the first two. The server's news about waiting boxes are kept per account, and hasChapterBox
 * and hasConquestBox read them. After a reward has been given, the story's data are requested
 * again, so that the screens don't rely on a local guess.
 */
#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/say.h"

// The boxes that the player earns in the story, and the purchases of runs.
namespace layer::DungeonManager {
namespace {

// Each message replaces the whole record, so both flags come from the same news.
AccountState<msg::GS2U_ChapterAndConqBox> boxes;

}  // namespace

void openChapterBox(int64_t chapter, int64_t index) {
  send(msg::U2GS_OpenChapterBox{.m_chapterID = chapter, .m_index = index});
}
void takeConquestReward(int64_t dungeonId, int64_t index) {
  send(msg::U2GS_GainConqAward{.m_dungeonID = dungeonId, .m_conqIndex = index});
}
void GS2U_ChapterAndConqBox(const msg::GS2U_ChapterAndConqBox& news) { *boxes = news; }
bool hasChapterBox() { return boxes->m_isChapterBox != 0; }
bool hasConquestBox() { return boxes->m_isConqBox != 0; }

void GS2U_OpenChapterBoxResult(const msg::GS2U_OpenChapterBoxResult& reply) {
  if (refused(reply.m_result)) return;
  say("CHAPTER_SUCC");
  // The chapter to refresh is taken from the request, not from the reply.
  if (auto box = asked<msg::U2GS_OpenChapterBox>())
    send(msg::U2GS_GetSpecMainCopyMapInfo{{box->m_chapterID}});
}
void GS2U_GainConqAwardResult(const msg::GS2U_GainConqAwardResult& reply) {
  if (refused(reply.m_result)) return;
  auto dungeon = DungeonBaseNewData.Get(reply.m_dungeonID);
  // Only index 1 of a story or elite dungeon goes on from here; other answers end without a notice
  // or a refresh.
  if (reply.m_index != 1 || !dungeon ||
      (dungeon->Type != MapAi::storyMap && dungeon->Type != MapAi::eliteDungeon))
    return;
  // Elite dungeons are refreshed together, while a story dungeon needs only its chapter, which is
  // the first value of Oder.
  if (dungeon->Type == MapAi::eliteDungeon) StoryDungeonManager::refreshElites();
  else send(msg::U2GS_GetSpecMainCopyMapInfo{{dungeon->Oder[0]}});
  say("CONQ_SUCC");
}

void buyRuns(int64_t dungeonId, int64_t count) {
  send(msg::U2GS_BuyDungeonCount{.m_dungeonID = dungeonId, .m_count = count});
}
void buySweeps(int64_t count) { send(msg::U2GS_BuyMainMopUpValue{.m_count = count}); }
void buyFights(int64_t count) { send(msg::U2GS_BuyFightValue{.m_count = count}); }

}  // namespace layer::DungeonManager
