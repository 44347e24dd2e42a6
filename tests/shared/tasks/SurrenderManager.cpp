/*
 * Sends SurrenderManager a task with progress 3 that is also on the finish list: Finished must
 * win, until an update stores 4. The global messages are set up first, before anything is
 * received.
 */
#include "shared/tasks/SurrenderManager.h"
#include "schema/SurrenderManager.h"
#include "shared/start/MsgManager.h"
#include "tests/Game.h"

namespace {

using Surrender = Game;

TEST_F(Surrender, HeroTasksAreKept) {
  MsgManager::initGlobalMsg();
  msg::HeroTask task{.m_itemDataID = 51, .m_task = 2};
  receive(msg::GS2U_SurrenderInfo{.m_progressList = {{task, 3}}, .m_finishList = {task}});
  EXPECT_EQ(SurrenderManager::hero().at(51).at(2), SurrenderManager::Finished);
  receive(msg::GS2U_SurrenderUpdate{.m_surrenderProgressList = {{task, 4}}});
  EXPECT_EQ(SurrenderManager::hero().at(51).at(2), 4);
}

}  // namespace
