/*
 * Shows the name and the gains from one GS2U_helpSuccess message and closes after 10 seconds
 * unless the player quits earlier. Show() stores the message, and the controls read it from there
 * when they draw.
 */
#include "features/guild/help/SOSManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// The boss was beaten with the player's help: shows what that gives them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text",
         says([this] { return ScriptCallHost::phrase("SOS_Success", Markup::safe(news_.m_playerName)); })},
        {"Gains", itemCells([this] { return gains(news_); })},
        {"Btn_Quit", press(&Panel::Close)},
        {"Btn_Quit/Text", countsDown("SOS_Close", 10, Node::Timer::seconds, &Panel::Close)},
    };
  }

  void enable() override { keep(covering(scene(), SOSManager::SOSFightPanel.chain)); }

  msg::GS2U_helpSuccess news_;

 public:
  // Keeps its own copy, since the controls read the name and gains after this call has returned.
  void Show(const msg::GS2U_helpSuccess& news) { news_ = news; }
};

}  // namespace

SCREEN(SOSManager::SOSSuccessPanel, Panel)

}  // namespace layer
