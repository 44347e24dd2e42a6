/*
 * Lists the invitations that have come in and lets the player accept one. enable moves them from
 * the shared invitations() into the panel's own list, so forgetting the shared ones leaves the
 * rows standing. Refusing them therefore only closes the panel and tells the server nothing.
 */
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/notices/say.h"

namespace layer {

using namespace TeamManager;

namespace {

// The teams that have invited the player. Once this screen has shown them, the main menu forgets them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("邀请列表")},
        {"Text_Player", label("队长名称")},
        {"Text_Members", label("人数")},
        {"Text_Target", label("队伍目标")},
        {"Text_Answer", label("操作")},
        {"Teams/Team", hidden()},
        {"Teams", copies(
                      "Teams/Team", [this]() -> const auto& { return invitations_; }, drawTeam)},
        {"Btn_RefuseAll", label("全部拒绝"), press(&Panel::Close)},
    };
  }

  static void drawTeam(Node row, const msg::GS2U_TeamInviteNofity& invitation) {
    const msg::TeamLeader& leader = invitation.m_leaderInfo;
    showPlayer(
        row, {.headId = leader.m_headid,
              .career = leader.m_career,
              .frameId = leader.m_frame,
              .level = leader.m_level,
              .name = leader.m_name,
              .sex = leader.m_sex,
              .guild = leader.m_guildName});
    row.child("Text_Members").setText(invitation.m_memberNum);
    row.child("Text_Target").setText(targetText({invitation.m_target_mapid, invitation.m_extraParam}));
    row.child("Btn_Join").setText(ScriptCallHost::phrase("加入"));
    const int64_t id = invitation.m_team_id;
    onPressOnceRead(row.child("Btn_Join"), str(id), [id] { acceptInvitation(id); });
  }

  // The reply is listened for from awake on, while enable collects what has arrived each time the
  // panel shows.
  void awake() override { on(&Panel::GS2U_TeamInviteHandleRet); }
  void enable() override {
    for (const auto& invitation : invitations()) {  // also those that came while this was covered
      // A newer invitation replaces the one from the same team and goes to the end: with teams 7
      // and 9 listed, another from 7 leaves 9, 7.
      erase_if(invitations_, [&](const auto& before) { return before.m_team_id == invitation.m_team_id; });
      invitations_.push_back(invitation);
    }
    forgetInvitations();
  }
  void GS2U_TeamInviteHandleRet(const msg::GS2U_TeamInviteHandleRet& reply) {
    // After a refusal the list stays open, so the player can try another team.
    if (refused(reply.m_errorCode)) return;
    // Drops those that came in since enable, which joining a team has made pointless.
    forgetInvitations();
    Close();
  }

  List<msg::GS2U_TeamInviteNofity> invitations_;
};

}  // namespace

SCREEN(TeamInvitationsPanel, Panel)

}  // namespace layer
