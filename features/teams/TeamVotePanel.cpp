/*
 * Shows a running vote on entering the team's target, with the members' answers and a countdown
 * that closes the panel. The answers live in TeamManager: agreedRuns() gives them, answerVote()
 * sends the player's own, and memberAgreed brings a redraw. Show() sets the target, and for the
 * player's own vote it also agrees after a delay. Where the target allows merging, confirm() asks
 * once more before it answers.
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// Asks each member whether the team enters its target now, until it enters, somebody refuses or time is up.
class Panel final : public PanelScript, public VisitListener, public QuickTapGuard {
  Controls controls() override {
    // No agreed runs means that the player hasn't agreed yet, so the two buttons stay until the
    // count is above 0.
    const auto asks = [] { return !agreedRuns(PlayerInfo::me().id); };
    return {
        {"Title", says([this] { return targetText(target_); })},
        {"Text", label("organize_team85")},
        {"Time",
         countsDown(
             "{0}:{1}", [] { return voteEnd() - timer::time(); }, Node::Timer::minutes, &Panel::Close)},
        {"Members/Member", hidden()},
        {"Members", copies(
                        "Members/Member", [] { return team().members; }, drawMember)},
        {"Btn_Refuse", showsWhile(asks), label("CANCEL"), quits([] { answerVote(false); })},
        {"Btn_Agree", showsWhile(asks), label("SURE"), press(&Panel::confirm)},
        {"Agreed", showsWhile([=] { return !asks(); }), label("organize_team86")},
    };
  }

  static void drawMember(Node node, const msg::TeamMember& member) {
    // 0 runs shows the waiting mark, 1 shows the head alone, and 3 shows the head with the number
    // 3 in the text.
    const int64_t runs = agreedRuns(member.m_id);
    node.child("Text_Name").setText(ChatManager::safe(member.m_name));
    node.child("State").setText(runs > 1 ? phrase("organize_team84", runs) : "");
    node.child("Waiting").setActive(!runs);
    node.child("Head").setActive(runs);
    if (runs)
      HeadManager::createHead(node.child("Head"), member.m_headid, member.m_ui_info.m_career, member.m_frame);
  }

  void confirm() {
    // Without merging there is nothing more to ask, so the press agrees at once.
    if (!targetAllowsMerging()) return answerVote(true);
    auto reply = [this](bool agrees) {
      // The answer is tied to the target at the time of asking, so it can't count for a vote on
      // another one. Declining this question refuses the vote, just as Btn_Refuse does.
      auto answer = unlessChanged([this] { return target_; }, [agrees] { answerVote(agrees); });
      return whileHere([this, answer] {
        // Cleared before answering, so that gone() doesn't close a question that is already
        // answered.
        asks_ = false;
        answer();
      });
    };
    CommonNotice::askToConfirm(phrase("organize_team89"), reply(true), reply(false));
    asks_ = true;
  }

  void enable() override {
    keep(covering(scene(), 103, "BaseTeamPanel|BaseTeamBGPanel"));
    redrawsOn(memberAgreed);
  }
  void gone() override {
    // ConfirmPanel is shared with other code, so it is closed only while this panel's question is
    // open. The exchange clears the flag first, and a second call does nothing.
    if (std::exchange(asks_, false)) CommonNotice::ConfirmPanel.Close();
  }
  void destroy() override { continueVote(); }

  Target target_;
  bool asks_ = false;  // the question whether to go without merging runs is open

 public:
  void Show(Target target) {
    target_ = target;
    // A delay left from an earlier Show() would otherwise agree to the new vote too early.
    cancel("leader");
    if (isOwnVote()) after(2, [] { answerVote(true); }, "leader");
  }
};

}  // namespace

SCREEN(TeamVotePanel, Panel)

}  // namespace layer
