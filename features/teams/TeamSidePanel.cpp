/*
 * Draws the small team display beside the main screen, with buttons that depend on whether the
 * player has no team, follows or leads, and a cell for each member. The rules in controls() read
 * team() themselves, so the handlers store what arrived and call redraw(). Hit points come from a
 * poll in update(), whose reply fills life_. Spoken lines come through hear() into said_, and
 * drawMember() joins both to the members by player id. awake() has to run before enable() and
 * update(), which both read isOnOpenMap_.
 */
#include <map>

#include "config/MapAiSetting.h"
#include "core/lookUp.h"
#include "features/chat/ChatLines.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

constexpr double wholeLife = 10000;  // the server tells hit points in 1/10000

// The small team beside the main screen: the members' hit points, and what they say in the team's chat.
class Panel final : public PanelScript, public TeamSideView {
  Controls controls() override {
    const auto alone = [] { return !team().teamID; };
    const auto follows = [] { return team().teamID && !isLeader(); };
    const auto joined = [] { return team().teamID != 0; };
    return {
        {"openPanel", label("organize_team5"), showsWhile(alone),
         press([] { TeamMainPanel.Open(TeamVisit()); })},
        {"createTeam", label("organize_team6"), showsWhile(alone), press(createTeam)},
        {"Members/Member", hidden()},
        {"Members",
         copies(
             "Members/Member", [] { return team().members; }, &Panel::drawMember),
         redPoint([] { return team().hasApplicants; })},
        {"GoBtn", label("TeamAuto16"), showsWhile(follows), press([] { findLeader(); })},
        {"ApplyLeader", label("Team_Lead"), showsWhile(follows), press(TeamManager::askToLead)},
        {"CallBtn", label("organize_team44"), showsWhile(isLeader), press(callMembers)},
        {"LeaveBtn", label("organize_team43"), showsWhile(joined),
         press([] { CommonNotice::askInTurn(phrase("Xianmeng_team38"), leavingThisTeam()); })},
        {"Matching", showsWhile([] { return teamMatches() || team().isPlayerMatching; })},
        {"Matching/Title", says([] { return targetText(team().target); })},
        {"Matching/Text", says([] {
           // With three members and a target for five, the text ends in "(3/5)".
           return str(phrase("匹配中。。。("), team().members.size(), "/", mostMembers(team().target), ")");
         })},
        {"Matching/ComUI_Btn2_sml_yellow", label("Demon_BaseDesc11"), press([] {
           // A leader whose team is matching ends that through the team's setting. In the other
           // case it is the player's own search, which has its own message.
           if (teamMatches()) changeSetting(matching, 0);
           else send(msg::U2GS_TeamMatchOp{});
         })},
    };
  }
  static bool teamMatches() { return isLeader() && team().isMatching; }

  void awake() override {
    isOnOpenMap_ = isOnOpenMap(DungeonManager::map().id);
    // On maps with BattleTeamPanel this stands inside of it, where the members have to stand higher.
    constexpr int64_t inBattleTeamPanel = 3;
    constexpr double step = 60;
    // Below 3 the list stays where the layout put it; from 3 on it moves up by 60.
    if (mapAiSetting(DungeonManager::map().id).orEmpty().AreaShow7 < inBattleTeamPanel) return;
    Vector3 place = child("Members").position();
    place.y += step;
    child("Members").setPosition(place);
  }
  void enable() override {
    keep(teamSideView.take(*this));
    // Elsewhere the panel neither takes replies about hit points nor hears the chat, but it still
    // redraws when the team changes.
    if (!isOnOpenMap_) return;
    on(&Panel::GS2U_TeamMap_Pull_Ret);
    keep(ChatManager::hearLines(asFunction(&Panel::hear), ChatManager::Channel_Team));
  }
  void refresh() override { redraw(); }

  void drawMember(Node cell, const msg::TeamMember& member) {
    const int64_t id = member.m_id;
    const bool isOwn = id == PlayerInfo::me().id;
    showPlayer(
        cell, {.headId = member.m_headid,
               .career = member.m_ui_info.m_career,
               .frameId = member.m_frame,
               .level = member.m_level,
               .name = member.m_name});
    cell.child("Leader").setActive(id == team().leaderID);
    cell.child("Assistant").setActive(member.m_enter_time > 0);
    // Being online isn't enough: a member on another map counts as away too.
    const bool isHere = member.m_online == online && member.m_map_id == DungeonManager::map().id;
    cell.child("Away").setActive(!isHere && !isOwn);
    // The text is set even while the node is hidden. Any state but offline and online gets the
    // third text.
    cell.child("Away").setText(phrase(
        member.m_online == offline  ? "organize_team9"
        : member.m_online == online ? "organize_team7"
                                    : "organize_team94"));
    const auto life = lookUp(life_, id);
    // The player's own bar reads the local value and needs no reply. A member without a reported
    // value shows a full bar.
    cell.child("HP").setFill(isOwn ? BattleManager::localPlayerLife() : life ? *life : 1);
    cell.child("Says").setActive(said_.contains(id));
    // The check comes first because operator[] would add an empty line for a silent member, and
    // contains() would then find it.
    if (said_.contains(id)) cell.child("Says").setInLineText(said_[id]);
  }

  // Asks for the members' hit points every five seconds, if somebody of the team is on this map.
  void update(double seconds) override {
    constexpr double rest = 5;
    // Time adds up only on open maps, as the first test skips the addition. The limit must be
    // exceeded: with steps of 2 seconds it passes at 6, not at 4.
    if (!isOnOpenMap_ || (waited_ += seconds) <= rest) return;
    waited_ = 0;
    const bool isNear = std::ranges::any_of(team().members, [](const msg::TeamMember& member) {
      return member.m_online == online && member.m_map_id == DungeonManager::map().id;
    });
    // The reply redraws when it arrives. Without a request, the redraw here keeps the player's own
    // bar current.
    if (isNear) send(msg::U2GS_TeamMap_Pull{});
    else redraw();
  }
  void GS2U_TeamMap_Pull_Ret(const msg::GS2U_TeamMap_Pull_Ret& reply) {
    // A reported 7500 becomes 0.75, the share that setFill takes. Players the reply doesn't name
    // keep their last value.
    for (const auto& [playerId, hp] : reply.m_info) life_[playerId] = double(hp) / wholeLife;
    redraw();
  }

  void hear(const ChatManager::ChatRecord& line) {
    constexpr double shows = 5;
    const int64_t id = line.m_senderID;
    if (!isInTeam(id)) return;
    said_[id] = ChatLines::textOf(line);
    redraw();
    // A new line restarts the time for its speaker: after lines at 0 and 3 seconds, the second
    // goes at 8, not at 5. The id in the tag keeps the members' delays apart.
    const std::string tag = str("says", id);
    cancel(tag);
    after(
        shows,
        [this, id] {
          said_.erase(id);
          redraw();
        },
        tag);
  }

  // Read once in awake(), so it holds for the map on which the panel was made.
  bool isOnOpenMap_ = false;
  double waited_ = 0;
  std::map<int64_t, double> life_;  // by player
  std::map<int64_t, std::string> said_;
};

}  // namespace

SCREEN(TeamSidePanel, Panel)

}  // namespace layer
