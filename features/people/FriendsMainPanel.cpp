/*
 * Shows a list of people beside a private conversation with the chosen one. The current tab
 * decides whether the list holds all friends or the recent contacts, and contact_ decides whose
 * lines, name and buttons the right side shows. Pressing a person goes through talkTo(), which
 * swaps the drafts, loads the history and clears the unread count. Lines that arrive only set a
 * flag, and update() redraws once for all of them.
 */
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/chat/ChatHistoryManager.h"
#include "features/chat/ChatLines.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/Composer.h"
#include "features/mail/MailManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace SocialManager;
using ChatManager::ChatRecord, ScriptCallHost::phrase;

namespace {

// Friends, and those with whom the player talked last; beside them the conversation with one of them.
class MainPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    // No player is chosen while contact_ is 0, and the whole right side stays hidden.
    auto talks = [this] { return contact_ != 0; };
    return {
        {"Btn_Quit", quits(&MainPanel::leaveScreen)},
        {"Btn_Mail", press([this] {
           const WayBack way = wayBack();
           way.leave();  // this screen would cover the mails
           MailManager::openMails(way.back);
         }),
         redPoint(MailManager::hasNewMail)},
        {"Btn_Mail/Text", label("Social_Mail")},
        {"People", copies("Person", &MainPanel::people, &MainPanel::drawPerson)},
        {"Nobody", label("Social_Nobody"), showsWhile([this] { return people().empty(); })},
        {"Btn_GiveStamina", label("Social_GiveStamina"), showsWhile(&MainPanel::showsFriends), press([] {
           send(msg::U2GS_GiveStaminaOneKey{});
           say("Social_StaminaGiven");
         })},
        {"Btn_TakeStamina", label("Social_TakeStamina"), showsWhile(&MainPanel::showsFriends),
         press([] { send(msg::U2GS_oneKeyGetStamina{}); })},
        {"Talk", showsWhile(talks)},
        {"Talk/Name", says([this] { return nameOf(contact_); })},
        {"Talk/Lines", copies("Line", &MainPanel::lines, &MainPanel::drawLine)},
        {"Talk/Btn_Send", press(&MainPanel::sendLine)},
        {"Talk/Btn_Send/Text", label("SEND")},
        {"Talk/Btn_View", press([this] {
           const WayBack way = wayBack();
           openPlayer(contact_, way);
         })},
        {"Talk/Btn_View/Text", label("Social_View")},
        {"Talk/Btn_AddFriend", label("添加好友"),
         showsWhile([this] { return knowsFriends() && !isFriend(contact_); }),
         press([this] { addFriend(contact_); })},
        {"Talk/Btn_Black", press([this] {
           setBlocked(contact_, !isBlocked(contact_));
           redraw();
         }),
         restsOnceChanged([this] { return isBlocked(contact_); })},
        {"Talk/Btn_Black/Text",
         says([this] { return phrase(isBlocked(contact_) ? "Social_Hear" : "Social_Block"); })},
        {"Talk/Btn_Forget", showsWhile([this] { return ChatManager::privateLineCount(contact_) > 0; }),
         press(&MainPanel::askToForget)},
        {"Talk/Btn_Forget/Text", label("Social_Forget")},
    };
  }
  void awake() override {
    // Runs when a tab is turned on and when it is turned off, since people() and the stamina
    // buttons depend on the current tab.
    auto turns = [this](bool) { redraw(); };
    tabs_.addTab({.name = phrase("Social_Friends"), .turned = turns});
    tabs_.addTab({.name = phrase("Social_Talks"), .turned = turns, .redPoint = hasUnreadTalks});
  }
  void enable() override {
    keep(ChatManager::hearLines(
        asFunction([this](const ChatRecord& line) {
          // What the chosen contact writes isn't counted as new, because the conversation is
          // already open.
          if (line.m_senderID != contact_) ChatManager::countPrivateNew(line);
          hasNews_ = true;
        }),
        ChatManager::Channel_Private));
    if (contact_) ChatManager::clearUnread(contact_);  // their lines are on the screen again
    redrawsOn(SocialManager::friendsCame, ChatManager::voiceTextCame, MailManager::mailCame);
  }
  void gone() override { eventHub::emit(SocialManager::friendsClosed); }
  void update(double) override {  // many lines may come in one frame: they are drawn together
    // The flag is lowered before the redraw, so a line that comes during it still gets a redraw in
    // the next frame.
    if (std::exchange(hasNews_, false)) redraw();
  }
  void leaveScreen() { Back(); }
  // Both stamina buttons depend on this: they are hidden among the talks and while there are no
  // friends.
  bool showsFriends() const { return tabs_.currentTab() != talksTab && !allFriends().empty(); }

  // Friends are put into the form of contacts so that drawPerson() can draw both tabs alike.
  List<Contact> people() const {
    if (tabs_.currentTab() == talksTab) return contacts();
    List<Contact> friends;
    for (const msg::Friend& person : allFriends())
      friends.push_back({person.m_playerID, person.m_playerName, person.m_headID, 0, person.m_level});
    return friends;
  }
  // The name in the friend list goes before the one kept with the contact. A player found in
  // neither has an empty name.
  static std::string nameOf(int64_t playerId) {
    if (const auto friendly = findFriend(playerId)) return ChatManager::safe(friendly->m_playerName);
    const auto known = lookUp(contacts(), playerId, &Contact::playerId);
    return known ? ChatManager::safe(known->name) : "";
  }
  void drawPerson(Node row, const Contact& person) {
    row.child("Name").setText(nameOf(person.playerId));
    // A level of 0 counts as unknown and leaves the text blank.
    row.child("Level").setText(person.level ? str("Lv.", person.level) : "");
    auto friendly = findFriend(person.playerId);
    // Only a friend can be marked as away, as contacts carry no such time here.
    row.child("Away").setActive(friendly && friendly->m_offlineTime);
    row.child("New").setText(ChatManager::unreadCount(person.playerId));
    row.child("New").setActive(ChatManager::unreadCount(person.playerId) > 0);
    row.child("Chosen").setActive(person.playerId == contact_);
    // The person is copied into the handler, since the list from people() is gone once the rows
    // are drawn.
    row.onPress(whileHere([this, person] { talkTo(person); }));
  }
  // Choosing the same person again keeps the text being written, but still loads the history and
  // clears the unread count.
  void talkTo(const Contact& person) {
    if (person.playerId != contact_) {
      // The draft has to be stored before contact_ changes. When the player goes from contact 7 to
      // contact 9, the text is kept under 7 and the composer gets what was kept under 9, which is
      // an empty draft the first time.
      drafts_[contact_] = composer_.draft();
      composer_.write(drafts_[person.playerId]);
    }
    contact_ = person.playerId;
    ChatHistoryManager::loadHistory(contact_);
    ChatManager::clearUnread(contact_);
    redraw();
  }

  List<ChatRecord> lines() const {
    List<ChatRecord> all;
    // Lines are counted from 1 up to and including the count, so a conversation of three asks for
    // 1, 2 and 3. With a count of 0 the list is empty.
    for (int64_t i = 1; i <= ChatManager::privateLineCount(contact_); ++i)
      all.push_back(*ChatManager::privateLineAt(contact_, i));
    return all;
  }
  void drawLine(Node row, const ChatRecord& line) {
    // A private conversation has two sides, so a line that isn't one's own is shown under the
    // contact's name.
    const bool isOwn = line.m_senderID == PlayerInfo::me().id;
    row.child("Name").setText(isOwn ? PlayerInfo::me().name : nameOf(contact_));
    ChatLines::showText(row.child("Text"), ChatLines::textOf(line), line, wayBack());
    row.child("Time").setText(timer::timeToMinute(double(line.m_sendTime)));
    row.child("Unheard").setActive(line.m_isVoice && !isOwn && !ChatHistoryManager::isHeard(line.m_voiceKey));
    Callback<> plays;  // of a written line a press does nothing, also where a spoken one stood before
    if (line.m_isVoice)
      plays = whileHere([this, line] {
        ChatManager::playVoice(line);
        redraw();
      });
    // Set for written lines too: the empty callback replaces the one left by a spoken line in a
    // reused row.
    row.onPress(plays);
  }
  void askToForget() {
    // The contact is captured when the question is put, so the answer concerns the conversation it
    // named, even if another has been chosen since.
    CommonNotice::askToConfirm(
        phrase("Social_AskForget", nameOf(contact_)), whileHere([this, contact = contact_] {
          ChatManager::forgetConversation(contact);
          say("Social_Forgotten");
          redraw();
        }));
  }
  void sendLine() {
    // The first check that refuses ends the method, and the text stays in the composer. It is
    // cleared only after the line has been handed on.
    if (!ChatManager::mayWriteToFriendsOrSays() || !composer_.isFitOrSays()) return;
    ChatManager::sendLine(ChatManager::Channel_Private, composer_.source(), composer_.link(), contact_);
    composer_.clear();
  }

  int64_t contact_ = 0;
  std::map<int64_t, Composer::Draft> drafts_;  // by contact
  bool hasNews_ = false;
  TabStrip tabs_{*this, "Tabs", "People"};
  Composer composer_{*this, "Talk/Composer"};

 public:
  void Show(const FriendsVisit& visit) {
    if (visit.back) comesBackTo(visit.back);
    tabs_.switchTo(visit.tab);
    // The id alone is enough, as talkTo() reads nothing else of the contact and names are looked
    // up by nameOf(). An id of 0 leaves the conversation as it was.
    if (visit.contactId) talkTo({.playerId = visit.contactId});
  }
};

}  // namespace

SCREEN(FriendsMainPanel, MainPanel)

}  // namespace layer
