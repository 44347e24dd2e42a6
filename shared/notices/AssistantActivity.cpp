/*
 * Holds the marks of the assistant in one AccountState, and puts a question before actions that
 * the player takes by hand while it plays.
 */
#include "shared/notices/AssistantActivity.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace AssistantManager {
namespace {
AccountState<AssistantActivity> state;
}

AssistantActivity& assistantActivity() { return *state; }

void askToStopFor(Callback<> act) {
  // The assistant's own steps pass as well; otherwise it would be held up by the question whether
  // to stop it.
  if (!assistantActivity().playsNow || assistantActivity().acts) return act();
  CommonNotice::confirm(
      {.content = phrase("AssistantPlay_Text095"),
       .buttons = {{phrase("AssistantPlay_Text096")}, {phrase("AssistantPlay_Text097"), [] {
                                                         callFeature("AiFridayMgr.StopHost");
                                                       }}}});
}

}  // namespace AssistantManager
}  // namespace layer
