#pragma once
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"

namespace layer::TeamManager {

// The team's page: who is in it, what the leader sets, and the start.
class OwnTeamPage final : public Page, public VisitListener {
 public:
  OwnTeamPage(Page& owner, std::string_view path, TeamFigures& figures)
      : Page(owner, path), figures_(figures) {}
  void refresh();  // the figures; the rest is drawn with the screen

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
  int64_t dismissible_ = 0;  // the assistant whose buttons show
  bool showsLevels_ = false, showsBonus_ = false;
  std::optional<CrowdedTarget> crowded_;  // the target that waits until nobody else can join
  Subscription shut_;                     // the team's doors, while it waits
};

}  // namespace layer::TeamManager
