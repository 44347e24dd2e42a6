/*
 * Asks the player to take or turn down a call that names the other player of their wedding record.
 * Both buttons end in one answer step, which closes the panel and passes the choice on.
 */
#include "features/chat/NewChatManager/NewChatManager.h"
#include "features/couples/CouplingManager.h"
#include "features/couples/wedding/ProposeAllLifeManager.h"
#include "host/Texts.h"
#include "screens/Asks.h"
#include "screens/PanelScript.h"
#include "screens/Rests.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace ProposeAllLifeManager;
using NewChatManager::safe, ScriptCallHost::phrase;

namespace {

class CallPanel final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"Text", says([] {
           return phrase("WeddingTaskCall_Text", safe(PlayerInfo::record().weddingInfo.m_otherPlayerName));
         })},
        {"Btn_Come", label("WeddingTaskCall_Come"), press([this] { answer(true); })},
        {"Btn_Refuse", label("WeddingTaskCall_Refuse"), quits([this] { answer(false); }),
         restsOnceUncovered()},
    };
  }
  // Once the couple has parted the question is void, so the panel closes without calling
  // answerCall.
  void awake() override { on(CouplingManager::parted, &CallPanel::Close); }
  // Closing comes first, so the panel is already told to go when answerCall runs.
  void answer(bool comes) {
    Close();
    answerCall(comes);
  }
};

}  // namespace

SCREEN(WeddingTaskCallPanel, CallPanel)

}  // namespace layer
