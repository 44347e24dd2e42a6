#include "manager/FBManager.h"

#include "core/Module.h"
#include "schema/FBManager.h"
#include "tests/Game.h"

namespace {

struct Travel : Game {
  Travel() {
    callFeature("FBManager.FBInit");
    table("Mapsetting", "ID MapAi MapType\n2000000 999 0\n5001 25 1\n5002 20 1\n5003 101 0");
    table("BackmapNew", "ID GotoMapAI\n999 []\n25 [999,25]");
  }
  void enter(int64_t mapId) { receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = mapId}); }
};

TEST_F(Travel, TheCurrentMapIsThatOfTheLastAcceptedEntry) {
  EXPECT_TRUE(FBManager::IsMainCity());
  FBManager::marks().MainDy_falg = true;
  enter(5003);
  EXPECT_TRUE(FBManager::IsFieldScene());
  EXPECT_TRUE(FBManager::marks().MainDy_falg);
  enter(5001);
  EXPECT_EQ(FBManager::map().ai, 25);
  EXPECT_FALSE(FBManager::marks().MainDy_falg);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 2000000});
  EXPECT_TRUE(logged("Error Code:1"));  // it has no text here
  EXPECT_EQ(FBManager::map().id, 5001);
}

TEST_F(Travel, SomeMapsMustBeLeftFirst) {
  EXPECT_TRUE(FBManager::isCanEnterMap(5002));
  enter(5001);
  EXPECT_TRUE(FBManager::isCanEnterMap(999));
  EXPECT_TRUE(FBManager::isCanEnterMap(5001));
  EXPECT_FALSE(FBManager::isCanEnterMap(5003, false));
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(FBManager::isCanEnterMap(5002));
  EXPECT_EQ(floatTexts(), "正在约会，请退出后再前往");
  enter(5003);
  EXPECT_TRUE(FBManager::isCanEnterMap(5001)) << "a map without a row follows the city's";
}

}  // namespace
