/*
 * Shows two pieces with their level and quality, and a button that sends both ids to the server as
 * an inheritance from the first to the second. The one function builds the whole content, leaves
 * the present screens and opens the panel over them. Closing the panel or pressing the button
 * leads back the same way.
 */
#include "shared/equipment/SmelterManager.h"

#include "config/UISceneChainDef.h"
#include "core/Module.h"
#include "core/message.h"
#include "host/Texts.h"
#include "screens/detours.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipBagBaseScript/EquipBagBaseScript.h"
#include "shared/screens/Sections.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace SmelterManager {

static const Screen<Sections> SmelterPanel{
    .path = Sections::screen, .name = "SmelterPanel", .chain = UISceneChainDef::SmelterSceneChain};

void setPanel5Data(int64_t from, int64_t to) {
  // Made before the content, because both the closing and the button need it.
  const WayBack way = leavingAll({[] {}, [] {}});
  Sections told{.title = phrase("SmelterPanel_Title"), .closed = way.back};
  // The order of the ids sets the order of the sections: the giving piece first, the receiving one
  // second. An id that findPiece doesn't know gets no section.
  for (int64_t id : {from, to})
    if (auto piece = EquipBagBaseScript::findPiece(id))
      told.sections.push_back(
          {.title = Markup::nameOfPiece(*piece),
           .lines = {
               {phrase("EquipUpgradePanel_Strengthening"), str(piece->m_level)},
               {phrase("EquipUpgradePanel_Refining"), str(piece->m_quality)}}});
  // Copies the ids and the way, as the press comes after this function has returned. It goes back
  // right after sending, without waiting for an answer.
  told.buttons = {{phrase("SmelterPanel_TakeOver"), [=] {
                     send(msg::U2GS_EquipInherit{from, to});
                     way.back();
                   }}};
  way.leave();
  SmelterPanel.Open(told);
  Tips::closeEquipTips();
}

}  // namespace SmelterManager

MODULE("manager/SmelterManager", SmelterManager, setPanel5Data)

}  // namespace layer
