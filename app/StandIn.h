#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "headless/Networker.h"
#include "headless/Socket.h"

// Stands in for the login server and the game server, over sockets on this machine. It knows no rules but what
// opens at which level: it sends the records it is told to, at once or in answer to a request. They are written as
//   GS2U_BuyDungeonCountResult(m_maxFightCount {m_count}) GS2U_currency_update(m_currency (m_id 0, m_value 450))
// where {m_count} is that field of the request or, if it has none, of the latest one that had; {port} is where
// the game server listens, {level} the player's level, and {functions} what is open to them at that level.
class StandIn {
 public:
  uint16_t loginPort() const { return login_.listener.port(); }

  void send(std::string_view records);
  void grow(int64_t level);  // the player reaches it, and what the tables say opens
  // From now on. Of several answers the latest counts whose request has those fields: U2GS_MailOp(m_type 2)
  void answer(std::string_view request, std::string_view records);
  void forgetAnswers() { answers_.clear(); }
  void expect(std::string_view record);  // that it got one with these fields; each is found once

  bool update();                               // true when a request came
  std::vector<std::string_view> unanswered();  // names of requests since it was last asked
  headless::net::Traffic traffic() const;

 private:
  struct Server {
    headless::Listener listener;
    headless::Socket client;
  };
  struct Request {
    const RecordType* type;
    std::string bytes;
  };
  bool serve(Server& server);
  std::vector<headless::Record> written(std::string_view records, const Request& request) const;
  std::string valueOf(std::string_view field, const Request& request) const;

  Server login_, game_;
  int64_t level_ = 1;
  struct Answer {
    const RecordType* type;
    std::string request, records;
  };
  std::vector<Answer> answers_;
  std::vector<std::string_view> unanswered_;
  std::vector<Request> requests_;                         // that nobody has asked about yet
  std::map<std::string, std::string, std::less<>> told_;  // the latest value of each field in any request
};
