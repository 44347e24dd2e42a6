/*
 * Shows the player's own team: four places, the target, the settings and the buttons to match,
 * call, leave or set out. What it draws comes from team(), and changes go to the server through
 * changeSetting or send rather than into that state. A target that is too small for the team takes
 * a longer path: retarget stops free joining and keeps the target in crowded_, and makeRoom opens
 * the panel for choosing who leaves once the server has made that change known. The subscription
 * shut_ undoes the stop if the leader gives up in between.
 */
#include "features/teams/OwnTeamPage.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/people/SocialManager.h"
#include "features/teams/TeamManagerPrivate.h"
#include "host/BattleManager.h"
#include "host/Pattern.h"
#include "host/Setup.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "screens/restingButtons.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/PlayerLook.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

namespace TeamManager {
namespace {

constexpr int64_t places[] = {1, 2, 3, 4};

// At least, not exactly: a team can hold more members than its target allows.
bool isFull() { return team().members.size() >= mostMembers(team().target); }
// Places count from 1, so with room for three, place 4 is closed.
bool isClosed(int64_t place) { return place > mostMembers(team().target); }

std::string startLabel() {
  if (!isEnteredTogether()) return phrase("organize_team69");
  return phrase(isLeader() ? "organize_team45" : "organize_team76");
}
std::string labelWithCooldown(std::string_view key, const Cooldown& cooldown) {
  return cooldown.secondsLeft() ? phrase("{0}{1}", phrase(key), cooldown.secondsLeft()) : phrase(key);
}
std::string bonusText() {
  // The division is done on doubles to keep the fraction, then rounded up: a value of 1250 gives
  // 12.5 and shows as 13.
  return str("EXP+", math::ceil(double(BattleManager::GetBuffEffect(expBuff()).value) / 100), "%");
}
std::string bonusDescription() {
  return team().members.size() < 2 ? phrase("Xianmeng_team37") : ScriptCallHost::GetBuffInfoString(expBuff());
}
List<int64_t> levelChoices() {
  // A target without a row gives an empty one, and then there is no first list to take. The empty
  // result also keeps the list of levels hidden.
  const auto& offered = goalRow().orEmpty().Grade;
  return offered.empty() ? List<int64_t>() : offered[0];
}

// The first match wins, so an offline member is called offline whatever map the server last named.
// The player counts as here even if the member's map id lags behind.
std::string whereabouts(const msg::TeamMember& member) {  // empty for members on this map
  if (member.m_online == offline) return phrase("organize_team9");
  if (member.m_online == away) return phrase("organize_team94");
  const bool isHere = member.m_id == PlayerInfo::me().id || member.m_map_id == DungeonManager::map().id;
  return isHere ? "" : phrase("organize_team7");
}

void stopMatchingOnceFull() {
  // Leaves the server alone unless there is something to stop, since refresh runs this each time.
  if (isLeader() && team().isMatching && isFull()) changeSetting(matching, 0);
}

}  // namespace

Controls OwnTeamPage::controls() {
  const auto follows = [] { return !isLeader(); };
  const auto hasTarget = [] { return team().target.map != 0; };
  const auto helps = [] { return isLeader() && takesAssistants(); };
  // This and flips hold a reference to the flag itself, not its present value, so they must be
  // given members that live as long as the page.
  const auto shows = [](const bool& shown) { return [&shown] { return shown; }; };
  const auto flips = [this](bool& shown) {
    return [this, &shown] {
      shown = !shown;
      redraw();
    };
  };
  // The hidden nodes Places/Place and levelLimet/List/Level are patterns, which copies repeats for
  // the places and the levels.
  return {
      {"Places/Place", hidden()},
      {"Places", copies(
                     "Places/Place", [] { return std::span(places); }, &OwnTeamPage::drawPlace)},
      {"target/Image/Text", says([] { return targetText(team().target); })},
      {"target/Image/Button", showsWhile(isLeader), press(&OwnTeamPage::changeTarget)},
      {"target/Limit", says([] { return mostMembers(team().target); })},
      {"levelLimet/Title", label("TeamAuto15")},
      {"levelLimet/Text", says([] { return phrase("{0}级", team().leastLevel); })},
      {"levelLimet/Button", showsWhile(isLeader), press(flips(showsLevels_))},
      {"levelLimet/List",
       showsWhile([this] { return showsLevels_ && isLeader() && !levelChoices().empty(); })},
      {"levelLimet/List/Level", hidden()},
      {"levelLimet/List/Levels", copies(
                                     "levelLimet/List/Level", levelChoices,
                                     [this](Node node, int64_t level) {
                                       node.setText(level);
                                       node.onPress([this, level] {
                                         changeSetting(levelLimit, level);
                                         showsLevels_ = false;
                                         redraw();
                                       });
                                     })},
      {"ComUI_choiceLabel", showsWhile(isLeader), onWhile([] { return team().joinsFreely; }),
       toggles([](bool on) { changeSetting(autoJoin, on); })},
      {"ComUI_choiceLabel/Text", label("organize_team42")},
      {"buff/Text", says(bonusText)},
      {"buff/group", Trait{.draw = [this](Node node) { drawIcons(node); }}},
      {"buff/Image", press(flips(showsBonus_))},
      {"buffDesPanel", showsWhile(shows(showsBonus_)), press(flips(showsBonus_))},
      {"buffDesPanel/Title", label("TeamAuto21")},
      {"buffDesPanel/Text", says(bonusDescription)},
      {"zzjx/Tips1", showsWhile(helps), label("organize_team100")},
      {"Button_assistant", label("TeamAuto6"), showsWhile(helps), press(openTeamInvite)},
      {"Button_talk", live(says([] { return labelWithCooldown("organize_team40", appealCooldown); })),
       showsWhile(isLeader), live(enabledWhile([] { return !appealCooldown.secondsLeft(); })),
       press([] { TeamAppealPanel.Open(); })},
      {"Button_call", live(says([] { return labelWithCooldown("organize_team44", callCooldown); })),
       showsWhile(isLeader), live(enabledWhile([] { return !callCooldown.secondsLeft(); })),
       press(callMembers)},
      {"Button_aplyList", label("organize_team41"), showsWhile(isLeader), press(openApplicants),
       redPoint([] { return team().hasApplicants; })},
      {"Button_match", says([] { return phrase(team().isMatching ? "organize_team13" : "organize_team12"); }),
       showsWhile(isLeader), press(&OwnTeamPage::tapMatch),
       restsOnceChanged([] { return team().isMatching; })},
      {"Button_Go", label("TeamAuto16"), showsWhile(follows), press([this] { findLeader(wayBack()); })},
      {"Button_Leave", label("organize_team43"), press(askToLeave)},
      {"Button_startGame", says(startLabel), showsWhile(hasTarget), press([this] { goToTarget(wayBack()); })},
  };
}

void OwnTeamPage::enable() {
  on(autoApplyChanged, &OwnTeamPage::makeRoom);
  makeRoom();  // the setting may have changed while this was covered
  // Asks the server for fresh details; the refresh below shows what is known until they come.
  send(msg::U2GS_TeamRefreshDetail{});
  refresh();
}
void OwnTeamPage::gone() {
  // Closes the list of levels and the bonus text, so that the page doesn't come back with them
  // open.
  showsLevels_ = showsBonus_ = false;
  // If a crowded target still waits, this ends the wait and lets players join freely again.
  shut_.end();
}
void OwnTeamPage::refresh() {
  // Stands before the check for visibility, so a full team stops matching even while the page is
  // covered.
  stopMatchingOnceFull();
  if (!isShown()) return;
  List<Pattern> figures;
  for (const auto& member : team().members) figures.push_back(figure(member.m_ui_info));
  figures_.show(figures);
}

// ---- the places ----

void OwnTeamPage::drawIcons(Node group) {
  for (int64_t place : places) {
    const bool taken = place <= team().members.size();
    group.child(str("person", place))
        .setSprite(
            isClosed(place) && !taken                               ? "Atlas02/02_ic_ren04Jin"
            : !taken                                                ? "Atlas02/02_ic_ren03"
            : team().members[place - 1].m_id == PlayerInfo::me().id ? "Atlas02/02_ic_ren01"
                                                                    : "Atlas02/02_ic_ren02");
  }
}

void OwnTeamPage::drawPlace(Node node, int64_t place) {
  // A place is taken, open or closed, and one of these at a time. An open place shows nothing to
  // followers, as they can't invite from it.
  const bool taken = place <= team().members.size(), open = !taken && !isClosed(place);
  node.child("person").setActive(taken);
  node.child("notOpen").setActive(!taken && !open);
  Node free = node.child("noperson");
  free.setActive(open && isLeader());
  // Returns here, so the texts and the button of a free place are set up only when nobody is in
  // it.
  if (taken) return drawMember(node.child("person"), team().members[place - 1]);
  free.child("AddImg").setActive(!team().isMatching);
  free.child("AddImg/Text").setText(phrase("organize_team14"));
  free.child("AddImg").onPress(openTeamInvite);
  free.child("state").setActive(team().isMatching);
  free.child("state").setText(phrase("organize_team38"));
}

void OwnTeamPage::drawMember(Node node, const msg::TeamMember& member) {
  const std::string name = Markup::nameWithIcon(member.m_sex, Markup::safe(member.m_name)),
                    where = whereabouts(member);
  node.child("Text_Name").setInLineText(where.empty() ? name : phrase("{0}({1})", name, where));
  node.child("Text_Level").setInLineText(MaxLevelManager::levelText(member.m_level));
  node.child("Leader").setActive(member.m_id == team().leaderID);
  // The lambda keeps a copy of the member, since the list it came from may be replaced before the
  // tap.
  node.child("Button").onPress(whileHere([this, member] { tapMember(member); }));
  // An enter time marks an assistant; tapMember draws the same line.
  const bool isAssistant = member.m_enter_time > 0;
  // The player's own place can't be pressed, as tapMember has nothing to do for it.
  node.child("Button").setPressable(isAssistant || member.m_id != PlayerInfo::me().id);
  node.child("Mirror").setActive(isAssistant);
  if (isAssistant) drawAssistant(node.child("Mirror"), member);
}

void OwnTeamPage::drawAssistant(Node node, const msg::TeamMember& member) {
  // Seconds until the assistant's time is up: entered at 1000 with a Team_image1 of 600, at 1300
  // there are 300 left.
  const double left =
      double(member.m_enter_time + ScriptCallHost::GetGlobalSetupParam("Team_image1")) - timer::time();
  Node time = node.child("Time");
  if (left > 0)
    time.countDown(phrase("TeamAuto23"), left, Node::Timer::minutes, [time] { time.setText(""); });
  else time.setText("");
  // Just one id is kept, so the buttons for sending away show on one assistant at a time.
  const bool chosen = dismissible_ == member.m_id;
  node.child("Button").setActive(chosen);
  node.child("Button").setText(phrase("Team_Dismiss"));
  node.child("Button").onPress(whileHere([this, member] { dismiss(member); }));
  node.child("CloseBtn").setActive(chosen);
  node.child("CloseBtn").onPress(whileHere([this, member] { tapMember(member); }));
}

void OwnTeamPage::tapMember(const msg::TeamMember& member) {
  if (member.m_enter_time > 0) {
    // A second tap on the same assistant gives 0 and hides the buttons again, which is also how
    // CloseBtn works. A tap on another moves them there.
    dismissible_ = dismissible_ == member.m_id ? 0 : member.m_id;
    redraw();
  } else if (member.m_id != PlayerInfo::me().id) {
    const WayBack around = wayBack();
    SocialManager::openPlayer(member.m_id, around);
  }
}
void OwnTeamPage::dismiss(const msg::TeamMember& member) {
  // Cleared before the question, so the buttons are gone whatever the answer is.
  dismissible_ = 0;
  redraw();
  CommonNotice::askToConfirm(
      phrase("TeamAuto24", Markup::safe(member.m_name)),
      unlessChanged(standing, [id = member.m_id] { changeSetting(dismissal, id); }));
}

// ---- what the leader sets ----

void OwnTeamPage::tapMatch() {
  // Being full prevents the start of matching, but not its end.
  if (!team().isMatching && isFull()) say("organize_team20");
  else changeSetting(matching, !team().isMatching);
}

void OwnTeamPage::changeTarget() {
  TeamTargetPanel.Open({team().target, whileHere([this](Target chosen) { retarget(chosen); })});
}
// If the team is too large for the new target, the leader first chooses who has to leave. Until then
// applicants have to wait for the leader.
void OwnTeamPage::retarget(Target target) {
  // The choice comes from a panel that stays open for a while, and the player may have lost the
  // lead by then.
  if (!isLeader()) return;
  const bool isPresent = target == team().target;
  // Four members and a target for three go on below; four and a target for four are done here.
  // Choosing the present target sends nothing, but still cancels a waiting one.
  if (isPresent || team().members.size() <= mostMembers(target)) {
    shut_.end();  // a crowded target that was chosen before is no longer wanted
    if (!isPresent) changeSetting(goal, target.map, target.boss);
    return;
  }
  // Nobody can slip in meanwhile, so the panel opens at once. The flag is true only on the path
  // below, where free joining had been on.
  if (!team().joinsFreely) return TeamMakeRoomPanel.Open({target, false});
  crowded_.reset();  // the next line ends the last Subscription, which must not let players join again
  shut_ = Subscription([this] {
    // Taking crowded_ out while testing it makes this work once. After makeRoom has taken it,
    // ending shut_ does nothing.
    if (std::exchange(crowded_, {}) && isLeader()) changeSetting(autoJoin, 1);
  });
  // Must follow the assignment to shut_: that ends the previous subscription, whose callback would
  // empty a crowded_ set earlier.
  crowded_ = {target, true};
  // The server needn't answer a change that it makes known, so an earlier request may end only now.
  send(
      msg::U2GS_TeamSet{.m_team_id = team().teamID, .m_set_type = autoJoin, .m_param = 0}, each,
      {.otherwise = whileHere([this, number = ++retargeted_] {
         if (number == retargeted_) crowded_.reset();
       })});
}
void OwnTeamPage::makeRoom() {
  // Runs on the event and in enable, so it has to cope with nothing waiting and with joining still
  // free. The target is taken out before the panel gets it, so a repeated event doesn't open the
  // panel again.
  if (crowded_ && !team().joinsFreely) TeamMakeRoomPanel.Open(*std::exchange(crowded_, {}));
}

}  // namespace TeamManager
}  // namespace layer
