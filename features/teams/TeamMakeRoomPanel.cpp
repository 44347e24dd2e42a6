/*
 * Lets the leader pick who stays when a new target admits fewer players than the team has. Show
 * stores the target and empties the choice, the toggles gather the ids of those who leave, and
 * confirm sends the dismissals and then the new goal. Nothing is sent for the members before
 * confirm, so cancelling leaves the team as it was.
 */
#include <set>

#include "core/textAndNumbers.h"
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

// The team has more members than may enter the new target: the leader chooses who stays.
class Panel final : public PanelScript, public VisitListener, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("提醒")},
        {"Text", says([this] {
           // The second number leaves out the leader's own place: a limit of 3 gives 3 and 2.
           return phrase("AutoExport1810", targetText(crowded_.target), limit(), limit() - 1);
         })},
        {"Players/Player", hidden()},
        {"Players", copies("Players/Player", &Panel::places, &Panel::drawPlace)},
        {"Btn_Sure", label("SURE"), press(&Panel::confirm)},
        {"Btn_Quit", label("CANCEL"), press(&Panel::Close)},
    };
  }
  int64_t limit() const { return mostMembers(crowded_.target); }

  // Works on a copy, so the padding never reaches the team itself. Three members give a fourth,
  // blank entry, which drawPlace knows by its id of 0.
  List<msg::TeamMember> places() const {  // the free ones have no player
    constexpr int64_t all = 4;
    auto places = team().members;
    if (places.size() < all) places.resize(all);
    return places;
  }
  void drawPlace(Node row, const msg::TeamMember& member) {
    const int64_t id = member.m_id;
    // False for a free place and for the player, so neither gets a toggle and leaders can't
    // dismiss themselves.
    const bool isOther = id && id != PlayerInfo::me().id;
    for (auto part : {"Head", "Text_Level", "Text_Name"}) row.child(part).setActive(id != 0);
    if (id)
      showPlayer(
          row, {.headId = member.m_headid,
                .career = member.m_ui_info.m_career,
                .frameId = member.m_frame,
                .level = member.m_level,
                .name = member.m_name + (PlayerInfo::isPartner(id) ? phrase("Team_bl") : "")});
    row.child("Text_Atk")
        .setText(
            id ? phrase("TujianNewDesc17", shortNumber(member.m_battle_value)) : phrase("AutoExport1811"));
    row.child("Own").setActive(id && !isOther);
    row.child("Stays").setActive(isOther);
    // The toggle means staying while the set holds those who leave, hence the negation: everybody
    // starts as staying.
    drawToggle(row.child("Stays"), !leaving_.contains(id), [this, id](bool on) {
      if (on) leaving_.erase(id);
      else leaving_.insert(id);
    });
  }

  void confirm() {
    const auto goes = [this](const msg::TeamMember& member) { return leaving_.contains(member.m_id); };
    // Counts against the members of this moment, so an id chosen earlier that has since left the
    // team isn't subtracted. With four members and a limit of 3, one dismissal passes (4 - 1 = 3),
    // and none keeps the screen open with a message.
    if (team().members.size() - std::ranges::count_if(team().members, goes) > limit())
      return say("AutoExport1812");
    // The dismissals go out before the goal, so that the team already fits when the new target is
    // asked for.
    for (const auto& member : team().members)
      if (goes(member)) changeSetting(dismissal, member.m_id);
    changeSetting(goal, crowded_.target.map, crowded_.target.boss);
    Close();
  }
  void gone() override { shut_.end(); }

  CrowdedTarget crowded_;
  std::set<int64_t> leaving_;
  Subscription shut_;  // when it ends, players can join freely again

 public:
  void Show(const CrowdedTarget& crowded) {
    crowded_ = crowded;
    leaving_.clear();
    // A second Show while the subscription is live keeps the first one.
    if (crowded.joinsFreely && !shut_)
      shut_ = Subscription([] {
        // The lead may have passed to somebody else by the time this runs, and the setting is the
        // leader's to change.
        if (isLeader()) changeSetting(autoJoin, 1);
      });
  }
};

}  // namespace

SCREEN(TeamMakeRoomPanel, Panel)

}  // namespace layer
