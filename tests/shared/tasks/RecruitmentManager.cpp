/*
 * Feeds the recruit tasks of one item to RecruitmentManager as server messages: a task that comes
 * both with progress 3 and on the finish list must read as Finished, and a later update must
 * replace that with 4.
 */
#include "shared/tasks/RecruitmentManager.h"
#include "schema/RecruitmentManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

using Surrender = Game;

TEST_F(Surrender, HeroTasksAreKept) {
  SessionManager::beginSession();
  msg::HeroTask task{.m_itemDataID = 51, .m_task = 2};
  receive(msg::GS2U_SurrenderInfo{.m_progressList = {{task, 3}}, .m_finishList = {task}});
  EXPECT_EQ(RecruitmentManager::recruitProgress().at(51).at(2), RecruitmentManager::Finished);
  receive(msg::GS2U_SurrenderUpdate{.m_surrenderProgressList = {{task, 4}}});
  EXPECT_EQ(RecruitmentManager::recruitProgress().at(51).at(2), 4);
}

}  // namespace
