/*
 * Holds the conversation with the service and wraps its texts to the column. A question isn't
 * listed when it is sent but when the server confirms it in GS2U_GMAsk; answers are added with
 * sender 0. Both go through addMessage, which stores before it emits, so a listener that reads
 * messages() finds the new line.
 */
#include "features/mail/CustomerServiceManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "schema/CustomerServiceManager.h"
#include "schema/Host.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace CustomerServiceManager {
namespace {

AccountState<List<ServiceMessage>> conversation;

void addMessage(ServiceMessage line) {
  conversation->push_back(std::move(line));
  eventHub::emit(changed);
}
// An error adds no line. If ErrorMessageData has a text for the code, it pops up; otherwise the
// code goes to refused().
void GS2U_GMAsk(const msg::GS2U_GMAsk& reply) {
  if (!reply.m_errorCode)
    addMessage({PlayerInfo::me().id, PlayerInfo::me().name, reply.m_content, reply.m_sendTime});
  else if (auto why = ErrorMessageData.Get(reply.m_errorCode)) CommonNotice::showPopup(why->ErrorString);
  else refused(reply.m_errorCode);
}
void GS2U_GMAnswer(const msg::GS2U_GMAnswer& answer) {
  addMessage({0, answer.m_senderName, answer.m_content, answer.m_sendTime});
}
const Handlers handlers{GS2U_GMAsk, GS2U_GMAnswer};

}  // namespace

const List<ServiceMessage>& messages() { return *conversation; }
void sendMessage(const std::string& question, const Callback<>& failed) {
  send(msg::U2GS_GMAsk{question}, {.otherwise = failed});
}

// How much room a byte of UTF-8 text takes: only the first byte of each letter
// counts. Control characters take none.
static double widthOf(unsigned char byte, const Letters& letters) {
  constexpr unsigned char firstOfLonger = 194, lastOfLonger = 244;
  if (byte < ' ') return 0;
  // The table begins at the blank: 'A' is 65, so its width is widths[33].
  if (byte < 128) return letters.widths[byte - ' '];
  return firstOfLonger <= byte && byte <= lastOfLonger ? letters.size : 0;
}

// A line may fill the 250 exactly. With wide letters of 20, twelve make 240; the thirteenth would
// reach 260, so it goes to a new line and x starts again from 0.
std::string wrapText(std::string_view text, const Letters& letters) {
  constexpr double column = 250;
  std::string broken;
  double x = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const std::string_view rest = text.substr(i);
    constexpr std::string_view end = "</color>";
    size_t tag = rest.starts_with(end) ? end.size() : 0;
    if (rest.starts_with("<color="))
      if (size_t last = rest.find('>'); last != rest.npos) tag = last + 1;
    if (tag) {
      // A tag is copied whole and x stays the same, so no break falls inside it.
      broken += rest.substr(0, tag);
      i += tag - 1;
      continue;
    }
    const double width = widthOf(static_cast<unsigned char>(text[i]), letters);
    // The later bytes of a letter have no width, so they stay on the line of its first byte.
    if (width && x + width > column) {
      broken += '\n';
      x = 0;
    }
    x += width;
    broken += text[i];
  }
  return broken;
}

}  // namespace CustomerServiceManager

namespace CustServiceManger = CustomerServiceManager;  // its name outside the layer
MODULE("manager/CustServiceManger", CustServiceManger)

}  // namespace layer
