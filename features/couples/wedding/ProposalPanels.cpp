/*
 * Holds the two screens of a proposal: the list of friends to choose from, and the panel for what
 * follows. A press in the list calls propose(), and ProposalManager opens the second panel once
 * there is something to tell. The stage of the Proposal it hands over decides on the text and on
 * whether there are buttons to answer or just one to close.
 */
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/ProposalManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace ProposalManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

// The player chooses a friend to propose to.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("ProposeMarry_Title")},
        {"Friend", hidden()},
        {"Friends", copies("Friend", SocialManager::allFriends, &Panel::draw)},
        {"Nobody", label("Social_Nobody"), showsWhile([] { return SocialManager::allFriends().empty(); })},
    };
  }
  void awake() override {
    on(PlayerInfo::weddingChanged, [this] {  // the player may have accepted somebody else's proposal
      if (PlayerInfo::record().weddingInfo.m_state) Close();
    });
  }
  void enable() override {
    // Subscribes before the request, so the list that comes in is drawn. Until then the friends
    // already known are shown.
    redrawsOn(SocialManager::friendsCame);
    send(msg::U2GS_requestFriendInfo{}, quietly);
  }

  void draw(Node row, const msg::Friend& person) {
    row.child("Name").setText(safe(person.m_playerName));
    row.child("Intimacy").setText(phrase("ProposeMarry_Intimacy", person.m_intimacyLevel));
    // An offline time of 0 means that the friend is online.
    row.child("Away").setActive(person.m_offlineTime != 0);
    // Keeps just the id, since the friend's record may be gone or replaced by the time of the
    // press.
    row.child("Btn_Propose").onPress(whileHere([id = person.m_playerID] { propose(id); }));
    row.child("Btn_Propose/Text").setText(phrase("Tiqin_text2"));
  }
};

// What comes of a proposal: whoever has proposed waits and reads the answer, and the other one answers.
class ResultPanel final : public PanelScript, public VisitListener, public QuickTapGuard {
  Controls controls() override {
    // The stage "chance" is the one in which this player decides: it has the two answer buttons
    // and the countdown, while the other stages have "Btn_Sure".
    auto asks = [this] { return proposal_.stage == Proposal::chance; };
    return {
        {"Text", says([this] { return phrase(texts[proposal_.stage], safe(proposal_.name)); })},
        {"Message", showsWhile([this] { return !proposal_.message.empty(); }),
         says([this] { return safe(proposal_.message); })},
        {"Left", showsWhile([=, this] { return asks() && secondsLeft() > 0; }),
         countsDown(
             "ProposeMarry_Left", &ResultPanel::secondsLeft, Node::Timer::seconds, &ResultPanel::Close)},
        {"Btn_Accept", label("ProposeMarry_Accept"), showsWhile(asks), press([this] { answer(true); })},
        {"Btn_Refuse", label("ProposeMarry_Refuse"), showsWhile(asks), quits([this] { answer(false); }),
         restsOnceUncovered()},
        {"Btn_Sure", label("SURE"), showsWhile([=] { return !asks(); }), press(&ResultPanel::Close)},
    };
  }
  void enable() override {
    // An engagement covers other screens while it is told. disable() has to end this, or they
    // would stay hidden.
    if (proposal_.stage == Proposal::accepted) covers_ = covering(scene(), 103);
  }
  void disable() override { covers_.end(); }
  // Proposals that came in while this panel was open have waited in the queue for this moment.
  void gone() override { showNextProposal(); }
  // An end of 0 makes this negative, so a proposal without a limit shows no countdown. When a
  // countdown does run out, the panel closes without sending an answer.
  double secondsLeft() const { return double(proposal_.end) - timer::time(); }
  void answer(bool accepts) {
    // Has to come before Close(), which leads to gone() and so to the next proposal: the one just
    // answered could otherwise come up again.
    ProposalManager::answerProposal(proposal_.from, accepts);
    Close();
  }

  // Indexed by Proposal::Stage, so the order has to follow that enum: waits is 0, chance 1, and
  // accepted 4.
  static constexpr std::string_view texts[] = {
      "ProposeMarry_Waits", "ProposeMarry_Asks", "ProposeMarry_OutOfTime", "ProposeMarry_Refused",
      "ProposeMarry_Engaged"};
  Proposal proposal_;
  Subscription covers_;

 public:
  void Show(const Proposal& proposal) {
    proposal_ = proposal;
    // Only now is the stage known that enable() looks at. The panel may also be open already, with
    // news of another stage.
    enable();
  }
};

}  // namespace

SCREEN(ProposalPanel, Panel)
SCREEN(ProposalResultPanel, ResultPanel)

}  // namespace layer
