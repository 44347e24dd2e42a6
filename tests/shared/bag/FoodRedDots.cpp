#include "core/eventHub.h"
#include "schema/ItemBags.h"
#include "tests/Game.h"

// After several changes in a row, each red dot that depends on them is renewed only once.
TEST_F(InGame, RedDotsAskAgainOnceTheBagsHaveComeToRest) {
  table("Item", "ID ItemType DetailedType\n1 2 68\n2 2 191\n3 31 0\n4 2 1\n5 2 234\n");
  std::string asked;
  std::vector<Subscription> listeners;
  for (auto event : {"CheckPetRedPoint", "CheckWingRedPoint", "CheckHolyAreaRedPoint"})
    listeners.push_back(eventHub::subscribe(event, [&, event](const Value& which) {
      asked += str(event, which.empty() ? "" : str(which.whole()), ' ');
    }));
  auto after = [&](double seconds) {
    tick(seconds);
    return std::exchange(asked, {});
  };
  own(1);
  EXPECT_EQ(after(1), "");  // the function of pets is locked
  opens({48, 103});
  int64_t honey = own(1);
  after(0.3);
  own(4);
  EXPECT_EQ(after(0.4), "");
  EXPECT_EQ(after(0.2), "CheckPetRedPoint ");
  receive(msg::GS2U_item_bag_change{1, 50, 0, {}, {honey}});
  EXPECT_EQ(after(0.6), "CheckPetRedPoint ");
  own(2);
  own(3);
  own(5);
  EXPECT_EQ(after(0.6), "CheckPetRedPoint CheckWingRedPoint CheckHolyAreaRedPoint562 ");
  own(4);
  EXPECT_EQ(after(0.6), "");
}
