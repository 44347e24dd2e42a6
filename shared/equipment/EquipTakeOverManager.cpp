/*
 * Shows two pieces with their levels of strengthening and refining, and on a press asks the server
 * to pass these on from the first to the second. The panel has no script here: it is described
 * wholly by the sections and the button.
 */
#include "shared/equipment/EquipTakeOverManager.h"

#include "config/Chains.h"
#include "core/Module.h"
#include "core/message.h"
#include "host/Texts.h"
#include "screens/detours.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/screens/Sections.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace EquipTakeOverManager {

static const Screen<Sections> EquipTakeOverPanel{
    .path = Sections::screen, .name = "SmelterPanel", .chain = Chains::equipTakeOverScreens};

void openTakeOver(int64_t from, int64_t to) {
  const WayBack way = leavingAll({[] {}, [] {}});
  Sections shown{.title = phrase("SmelterPanel_Title"), .closed = way.back};
  // An id without a piece gets no section.
  for (int64_t id : {from, to})
    if (auto piece = OlderPieces::findPiece(id))
      shown.sections.push_back(
          {.title = Markup::nameOfPiece(*piece),
           .lines = {
               {phrase("EquipUpgradePanel_Strengthening"), str(piece->m_level)},
               {phrase("EquipUpgradePanel_Refining"), str(piece->m_quality)}}});
  // Copies the ids and the way back, since it runs after this function has returned. It goes back
  // at once and doesn't wait for an answer.
  shown.buttons = {{phrase("SmelterPanel_TakeOver"), [=] {
                      send(msg::U2GS_EquipInherit{from, to});
                      way.back();
                    }}};
  way.leave();
  EquipTakeOverPanel.Open(shown);
  Tips::closeEquipTips();
}

}  // namespace EquipTakeOverManager

namespace SmelterManager = EquipTakeOverManager;  // its name outside the layer
MODULE("manager/SmelterManager", SmelterManager, knownAs("setPanel5Data", openTakeOver))

}  // namespace layer
