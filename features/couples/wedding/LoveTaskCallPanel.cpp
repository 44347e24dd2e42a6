/*
 * Asks the player whether they come to the love task to which their partner calls them. Both
 * buttons go through answer, which closes the screen and hands the choice to answerCall in
 * LoveTaskManager.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using namespace LoveTaskManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

class CallPanel final : public PanelScript, public QuickTapGuard {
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
  // Once the couple has parted there is no partner left to answer, so the screen closes without
  // sending a reply.
  void awake() override { on(CoupleManager::parted, &CallPanel::Close); }
  void answer(bool comes) {
    Close();
    answerCall(comes);
  }
};

}  // namespace

SCREEN(LoveTaskCallPanel, CallPanel)

}  // namespace layer
