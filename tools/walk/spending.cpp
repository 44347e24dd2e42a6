/*
 * Puts the game through a mishap around a press and reports what it then does unasked. Sent
 * requests gather in one shared list, which takeSpending empties, and time moves on in frames of
 * fixed length. goThrough needs both: what the press itself has sent is dropped before the mishap,
 * so whatever costs something after the wait was sent without a press. Nothing is put back
 * afterwards, which is why the walk calls it in a copy of the game.
 */
#include "tools/walk/spending.h"

#include <regex>

#include "core/codec.h"
#include "core/eventHub.h"
#include "headless/Frame.h"
#include "schema/ChatManager.h"
#include "schema/GameMessageManager.h"
#include "schema/MailManager.h"
#include "shared/notices/Chat.h"
#include "tools/walk/buttonsAndScreens.h"

namespace layer::walk {
namespace {

namespace net = headless::net;

// The frame in between lets the game run once without a connection. After "offline" the connection
// is already down, and this brings it back.
void connectAnew() {
  net::setReady(false);
  pass(aFrame);
  net::setReady(true);
  eventHub::emit(message::reconnected);
}
void sendAnother(const RecordType& request) {
  constexpr int64_t other = 987654;
  auto record = request.make();
  // Relies on the order of FieldKind: each kind before f32 is written as 64 bits, so a kind added
  // there must be stored that way.
  for (const Field& field : request.shape.fields)
    if (field.kind < FieldKind::f32)
      *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + field.offset) = other;
  message::sendUntyped(request, record.get(), quietly);
}

void goOffline(const RecordType&) { net::setReady(false); }
void doNothing(const RecordType&) {}

constexpr Situation all[] = {
    {"refused", doNothing, refuseSomething}, {"silent", doNothing, [] { pass(10); }},
    {"lost", doNothing, connectAnew},        {"offline", goOffline, connectAnew},
    {"busy", sendAnother, refuseSomething},
};

}  // namespace

std::span<const Situation> situations() { return all; }
void refuseSomething() { net::receive(msg::GS2U_GenErrorNotify{.m_errorCode = 77}); }

void goThrough(
    const Situation& situation, const RecordType& request, const Function<void()>& press,
    const Function<void(const std::string&)>& tells) {
  const auto before = screens();
  situation.beforePress(request);
  press();
  takeSpending();
  // Taken before the mishap, so that a screen the press opens at once isn't reported.
  const auto pressed = screens();
  situation.afterPress();
  pass(3);  // a request that costs something may be held back for that long
  for (const auto& name : screens())
    if (!before.contains(name) && !pressed.contains(name)) tells(str("opens ", name));
  if (const auto names = takeSpending(); !names.empty()) tells(str("goes on by itself with ", joined(names)));
}

bool costs(const headless::Record& request) {
  const RecordType* type = findRecord(request.id);
  if (!type || !type->awaited.costs) return false;
  const auto read = [&](auto record) {
    decode(request.bytes, type->shape, &record);
    return record;
  };
  switch (request.id) {  // these cost something only with certain fields
    case msg::U2GS_MailOp::id: return read(msg::U2GS_MailOp{}).m_type != 0;  // 0: only reads it
    case msg::U2GS_ChatInfo::id: {
      const int64_t channel = read(msg::U2GS_ChatInfo{}).m_channelID;
      return channel == ChatManager::Channel_Trumpet || channel == ChatManager::Channel_CrossServer;
    }
    default: return true;
  }
}
// Empties the whole list, free requests included. A name sent twice appears once.
std::set<std::string> takeSpending() {
  std::set<std::string> names;
  for (const auto& request : std::exchange(net::sentRecords(), {}))
    if (costs(request)) names.emplace(findRecord(request.id)->name());
  return names;
}

// Matches anywhere in the name, and case counts: "List" fits, "list" doesn't.
bool isQuestion(std::string_view request) {
  static const std::regex words(
      "[gG]et|[iI]nfo|Query|List|Refresh|AshuraState|CloseGAUI|DailyPackageReq|GCResult|GuideReq|BankSelf|"
      "YanMoRank|XOUIRank");
  return std::regex_search(request.begin(), request.end(), words);
}

// Runs whole frames, so it may end slightly late; a moment already reached runs none.
void passUntil(double moment) {
  while (headless::elapsed() < moment) headless::runFrame(aFrame);
}
void pass(double seconds) { passUntil(headless::elapsed() + seconds); }
// The set is sorted, so equal sets give equal texts, which the walk compares between copies.
std::string joined(const std::set<std::string>& names) {
  std::string all;
  for (const auto& name : names) all += str(all.empty() ? "" : " ", name);
  return all;
}

}  // namespace layer::walk
