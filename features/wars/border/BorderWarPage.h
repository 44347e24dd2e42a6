#pragma once
#include "features/wars/border/BorderInvasionManager.h"
#include "shared/screens/Effect.h"
#include "shared/screens/RankPage.h"

namespace layer {

// How the war of this season stands: its servers, today's battles, the guard bosses and what has happened.
class BorderWarPage final : public Page {
 public:
  BorderWarPage(Page& owner, std::string_view path);

 private:
  Controls controls() override;
  void disable() override;
  void slideEvents(Node lines);

  Effects effects_;
  bool calls_ = false;  // the button to the battle glows: something runs there
  List<msg::GS2U_border_war_info_ret::Big_event> risen_;
  RankPage servers_;
};

}  // namespace layer
