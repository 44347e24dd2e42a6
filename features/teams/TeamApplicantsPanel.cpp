/*
 * Lists the players who applied, as the server sent them to Show, and sends the leader's answers
 * back. answered_ remembers whom the leader has dealt with, so their rows vanish at once instead
 * of waiting for the server, and come back if it refuses.
 */
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace TeamManager;

namespace {

// Who would like to join, for the leader to answer.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("organize_team41")},
        {"Text_Player", label("队长名称")},
        {"Text_BattleValue", label("战力")},
        {"Text_Answer", label("操作")},
        {"Players/Player", hidden()},
        {"Players", copies(
                        "Players/Player", [this]() -> const auto& { return applied_.m_members; },
                        [this](Node row, const auto& player) { drawPlayer(row, player); })},
        {"Btn_RefuseAll", label("organize_team56"), press([this] {
           // Names no player, so one message turns down the whole list.
           send(msg::U2GS_TeamallowJoin{.m_op = refuse}, quietly);
           Close();
         })},
        {"Btn_AcceptAll", label("全部同意"), showsWhile([this] { return !applied_.m_members.empty(); }),
         press([this] {
           for (const auto& player : applied_.m_members)
             send(msg::U2GS_TeamallowJoin{player.m_playerid, accept}, quietly);
         })},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  // The numbers go to the server as m_op; refuse is 2.
  enum Op : int64_t { accept = 1, refuse };

  template <class Player>
  void drawPlayer(Node row, const Player& player) {
    // Hides a row rather than removing it, so applied_ stays as it came and a refused answer has
    // only to erase the id from answered_.
    row.setActive(!answered_.contains(player.m_playerid) && !isInTeam(player.m_playerid));
    showPlayer(
        row, {.headId = player.m_headid,
              .career = player.m_career,
              .frameId = player.m_frame,
              .level = player.m_level,
              .name = player.m_name,
              .sex = player.m_sex,
              .guild = player.m_guildName,
              .battleValue = player.m_battle_value});
    for (auto [button, text, op] :
         {std::tuple("Btn_Accept", "organize_team55", accept), std::tuple("Btn_Refuse", "取消", refuse)}) {
      row.child(button).setText(ScriptCallHost::phrase(text));
      // The id and the answer are copied, because the loop variables are gone by the time of a
      // tap.
      row.child(button).onPress(whileHere([this, id = player.m_playerid, op] {
        auto refused = [this, id] {  // the server has refused the answer: the player still waits for one
          answered_.erase(id);
          redraw();
        };
        // Marked and redrawn before sending, so a quick second tap finds no button to send another
        // answer with.
        answered_.insert(id);
        redraw();
        send(msg::U2GS_TeamallowJoin{id, op}, {.otherwise = whileHere(refused)});
      }));
    }
  }

  msg::GS2U_TeamPullRequestRet applied_;
  std::set<int64_t> answered_;

 public:
  void Show(const msg::GS2U_TeamPullRequestRet& applied) {
    applied_ = applied;
    // A new list starts afresh: somebody who was answered before and applies again must be
    // visible.
    answered_.clear();
  }
};

}  // namespace

SCREEN(TeamApplicantsPanel, Panel)

}  // namespace layer
