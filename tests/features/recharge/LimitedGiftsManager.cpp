/*
 * Plays the server of gifts that are offered for a limited time and checks when they show, how
 * they are ordered and how they are bought. All times are counted from one moment, now, and the
 * main menu's entry serves as the sign that there is something new. Gifts come as a full list or
 * as an update. While the panel is open a new gift joins at the end, and an update sorts the list
 * anew.
 */
#include "features/recharge/LimitedGiftsManager.h"

#include "core/timeText.h"
#include "core/timer.h"
#include "schema/GuideManager.h"
#include "schema/ServerSwitchManager.h"
#include "tests/Game.h"

using namespace LimitedGiftsManager;

namespace {

TEST_F(InGame, GiftsShowWhenTheirTimeHasComeAndUntilItEnds) {
  // Gift 8 shows 30 seconds after its start. Gift 7 has no row and shows at once.
  table("TimeLimitGift", "ID Delay\n8 30\n");
  receive(msg::GS2U_ActivityOpenList{{{32}}});
  // Enough for gift 8 at 40, and one short of gift 7 at 41.
  money(11, 40);
  const auto now = static_cast<int64_t>(timer::time());
  auto shows = [this] {
    tick(1);
    return sees("MainMenuPanelDy", "Limited gifts");
  };
  auto gift = [&](int64_t id, int64_t lasts, int64_t price) {
    return msg::TimeLimitGift{
        .m_giftID = id,
        .m_triTime = now,
        .m_endTime = now + lasts,
        .m_name = str("Gift", id),
        .m_coinType = 11,
        .m_price = price};
  };
  receive(msg::GS2U_openFunction{243});
  sent<msg::U2GS_GetAllTimeLimitGift>();
  EXPECT_FALSE(shows());
  int64_t back = 0;
  // There is nothing to show, so the callback has to run at once, or the player would be left
  // without a screen.
  openGifts({}, [&] { ++back; });
  EXPECT_EQ(back, 1);

  receive(msg::GS2U_AllTimeLimitGiftRet{{gift(7, 100, 41), gift(8, 60, 40)}});
  receive(msg::GS2U_AllTimeLimitGiftRet{});
  EXPECT_TRUE(shows()) << "an empty list changes nothing";
  press("MainMenuPanelDy", "Limited gifts");
  tick();
  EXPECT_EQ(column("LimitPanel", "Gifts", "Name"), "Gift7");
  EXPECT_FALSE(shows()) << "the player has seen it";
  tick(30);
  tick(0.3);
  EXPECT_EQ(column("LimitPanel", "Gifts", "Name"), "Gift7|Gift8") << "none moves beneath the player's finger";
  press("LimitPanel", "Btn_Quit");
  EXPECT_TRUE(shows()) << "another one has come";
  press("MainMenuPanelDy", "Limited gifts");
  tick();
  receive(msg::GS2U_TimeLimitGiftUpdate{{gift(8, 60, 40)}});
  EXPECT_EQ(column("LimitPanel", "Gifts", "Name"), "Gift8|Gift7") << "what ends first stands first";
  // Reads the clock at each call, so it must be called right beside the text it is compared with.
  const auto ends = [&](int64_t after) {
    return "Ends in " + durationText("HH:mm:ss", double(now + after) - timer::time());
  };
  EXPECT_EQ(column("LimitPanel", "Gifts", "Left"), ends(60) + '|' + ends(100));

  press("LimitPanel", "Gifts/1/Btn_Buy");
  EXPECT_THROW(sent<msg::U2GS_BuyTimeLimitGift>(), std::logic_error) << "one diamond is missing";
  if (!isOpen("LimitPanel")) openGifts();
  press("LimitPanel", "Gifts/0/Btn_Buy");
  press("LimitPanel", "Gifts/0/Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_BuyTimeLimitGift>().m_giftID, 8);
  EXPECT_THROW(sent<msg::U2GS_BuyTimeLimitGift>(), std::logic_error);
  receive(msg::GS2U_BuyTimeLimitGiftRet{.m_result = 0, .m_giftID = 8});
  EXPECT_EQ(column("LimitPanel", "Gifts", "Name"), "Gift8|Gift7");
  EXPECT_FALSE(sees("LimitPanel", "Gifts/0/Btn_Buy")) << "a second tap would buy the next one";
  press("LimitPanel", "Btn_Quit");
  EXPECT_FALSE(shows());
  auto again = gift(8, 60, 40);
  // The id is the same, but the later start makes it a new offer, so having bought it before
  // doesn't count.
  again.m_triTime += 1;
  receive(msg::GS2U_TimeLimitGiftUpdate{{again}});
  EXPECT_TRUE(shows()) << "it is offered once more";
  // Passes the end of gift 7, which lasts 100 seconds and is the last to end.
  tick(70);
  EXPECT_EQ(gifts().size(), 0);
  EXPECT_EQ(secondsLeft(), 0);
}

TEST_F(InGame, GiftsAreAskedForOnceTheyAreSwitchedOn) {
  // Function 243 alone isn't enough; activity 32 has to be on as well. The test above has them in
  // the other order.
  opens({243});
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_ActivityOpenList{{{32}}});
  sent<msg::U2GS_GetAllTimeLimitGift>();
}

}  // namespace
