/*
 * Tests the game in which guests pay to make the groom or the bride say a phrase. A guest picks a
 * tier, a partner and the words, and the request goes to the server. The chosen partner gets an
 * envelope, speaks, and the recognised text is sent to be judged within half a minute. The others
 * in the hall see a board with the challenge, and the scene's chat is silenced while one runs. The
 * player of these tests has the id 1, so the ids in the ceremony message decide whether they are
 * guest, groom or bride.
 */
#include "features/couples/wedding/WeddingGames.h"

#include "features/chat/ChatManager/ChatManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "headless/Screens.h"
#include "host/VoIPManager.h"
#include "schema/ChatManager.h"
#include "schema/WeddingManager.h"
#include "screens/detours.h"
#include "tests/features/guild/GuildCamp.h"

namespace {

using namespace WeddingGames;

struct AtWedding : GuildCamp {
  // LoveRedP2 has four rows, but the panel offers three tiers, so 400 must not appear among the
  // prices. The first number of a row is what is sent as m_param, and the last is the price.
  AtWedding() {
    table("globalSetup", "ID Param\nTalkLevel 10\nChatCD_Scene 8");
    table("ErrorMessage", "ID ErrorString\n126205 Wrong");
    table("globalSetupText", "ID Param2\nLoveRedP2 [[1,66,0,100],[2,88,0,200],[3,99,0,300],[4,99,0,400]]");
    text("RedPackage_From", "From {0}");
    text("WeddingPlayGame_Title", "Tease the couple");
    logIn();
  }
  void gold(int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = 11, .m_value = amount}});
  }
};

TEST_F(AtWedding, AGuestPaysAndChoosesWhoMustSayWhat) {
  // Just enough for the second tier at 200, and too little for the third at 300.
  gold(200);
  enter(hall);
  press("BaiTangPanel", "Tease the couple");
  EXPECT_EQ(column("WeddingPlayGame", "Tiers", "Price"), "100|200|300");
  press("WeddingPlayGame", "Tiers/1/Btn_Choose");
  press("GameRedPackage", "Btn_Send");
  toggle("GameRedPackage", "Tog_Groom");
  toggle("GameRedPackage", "Tog_Bride");
  type("GameRedPackage", "Phrase", "");
  press("GameRedPackage", "Btn_Send");
  // Two plain letters count as one character of the twenty: 41 are too many, 40 pass. The last
  // press then gets as far as the wedding itself, and as no ceremony is known yet, it is told to
  // be over and both panels close.
  type("GameRedPackage", "Phrase", std::string(41, 'a'));
  press("GameRedPackage", "Btn_Send");
  type("GameRedPackage", "Phrase", std::string(40, 'a'));
  press("GameRedPackage", "Btn_Send");
  EXPECT_EQ(
      floatTexts(),
      "Choose who has to say it.|Enter the words for this gift.|At most 20 characters.|The wedding is over.");
  EXPECT_FALSE(isOpen("GameRedPackage"));
  EXPECT_FALSE(isOpen("WeddingPlayGame"));

  // The couple is known here, but no state is set. Knowing whom to address isn't enough to send
  // the gift.
  receive(msg::GS2U_WeddingCeremonyInfo{.m_playerID1 = 11, .m_playerID2 = 12});  // the wedding has just ended
  forgetSent();
  WeddingGameSendPanel.Open({});
  toggle("GameRedPackage", "Tog_Groom");
  press("GameRedPackage", "Btn_Send");
  EXPECT_TRUE(sentNothing());

  // With 200 the third tier leads to the recharge panel, and leaving that must bring the tiers
  // back.
  WeddingGamesPanel.Open();
  press("WeddingPlayGame", "Tiers/2/Btn_Choose");
  EXPECT_FALSE(isOpen("WeddingPlayGame")) << "it is too dear";
  EXPECT_TRUE(isOpen("RechargePanel"));
  press("VipMainPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("WeddingPlayGame"));
}

TEST_F(AtWedding, ThePartnerTalksItOpenInHalfAMinute) {
  enter(hall);
  receive(msg::GS2U_Red_EnvelopeNotify{
      .m_red_Envelope = {
          {.m_id = 9, .m_type = RedEnvelopes::ofWedding, .m_sender_name = "Tom", .m_title = "I do!"}}});
  tick();
  tick();
  press("RedPackage", "Btn_Open");
  EXPECT_EQ(sent<msg::U2GS_WeddingRedEnvelopeSate>().m_id, 9);
  EXPECT_EQ(read("WeddingGameRedPackage", "Phrase"), "I do!");

  auto understood = [&](int64_t player, std::string_view text) {
    receive(msg::GS2U_VoiceTextInfo{.m_voiceText = std::string(text), .m_senderID = player});
  };
  // Player 2 isn't the one asked, and an empty text means nothing was understood. Neither may use
  // up a try.
  understood(2, "I do!");
  understood(1, "");
  EXPECT_TRUE(sentNothing());
  // The words are sent as understood, even when they don't match the phrase, because the server
  // decides. Its error leaves the panel open for another try.
  understood(1, "I doubt");
  EXPECT_EQ(sent<msg::U2GS_Red_Envelope_Take>().m_command, "I doubt");
  receive(msg::GS2U_Red_Envelope_TakeRet{.m_errorCode = 126205});
  EXPECT_TRUE(isOpen("WeddingGameRedPackage"));
  auto& talk = headless::widget(headless::findScreen("WeddingGameRedPackage").child("Btn_Talk"));
  askedOfScene();
  // A second hold has to start a recording as the first did, so letting go must have ended the
  // first one.
  for (int twice : {1, 2}) {
    headless::hold(talk, true);
    EXPECT_EQ(askedOfScene(), "StartRecord 5|") << "time " << twice;
    tick(2);
    headless::hold(talk, false);
  }
  // With the two holds of 2 seconds this makes 20, and the panel is still open. The next 11 pass
  // the half minute, and the envelope is closed with reason 2. Leaving by the button, further
  // down, gives reason 1.
  tick(16);
  EXPECT_TRUE(isOpen("WeddingGameRedPackage"));
  tick(11);
  EXPECT_FALSE(isOpen("WeddingGameRedPackage"));
  auto end = sent<msg::U2GS_Red_Envelope_close>();
  EXPECT_EQ(end.m_close_reason, 2);
  EXPECT_EQ(end.m_id, 9);

  // An ordinary envelope is taken while the panel for 10 is open. The successful answer belongs to
  // envelope 3 and must not close the panel.
  RedEnvelopes::takeRedEnvelope(3);
  WeddingGameSpeakPanel.Open({.m_id = 10});
  receive(msg::GS2U_Red_Envelope_TakeRet{.m_type = 2});
  EXPECT_TRUE(isOpen("WeddingGameRedPackage")) << "that answered another one";
  sent<msg::U2GS_Red_Envelope_Take>();
  sent<msg::U2GS_WeddingRedEnvelopeSate>();
  // The button is still held when the panel is left. The recording has to stop with it, or the
  // microphone would stay on.
  headless::hold(headless::widget(headless::findScreen("WeddingGameRedPackage").child("Btn_Talk")), true);
  press("WeddingGameRedPackage", "Btn_Quit");
  EXPECT_FALSE(VoIPManager::isRecording());
  EXPECT_EQ(sent<msg::U2GS_Red_Envelope_close>().m_close_reason, 1);
}

using Wedding = AtWedding;

// Wedding is a second name for the same fixture, which gives these tests a suite of their own.
TEST_F(Wedding, EverybodySeesWhatTheCoupleMustSay) {
  text("naodongfang_text11", "{0}: {1} for {2}");
  text("naodongfang_text12", "her");
  text("naodongfang_text13", "him");
  receive(msg::GS2U_WeddingCeremonyInfo{
      .m_playerID1 = 11, .m_playerName1 = "Rob", .m_playerID2 = 12, .m_playerName2 = "Lia", .m_state = 3});
  enter(hall);
  // State 1 begins a challenge for the player named, and state 2 ends it.
  auto challenge = [&](int64_t player, int64_t state) {
    receive(msg::GS2U_WeddingRedEnvelopeNotify{
        {.m_playerid = player, .m_sender_name = "Tom", .m_money = 66, .m_cmd = "I do!", .m_state = state}});
    tick();
  };
  receive(msg::GS2U_WeddingRedEnvelopeNum{.m_info = {{.m_playerid = 11, .m_num = 2}}});
  // Player 99 is neither groom nor bride, so nobody is silenced for them.
  challenge(99, 1);
  EXPECT_FALSE(ChatManager::isSilencedAndSays());
  challenge(11, 1);
  EXPECT_EQ(read("WeddingRedBoard", "Groom/Count"), "2");
  EXPECT_EQ(read("WeddingRedBoard", "Groom/From"), "Tom: 66 for him");
  EXPECT_EQ(read("WeddingRedBoard", "Groom/Name"), "Rob");
  EXPECT_FALSE(sees("WeddingRedBoard", "Bride"));
  EXPECT_TRUE(ChatManager::isSilencedAndSays());
  receive(msg::GS2U_WeddingRedEnvelopeNum{.m_info = {{.m_playerid = 12, .m_num = 3}}});
  // Each challenge lasts 30 seconds, and after 10 of them 20 are left.
  tick(10);
  EXPECT_EQ(read("WeddingRedBoard", "Groom/Left"), "20");
  challenge(12, 1);
  EXPECT_EQ(read("WeddingRedBoard", "Bride/Count"), "3");
  // The message lasts 2 seconds, so the mark has to be gone after 3.
  receive(msg::GS2U_VoiceChatInfo{
      {.m_channelID = ChatManager::Channel_Scene, .m_senderID = 12}, /*voice*/ 77, /*seconds*/ 2});
  EXPECT_TRUE(sees("WeddingRedBoard", "Bride/Speaks"));
  tick(3);
  EXPECT_FALSE(sees("WeddingRedBoard", "Bride/Speaks"));

  challenge(11, 2);
  EXPECT_TRUE(ChatManager::isSilencedAndSays()) << "the bride has yet to speak";
  // The bride's challenge gets no state 2 here. It ends by its own time, and the silence with it.
  tick(30);
  EXPECT_FALSE(ChatManager::isSilencedAndSays());
  EXPECT_FALSE(sees("WeddingRedBoard", "Bride"));

  challenge(12, 1);
  ScriptCallHost::TryHideUIScene("WeddingRedBoard");
  ScriptCallHost::TryShowUIScene("WeddingRedBoard");
  EXPECT_TRUE(sees("WeddingRedBoard", "Bride")) << "something else showed for a moment";
  // The end is shown by fading out. Hiding the board in the middle of that must not leave the
  // bride on it when it shows again.
  challenge(12, 2);
  ScriptCallHost::TryHideUIScene("WeddingRedBoard");
  tick(1);
  ScriptCallHost::TryShowUIScene("WeddingRedBoard");
  EXPECT_FALSE(sees("WeddingRedBoard", "Bride")) << "it hid while it faded away";
  enter(city);
  EXPECT_FALSE(ChatManager::isSilencedAndSays()) << "they left the hall";
}

TEST_F(Wedding, TheGroomSeesOnlyWhatTheBrideMustSay) {
  receive(msg::GS2U_WeddingCeremonyInfo{.m_playerID1 = 1, .m_playerID2 = 12, .m_state = 3});
  enter(hall);
  // The player is the groom, so neither the start nor the end of his own challenge may touch the
  // board, and the bride's has to outlast both.
  for (const auto& [player, state] : {std::pair(1, 1), {12, 1}, {1, 2}}) {
    receive(msg::GS2U_WeddingRedEnvelopeNotify{{.m_playerid = player, .m_state = state}});
    tick();
    EXPECT_FALSE(sees("WeddingRedBoard", "Groom"));
  }
  EXPECT_TRUE(sees("WeddingRedBoard", "Bride"));
}

TEST_F(Wedding, TheChosenPartnerGetsThePhrase) {
  receive(msg::GS2U_WeddingCeremonyInfo{.m_playerID1 = 11, .m_playerID2 = 12, .m_state = 3});
  gold(100);
  WeddingGamesPanel.Open();
  press("WeddingPlayGame", "Tiers/0/Btn_Choose");
  toggle("GameRedPackage", "Tog_Bride");
  // The space at the end is cut off before sending, so it can't spoil the comparison with what is
  // spoken.
  type("GameRedPackage", "Phrase", "I do! ");
  press("GameRedPackage", "Btn_Send");
  auto envelope = sent<msg::U2GS_Red_Envelope>();
  EXPECT_EQ(envelope.m_targetID, 12);
  EXPECT_EQ(envelope.m_command, "I do!");
  EXPECT_EQ(envelope.m_param, 1);
  // The answer comes while something covers the screens. The two panels must be closed for good
  // and not return when the cover goes.
  detours::cover(0);
  receive(msg::GS2U_Red_EnvelopeRet{});
  detours::uncover();
  EXPECT_FALSE(isOpen("WeddingPlayGame") || isOpen("GameRedPackage")) << "it is paid";
}

}  // namespace
