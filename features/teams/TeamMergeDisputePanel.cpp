/*
 * Tells a couple that they have merged different numbers of runs, and lets them change that or go
 * in regardless. Show stores the server's message, from which the two players and the buttons are
 * drawn. The leader can insist on entering, while the other can only cancel or change. Changing
 * sets the player's own merging back and leads to the couple trial screen.
 */
#include "core/message.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Markup.h"
#include "shared/looks/HeadManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// The two of a couple have merged different numbers of runs. They can change that, or enter all the same.
class Panel final : public PanelScript, public QuickTapGuard {
  bool onEscKeyDown() override {  // no answer: the leader can start again
    Close();
    return true;
  }
  Controls controls() override {
    // Both read merged_ when they are called, not when the controls are listed, so they follow the
    // message that Show stores.
    const auto leads = [this] { return merged_.m_is_leader; };
    const auto follows = [this] { return !merged_.m_is_leader; };
    return {
        {"Title", label("情侣试炼")},
        {"Text", label("队伍内双方合并的次数不一致")},
        {"Text_Advice", label("建议双方将合并次数一致，以免影响之后的收益")},
        {"Players/Player", hidden()},
        {"Players", copies(
                        "Players/Player", [this]() -> const auto& { return merged_.m_info; },
                        [](Node node, const auto& player) { drawPlayer(node, player); })},
        {"Btn_Change", label("变更状态"), press(&Panel::changeRuns)},
        {"Btn_Enter", showsWhile(leads), label("执意进入"), press([this] {
           reply(enter);
           Close();
         })},
        {"Btn_Cancel", showsWhile(follows), label("取消"), press(&Panel::Close)},
    };
  }

  template <class Player>
  static void drawPlayer(Node node, const Player& player) {
    const int64_t runs = player.m_merge_times;
    HeadManager::createHead(node.child("Head"), player.m_headid, player.m_career, player.m_frame_id);
    node.child("Text_Name").setText(Markup::inSexColour(player.m_sex, ChatManager::safe(player.m_name)));
    // A single run means that nothing is merged, so 1 is shown as 0, while 3 stays 3.
    node.child("State").setText(phrase("organize_team84", runs == 1 ? 0 : runs));
  }

  enum Op : int64_t { change = 1, enter };
  void reply(Op op) { send(msg::U2GS_TeamLeaderMergeReply{op}); }

  void changeRuns() {
    if (merged_.m_is_leader) reply(change);
    MergeableRuns& runs = CoupleTrialManager::runs();
    // Holds copies, because resetMerging changes the originals. If askToMerge then sends nothing,
    // the old choice and count are put back and the screen stays open.
    const auto before = std::pair(runs.merge, runs.count);
    runs.resetMerging();
    if (!runs.askToMerge()) {  // nothing was sent: the player can press again
      std::tie(runs.merge, runs.count) = before;
      return;
    }
    // With the trial screen already open, the follower only needs its merging display set back.
    // Otherwise the jump leads there, and this screen closes through the callback, which whileHere
    // guards in case it has gone before.
    if (!merged_.m_is_leader && CoupleTrialManager::CoupleTrialPanel.isOpen()) {
      CoupleTrialManager::runs().showMerging(false);
      return Close();
    }
    UIJumpManager::jumpToFunction(CoupleTrialManager::gate.functionId, {whileHere([this] { Close(); })});
  }

  msg::GS2U_TeamMemberMergeTimes merged_;

 public:
  void Show(const msg::GS2U_TeamMemberMergeTimes& merged) { merged_ = merged; }
};

}  // namespace

SCREEN(TeamMergeDisputePanel, Panel)

}  // namespace layer
