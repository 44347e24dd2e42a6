#include "shared/notices/Hosting.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace AssistantManager {
namespace {
AccountState<Plays> state;
}

Plays& plays() { return *state; }

// What the player did is dropped: they do it again once the assistant has stopped.
void confirm(Callback<> act) {
  if (!plays().hosts || plays().acts) return act();
  CommonNotice::confirm(
      {.m_content = phrase("AssistantPlay_Text095"),
       .m_btns = {{phrase("AssistantPlay_Text096")}, {phrase("AssistantPlay_Text097"), [] {
                                                        callFeature("AiFridayMgr.StopHost");
                                                      }}}});
}

}  // namespace AssistantManager
}  // namespace layer
