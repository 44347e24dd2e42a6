/*
 * Sends a line as a chat message on the composite channel, and does the same with the text of each
 * payment made as a tester.
 */
#include "features/testers/GmLine.h"

#include "core/Hears.h"
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "schema/NewChatManager.h"
#include "shared/notices/Chat.h"

namespace layer {

void GmLine::send(std::string_view line) {
  layer::send(
      msg::U2GS_ChatInfo{.m_channelID = NewChatManager::Channel_Composite, .m_content = std::string(line)});
}

static const Hears payments{
    RechargerManager::paidAsTester, [](const Value& line) { GmLine::send(line.text()); }};

}  // namespace layer
