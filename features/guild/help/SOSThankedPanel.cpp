/*
 * Shows who thanks the player and what comes with it, and takes the award on request. Btn_Take
 * sends the id of the shown message, and an accepted reply closes the panel. SOSManager handles
 * the same reply separately and removes the id from its list.
 */
#include "core/message.h"
#include "features/guild/help/SOSManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Thanks of somebody whom the player helped.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] { return phrase("SOS_ThankedBy", Markup::safe(thanks_.m_playerName)); })},
        {"Gains", itemCells([this] { return SOSManager::thanksReward(thanks_.m_award_type); })},
        {"Btn_Quit", press(&Panel::Close)},
        {"Btn_Take", press([this] { send(msg::U2GS_getHelpBoxAward{thanks_.m_id}); })},
        {"Btn_Take/Text", label("SOS_Take")},
    };
  }

  void awake() override { on(&Panel::GS2U_getHelpBoxAwardRet); }
  void GS2U_getHelpBoxAwardRet(const msg::GS2U_getHelpBoxAwardRet& reply) {
    // An error leaves the panel open, so the player can try again. The id is compared so that a
    // reply about other thanks doesn't close this one.
    if (!reply.m_err && answersMine(&msg::U2GS_getHelpBoxAward::m_id, thanks_.m_id)) Close();
  }

  msg::GS2U_getHelpBoxMsgRet thanks_;

 public:
  void Show(const msg::GS2U_getHelpBoxMsgRet& thanks) { thanks_ = thanks; }
};

}  // namespace

SCREEN(SOSManager::SOSThankedPanel, Panel)

}  // namespace layer
