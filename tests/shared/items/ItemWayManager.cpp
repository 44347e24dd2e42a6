/*
 * Checks how the ways to get an item are listed, followed and returned from. ItemWayManager::show
 * remembers what is sought, and GainWayPanel is there after a tick; go or the panel's button then
 * follows a way, and the item goes along in the JumpRequest. The script names work on the same
 * request, so callbacks set after show belong to that show and are gone by the next one.
 */
#include "shared/items/ItemWayManager.h"
#include "core/StoredCall.h"
#include "core/callFeature.h"
#include "schema/GuideManager.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"

using namespace ItemWayManager;

namespace {

struct Ways : InGame {
  Ways() {
    table("Item", "ID Name GetWay\n1003 Honour []\n2001 Herb [3,10001,5,270,9,88,10002]\n");
    table("Jump", "ID OpenAction Pram1 FunctionSwitch Desc\n3 0 0 0 way3\n5 0 0 0 way5\n9 0 0 99 way9\n");
    table("SpecialJump", "ID Type OpenAction Parm\n10001 7 56 [[1,2],[3,4]]\n10002 3 56 [[1,2],[3,4]]\n");
    for (auto key : {"way3", "way5", "way9", "RW3210941", "TaskGuild4"}) text(key, key);
    text("AutoExport2030", "notice");
  }
};

int64_t sought = -1;
// Takes the jumps to function 9301 and calls back at once, so one press runs both the way out and
// the way home.
const JumpTarget market{{9301}, [](const JumpRequest& to) {
                          sought = to.itemId;
                          to.back();
                        }};

}  // namespace

TEST_F(Ways, OpenOnesComeFirstAndLockedOnesTellWhy) {
  ItemWayManager::show(2001);
  tick();
  EXPECT_EQ(column("GainWayPanel", "Ways", "Desc"), "way3|way5|TaskGuild4|RW3210941|RW3210941|notice");
  EXPECT_TRUE(sees("GainWayPanel", "1/Btn_Go"));
  EXPECT_FALSE(sees("GainWayPanel", "2/Btn_Go"));
  EXPECT_TRUE(logged("FunctionSwitch未开启"));

  // Both special ways name function 56 in OpenAction, so opening it unlocks them and the third row
  // gets its button.
  receive(msg::GS2U_openFunction{56});
  tick();
  EXPECT_TRUE(sees("GainWayPanel", "2/Btn_Go"));
  EXPECT_FALSE(sees("GainWayPanel", "5/Btn_Go"));

  int left = 0;
  go({.jumpId = 9999}, {[&] { ++left; }, {}});
  EXPECT_EQ(left, 1);

  own(2001, 2);
  EXPECT_TRUE(hasEnoughOrShows(2001, 2));
  EXPECT_FALSE(hasEnoughOrShows(3, 1));
}

TEST_F(Ways, WhatIsSoughtIsSoughtOnceOnly) {
  table("Jump", "ID OpenAction\n3 9301");
  opens({9301});
  ItemWayManager::show(3);
  tick();
  go({.jumpId = 3});
  // The exchange puts -1 back, so the 0 below has to come from a second call of the target.
  EXPECT_EQ(std::exchange(sought, -1), 1003) << "a currency's item";
  UIJumpManager::jumpTo(3);
  EXPECT_EQ(sought, 0) << "a task leads there some other day";
}

TEST_F(Ways, CallersByNameTellAfterwardsHowToLeaveAndToComeBack) {
  table("Jump", "ID OpenAction\n3 9301");
  opens({9301});
  std::string heard;
  const auto says = [&heard](const char* what) { return asValue([=, &heard] { heard += what; }); };
  callFeature("GetItemWayManger.show", {2001, 4, 2});
  callFeature("GetItemWayManger.SetFuncForClosePrePanel", {says("leave ")});
  callFeature("GetItemWayManger.SetFuncForOpenPrePanel", {says("back ")});
  tick();
  press("GainWayPanel", "Btn_Go");
  EXPECT_EQ(heard, "leave back ");
  callFeature("GetItemWayManger.show", {2001});
  tick();
  press("GainWayPanel", "Btn_Go");
  EXPECT_EQ(heard, "leave back ") << "another caller";
}
