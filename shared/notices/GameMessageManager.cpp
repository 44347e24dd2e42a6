#include "shared/notices/GameMessageManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "core/timeText.h"
#include "host/Notices.h"
#include "schema/GameMessageManager.h"
#include "shared/menu/MainMenuEntry.h"

namespace layer {
namespace GameMessageManager {
namespace {

AccountState<List<Message>> messages;

const MainMenuEntry entry{
    {.name = "MsgBtn",
     .area = MainMenuEntry::push,
     .shows = [] { return !messages->empty(); },
     .press = [] { ShowMsgUI(); },
     .textKey = "GameMsgPanel_Title"}};

void OnMsg(const msg::GS2U_MessageNotify& news) {
  constexpr int64_t onlyFloats = 9;
  for (const auto& one : news.m_messageInfoList) {
    if (one.m_type == onlyFloats) {
      ScriptCallHost::ShowFloatText(one.m_message);
      continue;
    }
    const double time = one.m_time ? double(one.m_time) : timer::time();
    messages->push_back({one.m_type, timer::time_str(time), one.m_message});
  }
  constexpr int64_t most = 200;
  if (messages->size() > most) *messages = List<Message>(messages->end() - most, messages->end());
  iochandler::emit(changed);
}

const Handlers handlers{OnMsg};
void RegMsg() { handlers.reg(); }
void UnRegMsg() { handlers.unreg(); }
void OnLoad() { RegMsg(); }

}  // namespace

void ShowMsgUI() { GameMsgPanel.Open(); }
const List<Message>& GetMsgs() { return *messages; }
void Clear() {
  messages->clear();
  iochandler::emit(changed);
}

}  // namespace GameMessageManager

MODULE("manager/GameMessageManager", GameMessageManager, OnLoad, RegMsg, UnRegMsg, Clear, ShowMsgUI)

}  // namespace layer
