/*
 * Plays through the chat's screens as a player would: the small strip, the main panel, the
 * loudspeaker's input, the quick input with its pages, private talks, settings, actions and the
 * customer service. Tests put lines in as server messages, press and type on headless widgets, and
 * then read texts, sizes and sent requests. Many of them watch what happens in between: panels
 * slide out before they close, detours to other screens must lead back, and text being written
 * must outlast both. Ticks therefore matter, since a panel may still be there after its button was
 * pressed.
 */
#include "core/eventHub.h"
#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/GestureManager.h"
#include "features/duels/RingFightManager.h"
#include "features/mail/CustomerServiceManager.h"
#include "features/people/SocialManager.h"
#include "headless/EngineFlaws.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/CustomerServiceManager.h"
#include "schema/GainsManager.h"
#include "schema/GestureManager.h"
#include "schema/ItemBags.h"
#include "schema/LordRingManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "schema/TeamManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/looks/HeadManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace ChatManager;

namespace {

// The world channel has a wait of 8 seconds, so tests that send there repeatedly tick 9 in
// between.
struct Talking : InGame {
  Talking() : InGame(80, [] { table("globalSetup", "ID Param\nChatCD_World 8\nServerLabaOpen 1\n"); }) {}
  // The sender's name has a size tag in it, so the tests built on this also run with a name that
  // could upset the markup. The tick lets the screens take the line in.
  void says(int64_t channel, std::string_view text, int64_t sender = 7) {
    msg::ChatLine line{.m_channelID = channel, .m_senderID = sender};
    line.m_senderName = "Rolf<size=99>";
    line.m_content = text;
    receive(msg::GS2U_ChatInfo{line});
    tick();
  }
  void openChat() {
    press("Chat_MiniPanel", "ChatContent");
    tick();
  }
  // Gives the open pages in a fixed order, each with a blank behind it, as in "Panel Emoji ". An
  // empty text means that the quick input is closed.
  std::string shown() {  // of the quick input
    std::string pages;
    for (auto page : {"Panel", "Emoji", "Item", "Message"})
      if (isOpen(str("Chat_QuickInput", page))) pages += str(page, ' ');
    return pages;
  }
};

TEST_F(Talking, TheStripLeadsToTheChat) {
  says(Channel_World, "Hello");
  EXPECT_EQ(read("Chat_MiniPanel", "List/0/ChatNode/Text"), "Hello");
  openChat();
  EXPECT_EQ(column("Chat_MainPanel", "Lines", "Text"), "Hello");
  type("Chat_MainPanel", "Input", "Hi Rolf");
  press("Chat_MainPanel", "Btn_Send");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "Hi Rolf");
  // The system channel can just be read: a prompt stands where the button to send would be.
  press("Chat_MainPanel", "System");
  EXPECT_TRUE(sees("Chat_MainPanel", "Prompt"));
  EXPECT_FALSE(sees("Chat_MainPanel", "Btn_Send"));
  press("Chat_MainPanel", "World");
  type("Chat_MainPanel", "Input", "Later");
  press("Chat_MainPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("Chat_MainPanel")) << "it slides out";
  tick();
  openChat();
  EXPECT_EQ(read("Chat_MainPanel", "Input"), "Later");
  press("Chat_MainPanel", "Btn_Quit");
  // Being hidden breaks off the sliding out, and with it the closing. The panel must be usable
  // again afterwards, so that the next press on Btn_Quit closes it.
  unseen([this] { tick(1); });  // it is hidden while it slides out
  tick(1);
  EXPECT_TRUE(isOpen("Chat_MainPanel"));
  press("Chat_MainPanel", "Btn_Quit");
  tick();
  EXPECT_FALSE(isOpen("Chat_MainPanel"));
}

TEST_F(Talking, TheStripStaysWhereThePlayerReads) {
  // Sends a whole batch before a single tick, so the strip has to take many lines at once. Their
  // texts are numbers, which shows which line is at the top.
  auto come = [this](int64_t channel, int64_t count) {
    msg::ChatLine line{.m_channelID = channel, .m_senderID = 7};
    for (int64_t i = 1; i <= count; ++i) {
      line.m_content = str(i);
      receive(msg::GS2U_ChatInfo{line});
    }
    tick();
  };
  const std::string_view strip = "Chat_MiniPanel", first = "List/0/ChatNode/Text";
  come(Channel_Team, 250);
  headless::findScreen(strip).child("ChatContent/List").scrollTo(0);
  inStrip.turn(Channel_World, false);
  come(Channel_World, 1);
  showTrumpet("The keeper", 1, "Beware!");
  tick();
  EXPECT_EQ(read(strip, first), "1");
  come(Channel_Team, 1);
  EXPECT_FALSE(sees(strip, first)) << "the latest line shows";
}

TEST_F(Talking, TheListOfChannelsSlidesOutBeforeItGoes) {
  ServerSwitchManager::setSwitch(498, true);
  tick(60);
  bool hasRoom = true;  // for buttons of the main menu in the list's place
  auto hears = eventHub::subscribe(
      "DisplayChatLeftButton", [&](const Value& buttonsShow) { hasRoom = buttonsShow.truth(); });
  press("Chat_MiniPanel", "OptionSmall/Select");
  press("Chat_MiniPanel", "MicSelect/Button_World");
  EXPECT_TRUE(sees("Chat_MiniPanel", "MicArea"));
  // The place counts as taken until the list has slid out completely, or the buttons would come up
  // beneath it.
  EXPECT_FALSE(hasRoom);
  tick(1);
  EXPECT_FALSE(sees("Chat_MiniPanel", "MicArea"));
  EXPECT_TRUE(hasRoom);
  press("Chat_MiniPanel", "OptionSmall/Select");
  // The second tap comes while the list still slides in. It must neither close it nor leave it
  // half open.
  press("Chat_MiniPanel", "OptionSmall/Select");
  tick(1);
  EXPECT_TRUE(sees("Chat_MiniPanel", "MicArea")) << "a second tap leaves it open";
  press("Chat_MiniPanel", "OptionSmall/Select");
  // Here hiding must not stop the closing for good: afterwards the list is gone and its place is
  // free again.
  unseen([this] { tick(1); });  // it is hidden while it slides out
  tick(1);
  EXPECT_FALSE(sees("Chat_MiniPanel", "MicArea"));
  EXPECT_TRUE(hasRoom);
}

TEST_F(Talking, WhatPlaysByItselfBlinksAsLongAsItLasts) {
  text("AutoExport686", "Team");
  msg::ChatLine line{.m_channelID = Channel_Team, .m_senderID = 7};
  line.m_sendTime = math::floor(timer::time());
  receive(msg::GS2U_VoiceChatInfo{line, 77, 3});
  // Counts the different pictures that the voice sign has in the given time, looking each tenth of
  // a second. Two mean that it blinks, one that it stands still.
  auto pictures = [this](double seconds) {
    std::set<std::string> seen;
    for (const double end = timer::time() + seconds; timer::time() < end; tick(0.1))
      seen.insert(headless::widget(
                      headless::findScreen("Chat_MiniPanel").child("ChatContent/List/0/ChatNode/Grid/Voice"))
                      .image);
    return seen.size();
  };
  EXPECT_EQ(pictures(2), 2);
  EXPECT_EQ(read("Chat_MiniPanel", "AutoVoice/Text"), "Team");
  // 2 + 2 = 4 seconds have passed by now, more than the 3 of the speech.
  tick(2);
  EXPECT_EQ(pictures(2), 1);
  EXPECT_FALSE(sees("Chat_MiniPanel", "AutoVoice"));
}

TEST_F(Talking, ALineBeginsBehindItsSpeaker) {
  const Node strip = headless::findScreen("Chat_MiniPanel");
  // The channel and name are 95 wide. The text makes room for them with blanks of 10, so 9.5 is
  // rounded up to ten; with nine the first letter would lie under the name.
  strip.child("Items/ChatNode/Grid").setSize({95, 20});
  says(Channel_World, "Hello");
  const Node text = strip.child("ChatContent/List/0/ChatNode/Text");
  EXPECT_EQ(text.textAsTyped(), "          Hello") << "ten blanks, each 10 wide";
}

TEST_F(Talking, ARowOfTheStripTakesOnAnotherLine) {
  msg::ChatLine call{.m_channelID = Channel_World, .m_senderID = 7};
  call.m_content = "Come to [#0]!";
  // A link to a place, so a press on this row asks whether to go there.
  call.m_p1_list = {2000000, 300, 400};
  receive(msg::GS2U_ChatInfo{call});
  tick();
  press("Chat_MiniPanel", "List/0/ChatNode/Text");
  tick();
  press("NewConfirm", "Cancel");

  // The strip uses its rows again. The same row now shows a system line and then a plain one, and
  // it must give up both the other kind's node and the press of the link.
  clearStrip();
  says(Channel_System, "A boss has come.", 0);
  EXPECT_TRUE(sees("Chat_MiniPanel", "List/0/SystemNode"));
  EXPECT_FALSE(sees("Chat_MiniPanel", "List/0/ChatNode"));
  clearStrip();
  says(Channel_World, "Hello");
  EXPECT_FALSE(sees("Chat_MiniPanel", "List/0/SystemNode"));
  press("Chat_MiniPanel", "List/0/ChatNode/Text");
  tick();
  EXPECT_TRUE(isOpen("Chat_MainPanel")) << "the place of the first line is forgotten";
  EXPECT_FALSE(isOpen("NewConfirm"));
}

TEST_F(Talking, TheStripGrowsBeneathTheLoudspeaker) {
  const Node strip = headless::findScreen("Chat_MiniPanel");
  // Sizes are set by hand, so that the positions below can be reckoned: the strip is 100 high when
  // small and 260 when big, the loudspeaker 70, the arrows 20 and 25.
  for (auto [part, size] :
       {std::pair("OptionSmall", Size{300, 100}),
        {"OptionBig", {300, 260}},
        {"HornContent", {300, 70}},
        {"OptionSmall/Expand", {30, 20}},
        {"OptionBig/Fold", {30, 25}}})
    strip.child(part).setSize(size);
  // Gives the list's height and then the heights at which the arrow, the loudspeaker and the sign
  // of speech stand.
  auto heights = [&](std::string_view arrow) {
    return List<double>{
        strip.child("ChatContent/List").size().height, strip.child(arrow).position().y,
        strip.child("HornContent").position().y, strip.child("AutoVoice").position().y};
  };
  press("Chat_MiniPanel", "OptionSmall/Expand");
  // Big, without a loudspeaker: the list has 260 - 6 = 254, the arrow stands at its own height of
  // 25, and the sign of speech 50 above the strip, at 310.
  EXPECT_EQ(heights("OptionBig/Fold"), (List<double>{254, 25, 260, 310}));
  // As if an earlier, longer text had been scrolled; the next one must not start in the middle.
  strip.child("HornContent/Text").setPosition({0, 40, 0});
  showTrumpet("The keeper", 1, "Beware!");
  EXPECT_EQ(strip.child("HornContent/Text").position().y, 0) << "it begins at its top";
  // The loudspeaker's 70 are added to the arrow, 25 + 70 = 95, and to the sign of speech, 310 + 70
  // = 380. The list keeps its height.
  EXPECT_EQ(heights("OptionBig/Fold"), (List<double>{254, 95, 260, 380}));
  press("Chat_MiniPanel", "OptionBig/Fold");
  // The same sums for the small strip: 100 - 6 = 94, 20 + 70 = 90, and 100 + 70 + 50 = 220.
  EXPECT_EQ(heights("OptionSmall/Expand"), (List<double>{94, 90, 100, 220}));
}

TEST_F(Talking, ItWarnsAgainOnceTheGameHasSaidMore) {
  // Waits, then counts the warnings among all lines of the system channel. The loop ends at the
  // first number without a line.
  auto warnings = [this](int seconds) {
    tick(seconds);
    int64_t all = 0;
    for (int64_t i = 1; auto line = lineAt(Channel_System, i); ++i)
      all += line->m_noticeIndex == "Chat_Warning";
    return all;
  };
  EXPECT_EQ(warnings(300), 1);
  // Another system line has to come in between, or the warning would follow directly on itself.
  says(Channel_System, "A boss has come.", 0);
  EXPECT_EQ(warnings(300), 2);
}

TEST_F(Talking, WhoGetsATeamCanTalkToItAtOnce) {
  opens({139});
  openChat();
  press("Chat_MainPanel", "Team");
  EXPECT_TRUE(sees("Chat_MainPanel", "Prompt"));
  // The panel stays open on the team's page, so the change must reach it by itself, without a
  // press or a tick.
  receive(msg::GS2U_CurrentTeamNofity{{.m_team_id = 5}});
  EXPECT_FALSE(sees("Chat_MainPanel", "Prompt"));
  receive(msg::GS2U_TeamLeaveRet{});
  EXPECT_TRUE(sees("Chat_MainPanel", "Prompt"));
}

TEST_F(Talking, AnItemGoesAsALinkAslongAsItsNameStands) {
  table("Item", "ID Name ItemType Character\n501 Rose 2 3\n");
  own(501, 1, 2);
  openChat();
  // The field shows the item's name, and the link is made on sending, provided that the name still
  // stands there whole. With the bracket gone the same text goes out as it is and no item is
  // attached.
  for (bool isTouched : {false, true}) {
    press("Chat_MainPanel", "Btn_Quick");
    press("Chat_QuickInputPanel", "Items");
    press("Chat_QuickInputItem", "Store");
    press("Chat_QuickInputItem", "Store/List/0");
    EXPECT_EQ(read("Chat_MainPanel", "Input"), "[Rose]");
    type("Chat_MainPanel", "Input", isTouched ? "a [Rose" : "a [Rose]");
    press("Chat_MainPanel", "Btn_Send");
    auto request = sent<msg::U2GS_ChatInfo>();
    EXPECT_EQ(request.m_content, isTouched ? "a [Rose" : "a [%0]");
    EXPECT_EQ(request.m_ins_list.size(), isTouched ? 0 : 1);
    // Longer than the wait of 8 seconds, so that the next round may send.
    tick(9);
  }
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Phrases");
  press("Chat_QuickInputMessage", "List/2");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "Hello!") << "phrases go at once";
}

TEST_F(Talking, WhatThePlayerWearsSaysSoAmongTheItems) {
  table(
      "Item",
      "ID Name ItemType DetailedType\n201 Ember 19 1\n202 Frost 19 1\n1307 Owl 28 0\n1308 Fox 28 0\n");
  table("SoulAttribute", "ID Lv Type MaxLv\n201 1 1 2\n202 1 1 2\n");
  // Ember lies in bag 4 and Frost in bag 3. The page gathers both and marks the one from bag 4 as
  // worn.
  receive(msg::GS2U_item_bag_list{
      {{3, 200, 0, {{.m_id = 202, .m_cfg_id = 202, .m_amount = 1}}},
       {4, 200, 0, {{.m_id = 201, .m_cfg_id = 201, .m_amount = 1}}}}});
  own(1307, 1, BagType::Ring);
  receive(msg::GS2U_LordRingList{{}, {{2, own(1308, 1, BagType::RingOn)}}});
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Items");
  // Rings come from two sources, the bag and the list of those that are on. The page shows them
  // together, and just Fox from the second is marked.
  EXPECT_EQ(column("Chat_QuickInputItem", "Equipment/List", "Name"), "Owl|Fox");
  EXPECT_EQ(column("Chat_QuickInputItem", "Equipment/List", "Cell/EquipOnBody"), "|Worn");
  press("Chat_QuickInputItem", "Equipment/Tabs/btn_4");
  EXPECT_EQ(column("Chat_QuickInputItem", "Equipment/List", "Name"), "Ember|Frost");
  EXPECT_EQ(column("Chat_QuickInputItem", "Equipment/List", "Cell/EquipOnBody"), "Worn|");
}

TEST_F(Talking, PagesOfTheQuickInputComeAndGoWithIt) {
  table("Item", "ID Name ItemType DetailedType\n201 Ember 19 1\n501 Rose 2 0\n1100087 Horn 2 0\n");
  table("SoulAttribute", "ID Lv Type MaxLv\n201 1 1 2\n");
  receive(msg::GS2U_item_bag_list{{{3, 200, 0, {{.m_id = 201, .m_cfg_id = 201, .m_amount = 1}}}}});
  own(501, 1, 2);
  own(1100087);
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  EXPECT_EQ(shown(), "Panel Emoji ");
  press("Chat_QuickInputPanel", "Phrases");
  EXPECT_EQ(shown(), "Panel Message ");
  // While another screen is open the pages must be gone, and afterwards the page that was open
  // must be back, not the first one.
  onADetour([&] { EXPECT_EQ(shown(), ""); });
  EXPECT_EQ(shown(), "Panel Message ");
  back();
  EXPECT_EQ(shown(), "");
  EXPECT_TRUE(isOpen("Chat_MainPanel"));

  // They open where the player has picked last, and know who has opened them.
  press("Chat_MainPanel", "Btn_Quick");
  // Phrases were opened, but nothing was picked there, so the quick input starts with the emoji
  // again.
  EXPECT_EQ(shown(), "Panel Emoji ");
  press("Chat_QuickInputPanel", "Items");
  press("Chat_QuickInputItem", "Souls");
  press("Chat_QuickInputItem", "Equipment/List/0");
  EXPECT_EQ(read("Chat_MainPanel", "Input"), "[Ember]");
  // The loudspeaker's input has a quick input too. It opens on the items, where the last pick was
  // made, but what is picked now must go to this field and not to the main panel's.
  press("Chat_MainPanel", "Btn_Horn");
  press("Chat_HornInput", "Btn_Quick");
  EXPECT_EQ(shown(), "Panel Item ");
  EXPECT_EQ(column("Chat_QuickInputItem", "Equipment/List", "Name"), "Ember");
  press("Chat_QuickInputItem", "Store");
  press("Chat_QuickInputItem", "Store/List/0");
  EXPECT_EQ(read("Chat_HornInput", "Input"), "[Rose]");
  press("Chat_HornInput", "Btn_Quick");
  EXPECT_EQ(column("Chat_QuickInputItem", "Store/List", "Name"), "Rose");
  EXPECT_FALSE(sees("Chat_QuickInputItem", "Equipment/List"));
  // The end of the chat takes the pages along, whichever field opened them.
  eventHub::emit(ChatManager::chatCloses);
  EXPECT_EQ(shown(), "");
}

TEST_F(Talking, TheQuickInputIsAsItWasLeftAfterAnotherChat) {
  table("ChatEmoji", "ID Group\n1 1\n");
  table("Item", "ID Name ItemType\n501 Rose 2\n1100087 Horn 2\n");
  own(501, 1, 2);
  own(1100087);
  openChat();
  // The same steps for both fields, since each must get back its own page and its own text. The
  // second round opens the loudspeaker's input when it isn't there yet.
  for (std::string_view field : {"Chat_MainPanel", "Chat_HornInput"}) {
    SCOPED_TRACE(field);
    if (!isOpen(field)) press("Chat_MainPanel", "Btn_Horn");
    press(field, "Btn_Quick");
    press("Chat_QuickInputPanel", "Items");
    press("Chat_QuickInputItem", "Store");
    press("Chat_QuickInputItem", "Store/List/0");
    press(field, "Btn_Quick");
    press("Chat_QuickInputPanel", "Emoji");
    // A second chat is opened on the way and left with its phrases showing. On return the first
    // must show its emoji page, and the emoji must be put behind the item in the field it belongs
    // to.
    onADetour([&] {
      openScreen();
      tick();
      if (!isOpen(field)) press("Chat_MainPanel", "Btn_Horn");
      press(field, "Btn_Quick");
      press("Chat_QuickInputPanel", "Phrases");
    });
    EXPECT_EQ(shown(), "Panel Emoji ");
    press("Chat_QuickInputEmoji", "Emoji/0");
    EXPECT_EQ(read(field, "Input"), "[Rose][&1]");
  }
}

TEST_F(Talking, WritingGoesOnBehindABlankThatIsntSent) {
  table("Item", "ID Name ItemType\n501 Wax 2\n1100087 Horn 2\n");
  own(501, 1, 2);
  own(1100087, 2);
  openChat();
  // The blank at the end must outlast both closings, the broken one and the complete one, since
  // the item is put directly behind it.
  type("Chat_MainPanel", "Input", "Look at ");
  press("Chat_MainPanel", "Btn_Quit");
  unseen([this] { tick(1); });
  press("Chat_MainPanel", "Btn_Quit");
  tick();
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Items");
  press("Chat_QuickInputItem", "Store");
  press("Chat_QuickInputItem", "Store/List/0");
  EXPECT_EQ(read("Chat_MainPanel", "Input"), "Look at [Wax]");
  // The blank at the very end is left out of the line that is sent and of the one remembered.
  type("Chat_MainPanel", "Input", "Look at [Wax] ");
  press("Chat_MainPanel", "Btn_Send");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "Look at [%0]");
  // What was written is remembered with the item's name, as the player saw it, and not with the
  // [%0] that went to the server.
  EXPECT_EQ(writtenBefore(1, false), "Look at [Wax]");

  press("Chat_MainPanel", "Btn_Horn");
  // Nothing but blanks counts as empty.
  type("Chat_HornInput", "Input", "  ");
  forgetSent();
  press("Chat_HornInput", "Btn_Send");
  EXPECT_TRUE(sentNothing()) << "it would use up a horn";
  EXPECT_EQ(floatTexts(), "Write something first.");
}

TEST_F(Talking, PhrasesShowAsTheyWereWritten) {
  openChat();
  setQuickPhrase(1, "<b>Hey</b>", false);
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Phrases");
  // Shown in its safe form, so that the tags can be read instead of making the text bold. What is
  // sent is the phrase itself.
  EXPECT_EQ(read("Chat_QuickInputMessage", "List/0/Text"), safe("<b>Hey</b>"));
  press("Chat_QuickInputMessage", "List/0");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "<b>Hey</b>");
}

TEST_F(Talking, APhraseForAllIsWrittenOn) {
  own(1100087, 2);
  openChat();
  press("Chat_MainPanel", "Btn_Horn");
  press("Chat_HornInput", "Btn_Quick");
  press("Chat_QuickInputPanel", "Phrases");
  // The second round saves nothing but blanks, which must leave the phrase of the first as it was.
  for (const char* written : {"I look for ", "  "}) {
    press("Chat_QuickInputMessage", "List/0/Btn_Edit");
    type("Chat_EditQuickChatPanen", "Input", written);
    press("Chat_EditQuickChatPanen", "Btn_Sure");
    // The last argument chooses between two sets of phrases: true for those of the loudspeaker,
    // false for those of the ordinary chat.
    EXPECT_EQ(quickPhrase(1, true), "I look for ");
  }
  // Unlike in the ordinary chat, a phrase here goes into the field and isn't sent, since a line
  // for all costs a horn and can be completed first.
  press("Chat_QuickInputMessage", "List/0");
  EXPECT_EQ(read("Chat_HornInput", "Input"), "I look for ");
}

// Gives the city a name and settings of its own, which the place in the last part of the test
// needs.
struct AmongServers : InGame {
  AmongServers()
      : InGame(80, [] {
          table("Mapsetting", "ID MapAi Name\n2000000 999 Harbour\n");
          table("MapAISetting", "ID Type HUDshow SendPosition\n999 0 1 1\n");
        }) {}
};

TEST_F(AmongServers, LinksAreWrittenOut) {
  table("Item", "ID Name ItemType Character\n501 Rose 2 3\n");
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  own(501, 1, 2);
  openScreen();
  tick();
  // Sends the same item on the channel with the given name and returns the request, so that the
  // two forms can be compared.
  const auto says = [this](std::string_view channel) {
    press("Chat_MainPanel", channel);
    press("Chat_MainPanel", "Btn_Quick");
    press("Chat_QuickInputPanel", "Items");
    press("Chat_QuickInputItem", "Store");
    press("Chat_QuickInputItem", "Store/List/0");
    press("Chat_MainPanel", "Btn_Send");
    tick(9);
    return sent<msg::U2GS_ChatInfo>();
  };
  EXPECT_EQ(says("World").m_content, "[%0]");
  const auto line = says("Here");
  // On this channel the link is replaced by the name in the item's colour, 3, and both lists stay
  // empty: nothing is left for a receiver to look up.
  EXPECT_EQ(line.m_content, Markup::inColourOf(3, "[Rose]"));
  EXPECT_TRUE(line.m_p1_list.empty() && line.m_ins_list.empty());
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Place");
  const auto place = sent<msg::U2GS_ChatInfo>();
  EXPECT_EQ(place.m_content, "Harbour (0, 0)");
  EXPECT_TRUE(place.m_p1_list.empty());
}

TEST_F(Talking, LinkedPiecesTellAllOfTheirLines) {
  table("Item", "ID Name ItemType\n700 Sword 8\n");
  text("BuffAttributeName3", "Strength");
  msg::ChatLine line{.m_channelID = Channel_World, .m_senderID = 7};
  line.m_content = "Look: [%0]";
  // The piece's own number 55, the item 700, the character 4 and the star 2. That is enough to
  // show the piece before the server has answered.
  line.m_p1_list = {55, 700, 4, 2};
  receive(msg::GS2U_ChatInfo{line});
  openChat();
  press("Chat_MainPanel", "Lines/0/Text");
  EXPECT_EQ(sent<msg::U2GS_ViewChatEquip>().m_uid, 55);
  EXPECT_NE(read("Chat_MainPanel", "Lines/0/Text").find("[Sword]"), std::string::npos);
  EXPECT_TRUE(isOpen("EquipTips")) << "what the link says shows at once";
  msg::EquipPiece piece{.m_equid = 55, .m_cfg_id = 700, .m_character = 4, .m_star = 2};
  piece.m_rand_prop = {{.m_index = 3, .m_value = 120}};
  const std::string record = normalizedText(msg::EquipPiece::shape, &piece, "return ");
  // Answers are matched by the piece's number: 54 isn't the one on show, so its lines must not
  // appear.
  receive(msg::GS2U_ViewChatEquip{54, record});
  EXPECT_FALSE(sees("EquipTips", "TipsNode/Sections/0/Lines/0/Value")) << "another one was asked for";
  // A broken record for the right piece must do no harm, and the whole one after it must still be
  // taken.
  receive(msg::GS2U_ViewChatEquip{55, "return {m_cfg_id={},}"});
  receive(msg::GS2U_ViewChatEquip{55, record});
  EXPECT_EQ(read("EquipTips", "TipsNode/Sections/0/Lines/0/Value"), "120");
  press("EquipTips", "Bg");
  // An answer that comes after the player has closed the tip must not open it again.
  receive(msg::GS2U_ViewChatEquip{55, record});
  EXPECT_FALSE(isOpen("EquipTips"));
  line.m_content = "At [#0]";
  // Map 0 has no name, so a gap stays between the two blanks, while 1250 and 525 still give (12,
  // 5).
  line.m_p1_list = {0, 1250, 525};
  receive(msg::GS2U_ChatInfo{line});
  tick();
  EXPECT_EQ(read("Chat_MainPanel", "Lines/1/Text"), "At  (12, 5)") << "a place isn't taken for a tag";
}

// Both items are got on the screen of titles: the jump leads there, and back to the chat.
TEST_F(Talking, DetoursLeadBackToTheChat) {
  // Way 9 leads to function 46, which the test opens below. Both items point to it through GetWay.
  table("Jump", "ID OpenAction Pram1 Pram2\n9 46 0 0");
  table("Item", "ID Name GetWay\n501 Rose [9]\n1011 Diamonds [9]\n1100087 Horn []");
  table("title", "ID TagLib Open\n1 1 1");
  opens({46});
  msg::ChatLine line{.m_channelID = Channel_World, .m_senderID = 7};
  line.m_content = "Look: [%0]";
  line.m_p1_list = {55, 501, 4};
  receive(msg::GS2U_ChatInfo{line});
  openChat();
  press("Chat_MainPanel", "Lines/0/Text");
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("Chat_MainPanel"));
  press("NewAchievementPanel", "Btn_Quit");
  tick();
  press("Chat_MainPanel", "Btn_Horn");
  type("Chat_HornInput", "Input", "Roses!");
  press("Chat_HornInput", "Btn_Send");
  // The horn is for sale for 20 diamonds, which the player lacks. So the purchase leads on to the
  // ways to get diamonds, with the loudspeaker's input still open beneath.
  msg::GS2U_ShopDataListAck shop{.m_shopID = 9, .m_shopInfo = {.m_shopID = 9}};
  shop.m_shopInfo.m_shopDataList = {{.m_item = {1100087, 1}, .m_currency1 = {CurrencyType::diamonds, 20}}};
  receive(shop);
  tick();
  press("buyPreviewPanel", "Btn_Buy");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("Chat_HornInput"));
  press("NewAchievementPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("Chat_MainPanel"));
  // Both screens are back, the main panel and the input above it, and the text that couldn't be
  // sent is still there.
  EXPECT_EQ(read("Chat_HornInput", "Input"), "Roses!");
}

TEST_F(Talking, TheGameSpeaksToThePlayerAlone) {
  tick();
  showTrumpet("The keeper", 1, "Beware!");
  tick();
  // The colour ends before the text begins, so it covers just the speaker's name.
  EXPECT_NE(
      read("Chat_MiniPanel", "HornContent/Text").find("The keeper: </color>Beware!"), std::string::npos);
  EXPECT_EQ(lineCount(Channel_Trumpet), 0) << "it isn't kept";
  callOthers("", 0);
  EXPECT_EQ(lineAt(Channel_Scene, 1)->m_p1_list, (List<int64_t>{2, 1, 2000000}));
}

TEST_F(Talking, WhatLeadsNowhereIsOnlyRead) {
  const int64_t me = PlayerInfo::me().id;
  // Two equal wishes, one by the player and one by somebody else. The third number of the link
  // says whose it is and decides whether it can be pressed.
  for (int64_t wisher : {me, int64_t{7}}) {
    msg::ChatLine line{.m_channelID = Channel_World, .m_senderID = wisher};
    line.m_content = "A wish: [!0]";
    line.m_p1_list = {2, 2, wisher};
    receive(msg::GS2U_ChatInfo{line});
  }
  openChat();
  EXPECT_EQ(read("Chat_MainPanel", "Lines/0/Text"), "A wish: [Give a piece]");
  const Node lines = headless::findScreen("Chat_MainPanel").child("Lines");
  EXPECT_FALSE(headless::widget(lines.child("0/Text")).press) << "the player's own wish";
  EXPECT_TRUE(headless::widget(lines.child("1/Text")).press);
}

TEST_F(Talking, WhoReadsFurtherUpStaysThere) {
  says(Channel_World, "a");
  openChat();
  // Scrolls to the top, so that new lines are counted instead of pulling the list down.
  slide("Chat_MainPanel", "Lines", 0);
  says(Channel_World, "b");
  // A line of another channel must not be counted: the sign says 1, not 2.
  says(Channel_Guild, "elsewhere");
  EXPECT_EQ(read("Chat_MainPanel", "Unread/Text"), "1 new");
  press("Chat_MainPanel", "Unread");
  EXPECT_FALSE(sees("Chat_MainPanel", "Unread"));
  // The press has led back to the end, where new lines show at once and need no sign.
  says(Channel_World, "c");
  EXPECT_FALSE(sees("Chat_MainPanel", "Unread"));
}

TEST_F(Talking, SpeechBlinksAsLongAsItIsHeard) {
  receive(msg::GS2U_VoiceChatInfo{{.m_channelID = Channel_World, .m_senderID = 7}, 77, 2});
  openChat();
  press("Chat_MainPanel", "Lines/0/Voice");
  std::string seen;
  // Looks twelve times in 3 seconds. The sign changes each half second and is off from second 2
  // on, the length of the speech, which gives one mark or dot for each look.
  for (int64_t i = 0; i < 12; ++i) {
    tick(0.25);
    seen += sees("Chat_MainPanel", "Lines/0/Voice/Playing") ? '*' : '.';
  }
  EXPECT_EQ(seen, ".**..**.....");
}

TEST_F(Talking, OldLinesGoAlsoWhileSomebodyReads) {
  openChat();
  // 525 lines for each of the two channels, without a tick in between. The open panel must not
  // keep the old ones from being dropped.
  for (int i = 1; i <= 1050; ++i) {
    msg::ChatLine line{.m_channelID = i % 2 ? Channel_World : Channel_Scene, .m_senderID = 7};
    line.m_content = str(i);
    receive(msg::GS2U_ChatInfo{line});
  }
  EXPECT_LE(lineCount(Channel_World), 100);
  // One second more than the two minutes.
  tick(121);
  EXPECT_LT(stripLineCount(), 5) << "the strip shows two minutes";
  tick();
  const std::string lines = column("Chat_MainPanel", "Lines", "Text");
  // The odd numbers went to the world channel, so 1049 is its newest. The list on show must have
  // followed although most of its lines were dropped.
  EXPECT_EQ(lines.substr(lines.rfind('|') + 1), "1049");
}

TEST_F(Talking, TheStripShowsTwoMinutesAlsoAfterMidnight) {
  tick(60);
  // The event of a new day must not upset the age of the lines: after 100 seconds this one still
  // shows, after 121 it is gone.
  eventHub::emit("NewDay");
  says(Channel_World, "a");
  tick(100);
  EXPECT_GT(stripLineCount(), 0);
  tick(21);
  EXPECT_EQ(stripLineCount(), 0);
}

TEST_F(Talking, SettingsHoldAtOnce) {
  openChat();
  press("Chat_MainPanel", "Btn_Settings");
  tick();
  toggle("Chat_SettingPanel", "Strip/Channel1");
  says(Channel_World, "a");
  EXPECT_EQ(stripLineCount(), 0);
  // The defaults have to work at once as well, before the panel is closed.
  press("Chat_SettingPanel", "Btn_Default");
  says(Channel_World, "b");
  EXPECT_EQ(stripLineCount(), 1);
  toggle("Chat_SettingPanel", "Strip/Channel1");
  press("Chat_SettingPanel", "Btn_Quit");
  inStrip.force({Channel_World});  // a map's rules do this
  press("Chat_MainPanel", "Btn_Settings");
  tick();
  // The player has turned the channel off, but the force turned it on, and the panel shows it as
  // on. A tap must therefore turn it off, and that choice outweighs the force.
  toggle("Chat_SettingPanel", "Strip/Channel1");
  EXPECT_FALSE(showsInStrip(Channel_World)) << "it showed that the map had turned it on";
  inStrip.force({});
  press("Chat_SettingPanel", "Btn_Quit");
}

TEST_F(Talking, WhoSpeaksShortlyMaySpeakAgain) {
  ServerSwitchManager::setSwitch(498, true);
  says(Channel_World, "a");
  // Waits for the next full second, so at 100.3 it ticks 0.7. Reckoned in full seconds, 1.6
  // seconds begun at .7 would pass for two.
  tick(1 - timer::time() + math::floor(timer::time()));
  auto& mic = headless::widget(headless::findScreen("Chat_MiniPanel").child("OptionSmall/MIC"));
  for (double seconds : {1.6, 2.1}) {
    headless::hold(mic, true);
    tick(seconds);
    headless::hold(mic, false);
    // 1.6 seconds are too short and cost no wait, while 2.1 start the 8 seconds of the world
    // channel.
    EXPECT_EQ(secondsToWait(Channel_World), seconds < 2 ? 0 : 8);
  }
}

TEST_F(Talking, WhatWasWrittenPlaysNoSpeechOfSomebodyElse) {
  receive(msg::GS2U_FriendsInfo{
      .m_friendList = {
          {.m_playerID = 50, .m_playerName = "Ann"}, {.m_playerID = 51, .m_playerName = "Bob"}}});
  // Ann's talk has speech in its first row and Bob's has text there. The row is used for both, so
  // the press that plays the speech must go when Bob's line takes it over.
  receive(msg::GS2U_VoiceChatInfo{{.m_channelID = Channel_Private, .m_senderID = 50}, 77, 3});
  says(Channel_Private, "Hello", 51);
  SocialManager::FriendsMainPanel.Open({});
  for (auto friendly : {"Ann", "Bob"}) {
    press("Social_FriendsPanel", friendly);
    const Node line = headless::findScreen("Social_FriendsPanel").child("Talk/Lines/0");
    EXPECT_EQ(bool(headless::widget(line).press), friendly == std::string_view("Ann"));
  }
}

TEST_F(Talking, NewsIsOnlyWhatCanBeRead) {
  const auto isListed = [](int64_t partner) {
    return std::ranges::count(SocialManager::contacts(), partner, &SocialManager::Contact::playerId) > 0;
  };
  receive(msg::GS2U_FriendsInfo{.m_friendList = {{.m_playerID = 50}}});
  says(Channel_Private, "Hello", 50);
  // 30 strangers and the friend are one too many for the list of 30. The friend wrote first, yet
  // 101 has to go, because the friend's line is unread. That leaves 29 strangers and the friend,
  // 30 unread lines.
  for (int64_t stranger = 101; stranger <= 130; ++stranger) says(Channel_Private, "Hello", stranger);
  EXPECT_EQ(unreadCount(101), 0) << "has left the list of those who wrote last";
  EXPECT_EQ(unreadCount(), 30);
  EXPECT_TRUE(isListed(50)) << "a friend, whose line is still to be read";
  // Stands for opening the talk with 130. When 131 comes, somebody has to leave, and that is 102.
  clearUnread(130);
  says(Channel_Private, "Hello", 131);
  EXPECT_TRUE(isListed(130)) << "with whom the player is talking";
  EXPECT_FALSE(isListed(102));
  // Now that the friend's line has been read, nothing keeps the oldest in the list any longer, and
  // 132 takes the place.
  clearUnread(50);
  says(Channel_Private, "Hello", 132);
  EXPECT_FALSE(isListed(50)) << "it has been read";
}

TEST_F(Talking, TheLoudspeakerKeepsHowOften) {
  constexpr int64_t trumpet = 1100087;
  table("Item", "ID Name ItemType\n1100087 Horn 2\n501 Rose 2\n");
  own(trumpet, 8);
  table("vipLevelNew", "ID NeedExp\n5 50\n");
  PlayerInfo::setVip(5);
  openChat();
  press("Chat_MainPanel", "Btn_Horn");
  slide("Chat_HornInput", "Slider", 5);
  // Any change to the bag reaches the panel, but an item that isn't a horn must not set the slider
  // back.
  own(501);
  EXPECT_EQ(read("Chat_HornInput", "Handle Slide Area/Handle/Image/Text"), "5");
  // Fewer horns than the 5 chosen: the number has to come down to what the player can pay for.
  own(trumpet, 3);
  eventHub::emit("NewDay");
  EXPECT_EQ(read("Chat_HornInput", "Handle Slide Area/Handle/Image/Text"), "3");
  type("Chat_HornInput", "Input", "Roses!");
  press("Chat_HornInput", "Btn_Often");
  slide("Chat_CheckHornSendTimes", "Slider", 2);
  forgetSent();
  // The second press follows a second after the first, while the repeating is already going on. It
  // must not begin another one and send a line at once.
  for (int twice : {1, 2}) {
    press("Chat_CheckHornSendTimes", "Btn_Sure");
    tick(1);
    EXPECT_EQ(sentNothing(), twice == 2) << "each line costs a horn";
    forgetSent();
  }
}

TEST_F(Talking, InARoomAllOfTheChatOpensAboveIt) {
  table("Item", "ID Name ItemType\n1100087 Horn 2\n");
  table("vipLevelNew", "ID NeedExp\n5 50\n");
  PlayerInfo::setVip(5);
  RingFightManager::RingFightPanel.Open({});
  openScreen();
  tick();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Actions");
  GestureManager::GesturePanel.Hide();
  press("Chat_MainPanel", "Btn_Horn");
  // The room lies above the ordinary screens, so the actions and the loudspeaker's input need the
  // layer above it or the player wouldn't see them. Other screens are passed over.
  for (const auto& screen : headless::openScreens()) {
    const bool isAbove = screen.name == "EmojiChatPanel" || screen.name == "Chat_HornInput";
    EXPECT_TRUE(!isAbove || screen.layer == aboveRoom) << screen.name;
  }
  EXPECT_TRUE(isOpen("Chat_HornInput"));
}

TEST_F(Talking, WhoeverDressesUpFromARingsRoomComesBackToIt) {
  opens({HeadManager::gate.functionId});
  ServerSwitchManager::setSwitch(HeadManager::gate.switchId, true);
  RingFightManager::RingFightPanel.Open({});
  openScreen();
  tick();
  press("Chat_MainPanel", "Btn_Settings");
  tick();
  forgetSent();
  // The way to the looks leaves the room's screen for a while, together with the chat and its
  // settings.
  press("Chat_SettingPanel", "Looks/Btn_1");
  tick();
  EXPECT_TRUE(isOpen("DressPanel") && !isOpen("CrossServerPanel")) << "it would open beneath the room";
  press("DressPanel", "Btn_Quit");
  tick();
  // All three have to come back with one press, and without a request, since leaving the screen
  // wasn't leaving the room.
  for (auto screen : {"CrossServerPanel", "Chat_MainPanel", "Chat_SettingPanel"}) EXPECT_TRUE(isOpen(screen));
  EXPECT_TRUE(sentNothing()) << "they are still in the room";
}

TEST_F(Talking, WhoeverIsRefusedRepeatsNoMore) {
  startRepeating(3, "Roses!", {});
  tick(1);
  sent<msg::U2GS_ChatInfo>();
  // The refusal ends the whole series of three, not just this line.
  receive(msg::GS2U_ChatError{5});
  // 31 seconds are enough for the next line to be due, so three rounds would have sent all that
  // was left.
  for (int line = 0; line < 3; ++line) tick(31);
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(isOpen("NewConfirm")) << "which says that all were sent";
}

TEST_F(Talking, ANewOrderOfTheLoudspeakerIsAboutItsOwnItem) {
  constexpr int64_t trumpet = 1100087;
  table("Item", "ID Name ItemType\n1100087 Horn 2\n501 Rose 2\n502 Tulip 2\n");
  table("vipLevelNew", "ID NeedExp\n5 50\n");
  own(trumpet, 8);
  PlayerInfo::setVip(5);
  openChat();
  press("Chat_MainPanel", "Btn_Horn");
  for (int64_t item : {501, 502}) {
    // The second argument is the amount: true gives one, false none. In each round just one of the
    // two flowers is in the store, and it is row 0.
    own(501, item == 501, 2);
    own(502, item == 502, 2);
    press("Chat_HornInput", "Btn_Quick");
    press("Chat_QuickInputPanel", "Items");
    press("Chat_QuickInputItem", "Store");
    press("Chat_QuickInputItem", "Store/List/0");
    press("Chat_HornInput", "Btn_Often");
    slide("Chat_CheckHornSendTimes", "Slider", 3);
    forgetSent();
    press("Chat_CheckHornSendTimes", "Btn_Sure");
    tick(1);
    const auto request = sent<msg::U2GS_ChatInfo>();
    EXPECT_EQ(request.m_content, "[%0]");
    // The second number of a link is the item. In the second round it must be 502, although the
    // order before it was about 501.
    EXPECT_EQ(request.m_p1_list[1], item);
    press("Chat_CheckHornSendTimes", "Btn_Quit");
  }
}

TEST_F(Talking, EmojiThatOpenMeanwhileGoWhereThePlayerWrites) {
  // Groups 2 and 3 are locked behind item 501. Group 2 holds emoji 11, which is the one picked
  // once it is open.
  table("ChatEmojiGroup", "ID View textID Atr Open\n1 1 all [] 0\n2 11 cats [] 501\n3 1 dogs [] 501\n");
  table("ChatEmoji", "ID Group\n1 1\n11 2\n");
  table("Item", "ID Name ItemType GetWay\n501 Emoji 2 [9]\n");
  table("Jump", "ID OpenAction Pram1 Pram2\n9 46 0 0");
  opens({46});
  openChat();
  press("Chat_MainPanel", "Btn_Horn");
  press("Chat_HornInput", "Btn_Quick");
  press("Chat_QuickInputEmoji", "Groups/btn_2");
  // The unlocking comes while the locked group is on show. The page has to fill itself, and it
  // must still know that the loudspeaker's field opened it.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 1, .m_info_list = {{160, 2}}});
  press("Chat_QuickInputEmoji", "Emoji/0");
  EXPECT_EQ(read("Chat_HornInput", "Input"), "[&11]");
  EXPECT_EQ(read("Chat_MainPanel", "Input"), "");

  press("Chat_HornInput", "Btn_Quick");
  press("Chat_QuickInputEmoji", "Groups/btn_3");
  press("Chat_QuickInputEmoji", "Locked/Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("Chat_HornInput")) << "it lies above where that leads";
}

TEST_F(Talking, TheQuickInputComesForNewEmojiOnly) {
  openChat();
  // The same message is sent twice. The first brings something new and opens the quick input, the
  // second changes nothing and must leave it closed.
  const msg::GS2U_VariantDataSet unlocked{.m_variant_type = 1, .m_info_list = {{160, 2}}};
  for (auto pages : {"Panel Emoji ", ""}) {
    receive(unlocked);
    tick();
    EXPECT_EQ(shown(), pages);
    // Closes it after the first round, since otherwise it would still be open in the second.
    if (*pages) back();
  }
}

TEST_F(Talking, WhoeverIsLedOnFromTheChatComesBackToIt) {
  table("ChatEmojiGroup", "ID View textID Atr Open\n1 1 all [] 0\n2 11 cats [] 501\n");
  table("Item", "ID Name ItemType GetWay\n501 Emoji 2 [9]\n1001 Coins 2 [9]\n");
  table("Jump", "ID OpenAction Pram1 Pram2\n9 46 0 0");
  table("globalSetupText", "ID Param2\nSeverChannelCost [[1,50]]\n");
  opens({46});
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 2});
  msg::ChatLine wish{.m_channelID = Channel_World, .m_senderID = 7};
  wish.m_content = "A wish: [!0]";
  wish.m_p1_list = {2, 2, 7};
  receive(msg::GS2U_ChatInfo{wish});
  // Each case names the screen where the way ends and the steps that lead there from the open
  // chat: a wish in a line, a line that the player can't pay for, and emoji that are still locked.
  const struct {
    std::string_view to;
    Function<void()> leads;
  } cases[] = {
      {"GuildBasePanel", [this] { press("Chat_MainPanel", "Lines/0/Text"); }},
      {"NewAchievementPanel",
       [this] {
         press("Chat_MainPanel", "All servers");
         type("Chat_MainPanel", "Input", "Hi");
         press("Chat_MainPanel", "Btn_Send");
         tick();
         press("NewConfirm", "OK");
         tick();
         press("GainWayPanel", "Btn_Go");
       }},
      {"NewAchievementPanel",
       [this] {
         press("Chat_MainPanel", "Btn_Quick");
         press("Chat_QuickInputEmoji", "Groups/btn_2");
         press("Chat_QuickInputEmoji", "Locked/Btn_Get");
         tick();
         press("GainWayPanel", "Btn_Go");
       }},
  };
  for (const auto& [to, leads] : cases) {
    SCOPED_TRACE(to);
    int64_t returns = 0;
    // Counts how often the one who opened the chat is called back. That may happen once the chat
    // is really closed, not when it steps aside for the way.
    openScreen([&] { ++returns; });
    tick();
    leads();
    tick();
    EXPECT_FALSE(isOpen("Chat_MainPanel"));
    press(to, "Btn_Quit");
    tick();
    EXPECT_EQ(returns, 0) << "it would lie above the chat";
    EXPECT_TRUE(isOpen("Chat_MainPanel"));
    // One or two steps back are needed, as the third way leaves the quick input open above the
    // chat.
    for (int screens = 0; screens < 2 && !returns; ++screens) back();
    tick(1);
    EXPECT_EQ(returns, 1);
  }
}

TEST_F(Talking, TheServiceAnswers) {
  receive(msg::GS2U_GMAnswer{"Ann", "How can I help?"});
  openChat();
  press("Chat_MainPanel", "Btn_Settings");
  tick();
  press("Chat_SettingPanel", "Btn_Service");
  EXPECT_EQ(column("CustServicePanel", "Lines", "Text"), "How can I help?");
  type("CustServicePanel", "Input", "I lost my <b>wolf");
  // The field is emptied on sending, before the server has answered. The text must therefore be
  // remembered, so that a refusal can put it back.
  press("CustServicePanel", "Btn_Send");
  EXPECT_EQ(sent<msg::U2GS_GMAsk>().m_content, "I lost my <b>wolf");
  table("ErrorMessage", "ID ErrorString\n5 \"Ask again later\"");
  EXPECT_EQ(read("CustServicePanel", "Input"), "");
  receive(msg::GS2U_GMAsk{.m_errorCode = 5});
  EXPECT_EQ(read("CustServicePanel", "Input"), "I lost my <b>wolf");
  EXPECT_EQ(read("PopupUI", "Panel/Text"), "Ask again later");
  back();
  EXPECT_TRUE(isOpen("CustServicePanel")) << "what it says lies above";
  // Code 6 isn't in the table, so there are no words for a box. Something has to be said
  // nevertheless.
  receive(msg::GS2U_GMAsk{.m_errorCode = 6});
  EXPECT_FALSE(floatTexts().empty()) << "a code without words";
  press("CustServicePanel", "Btn_Send");
  EXPECT_EQ(sent<msg::U2GS_GMAsk>().m_content, "I lost my <b>wolf") << "what was refused still stands there";
  // Now the question joins the lines, in its safe form, and the field stays empty.
  receive(msg::GS2U_GMAsk{.m_content = "I lost my <b>wolf"});
  EXPECT_EQ(read("CustServicePanel", "Input"), "");
  EXPECT_EQ(column("CustServicePanel", "Lines", "Text"), "How can I help?|" + safe("I lost my <b>wolf"));
  // A row takes 25 letters, and the tags don't count: 24 times a and one b fill it, and the second
  // b goes to the next row.
  EXPECT_EQ(
      CustomerServiceManager::wrapText(
          "<color=#123456>" + std::string(24, 'a') + "</color>bb", lettersOf({})),
      "<color=#123456>" + std::string(24, 'a') + "</color>b\nb");
}

TEST_F(Talking, ASwipeTurnsThePageOfActions) {
  std::string rows = "ID active Effect CD\n";
  // Nine actions are more than one page holds, so there are two.
  for (int64_t id = 1; id <= 9; ++id) rows += str(id, " [[1,10]] Wave 5000\n");
  table("Emoji", rows);
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Actions");
  auto swipe = [this](int64_t by) {
    headless::widget(headless::findScreen("EmojiChatPanel").child("List")).swiped(by);
    return read("EmojiChatPanel", "Page");
  };
  // There is no page before the first or behind the last: a swipe beyond either end leaves the
  // page as it is.
  EXPECT_EQ(swipe(-1), "1/2");
  EXPECT_EQ(swipe(1), "2/2");
  EXPECT_EQ(swipe(1), "2/2");
  auto dot = [](std::string_view page) {
    return headless::widget(headless::findScreen("EmojiChatPanel").child(str("Dots/", page))).color;
  };
  EXPECT_TRUE(dot("0") == Color(0, 0, 0) && dot("1") == Color(0, 1, 1)) << "the page on show is bright";
}

TEST_F(Talking, ASecondTapLeavesTheActionsOpen) {
  // Makes animations end a second later than they should, so the tap at half a second surely comes
  // while the panel slides in.
  headless::engineFlaws.extraAnimationSeconds = 1;
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Actions");
  tick(0.5);
  press("EmojiChatPanel", "Background");
  tick(2);
  EXPECT_TRUE(isOpen("EmojiChatPanel")) << "it still slid in";
  // The event of a new day comes while the panel is open, and the tap after it must still close
  // it.
  eventHub::emit(TimeManager::newDay);
  press("EmojiChatPanel", "Background");
  tick(2);
  EXPECT_FALSE(isOpen("EmojiChatPanel"));
  // The setting is shared by all tests in the program and has to be put back for those that
  // follow.
  headless::engineFlaws = {};
}

TEST_F(Talking, ActionsAreShownOnceTheyAreUnlocked) {
  table("Emoji", "ID active Effect CD\n1 [[1,90]] Wave 5000\n2 [[1,10]] Bow 5000\n");
  // Action 2 is the player's, so it stands first although its id is higher. Action 1 needs level
  // 90, and the player has 80.
  receive(msg::GS2U_EmojiList{{2}});
  openChat();
  press("Chat_MainPanel", "Btn_Quick");
  press("Chat_QuickInputPanel", "Btn_Actions");
  press("EmojiChatPanel", "List/0");
  EXPECT_EQ(sent<msg::U2GS_SendEmoji>().m_emojiID, 2);
  press("EmojiChatPanel", "List/1");
  EXPECT_EQ(floatTexts(), "This emoticon is yours from level 90 on.");
  // The panel closes with the server's yes, not with the press.
  receive(msg::GS2U_SendEmojiRet{0, 2});
  EXPECT_FALSE(isOpen("EmojiChatPanel"));
  press("Chat_MainPanel", "Btn_Horn");
  press("Chat_HornInput", "Btn_Quick");
  EXPECT_FALSE(sees("Chat_QuickInputPanel", "Btn_Actions")) << "they are no part of a line";
}

}  // namespace
