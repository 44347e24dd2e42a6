#pragma once
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"

namespace layer::TeamManager {

// The page of the team screen with the player's own team: members, settings, and the button to set out.
class OwnTeamPage final : public Page, public VisitListener {
 public:
  OwnTeamPage(Page& owner, std::string_view path, TeamFigures& figures)
      : Page(owner, path), figures_(figures) {}
  void refresh();  // shows the members' figures anew; all else is drawn with the screen

 private:
  Controls controls() override;
  void enable() override;
  void gone() override;
  void drawIcons(Node group);
  void drawPlace(Node node, int64_t place);
  void drawMember(Node node, const msg::TeamMember& member);
  void drawAssistant(Node node, const msg::TeamMember& member);
  void tapMember(const msg::TeamMember& member);
  void dismiss(const msg::TeamMember& member);
  void tapMatch();
  void changeTarget();
  void retarget(Target target);
  void makeRoom();

  TeamFigures& figures_;
  int64_t dismissible_ = 0;  // the assistant who was tapped, and can be sent away
  bool showsLevels_ = false, showsBonus_ = false;
  int64_t retargeted_ = 0;                // how often a target was chosen that the team is too large for
  std::optional<CrowdedTarget> crowded_;  // a target that waits until players can't join freely any more
  Subscription shut_;                     // if it ends while crowded_ waits, players can join freely again
};

}  // namespace layer::TeamManager
