/*
 * Drives four smaller rewards: the next day's gift, rewards kept for later, boxes that crowbars
 * open, and the reward for finishing the download. The tests play the server with messages and
 * check the buttons, texts and requests that follow. Where something depends on time, tick moves
 * it on between the steps. The download tests instead change the state behind
 * headless::downloads() directly and look at what the panels make of it.
 */
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "features/welfare/HomeBoxManager.h"
#include "features/welfare/KeptRewardsManager.h"
#include "features/welfare/NextDayRewardManager.h"
#include "features/welfare/downloads.h"
#include "headless/Downloads.h"
#include "schema/DownloadRewardPanel.h"
#include "schema/GuideManager.h"
#include "schema/HomeBoxManager.h"
#include "schema/KeptRewardsManager.h"
#include "schema/NextDayRewardManager.h"
#include "schema/ServerValueManager.h"
#include "screens/detours.h"
#include "tests/Game.h"

namespace {

struct WelfareRewards : InGame {
  // Lets a second pass first, so that the main menu has taken up the latest news before it is
  // searched.
  bool shows(std::string_view button) {
    tick(1);
    return sees("NewMainMenuPanel", button);
  }
};

TEST_F(WelfareRewards, TheNextDaysIsAskedForAgainOnceItIsDue) {
  opens({73});
  // The second number counts the seconds left. After 2 nothing may be asked, after 3.1 one request
  // goes out, and a minute without an answer brings no second one.
  receive(msg::GS2U_sendCurNexDayAwardPro{1, 3, 0});
  // Opening the feature has already asked once; that request must not count below.
  forgetSent();
  EXPECT_FALSE(NextDayRewardManager::rewardWaits());
  tick(2);
  EXPECT_TRUE(sentNothing());
  tick(1.1);
  sent<msg::U2GS_getCurNextDayAwardPro>();
  tick(60);
  EXPECT_THROW(sent<msg::U2GS_getCurNextDayAwardPro>(), std::logic_error) << "once";
  receive(msg::GS2U_sendCurNexDayAwardPro{1, 0, 0});
  EXPECT_TRUE(NextDayRewardManager::rewardWaits());
  receive(msg::GS2U_sendCurNexDayAwardPro{3, 0, 1});
  EXPECT_TRUE(NextDayRewardManager::hasRewardsLeft());
  receive(msg::GS2U_sendCurNexDayAwardPro{4, 0, 0});
  EXPECT_TRUE(shows("Come again"));
  // The third number marks a gift as taken. After the third gift there is still one to come, after
  // the fourth there is none, and the button goes.
  receive(msg::GS2U_sendCurNexDayAwardPro{4, 0, 1});
  EXPECT_FALSE(shows("Come again"));
}

TEST_F(WelfareRewards, TheNextDaysIsAskedForAsSoonAsItOpens) {
  receive(msg::GS2U_openFunction{.m_funcID = 73});
  sent<msg::U2GS_getCurNextDayAwardPro>();
}

TEST_F(WelfareRewards, PendingOnesAreTakenOneByOne) {
  EXPECT_FALSE(shows("Waiting for you"));
  receive(msg::GS2U_remindRewards{});
  ASSERT_TRUE(shows("Waiting for you"));
  press("NewMainMenuPanel", "Waiting for you");
  sent<msg::U2GS_reqRewardsInfo>();
  receive(msg::GS2U_RewardsInfo{{{.m_rewardID = 4}, {.m_rewardID = 9}}});
  tick();
  press("RewardsMainPanel", "List/1/Btn_Claim");
  EXPECT_EQ(sent<msg::U2GS_getRewardsInfo>().m_rewardID, 9);
  receive(msg::GS2U_feedbackRewards{99, 9});
  EXPECT_FALSE(sees("RewardsMainPanel", "List/1/Claimed"));
  receive(msg::GS2U_feedbackRewards{0, 9});
  EXPECT_TRUE(sees("RewardsMainPanel", "List/1/Claimed"));
  EXPECT_TRUE(sees("RewardsMainPanel", "List/0/Btn_Claim"));
  receive(msg::GS2U_RewardsInfo{{{.m_rewardID = 4}}});
  tick();
  EXPECT_FALSE(sees("RewardsMainPanel", "List/1")) << "a new list shows at once";
  receive(msg::GS2U_feedbackRewards{0, 4});
  press("RewardsMainPanel", "Btn_Quit");
  EXPECT_FALSE(shows("Waiting for you"));
  receive(msg::GS2U_remindRewards{});
  // This repeats the answer for the old reward 4. It must not hide the button, which now stands
  // for something new.
  receive(msg::GS2U_feedbackRewards{0, 4});
  EXPECT_TRUE(shows("Waiting for you")) << "another one";
  receive(msg::GS2U_RewardsInfo{});
  tick();
  EXPECT_FALSE(isOpen("RewardsMainPanel"));
}

TEST_F(WelfareRewards, ABoxNeedsCrowbarsByItsQuality) {
  const double now = timer::time();
  // Of 6 crowbars 5 are missing. At ten minutes each that makes 50 minutes, counted from
  // crowbarTime, and as 60 seconds of them are over, 49:00 remain.
  HomeBoxManager::HomeBoxPanel.Open(
      {.quality = 1, .crowbars = 1, .time = now - 3570, .crowbarTime = now - 60});
  EXPECT_NE(read("OpenBox", "Crowbars").find("1/6"), std::string::npos);
  EXPECT_EQ(read("OpenBox", "FoundAgo"), "59:30");
  EXPECT_EQ(read("OpenBox", "FullIn"), "49:00");
  EXPECT_THROW(press("OpenBox", "Btn_Open"), std::logic_error) << "that box needs two";
  press("OpenBox", "Background");

  // 93609 seconds are 26 hours and 9 seconds; the hours go on past 24 instead of turning into
  // days. With 6 of 6 crowbars there is nothing to wait for, so FullIn is hidden.
  const double found = timer::time() - 93609;
  HomeBoxManager::HomeBoxPanel.Open({.quality = 6, .crowbars = 6, .time = found});
  EXPECT_EQ(read("OpenBox", "Crowbars"), "6/6");
  EXPECT_EQ(read("OpenBox", "FoundAgo"), "26:00:09");
  EXPECT_FALSE(sees("OpenBox", "FullIn"));
  press("OpenBox", "Btn_Open");
  press("OpenBox", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_OpenBox>().m_time, int64_t(found));
  EXPECT_THROW(sent<msg::U2GS_OpenBox>(), std::logic_error);
  receive(msg::GS2U_feedBackOpenBox{.m_isSuc = 5});
  EXPECT_FALSE(isOpen("OpenBox"));
  HomeBoxManager::HomeBoxPanel.Open({.quality = 6, .crowbars = 6, .time = now - 93609});
  press("OpenBox", "Btn_Open");
  // The answer arrives while a detour covers the screen, and the box must close all the same.
  detours::cover(0);
  receive(msg::GS2U_feedBackOpenBox{});
  detours::uncover();
  EXPECT_FALSE(isOpen("OpenBox"));
  EXPECT_EQ(floatTexts(), "The server refuses that: 5|The chest is open, but it was empty.");
}

TEST_F(WelfareRewards, TheDownloadIsRewardedOnceNothingRemains) {
  using downloads::megabyte;
  auto& host = headless::downloads();
  host = {.size = 999 * megabyte, .total = 1000 * megabyte, .speed = 300, .remains = true};
  int64_t heard = 0;
  auto hears = eventHub::subscribe(downloads::rewardTaken, [&](const Value&) { ++heard; });
  auto buttons = [&] {
    std::string all;
    for (auto name : {"Download", "Resume", "Pause", "Get", "Got"})
      if (sees("DownloadRewardPreview", str("Reward/", name))) all += str(name, " ");
    return all;
  };
  downloads::DownloadRewardPanel.Open();
  EXPECT_EQ(buttons(), "Download ");
  EXPECT_EQ(read("DownloadRewardPreview", "Reward/Pregross/Text"), "99%");
  press("DownloadRewardPreview", "Reward/Auto");
  EXPECT_TRUE(host.automatic);
  press("DownloadRewardPreview", "Reward/Download");
  EXPECT_EQ(buttons(), "Pause ");
  EXPECT_EQ(read("DownloadRewardPreview", "Reward/DownloadInfo/Text"), "( 999.00 M / 1000.00 M )   300 KB/s");
  // Sets the pause from outside instead of by the button. This shows Resume, whereas the player's
  // own Pause below goes back to Download.
  host.paused = true;
  tick(1);
  EXPECT_EQ(buttons(), "Resume ");
  press("DownloadRewardPreview", "Reward/Resume");
  press("DownloadRewardPreview", "Reward/Pause");
  EXPECT_EQ(buttons(), "Download ");
  EXPECT_TRUE(host.paused);

  host.remains = false;
  tick(1);
  EXPECT_EQ(buttons(), "Get ");
  press("DownloadRewardPreview", "Reward/Get");
  sent<msg::U2GS_DownloadReward>();
  // An error leaves the panel open and the event unsent, so Get can be pressed again.
  receive(msg::GS2U_DownloadReward{99});
  EXPECT_TRUE(isOpen("DownloadRewardPreview"));
  EXPECT_EQ(heard, 0);
  press("DownloadRewardPreview", "Reward/Get");
  receive(msg::GS2U_DownloadReward{});
  EXPECT_FALSE(isOpen("DownloadRewardPreview"));
  EXPECT_EQ(heard, 1);
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{18, 1}}});
  downloads::DownloadRewardPanel.Open();
  EXPECT_EQ(buttons(), "Got ");
}

TEST_F(WelfareRewards, TheDownloadDialogPausesOnlyWhereDataIsPaidFor) {
  using downloads::megabyte;
  auto& host = headless::downloads();
  // The speed of -4 has to be shown as 0. It is mobileData that lets Cancel pause the download.
  host = {.size = megabyte * 3 / 2, .total = 8 * megabyte, .speed = -4, .remains = true, .mobileData = true};
  constexpr std::string_view dialog = "DownloadConfirm", buttons = "ComUI_Dialog_03/bgBox/btnSite/";
  downloads::DownloadConfirmPanel.Open();
  EXPECT_EQ(read(dialog, "PanelSite/Content"), "1.5 of 8.0 MB are loaded, 0 KB a second.");
  press(dialog, str(buttons, "Cancel"));
  EXPECT_TRUE(host.paused);
  downloads::DownloadConfirmPanel.Open();
  EXPECT_EQ(read(dialog, "PanelSite/Content"), "1.5 of 8.0 MB are loaded.");
  press(dialog, str(buttons, "Sure"));
  EXPECT_FALSE(host.paused);
  // Whatever isn't named goes back to its default, mobileData included, so Cancel lifts the pause
  // here instead of setting it.
  host = {.paused = true};
  downloads::DownloadConfirmPanel.Open();
  EXPECT_EQ(read(dialog, "PanelSite/Content_None"), "There is nothing to load.");
  press(dialog, str(buttons, "Cancel"));
  EXPECT_FALSE(host.paused);
}

}  // namespace
