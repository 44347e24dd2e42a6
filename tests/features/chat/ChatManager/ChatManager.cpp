/*
 * Tests how chat lines are kept, filtered, stored and sent, mostly by calling the manager itself
 * instead of pressing buttons. Lines come in as server messages and are spread over their channel,
 * the composite channel and the small strip; private ones also go to a file for each partner, from
 * which a later login takes them again. Lines going out pass the word filter, the waiting time
 * and, for some channels, a price. Tests that restart the account depend on that order: write,
 * renew the state, send the player's data again, then look.
 */
#include "features/chat/ChatManager/ChatManager.h"

#include "config/ServerValueKind.h"
#include "core/ModuleState.h"
#include "features/chat/ChatHistoryManager.h"
#include "features/people/SocialManager.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Platform.h"
#include "host/ChatFiles.h"
#include "schema/CommonNotice.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/SocialManager.h"
#include "schema/ViewPlayerManager.h"
#include "shared/start/SessionManager.h"
#include "tests/LoggedIn.h"
#include "tests/tapAgain.h"

using namespace ChatManager;

namespace {

// Player 1 starts a session with small tables of its own. Private talks are therefore stored under
// 1/, in a file named after the partner, such as 1/7.chat.
struct Chat : Game {
  Chat() {
    // The two groups behave differently: x or y is masked wherever it stands, while a or b alone
    // is left as it is.
    text("PingBiZiDanZiText", "xyz|ab");
    table("globalSetup", "ID Param\nChatCD_World 8\n");
    table("Mapsetting", "ID Name\n5 Plains\n");
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 80});
  }
  // The defaults make a line from Rolf, 7, to the player, 1. The send time is fixed at 100, so two
  // calls with the same text give equal lines, which TalksAreKeptOnce needs.
  msg::ChatLine line(int64_t channel, std::string_view text, int64_t sender = 7, int64_t receiver = 1) {
    msg::ChatLine line{.m_channelID = channel, .m_senderID = sender, .m_receiverID = receiver};
    line.m_senderName = "Rolf";
    line.m_content = text;
    line.m_sendTime = 100;
    return line;
  }
  void says(int64_t channel, std::string_view text, int64_t sender = 7, int64_t receiver = 1) {
    receive(msg::GS2U_ChatInfo{line(channel, text, sender, receiver)});
  }
  // Lines are numbered from 1, so the count is also the number of the newest. An empty channel
  // gives an empty text.
  static std::string last(int64_t channel) {
    auto line = lineAt(channel, lineCount(channel));
    return line ? line->m_content : "";
  }
};

// Sets two maps against each other: the city 2000000, whose settings name no channels, and the
// field 5, whose settings name some. A line to other servers costs 50.
struct OnField : LoggedIn {
  static constexpr int64_t field = 5;
  OnField() {
    table("Mapsetting", "ID MapAi MapAi1_Type\n2000000 999 0\n5 33 2\n");
    table(
        "MapAISetting",
        "ID Type Chatchannel Chatchannel2 Chatvoice2 AreaShow4\n33 2 [3] [8,5] [7] 1\n999 0 [] [] [] 1\n");
    table("globalSetupText", "ID Param2\nSeverChannelCost [[1,50]]\n");
    logIn();
  }
};

TEST_F(Chat, LinesShowWhereThePlayerWantsThem) {
  says(Channel_World, "a");
  says(Channel_Recruit, "b");
  EXPECT_EQ(last(Channel_World), "a");
  EXPECT_EQ(last(Channel_Composite), "a") << "recruiting doesn't show there unless it is turned on";
  EXPECT_EQ(stripLineCount(), 1);
  inComposite.turn(Channel_Recruit, true);
  says(Channel_Recruit, "c");
  EXPECT_EQ(last(Channel_Composite), "c");
  says(Channel_Trumpet, "d");
  EXPECT_EQ(last(Channel_World), "d") << "there are no other servers yet";
  EXPECT_EQ(stripLineCount(), 1);
  // One notice sent to two channels stands in both, but the strip takes it once: its count goes
  // from 1 to 2, not to 3.
  for (int64_t copy : {1, 2})
    addNotice(copy == 1 ? Channel_World : Channel_System, {.m_noticeIndex = "5", .m_notice = "e"}, copy);
  EXPECT_EQ(stripLineCount(), 2);
  EXPECT_EQ(last(Channel_System), "e");
}

TEST_F(Chat, OldLinesGoOnceNobodyReadsThem) {
  for (int i = 0; i < 600; ++i) says(Channel_World, str(i));
  EXPECT_EQ(last(Channel_World), "599");
  // Lines are also cut while they come in, so 600 of them never stand there together. dropOldLines
  // then leaves the last 25, which are 575 to 599.
  EXPECT_LE(lineCount(Channel_World), 500);
  dropOldLines();
  EXPECT_EQ(lineCount(Channel_World), 25);
  EXPECT_EQ(lineAt(Channel_World, 1)->m_content, "575");
  EXPECT_EQ(stripLineCount(), 5);
}

TEST_F(Chat, WhatIsSaidIsFilteredAndNeedsItsTime) {
  // x and y are masked alone and also inside "ax", whose a stays. The word in between is masked
  // letter by letter, so the length of the line doesn't change.
  sendLine(Channel_World, "x darn y ax");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "* **** * a*");
  EXPECT_TRUE(mustWaitAndSays(Channel_World));
  EXPECT_EQ(floatTexts(), "Wait another 8 s.");
  // Half a second more than the 8 seconds that ChatCD_World sets.
  tick(8.5);
  EXPECT_FALSE(mustWaitAndSays(Channel_World));
  sendLine(Channel_Recruit, "b");
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "b") << "one of a group alone stays";
  EXPECT_FALSE(mustWaitAndSays(Channel_Recruit));
}

TEST_F(Chat, TalksAreThereAgainTheNextDay) {
  // Holds what could break a file of one record per line: a line break, quotes, a backslash and a
  // control character. The literal is split because a hex escape takes in as many digits as
  // follow, so the 1 would become part of it.
  const std::string odd =
      "one\ntwo \"three\" \\ \x01"
      "1";
  says(Channel_Private, odd);
  EXPECT_EQ(unreadCount(7), 1);
  says(Channel_Private, "mine", 1, 7);
  // The player's own line is no news, so the count stays at 1.
  EXPECT_EQ(unreadCount(), 1);
  const std::string file = ChatFiles::read("1/7.chat");
  // Two lines of the talk give two lines of the file, although the first has a line break in its
  // text: it is stored in another form.
  EXPECT_EQ(std::ranges::count(file, '\n'), 2);
  // Adds what must not turn up in the talk: a record of another channel, one of another partner, a
  // piece of script that is no record, and a record cut off without a line break at its end.
  ChatFiles::append(
      "1/7.chat",
      "return {m_channelID=4,m_senderID=7,m_content=\"public\",}\n"
      "return {m_channelID=10,m_senderID=8,m_receiverID=1,m_content=\"another's\",}\n"
      "os.exit()\nreturn {m_channelID={},");
  // Clears what the modules hold for the account, while the files stay. The player's data has to
  // come again before the talks can be found under the right id.
  AnyModuleState::renewAccount();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
  // After the login the partner is known by name, but his lines aren't loaded yet. That happens
  // with the next message, which makes three: the odd one, "mine" and "new".
  EXPECT_EQ(privateLineCount(7), 0);
  EXPECT_EQ(SocialManager::contacts().size(), 1);
  EXPECT_EQ(SocialManager::contacts()[0].name, "Rolf");
  says(Channel_Private, "new");
  EXPECT_EQ(privateLineCount(7), 3);
  EXPECT_EQ(privateLineAt(7, 1)->m_content, odd);
  EXPECT_EQ(privateLineAt(7, 3)->m_content, "new");
  EXPECT_EQ(privateLineCount(8), 0);
  EXPECT_NE(ChatFiles::read("1/7.chat").find("{m_channelID={},\nreturn"), std::string::npos)
      << "a line that was cut off takes no other with it";
  EXPECT_EQ(lineCount(Channel_World), 0);
  msg::ChatLine renamed = line(Channel_Private, "It's me");
  renamed.m_senderName = "Rudolf";
  receive(msg::GS2U_ChatInfo{renamed});
  EXPECT_EQ(SocialManager::contacts()[0].name, "Rudolf");
}

TEST_F(Chat, WhoeverTalkedLastStandsFirst) {
  SocialManager::addContact({.playerId = 50, .name = "Ida"});
  // 31 partners and Ida make 32, and 30 are kept. Ida and partner 7, the two oldest, have dropped
  // out by the end.
  for (int64_t partner = 7; partner <= 37; ++partner) says(Channel_Private, "Hi", partner);
  ASSERT_EQ(SocialManager::contacts().size(), 30);
  says(Channel_Private, "Can you read me?", 7);
  EXPECT_EQ(SocialManager::contacts()[0].playerId, 7) << "who had begun 31 talks ago";
  // His first line was unread too, but it no longer counts since he dropped out of the list: 1,
  // not 2.
  EXPECT_EQ(unreadCount(7), 1);

  SocialManager::addContact({.playerId = 50, .name = "Ida"});
  // Sent by the player to 50, so the order of the contacts must follow lines in both directions,
  // and it must outlast the restart.
  says(Channel_Private, "Are you there?", 1, 50);
  AnyModuleState::renewAccount();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
  EXPECT_EQ(SocialManager::contacts()[0].name, "Ida") << "though she hasn't answered";
  EXPECT_EQ(SocialManager::contacts()[1].playerId, 7);
}

TEST_F(Chat, TalksAreKeptOnce) {
  says(Channel_Private, "from Rolf");
  says(Channel_Private, "from Anna", 8);
  // Each round loads the talk with 8 and adds one line. If loading wrote the old lines again, the
  // file would have more than 1 + 3 = 4.
  for (int day = 1; day <= 3; ++day) {
    AnyModuleState::renewAccount();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
    says(Channel_Private, str("day ", day), 8);
  }
  const std::string file = ChatFiles::read("1/8.chat");
  EXPECT_EQ(std::ranges::count(file, '\n'), 4);
  // Equal lines are both kept, so a check against doubles may not go by content and time. That
  // makes five lines for 8 after the next login.
  says(Channel_Private, "day 3", 8);  // the same line once more, in the same second
  AnyModuleState::renewAccount();
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira"});
  // The talk with 7 hasn't been loaded since the first day; asking for it gives its single line,
  // not one for each login.
  for (int64_t partner : {7, 8}) ChatHistoryManager::loadHistory(partner);
  EXPECT_EQ(privateLineCount(8), 5);
  EXPECT_EQ(privateLineCount(7), 1);
}

TEST_F(Chat, LongTalksKeepTheirEnd) {
  for (int i = 1; i <= 110; ++i) says(Channel_Private, str(i));
  // The end is what stays, and the file is cut along with the memory: both must have the same
  // number of lines.
  EXPECT_LE(privateLineCount(7), 102);
  EXPECT_EQ(privateLineAt(7, privateLineCount(7))->m_content, "110");
  EXPECT_EQ(std::ranges::count(ChatFiles::read("1/7.chat"), '\n'), privateLineCount(7));
}

TEST_F(Chat, NoLineIsLongerThanAnybodyWrites) {
  // A line break takes more room once it is written to the file, so the limit has to hold for the
  // stored form as well.
  std::string text(1'000'000, '\n');
  says(Channel_Private, text);
  EXPECT_LE(ChatFiles::read("1/7.chat").size(), 20'000);
  // Each of these letters takes 3 bytes in UTF-8, so they replace the text in steps of 3.
  // 1,000,000 leaves one byte over at the end, far behind the place where the line is cut.
  for (size_t i = 0; i + 2 < text.size(); i += 3) text.replace(i, 3, "世");
  says(Channel_World, text);
  const std::string kept = last(Channel_World);
  EXPECT_LE(kept.size(), 4000);
  // A cut at exactly 4000 bytes would split a letter, as 4000 isn't a multiple of 3. It has to
  // fall between two letters.
  EXPECT_EQ(kept.size() % 3, 0) << "half a letter";
}

TEST_F(Chat, SomeAreNotHeard) {
  SocialManager::setBlocked(7, true);
  says(Channel_World, "a");
  SocialManager::setBlocked(7, false);
  // From here on strangers are turned away, which needs the list of friends. The game has asked
  // for it, but no answer has come, so nobody is known to be a friend.
  headless::platform().rejectsStrangers = true;
  sent<msg::U2GS_requestFriendInfo>();
  says(Channel_World, "b");
  EXPECT_EQ(lineCount(Channel_World), 0);
  // While the list is missing, a public line is dropped but a private one is kept, since it can't
  // be known yet whether a friend wrote it. Once the list is there, 8 is known to be a stranger
  // and his private line goes too.
  says(Channel_Private, "from a friend, perhaps");
  EXPECT_EQ(privateLineCount(7), 1);
  receive(msg::GS2U_FriendsInfo{{{.m_playerID = 7, .m_playerName = "Rolf"}}});
  says(Channel_World, "c");
  EXPECT_EQ(lineCount(Channel_World), 1);
  says(Channel_Private, "from a stranger", 8);
  EXPECT_EQ(privateLineCount(8), 0);
}

TEST_F(Chat, SpeechGetsItsTextLater) {
  receive(msg::GS2U_VoiceChatInfo{line(Channel_Team, ""), 77, 3});
  EXPECT_TRUE(lineAt(Channel_Team, 1)->m_voiceRead) << "speech of the team plays by itself";
  // 77 ties the text to the speech that came before. The word filter works on this text as on a
  // written line.
  receive(msg::GS2U_VoiceTextInfo{Channel_Team, 77, "darn it", 7});
  EXPECT_EQ(last(Channel_Team), "**** it");
  // No speech has the number 99. The text must simply be passed over.
  receive(msg::GS2U_VoiceTextInfo{Channel_Team, 99, "nobody's", 7});
}

TEST_F(Chat, SpeechStandsOnceInItsTalk) {
  auto kept = [] { return ChatFiles::read("1/7.chat"); };
  receive(msg::GS2U_VoiceChatInfo{line(Channel_Private, ""), 77, 3});
  receive(msg::GS2U_VoiceChatInfo{line(Channel_Private, ""), 78, 4});
  EXPECT_EQ(kept(), "") << "it waits for its text";
  // These lines push the first two speeches out of the talk, although their texts never came.
  for (int i = 1; i <= 99; ++i) says(Channel_Private, str(i));  // only the last lines stay
  receive(msg::GS2U_VoiceChatInfo{line(Channel_Private, ""), 79, 5});
  for (int i = 1; i <= 50; ++i) says(Channel_Private, str(i));
  const auto lines = std::ranges::count(kept(), '\n');
  // The text is put into the line that is already there, and a second text replaces the first, so
  // the number of lines in the file stays the same both times.
  for (int twice : {1, 2}) {
    receive(msg::GS2U_VoiceTextInfo{Channel_Private, 79, str("Over here ", twice), 7});
    EXPECT_EQ(std::ranges::count(kept(), '\n'), lines);
    EXPECT_NE(kept().find(str("Over here ", twice)), std::string::npos);
  }
}

TEST_F(OnField, MapsHaveChannelsOfTheirOwn) {
  int64_t speaks = 0;
  // The channel to speak in is told by an event, so the test keeps the last one it hears.
  auto heard =
      eventHub::subscribe("Chat_SeletMicChannel", [&](const Value& channel) { speaks = channel.whole(); });
  enter(field);
  EXPECT_EQ(openingChannel(), Channel_Scene) << "there is no team";
  EXPECT_EQ(speaks, Channel_World) << "and no guild";
  EXPECT_TRUE(showsInStrip(Channel_Recruit));
  inStrip.turn(Channel_Recruit, false);
  EXPECT_FALSE(showsInStrip(Channel_Recruit));
  // The choice is made while the player is on the field. Back in the city the world channel shows
  // again, so choices belong to the map they were made on.
  inStrip.turn(Channel_World, false);
  EXPECT_FALSE(showsInStrip(Channel_World)) << "though the map doesn't name it";
  // The size of the strip, unlike the channels, goes along to the next map.
  press("Chat_MiniPanel", "OptionSmall/Expand");
  enter(city);
  EXPECT_TRUE(showsInStrip(Channel_World)) << "what was chosen on the map stays there";
  EXPECT_TRUE(sees("Chat_MiniPanel", "OptionBig")) << "but not how large the strip is";
}

TEST_F(OnField, LinesToOtherServersHaveAPrice) {
  // The price is 50: with 40 coins the question still comes, but OK only makes a text float; with
  // 60 it sends the line. Nothing goes out before OK in either case.
  for (int64_t coins : {40, 60}) {
    money(1, coins);
    sendLine(Channel_CrossServer, "Hi");
    tick();
    EXPECT_TRUE(sentNothing());
    press("NewConfirm", "OK");
    EXPECT_EQ(sentNothing(), coins < 50);
    EXPECT_EQ(floatTexts(), coins < 50 ? "You can't pay that." : "");
    tick();
  }
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "Hi");
}

TEST_F(Chat, LinesThatCostWaitForNoConnection) {
  tick();
  forgetSent();
  headless::net::setReady(false);
  startRepeating(2, "Hi", {});
  int64_t went = 0;
  // The last argument is called when a line is taken. Without a connection the two channels that
  // cost something refuse, and just the line to the world waits to be sent.
  for (int64_t channel : {Channel_Trumpet, Channel_CrossServer, Channel_World})
    sendLine(channel, str(channel), {}, 0, [&] { ++went; });
  // Due, but there is no connection: the repeated line must not be counted as sent. After the 31
  // seconds below it goes out as the first of two, which leaves 1.
  repeatIfDue();
  EXPECT_EQ(went, 1);
  headless::net::setReady(true);
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_channelID, Channel_World);
  EXPECT_TRUE(sentNothing());
  tick(31);
  repeatIfDue();
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_content, "Hi");
  EXPECT_EQ(repeatedLine().left, 1);
}

TEST_F(Chat, ALineForAllIsRepeated) {
  tick();
  startRepeating(2, "Hi", {});
  repeatIfDue();
  EXPECT_EQ(sent<msg::U2GS_ChatInfo>().m_channelID, Channel_Trumpet);
  // 29 seconds after the first line it is too early; 2 more make 31, and the second line goes.
  tick(29);
  repeatIfDue();
  EXPECT_EQ(repeatedLine().left, 1);
  tick(2);
  repeatIfDue();
  EXPECT_EQ(repeatedLine().left, 0);
  tick();
  // The box that tells of the end must be there, or the press would find nothing.
  press("NewConfirm", "OK");
}

TEST_F(Chat, LinksLeadOn) {
  msg::ChatLine place = line(Channel_World, "here: [#0]");
  // Map, x and y, in hundredths. 1250 becomes 12 and -90 becomes -1, so the numbers are rounded
  // down and not towards zero.
  place.m_p1_list = {5, 1250, -90};
  EXPECT_EQ(linkText({place, {}}), "Plains (12, -1)");
  followLink({place, {}});
  tick();
  EXPECT_TRUE(isOpen("NewConfirm"));
  press("NewConfirm", "Cancel");
  // A link to an item needs more numbers than the one given here. It must come out empty instead
  // of reading past the end of the list.
  msg::ChatLine broken = line(Channel_World, "[%0]");
  broken.m_p1_list = {5};
  EXPECT_EQ(linkText({broken, {}}), "");
  // The control character goes, the colour tags stay, and the size tag gets a wide bracket that
  // the text field doesn't take for a tag.
  EXPECT_EQ(safe("a\x1b[2J<size=99>b<color=#FF0000>c</color>"), "a[2J＜size=99>b<color=#FF0000>c</color>");
}

TEST_F(InGame, FriendsAreWrittenToByPressing) {
  opens({179});
  receive(msg::GS2U_FriendsInfo{{{.m_playerID = 7, .m_playerName = "Rolf"}}});
  msg::ChatLine line{.m_channelID = Channel_Private, .m_senderID = 7, .m_receiverID = 1};
  line.m_content = "Where are you?";
  receive(msg::GS2U_ChatInfo{line});
  tick();
  EXPECT_TRUE(SocialManager::hasUnreadTalks());
  press("NewMainMenuPanel", "Friends and mail");
  toggle("Social_FriendsPanel", "Talks");
  // The name in the list follows the newest friend data, though the line came under another name.
  receive(msg::GS2U_FriendsInfo{{{.m_playerID = 7, .m_playerName = "Rudolf"}}});
  tick();
  EXPECT_EQ(read("Social_FriendsPanel", "People/0/Name"), "Rudolf");
  press("Social_FriendsPanel", "People/0");
  line.m_senderID = 8;
  line.m_senderName = "Anna";
  receive(msg::GS2U_ChatInfo{line});
  tick();
  // Anna's new line has put her first, so Rolf is now People/1. Her line counts as unread while
  // his shows as read.
  EXPECT_EQ(column("Social_FriendsPanel", "People", "New"), "1|") << "she waits while Rolf's lines show";
  press("Social_FriendsPanel", "People/0");
  press("Social_FriendsPanel", "People/1");
  EXPECT_FALSE(SocialManager::hasUnreadTalks());
  EXPECT_EQ(column("Social_FriendsPanel", "Lines", "Text"), "Where are you?");
  EXPECT_EQ(unreadCount(), 0);
  // Taking out the inner tag leaves [#0], which is a tag again, so one pass isn't enough. Just "At
  // home" may remain.
  type("Social_FriendsPanel", "Input", "[#[%0]0]At home");  // typed tags are taken out
  // What is being written belongs to the partner: with Anna the field is empty, and the next press
  // on Rolf brings his text back.
  press("Social_FriendsPanel", "People/0");
  EXPECT_EQ(read("Social_FriendsPanel", "Input"), "") << "that was for Rolf";
  press("Social_FriendsPanel", "People/1");
  // With 81 under number 29 the line is held back, with 80 it may go. The refused text has to stay
  // in the field so that it can be sent later.
  receive(msg::GS2U_VariantDataSet{valueOfWorld, {{29, 81}, {30, 3}}});
  press("Social_FriendsPanel", "Btn_Send");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read("Social_FriendsPanel", "Input"), "At home") << "the text stays";
  receive(msg::GS2U_VariantDataSet{valueOfWorld, {{29, 80}}});
  press("Social_FriendsPanel", "Btn_Send");
  auto request = sent<msg::U2GS_ChatInfo>();
  EXPECT_EQ(request.m_receiverID, 7);
  EXPECT_EQ(request.m_content, "At home");
  press("Social_FriendsPanel", "Btn_View");
  receive(msg::GS2U_player_view{.m_player_id = 7});
  tick();
  press("ViewPlayerMainPanel", "Btn_Quit");
  tick();
  press("Social_FriendsPanel", "Btn_Forget");
  tick();
  // Forgetting a talk must wait for the answer to the question. Until OK the file is untouched,
  // and afterwards it is empty.
  EXPECT_NE(ChatFiles::read("1/7.chat"), "");
  press("NewConfirm", "OK");
  EXPECT_EQ(column("Social_FriendsPanel", "Lines", "Text"), "");
  EXPECT_EQ(ChatFiles::read("1/7.chat"), "");
  press("Social_FriendsPanel", "Btn_Black");
  // Blocking needs a second tap, so that one slip doesn't do it.
  tapAgain("Social_FriendsPanel", "Talk/Btn_Black");
  EXPECT_TRUE(SocialManager::isBlocked(7));
  press("Social_FriendsPanel", "Btn_Quit");
}

}  // namespace
