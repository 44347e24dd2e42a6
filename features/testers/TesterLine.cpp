/*
 * Sends testers' commands as chat messages on the composite channel, including those that arrive
 * as payments made as a tester.
 */
#include "features/testers/TesterLine.h"

#include "core/EventHandler.h"
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "schema/ChatManager.h"
#include "shared/notices/Chat.h"

namespace layer {

void TesterLine::send(std::string_view line) {
  // Qualified, since a plain send would find TesterLine::send first.
  layer::send(
      msg::U2GS_ChatInfo{.m_channelID = ChatManager::Channel_Composite, .m_content = std::string(line)});
}

static const EventHandler payments{
    RechargeManager::paidAsTester, [](const Value& line) { TesterLine::send(line.text()); }};

}  // namespace layer
