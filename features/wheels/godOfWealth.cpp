#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "features/wheels/WheelManager.h"

// Whoever wins a share of the treasure bowl hands out an envelope to all. It brings the god of wealth to the wheels
// for a while, and whoever opens it reads how large that share was.
namespace layer::WheelManager {
namespace {

AccountState<std::map<std::string, std::string, std::less<>>> shares;  // by who won them
// The envelopes that have brought him. After a lost connection the server tells of them again.
AccountState<std::set<int64_t>> known;

// The server names the sender "S1[Mira]".
std::string shareOf(std::string_view sender) {
  const size_t from = sender.find('['), to = sender.rfind(']');
  if (from == sender.npos || to == sender.npos || to < from) return {};
  return valueAt(*shares, sender.substr(from + 1, to - from - 1));
}

void GS2U_Red_EnvelopeNotify(const msg::GS2U_Red_EnvelopeNotify& news) {
  for (const auto& envelope : news.m_red_Envelope)
    if (envelope.m_type == RedEnvelopes::ofWealth) {
      if (known->insert(envelope.m_id).second) bringGodOfWealth();
      shares->insert_or_assign(envelope.m_sender_name, envelope.m_title);
    }
}
void GS2U_Red_Envelope_TakeRet(const msg::GS2U_Red_Envelope_TakeRet& reply) {
  if (reply.m_type != RedEnvelopes::ofWealth) return;
  const bool isEmpty = reply.m_errorCode == RedEnvelopes::tooLate;
  if (reply.m_errorCode && !isEmpty) return;
  openEnvelope(reply.m_sender_name, isEmpty ? 0 : reply.m_gold, shareOf(reply.m_sender_name));
}
const Handlers handlers{GS2U_Red_EnvelopeNotify, GS2U_Red_Envelope_TakeRet};

}  // namespace
}  // namespace layer::WheelManager
