/*
 * Shows the conversation with the service and sends the player's questions. The rows are made from
 * lines() and drawn again on `changed`. A press on the send button leaves the input as it is;
 * GS2U_GMAsk empties it once the server has accepted the question.
 */
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/mail/CustServiceManger.h"
#include "schema/CustServiceManger.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

using namespace CustServiceManger;

namespace {

class ServicePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("CustService_Title")},
        {"Btn_Back", press(&ServicePanel::Close)},
        {"Lines", copies(
                      "Line", lines,
                      [](Node row, const Line& line) {
                        row.child("Own").setActive(line.sender == PlayerInfo::me().id);
                        row.child("Name").setText(NewChatManager::safe(line.name));
                        // Measures with the letters of the very node that shows the text, so that
                        // the breaks suit its font.
                        row.child("Text").setText(calcText(line.text, lettersOf(row.child("Text"))));
                      })},
        {"Input", typed()},
        {"Btn_Send", press([this] {
           const std::string question = child("Input").text();
           if (question.empty()) return say("CustService_Empty");
           sendMessage(question);
         })},
        {"Btn_Send/Text", label("SEND")},
    };
  }
  void awake() override { on(&ServicePanel::GS2U_GMAsk); }
  void enable() override { redrawsOn(changed); }

  // Until the question has arrived, its text stays where it can be sent again.
  void GS2U_GMAsk(const msg::GS2U_GMAsk& reply) {
    // The field is compared with the question that this reply is about: if the player has typed
    // something else in the meantime, the new text stays.
    const auto question = asked<msg::U2GS_GMAsk>();
    if (!reply.m_errorCode && question && child("Input").text() == question->m_content)
      child("Input").setText("");
  }
};

}  // namespace

SCREEN(CustServicePanel, ServicePanel)
