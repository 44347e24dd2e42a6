/*
 * Shows the conversation with the service and sends the player's questions. The rows come from
 * messages() and are drawn again on `changed`. The input is emptied as soon as a question is sent,
 * and the text returns if sending fails.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/mail/CustomerServiceManager.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using namespace CustomerServiceManager;

namespace {

class ServicePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("CustService_Title")},
        {"Btn_Back", press(&ServicePanel::Close)},
        {"Lines", copies(
                      "Line", messages,
                      [](Node row, const ServiceMessage& line) {
                        const bool isOwn = line.sender == PlayerInfo::me().id;
                        // The player's own text passes through ChatManager::safe, the service's
                        // stays as it was sent. This comes before wrapText, so that the breaks are
                        // measured on the text that will show.
                        const std::string text = isOwn ? ChatManager::safe(line.text) : line.text;
                        row.child("Own").setActive(isOwn);
                        row.child("Name").setText(ChatManager::safe(line.name));
                        row.child("Text").setText(wrapText(text, lettersOf(row.child("Text"))));
                      })},
        {"Input", typed()},
        {"Btn_Send", press([this] {
           const std::string question = child("Input").text();
           if (question.empty()) return say("CustService_Empty");
           child("Input").setText("");
           // The question is captured by copy, as the field no longer holds it. It returns only to
           // an empty field, so that a newer text isn't overwritten.
           sendMessage(question, whileHere([this, question] {
                         if (child("Input").text().empty()) child("Input").setText(question);
                       }));
         })},
        {"Btn_Send/Text", label("SEND")},
    };
  }
  void enable() override { redrawsOn(changed); }
};

}  // namespace

SCREEN(CustomerServicePanel, ServicePanel)

}  // namespace layer
