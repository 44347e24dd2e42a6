/*
 * Checks that a grown attribute's name shows its numbers in the order of GrowEff, each in its own
 * format.
 */
#include "shared/attributes/EarnedAttributeManager.h"

#include "shared/start/SessionManager.h"
#include "tests/Game.h"

TEST_F(Game, GrowingAttributesAreNumbersInTheirText) {
  table("globalSetupText", "ID Param2\nAttributeShowWay [[1,0],[2,1],[3,2]]");
  table("GrowAttr", "ID Name ActiveName GrowEff\n1 Hunger Hunger:{0}% [[2],[3],[1]]");
  SessionManager::beginSession();
  receive(msg::GS2U_GrowthAttrSync{{{.m_uid = 7, .m_attr_list = {{1, 1500}, {2, 1500}, {3, 1500}}}}});
  EXPECT_EQ(EarnedAttributeManager::nameOf(1, 7), "Hunger:15, 0.13, 1500%");
  // Nothing was synced for 8, so the plain Name is shown instead of ActiveName.
  EXPECT_EQ(EarnedAttributeManager::nameOf(1, 8), "Hunger");
}
