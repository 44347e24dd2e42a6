#pragma once
#include "features/wars/border/BorderInvasionManager.h"
#include "shared/screens/Effect.h"
#include "shared/screens/RankPage.h"

namespace layer {

// How the season's war stands: the servers' scores, today's activities, the guard bosses and great events.
class BorderWarPage final : public Page {
 public:
  BorderWarPage(Page& owner, std::string_view path);

 private:
  Controls controls() override;
  void disable() override;
  void slideEvents(Node lines);

  Effects effects_;
  bool calls_ = false;  // the button to the battle glows, as a battle or collecting goes on
  List<msg::GS2U_border_war_info_ret::Big_event> risen_;
  RankPage servers_;
};

}  // namespace layer
