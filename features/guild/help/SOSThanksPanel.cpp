/*
 * Shows the names of the helpers and what the box gives them before the box is used. SOSManager
 * supplies the box's uid and its content together, so that Btn_Send uses the box whose content is
 * on screen. Quitting closes the panel without using it.
 */
#include "features/guild/help/SOSManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Safe.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// What a box of thanks holds for each who helped; opening it sends that to them.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("SOS_Thank")},
        {"Btn_Quit", press(&Panel::Close)},
        {"Helpers", copies(
                        "Helper", [this] { return thanks_.content.m_list; },
                        [](Node row, const msg::HelperDamage& helper) {
                          row.child("Name").setText(Markup::safe(helper.m_playerName));
                        })},
        {"Gains", itemCells([this] { return gains(thanks_.content); })},
        {"Btn_Send", press([this] {
           // Opening the box in the bag merely leads to this panel; it is here that the box is
           // used. The panel then closes without waiting for a reply.
           ItemBags::useNow(thanks_.boxUid, 1, 0, 1);
           Close();
         })},
        {"Btn_Send/Text", label("SOS_SendThanks")},
    };
  }

  SOSManager::Thanks thanks_;

 public:
  void Show(const SOSManager::Thanks& thanks) { thanks_ = thanks; }
};

}  // namespace

SCREEN(SOSManager::SOSThanksPanel, Panel)

}  // namespace layer
