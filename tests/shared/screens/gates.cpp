/*
 * Checks what a player may enter or has already seen: marks for a day, tags, levels for dungeons,
 * and functions behind a server switch, along with the texts that name attributes and explain
 * refusals. The fixture begins a session; tests that need a player then send his id and level as
 * the server would.
 */
#include "shared/screens/gates.h"

#include "core/Module.h"
#include "core/timer.h"
#include "schema/PlayerInfo.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/say.h"
#include "shared/player/Shortcuts.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

struct Gates : Game {
  Gates() { SessionManager::beginSession(); }
  // Another id changes to another player; the same id with a new level just changes the level.
  void player(int64_t id, int64_t level = 1) { receive(msg::PlayerBaseInfo{.m_id = id, .m_level = level}); }
};

TEST_F(Gates, MarksBelongToAPlayerAndADay) {
  constexpr double day = 86400;
  // A whole number of days, so that adding one more lands on the next day.
  timer::set_cur_ser_time(100 * day);
  player(7);
  EXPECT_FALSE(Shortcuts::isMarkedToday("seen"));
  Shortcuts::markForToday("seen");
  Shortcuts::addTag("told");
  Shortcuts::setTagValue("tier", 3);
  EXPECT_TRUE(Shortcuts::isMarkedToday("seen"));

  player(8);
  EXPECT_FALSE(Shortcuts::isMarkedToday("seen"));
  EXPECT_FALSE(Shortcuts::hasTag("told"));
  // Player 8 has no such tag, so the second argument comes back as the default.
  EXPECT_EQ(Shortcuts::tagValue("tier", 5), 5);

  player(7);
  timer::set_cur_ser_time(101 * day);
  // The mark ends with its day, while the tag and its value, 3, stay.
  EXPECT_FALSE(Shortcuts::isMarkedToday("seen"));
  EXPECT_TRUE(Shortcuts::hasTag("told"));
  EXPECT_EQ(Shortcuts::tagValue("tier", 5), 3);
}

TEST_F(Gates, AttributesShowByName) {
  text("BuffAttributeName7", "Attack");
  text("mainHero1", "Hero ");
  EXPECT_EQ(Shortcuts::attributeText(7, 50), "Attack +50");
  EXPECT_EQ(ItemDisplay::attributeName(7, 2), "Hero Attack");
  EXPECT_EQ(Shortcuts::attributeName(4000), "Attribute 4000");
  // The number counts hundredths of a percent and is cut, not rounded: 999 gives 9%.
  EXPECT_EQ(Shortcuts::percentText(999), "9%");
}

TEST_F(Gates, ADungeonAsksForALevel) {
  // The last number is the level asked for: 49 is refused and 50 let in.
  table("DungeonBaseNew", "ID EntryCond\n30 [[0,1,50]]\n31 []");
  player(7, 49);
  EXPECT_FALSE(hasLevelFor(30));
  EXPECT_TRUE(hasLevelFor(31)) << "it asks for none";
  EXPECT_FALSE(hasLevelFor(99)) << "there is no such dungeon";
  player(7, 50);
  EXPECT_TRUE(hasLevelFor(30));
}

TEST_F(Gates, AClosedSwitchLocksAnOpenFunction) {
  table("Openaction", "ID level\n111 1");
  player(7, 50);
  EXPECT_FALSE(Gate{111}.isOpen());
  opens({111});
  EXPECT_TRUE(Gate{111}.isOpen());
  // With a second number the gate also needs that switch, which is off until it is set.
  EXPECT_FALSE((Gate{111, 476}.isOpen()));
  ServerSwitchManager::setSwitch(476, true);
  EXPECT_TRUE((Gate{111, 476}.isOpen()));
}

TEST_F(Gates, RefusalsAreExplained) {
  table("ErrorMessage", "ID ErrorString\n5 \"Too late\"");
  EXPECT_TRUE(refused(5));
  // Code 0 means success and shows nothing. Code 6 has no row, so its number is put into a general
  // text.
  EXPECT_FALSE(refused(0));
  callByPath("ShowErrCode", std::array<Value, 1>{6});  // by its bare name, as the host may
  EXPECT_EQ(floatTexts(), "Too late|The server refuses that: 6");
}

}  // namespace
