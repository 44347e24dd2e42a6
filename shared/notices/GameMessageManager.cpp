/*
 * Keeps the messages that the server sends, newest last, and offers them through a main menu entry
 * that shows only while there are some. Each change to the list emits `changed`, so that listeners
 * can read allMessages() again.
 */
#include "shared/notices/GameMessageManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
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
     .area = MainMenuEntry::strip,
     .shows = [] { return !messages->empty(); },
     .press = [] { openMessages(); },
     .textKey = "GameMsgPanel_Title"}};

void GS2U_MessageNotify(const msg::GS2U_MessageNotify& news) {
  constexpr int64_t onlyFloats = 9;
  for (const auto& entry : news.m_messageInfoList) {
    // Messages of this type only float over the game and never enter the list.
    if (entry.m_type == onlyFloats) {
      ScriptCallHost::ShowFloatText(entry.m_message);
      continue;
    }
    // A time of 0 means that none was sent, so the message gets the current one.
    const double time = entry.m_time ? double(entry.m_time) : timer::time();
    messages->push_back({entry.m_type, timer::dateAndTime(time), entry.m_message});
  }
  constexpr int64_t most = 200;
  // Drops the oldest beyond the limit: of 205 messages, the first 5 go.
  if (messages->size() > most) *messages = List<Message>(messages->end() - most, messages->end());
  eventHub::emit(changed);
}

const Handlers handlers{GS2U_MessageNotify};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }
void onLoad() { reg(); }

}  // namespace

void openMessages() { GameMessagePanel.Open(); }
// Refers to the live list, which later messages and clear() change; copy it to keep a snapshot.
const List<Message>& allMessages() { return *messages; }
void clear() {
  messages->clear();
  eventHub::emit(changed);
}

}  // namespace GameMessageManager

MODULE(
    "manager/GameMessageManager", GameMessageManager, onLoad, knownAs("RegMsg", reg),
    knownAs("UnRegMsg", unreg), clear, knownAs("ShowMsgUI", openMessages))

}  // namespace layer
