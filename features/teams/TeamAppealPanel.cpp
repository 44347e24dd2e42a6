/*
 * Builds one line from the team's target, its least level and the target's own call, and sends it
 * to the recruiting or the guild channel. Both buttons end in sendTo, which also starts the
 * cooldown and closes the panel.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// Sends a line to the chat that looks for members. Whoever taps it there asks to join.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("组队喊话")},
        {"Text", says(appealText)},
        {"Btn_Recruit", label("组队喊话"),
         press([this] { sendTo(ChatManager::Channel_Recruit, "组队喊话邀请已发送到组队频道"); })},
        {"Btn_Guild", label("战盟喊话"), press([this] {
           // Without a guild nothing is sent, so the cooldown doesn't start and the panel stays
           // open.
           if (PlayerInfo::isInGuild()) sendTo(ChatManager::Channel_Guild, "组队喊话邀请已发送到战盟频道");
           else say("Xianmeng_team57");
         })},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }

  static std::string appealText() {
    const auto& yelling = goalRow().orEmpty().TeamYelling;
    return str(
        phrase("{0}（{1}）", targetText(team().target), phrase("organize_team46", team().leastLevel)), "\n",
        ScriptCallHost::GetStringByName(yelling));
  }
  void sendTo(int64_t channel, std::string_view doneKey) {
    const auto& [map, boss] = team().target;
    // The tag at the end of the text is the same as in .tag, and carries the team and its target
    // along with the line.
    ChatManager::sendLine(
        channel, appealText() + "[~0]", {.tag = "[~0]", .values = {team().teamID, map, boss}});
    // Started before the view is told, or the button would be redrawn as still ready.
    appealCooldown.start();
    teamView.tell(&TeamView::refreshSettings);  // its button rests until the cooldown is over
    say(doneKey);
    Close();
  }
};

}  // namespace

SCREEN(TeamAppealPanel, Panel)

}  // namespace layer
