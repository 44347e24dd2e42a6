/*
 * Shows friends or recent contacts in one list, and beside it the conversation with the person
 * chosen there. The current tab decides what people() returns, and partner_ decides whose lines,
 * name and buttons the talk side draws. A press on a person goes through talkTo, which swaps the
 * drafts, loads the history and marks the lines as read. Private lines that arrive only set a
 * flag, and update() turns it into a redraw.
 */
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/chat/ChatDataManager.h"
#include "features/chat/ChatLines.h"
#include "features/chat/Composer.h"
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/mail/EmailManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Rests.h"
#include "screens/Visited.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/TogToggleGroup.h"

namespace layer {

using namespace SocialManager;
using NewChatManager::ChatRecord, ScriptCallHost::phrase;

namespace {

// Friends, and those with whom the player talked last; beside them the conversation with one of them.
class FriendsPanel final : public PanelScript, public Visited {
  Controls controls() override {
    auto talks = [this] { return partner_ != 0; };
    return {
        {"Btn_Quit", quits(&FriendsPanel::leaveScreen)},
        {"Btn_Mail", press([this] {
           const WayBack way = wayBack();
           way.leave();  // it lies above the mails
           EmailManager::openMails(way.back);
         }),
         redPoint(EmailManager::hasNewMail)},
        {"Btn_Mail/Text", label("Social_Mail")},
        {"People", copies("Person", &FriendsPanel::people, &FriendsPanel::drawPerson)},
        {"Nobody", label("Social_Nobody"), showsWhile([this] { return people().empty(); })},
        {"Btn_GiveStamina", label("Social_GiveStamina"), showsWhile(&FriendsPanel::showsFriends), press([] {
           send(msg::U2GS_GiveStaminaOneKey{});
           say("Social_StaminaGiven");
         })},
        {"Btn_TakeStamina", label("Social_TakeStamina"), showsWhile(&FriendsPanel::showsFriends),
         press([] { send(msg::U2GS_oneKeyGetStamina{}); })},
        {"Talk", showsWhile(talks)},
        {"Talk/Name", says([this] { return nameOf(partner_); })},
        {"Talk/Lines", copies("Line", &FriendsPanel::lines, &FriendsPanel::drawLine)},
        {"Talk/Btn_Send", press(&FriendsPanel::sendLine)},
        {"Talk/Btn_Send/Text", label("SEND")},
        {"Talk/Btn_View", press([this] {
           // Unlike the mail button, this one doesn't call way.leave() itself: openPlayer passes
           // the way on to ViewPlayerManager::openView, which leaves once it has asked the server.
           const WayBack way = wayBack();
           openPlayer(partner_, way);
         })},
        {"Talk/Btn_View/Text", label("Social_View")},
        {"Talk/Btn_AddFriend", label("添加好友"),
         showsWhile([this] { return knowsFriends() && !isFriend(partner_); }),
         press([this] { addFriend(partner_); })},
        {"Talk/Btn_Black", press([this] {
           setBlack(partner_, !isBlack(partner_));
           redraw();
         }),
         restsOnceChanged([this] { return isBlack(partner_); })},
        {"Talk/Btn_Black/Text",
         says([this] { return phrase(isBlack(partner_) ? "Social_Hear" : "Social_Block"); })},
        {"Talk/Btn_Forget", showsWhile([this] { return NewChatManager::privateLineCount(partner_) > 0; }),
         press(&FriendsPanel::forget)},
        {"Talk/Btn_Forget/Text", label("Social_Forget")},
    };
  }
  void awake() override {
    // The argument can be ignored, because people() and showsFriends() ask tabs_ for the current
    // tab whenever they are drawn.
    auto turns = [this](bool) { redraw(); };
    tabs_.addTab({.name = phrase("Social_Friends"), .func = turns});
    tabs_.addTab({.name = phrase("Social_Talks"), .func = turns, .redPoint = hasUnreadTalks});
  }
  void enable() override {
    // Lines of the partner on show aren't counted as unread, since the redraw puts them before the
    // player. Lines from others raise the count that drawPerson shows in their row.
    keep(NewChatManager::hearLines(
        mine([this](const ChatRecord& line) {
          if (line.m_senderID != partner_) NewChatManager::countPrivateNew(line);
          hasNews_ = true;
        }),
        NewChatManager::Channel_Private));
    if (partner_) NewChatManager::clearUnread(partner_);  // whose lines show again
    redrawsOn(SocialManager::friendsCame, NewChatManager::voiceTextCame, EmailManager::mailCame);
  }
  void gone() override { iochandler::emit(SocialManager::friendsClosed); }
  void update(double) override {  // once for all lines that have come together
    // The flag is cleared before the redraw. Five lines that arrive between two updates thus cost
    // one redraw, not five.
    if (std::exchange(hasNews_, false)) redraw();
  }
  void leaveScreen() { Back(); }
  bool showsFriends() const { return tabs_.currentTab() != talksTab && !allFriends().empty(); }

  // Contacts keep their order, the latest first, while friends stay in the order in which the
  // server sent them.
  List<Partner> people() const {
    if (tabs_.currentTab() == talksTab) return contacts();
    List<Partner> friends;
    for (const msg::Friend& one : allFriends())
      friends.push_back({one.m_playerID, one.m_playerName, one.m_headID, 0, one.m_level});
    return friends;
  }
  // The friend list comes first, as the name kept with a contact may be older. Somebody who is in
  // neither list gets an empty name.
  static std::string nameOf(int64_t playerId) {
    if (const auto friendly = findFriend(playerId)) return NewChatManager::safe(friendly->m_playerName);
    const auto known = lookUp(contacts(), playerId, &Partner::playerId);
    return known ? NewChatManager::safe(known->name) : "";
  }
  void drawPerson(Node row, const Partner& one) {
    row.child("Name").setText(nameOf(one.playerId));
    // Level 35 shows as "Lv.35". Contacts read from the device have level 0, so their text stays
    // empty.
    row.child("Level").setText(one.level ? str("Lv.", one.level) : "");
    auto friendly = findFriend(one.playerId);
    row.child("Away").setActive(friendly && friendly->m_offlineTime);
    row.child("New").setText(NewChatManager::unreadCount(one.playerId));
    row.child("New").setActive(NewChatManager::unreadCount(one.playerId) > 0);
    row.child("Chosen").setActive(one.playerId == partner_);
    row.onPress(whileHere([this, one] { talkTo(one); }));
  }
  // The draft must be put away while partner_ still names the former partner. On a change from
  // player 5 to player 8, the text is stored under 5, the composer gets the draft of 8, or an
  // empty one at the first talk, and only then does partner_ become 8. A press on the same person
  // skips this, which would otherwise put an old draft over what has been typed since.
  void talkTo(const Partner& one) {
    if (one.playerId != partner_) {
      drafts_[partner_] = composer_.draft();
      composer_.write(drafts_[one.playerId]);
    }
    partner_ = one.playerId;
    ChatDataManager::loadHistory(partner_);
    NewChatManager::clearUnread(partner_);
    redraw();
  }

  List<ChatRecord> lines() const {
    List<ChatRecord> all;
    for (int64_t i = 1; i <= NewChatManager::privateLineCount(partner_); ++i)
      all.push_back(*NewChatManager::privateLineAt(partner_, i));
    return all;
  }
  void drawLine(Node row, const ChatRecord& line) {
    const bool isOwn = line.m_senderID == PlayerInfo::me().id;
    row.child("Name").setText(isOwn ? PlayerInfo::me().name : nameOf(partner_));
    row.child("Text").setInLineText(ChatLines::textOf(line));
    ChatLines::drawLink(row, line, wayBack());
    row.child("Time").setText(timer::timeToMinute(double(line.m_sendTime)));
    row.child("Unheard").setActive(line.m_isVoice && !isOwn && !ChatDataManager::isHeard(line.m_voiceKey));
    if (line.m_isVoice)
      row.onPress(whileHere([this, line] {
        NewChatManager::playVoice(line);
        // Drawn again so that the Unheard mark is worked out anew.
        redraw();
      }));
  }
  void forget() {
    // The partner is copied when the question is asked, so the answer still concerns that person
    // even if partner_ has changed meanwhile.
    CommonNotice::askToConfirm(
        phrase("Social_AskForget", nameOf(partner_)), whileHere([this, partner = partner_] {
          NewChatManager::forgetConversation(partner);
          say("Social_Forgotten");
          redraw();
        }));
  }
  void sendLine() {
    // Returning here leaves the text in the composer, so the player can change it or try again.
    if (!NewChatManager::mayWriteToFriends() || !composer_.isFit()) return;
    NewChatManager::sendLine(NewChatManager::Channel_Private, composer_.source(), composer_.link(), partner_);
    composer_.clear();
  }

  // 0 means that nobody is chosen, and the talk side stays hidden.
  int64_t partner_ = 0;
  std::map<int64_t, Composer::Draft> drafts_;  // by partner
  bool hasNews_ = false;
  TogToggleGroup tabs_{*this, "Tabs"};
  Composer composer_{*this, "Talk/Composer"};

 public:
  void Show(const FriendsVisit& visit) {
    if (visit.back) comesBackTo(visit.back);
    tabs_.switchTo(visit.tab);
    if (visit.partner) talkTo({.playerId = visit.partner});
  }
};

}  // namespace

SCREEN(Social_FriendsPanel, FriendsPanel)

}  // namespace layer
