#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "features/people/SocialManager.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace PlayerProfileManager;

namespace {

// Tells who another player is. From here they can be made a friend, or seen in full: that closes the caller's
// screen, which opens again afterwards.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Head", Trait{.draw = showHead}},
        {"Facts", Trait{.draw = showFacts}},
        {"Btn_AddFriend", press([] { SocialManager::addFriend(shownProfile().m_playerID); })},
        {"Btn_AddFriend/Text", label("添加好友")},
        {"Btn_View", press([this] {
           auto visit = std::exchange(visit_, {});
           Close();
           visit.leave();
           openProfile(shownProfile().m_playerID, visit.back, true);
         })},
        {"Btn_View/Text", label("查看玩家")},
    };
  }

  SummaryVisit visit_;

 public:
  void Show(const SummaryVisit& visit) { visit_ = visit; }
};

}  // namespace

SCREEN(PlayerProfileManager::PlayerSummaryPanel, Panel)

}  // namespace layer
