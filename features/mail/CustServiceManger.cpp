/*
 * Keeps the conversation with the service and breaks its texts into lines for the column.
 * sendMessage only sends: the question joins the list when GS2U_GMAsk returns it without an error.
 * Answers come through GS2U_GMAnswer with sender 0, and both handlers store the line before
 * `changed` is raised.
 */
#include "features/mail/CustServiceManger.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "features/player/PlayerInfo.h"
#include "schema/CustServiceManger.h"
#include "shared/notices/say.h"

namespace CustServiceManger {
namespace {

AccountState<List<Line>> said;

void add(Line line) {
  said->push_back(std::move(line));
  iochandler::onmsg(changed);
}
void GS2U_GMAsk(const msg::GS2U_GMAsk& reply) {
  if (!refused(reply.m_errorCode))
    add({PlayerInfo::me().id, PlayerInfo::me().name, reply.m_content, reply.m_sendTime});
}
void GS2U_GMAnswer(const msg::GS2U_GMAnswer& answer) {
  add({0, answer.m_senderName, answer.m_content, answer.m_sendTime});
}
const Handlers handlers{GS2U_GMAsk, GS2U_GMAnswer};

}  // namespace

const List<Line>& lines() { return *said; }
void sendMessage(const std::string& question) { send(msg::U2GS_GMAsk{question}); }

// ASCII letters take half of letterWidth, first bytes of longer UTF-8 letters all of it. With 20,
// 25 ASCII letters fill the 250 exactly and the next one starts a new line.
std::string calcText(std::string_view text, double letterWidth) {
  constexpr double column = 250;
  std::string broken;
  double x = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const std::string_view rest = text.substr(i);
    const auto byte = static_cast<unsigned char>(text[i]);
    size_t tag = rest.starts_with("</color>") ? 8 : 0;
    if (rest.starts_with("<color="))
      if (size_t end = rest.find('>'); end != rest.npos) tag = end + 1;
    if (tag) {
      broken += rest.substr(0, tag);
      // The loop's own ++i makes the last step past the tag.
      i += tag - 1;
      continue;
    }
    const double width = byte < ' ' || byte > 244 || (byte >= 128 && byte < 194) ? 0
                         : byte < 128                                            ? letterWidth / 2
                                                                                 : letterWidth;
    // Bytes without a width can't cause a break, so a letter of several bytes stays whole.
    if (width && x + width > column) {
      broken += '\n';
      x = 0;
    }
    x += width;
    broken += text[i];
  }
  return broken;
}

}  // namespace CustServiceManger

MODULE("manager/CustServiceManger", CustServiceManger)
