/*
 * Sends texts through each kind of notice and checks where they appear, in what order and for how
 * long. Some tests call the notice functions directly, others feed server messages to the
 * listeners, and the results are read from open screens, from the float texts or from the
 * announcements made to the host. Queued notices need ticks to move on, so the tick lengths are
 * part of what is tested.
 */
#include "schema/CommonNotice.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Platform.h"
#include "headless/PlayerView.h"
#include "shared/notices/CountDownManager.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"
#include "tests/shared/notices/Notices.h"

using namespace CommonNotice;

namespace {

TEST_F(Notices, ErrorCodesShowTheirTexts) {
  table("ErrorMessage", "ID ErrorString\n7 poor");
  text("exceed_maxnumber", "too many");
  // Code 0 shows nothing, not even a log is expected.
  floatError(0);
  floatError(7);
  floatError(7, "red");
  // The colour name is case-sensitive: "Red" leaves the text plain.
  floatError(7, "Red");
  // This code takes its text from exceed_maxnumber instead of the table, and ignores the colour.
  floatError(144124, "red");
  floatError(8);
  EXPECT_EQ(floatTexts(), "poor|<color=#F00000>poor</color>|poor|too many");
  EXPECT_TRUE(logged("errorMessage表未配置该错误码Error Code:8"));
}

TEST_F(Notices, PopupsAreReadOldestFirst) {
  // The empty text opens no popup, so only three have to be pressed away.
  for (auto text : {"one", "two", "", "three"}) showPopup(text);
  for (auto text : {"one", "two", "three"}) {
    press("PopupUI", text);
  }
  EXPECT_FALSE(isOpen("PopupUI"));

  for (int i = 0; i < 1000; ++i) showPopup("again");
  tick();
  EXPECT_LE(headless::openScreens().size(), 60u) << "a server that never stops fills no memory";
}

TEST_F(Notices, TheServersNoticesShowOnTheirChannels) {
  using headless::HostAnnouncement;
  // Both boss rows apply to one notice, which thus reaches the marquee, the local info and the
  // float texts.
  table(
      "NoticeChannel",
      "ID Index channel\n1 boss [[2,4]]\n2 boss [[9]]\n3 SongHua_text1 [[8]]\n4 odd [[77,3]]");
  table("ErrorMessage", "ID ErrorString\n143002 over\n143003 kicked\n143010 closed");
  listenToServer();
  // Listening twice must not show a notice twice; a second copy would appear after a "|" in the
  // expectations below.
  listenToServer();
  receive(msg::GS2U_channelNotice{
      .m_noticeIndex = "boss", .m_notice = "<item=12>Sword</item> fell", .m_bossLevel = 6});
  // Level 6 passed above, 7 is already too far. The two extremes would overflow a plain difference
  // of levels.
  for (int64_t level : {int64_t{7}, INT64_MAX, INT64_MIN})
    receive(msg::GS2U_channelNotice{.m_noticeIndex = "boss", .m_notice = "too far", .m_bossLevel = level});
  receive(msg::GS2U_channelNotice{.m_noticeIndex = "odd", .m_notice = "both sides"});
  receive(msg::GS2U_channelNotice{.m_noticeIndex = "unknown", .m_notice = "nowhere"});
  showChannelNotice("SongHua_text1", "flowers");
  EXPECT_EQ(asked(HostAnnouncement::marquee), "Sword fell");
  EXPECT_EQ(asked(HostAnnouncement::localInfo), "<item=12>Sword</item> fell");
  EXPECT_EQ(asked(HostAnnouncement::twoSideText), "both sides");
  EXPECT_EQ(asked(HostAnnouncement::marryNotice), "flowers");
  // The unknown channel 77 is logged, and channel 3 of the same row still gets its text.
  EXPECT_TRUE(logged("system notice Error channel ID:77"));
  headless::platform().hidesNotices = headless::platform().hidesFlowers = headless::scene().guide = true;
  showChannelNotice("SongHua_text1", "more flowers");
  receive(msg::GS2U_LoginAnnounce{.m_announce = "hidden while the player learns"});
  // Still the texts from before the flags were set, so nothing was added to either kind.
  EXPECT_EQ(asked(HostAnnouncement::marryNotice) + asked(HostAnnouncement::marquee), "flowersSword fell");

  // 143003 and 143002 only float by, while 143010 and unknown codes open a popup. A code without a
  // row reads "code:" and its number.
  receive(msg::GS2U_KickMe{.m_reason = 143003});
  receive(msg::GS2U_KickMe{.m_reason = 143002});
  receive(msg::GS2U_KickMe{.m_reason = 143010});
  receive(msg::GS2U_KickMe{.m_reason = 5});
  EXPECT_EQ(floatTexts(), "<item=12>Sword</item> fell|kicked|over");
  press("PopupUI", "closed");
  press("PopupUI", "code:5");
}

// A link is replaced only when both its opening and its closing tag are complete; otherwise the
// text stays untouched. In the nested case the first opening tag pairs with the closing one, so
// the inner opening tag remains as text.
TEST_F(Notices, ItemLinksReadAsTheirNames) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},
      {"no link", "no link"},
      {"<item=1>a</item>", "a"},
      {"x<item=1001>Sword</item>, <item=>Bow</item>!", "xSword, Bow!"},
      {"<item=1>open", "<item=1>open"},
      {"item=1>a</item>", "item=1>a</item>"},
      {"<item=1>a/item b</item>", "a/item b"},
      {"<item=1>a</item", "<item=1>a</item"},
      {"<item=12", "<item=12"},
      {"<item=1><item=2>b</item>", "<item=2>b"},
  };
  for (auto [text, plain] : cases) EXPECT_EQ(withoutItemLinks(text), plain) << text;
}

TEST_F(Notices, FloatTextsPushEachOtherUp) {
  for (auto text : {"a", "b", "c", "d"}) risingTexts.push(text);
  RisingTextPanel.Open();
  // 70 frames make about 1.2 seconds, by which time "a" has gone and three lines are left.
  for (int frames = 0; frames < 70; ++frames) headless::runFrame(1 / 60.0);
  EXPECT_EQ(headless::show(), "UpFloatText\n  Line \"b\"\n  Line \"c\"\n  Line \"d\"\n");
  tick(4);
  EXPECT_FALSE(isOpen("UpFloatText"));
}

TEST_F(Notices, MarqueesRunOneAfterTheOther) {
  marqueeTexts.push("<item=1>Sword</item> fell");
  marqueeTexts.push("again");
  MarqueePanel.Open();
  // The first text still runs at 14 and has given way to the second at 16; by 32 the second has
  // ended too and the panel closes itself.
  tick(14);
  EXPECT_EQ(read("Marquee", "Text"), "Sword fell");
  tick(2);
  EXPECT_EQ(read("Marquee", "Text"), "again");
  tick(16);
  EXPECT_FALSE(isOpen("Marquee"));
}

TEST_F(Notices, TheCountdownShowsATextInEachFrameUntilItIsSkipped) {
  using namespace CountDownManager;
  // Swallows exactly one notice, here "dropped"; the texts after it show as usual.
  skipNextNotice();
  showCountDownNotice("dropped");
  setCountDownText("3");
  showCountDownNotice("2");
  // "2" was passed in the same frame and waits for the next, so neither text is lost.
  EXPECT_EQ(read("CountDownPanle", "panel"), "3");
  tick();
  EXPECT_EQ(read("CountDownPanle", "panel"), "2");
  setCountDownText("");
  tick();
  EXPECT_EQ(headless::widget(headless::findScreen("CountDownPanle").child("panel/Text")).text, "");
  press("CountDownPanle", "btn_img_alhpa_bg");
  EXPECT_FALSE(isOpen("CountDownPanle"));
  EXPECT_EQ(headless::scene().hostRequests, std::vector<std::string>{"OpenSettlement"});
}

TEST_F(Notices, ABubbleGoesByItself) {
  showBubbleFor("hint", {}, 5);
  tick(3);
  // The second bubble starts its own 5 at time 3. At 7 it still shows, though the first would have
  // ended at 5, and at 9 it is gone.
  showBubbleFor("more", {}, 5);
  tick(4);
  EXPECT_EQ(read("TipsNotice", "Tip/Text"), "more");
  tick(2);
  EXPECT_FALSE(isOpen("TipsNotice"));
}

}  // namespace
