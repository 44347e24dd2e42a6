/*
 * Shows the team screen as three tabbed pages: the teams that look for members, the player's own
 * team, and the search for a team. The panel takes teamView while it is enabled, and what the
 * manager tells it ends in a redraw, a new request or a change of tab. Which page fits follows
 * from teamID first and isPlayerMatching second. The own page and the matching page share one set
 * of figures, which the panel opens when enabled, hides when disabled and closes when destroyed.
 */
#include "features/teams/OwnTeamPage.h"
#include "host/Pattern.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

std::string chosenTarget() { return targetText(team().targetOnScreen); }
std::string matchLabel() { return phrase(team().isPlayerMatching ? "organize_team13" : "organize_team12"); }

// The teams that look for members.
struct Teams final : Page {
  using Page::Page;

  Controls controls() override {
    const auto joined = [] { return team().teamID != 0; };
    const auto alone = [] { return !team().teamID; };
    return {
        {"target/Title", label("organize_team17")},
        {"target/Image/Text", says(chosenTarget)},
        {"target/Image/Button", press(&Teams::changeTarget)},
        {"Text_NoTeam", label("organize_team18"), showsWhile([] { return listedTeams().empty(); })},
        {"Teams", rows([] { return listedTeams().size(); }, drawTeam)},
        {"Button_Refresh", label("organize_team11"), press([] { askForTeams(); })},
        {"Button_Join", label("TeamAuto14"), press([] { joinTeam(0, team().targetOnScreen.map); })},
        {"Button_Create", label("organize_team6"), showsWhile(alone), press(createTeam)},
        {"Button_Match", says(matchLabel), showsWhile(alone),
         press([] { lookForTeam(!team().isPlayerMatching); }),
         restsOnceChanged([] { return team().isPlayerMatching; })},
        {"Button_Invit", label("organize_team14"), showsWhile(alone), press(openTeamInvite)},
        {"Button_Leave", label("organize_team43"), showsWhile(joined), press(askToLeave)},
    };
  }
  void enable() override { askForTeams(); }

  // Rows count from 0, so the first, third and fifth get the background.
  static void drawTeam(Node row, int64_t index) {
    const ListedTeam& listed = listedTeams()[index];
    const msg::TeamLeader& leader = listed.m_team_leader;
    const Target target{listed.m_mapId, listed.m_extrParam};
    row.child("Background").setActive(index % 2 == 0);
    row.child("Text_Target").setText(targetText(target));
    row.child("Text_Name").setText(Markup::safe(leader.m_name));
    row.child("Text_Level").setText(leader.m_level);
    HeadManager::createHead(row.child("Head"), leader.m_headid, leader.m_career, leader.m_frame);
    constexpr int64_t places = 4;
    // With two members and a target for three, places 1 and 2 get the ren02 picture, place 3 ren03
    // and place 4 ren04Jin. The member test comes first, so a taken place is drawn as taken even
    // beyond the target's limit.
    for (int64_t place = 1; place <= places; ++place)
      row.child(str("Places/", place))
          .setSprite(
              place <= listed.m_memberCareer.size() ? "Atlas02/02_ic_ren02"
              : place > mostMembers(target)         ? "Atlas02/02_ic_ren04Jin"
                                                    : "Atlas02/02_ic_ren03");
    // The player may have joined this team after the list came.
    const auto state = listed.m_team_id == team().teamID ? ListedTeam::ownTeam : listed.state;
    Node join = row.child("Button_Join"), status = row.child("Status");
    join.setActive(state == ListedTeam::open);
    join.setText(phrase("organize_team10"));
    // The press comes after this function has returned, so the handler holds copies of the id and
    // the target instead of the reference into the list.
    const int64_t id = listed.m_team_id;
    onPressOnceRead(join, str(id), [id, target] { joinTeam(id, target.map); });
    status.setActive(state != ListedTeam::open);
    // The order decides which reason is read: a team that is full and also has a limit of 50 shows
    // the 50 to a player of level 45. What is neither the own team nor above the player's level
    // gets the last text.
    status.setText(
        state == ListedTeam::ownTeam                    ? phrase("organize_team21")
        : listed.m_level_limit > PlayerInfo::me().level ? phrase("Yuehui_text8", listed.m_level_limit)
                                                        : phrase("organize_team20"));
  }

  // Picking the same target again does nothing. Otherwise redraw puts the new name on the page at
  // once, without waiting for the list; refreshTeamList draws again when that comes.
  void changeTarget() {
    TeamTargetPanel.Open({team().targetOnScreen, whileHere([this](Target chosen) {
                            if (chosen == team().targetOnScreen) return;
                            chooseTarget(chosen);
                            redraw();
                            askForTeams();
                          })});
  }
};

ModuleState<bool> changesUnasked;  // the player doesn't want to be asked before their target changes

// The page of a player without a team for whom the server looks for one.
class Matching final : public Page {
 public:
  Matching(Page& owner, std::string_view path, TeamFigures& figures) : Page(owner, path), figures_(figures) {}

 private:
  Controls controls() override {
    return {
        {"target/Image/Text", says(chosenTarget)},
        {"target/Image/Button", press(&Matching::changeTarget)},
        {"levelLimet/Title", label("TeamAuto15")},
        {"levelLimet/Text", says([] { return phrase("{0}级", team().leastLevel); })},
        {"Places/1/Text_Name", says([] { return PlayerInfo::me().name; })},
        {"Places/1/Text_Level", says([] { return str("Lv:", PlayerInfo::me().level); })},
        {"Places/1/Leader", showsWhile([] { return true; })},
        {"Places/2", label("organize_team38")},
        {"Places/3", label("organize_team38")},
        {"Places/4", label("organize_team38")},
        {"Button_match", label("organize_team13"), press([] { lookForTeam(false); })},
    };
  }
  // The figures are shared with the own page, so this puts the local player alone in place of
  // whatever that page showed.
  void enable() override { figures_.show({{.kind = Pattern::localPlayer}}); }

  void changeTarget() {
    TeamTargetPanel.Open({team().targetOnScreen, whileHere([this](Target chosen) {
                            if (chosen != team().targetOnScreen) askToChangeTarget(chosen);
                          })});
  }
  void askToChangeTarget(Target chosen) {
    // The answer counts only if teamID is still what it was when the question was put: if the
    // server finds a team meanwhile, the late answer neither changes the target nor starts a new
    // search.
    auto change = whileHere(unlessChanged(
        [] { return team().teamID; },
        [this, chosen](bool asksNoMore) {
          *changesUnasked = asksNoMore;
          // lookForTeam takes no target of its own, so the new one has to be chosen before the
          // search is asked for again.
          chooseTarget(chosen);
          redraw();
          lookForTeam(true);
        }));
    // Passing true keeps the flag set; false would bring the question back the next time.
    if (*changesUnasked) return change(true);
    // chosenTarget() is still the target in force here, since the new one is stored only once the
    // player agrees.
    CommonNotice::confirm(
        {.content = phrase("organize_team39", chosenTarget()),
         .showsToggle = true,
         .toggleIsOn = true,
         .buttons = cancelOrSure(change)});
  }

  TeamFigures& figures_;
};

class Panel final : public PanelScript, public TeamView {
  // The numbers follow the order of the addTab calls in awake, counted from 1. A tab put in
  // between has to be added here at the same place, or switchTo opens the wrong page.
  enum Tab : int64_t { list = 1, own, matching };

  Controls controls() override {
    return {{"Title", label("organize_team1")}, {"QuitBtn", press(&Panel::Back)}};
  }
  void awake() override {
    tabs_.addTab(
        {.name = phrase("organize_team2"),
         .turned =
             [this](bool on) {
               // The list has no figures of its own, so those left by the other two pages are
               // cleared before it turns on. This is why this tab has a function where the others
               // name their page.
               if (on) figures_.clear();
               teams_.turnOn(on);
             },
         .node = "btn1"});
    tabs_.addTab(
        {.name = phrase("organize_team3"),
         .page = &own_,
         .shows = [] { return team().teamID != 0; },
         .redPoint = [] { return team().hasApplicants; },
         .node = "btn2"});
    // It bears the same name as the tab before it. Their conditions exclude each other through
    // teamID, so the player sees at most one of the two.
    tabs_.addTab(
        {.name = phrase("organize_team3"),
         .page = &matching_,
         .shows = [] { return !team().teamID && team().isPlayerMatching; },
         .node = "Toggle_virtualTeam"});
  }
  void enable() override {
    keep(teamView.take(*this));
    figures_.open();
    // A team has come while the matching tab was current. That tab's condition no longer holds, so
    // the page is chosen anew even if nothing else calls for it.
    const bool isFound = team().teamID && tabs_.currentTab() == matching;
    // Something has changed while this was hidden: the page that showed last may not be the right one.
    if (isFound || (isPause() && situation_ != situation())) choosePage();
  }
  void disable() override {
    situation_ = situation();
    figures_.hide();
  }

  // Holds just the two values that choosePage goes by. If the screen was hidden with {0, true} and
  // returns with {0, false}, the list opens; if they are equal, the tab that the player left
  // stays.
  struct Situation {
    int64_t team = 0;
    bool isMatching = false;
    bool operator==(const Situation&) const = default;
  };
  static Situation situation() { return {team().teamID, team().isPlayerMatching != 0}; }
  void destroy() override { figures_.close(); }

  // A team outranks a search: if both are set for a moment, the own page opens.
  void choosePage() { tabs_.switchTo(team().teamID ? own : team().isPlayerMatching ? matching : list); }

  // What the manager tells (TeamView).
  void refreshTeamList() override {
    // The new rows are drawn first, so that the scroll to the top applies to them.
    redraw();
    teams_.child("Teams").scrollTo(0);
  }
  void refreshTeam() override {
    // Two cases lead to the own page: a team that the player has just asked to join or create, and
    // one found while the matching page was in view. In other cases the tab stays, so a change in
    // the team doesn't pull the player away from the list.
    if (team().teamID && (joins_ || matching_.isShown())) {
      joins_ = false;
      tabs_.switchTo(own);
    } else {
      own_.refresh();
    }
    redraw();
  }
  void refreshSettings() override { redraw(); }
  void matchingChanged() override {
    // When the search is off, the own page stays only if the player has a team and is looking at
    // that page; otherwise the list opens.
    if (team().isPlayerMatching) tabs_.switchTo(matching);
    else if (!team().teamID || !own_.isShown()) tabs_.switchTo(list);
    redraw();
  }
  void joined(int64_t errorCode) override {
    // After a failure the list may be out of date, so it is asked for again and the page stays.
    if (errorCode) return askForTeams();
    if (team().teamID) return tabs_.switchTo(own);
    // The own page opens once the server tells of the team. Before that a leader may have to agree.
    joins_ = true;
    send(msg::U2GS_TeamRefreshDetail{});
  }
  void left() override {
    say("organize_team31");
    // If the list is already in view, switching to its tab doesn't enable it anew, so the request
    // is made here. Otherwise Teams::enable makes it.
    if (teams_.isShown()) askForTeams();
    tabs_.switchTo(list);
  }

  Situation situation_;  // as it was when this was last hidden
  // Set by joined() while teamID is still 0, and cleared by the first refreshTeam that finds a
  // team. Left set, it would switch tabs at every later refresh.
  bool joins_ = false;
  // Stands above the pages that hold a reference to it, so it is built before them and destroyed
  // after them.
  TeamFigures figures_;
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  Teams teams_{*this, "Teams"};
  OwnTeamPage own_{*this, "OwnTeam", figures_};
  Matching matching_{*this, "Matching", figures_};
  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const TeamVisit& visit) {
    comesBackTo(visit.back);
    // Without a team the target becomes the one on the screen; for a leader it becomes the goal of
    // the team; for a plain member it has no effect. Map 0 leaves both as they are.
    const Target target = visit.target.take();
    if (target.map && !team().teamID) {
      chooseTarget(target);
      if (teams_.isShown()) askForTeams();  // the list has asked for teams with the last target
    }
    if (target.map && isLeader()) changeSetting(goal, target.map, target.boss);
    choosePage();
  }
};

}  // namespace

SCREEN(TeamMainPanel, Panel)

}  // namespace layer
