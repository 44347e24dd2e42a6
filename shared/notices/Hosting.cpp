#include "shared/notices/Hosting.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"

using ScriptCallHost::String;

namespace AiFridayMgr {
namespace {
AccountState<Plays> state;
}

Plays& plays() { return *state; }

// What the player did is dropped: they do it again once the assistant has stopped.
void Confirm(Callback<> act) {
  if (!plays().hosts || plays().acts) return act();
  CommonNotice::Confirm(
      {.m_content = String("AssistantPlay_Text095"),
       .m_btns = {{String("AssistantPlay_Text096")}, {String("AssistantPlay_Text097"), [] {
                                                        callFeature("AiFridayMgr.StopHost");
                                                      }}}});
}

}  // namespace AiFridayMgr
