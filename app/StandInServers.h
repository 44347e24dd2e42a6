#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/Answers.h"
#include "headless/Networker.h"
#include "headless/Socket.h"
#include "host/Clock.h"

namespace layer {

// Stands in for the login server and the game server, over sockets on this machine. It keeps the characters of each
// account, and answers requests, and what happens without one, as it is told: app/servers/README.md.
class StandInServers {
 public:
  StandInServers();
  uint16_t loginPort() const { return loginServer_.listener.port(); }

  bool send(std::string_view records);         // false: the player can't pay that
  void raiseLevelTo(int64_t level);            // the player reaches it, and what the tables say opens
  void openReachedFunctions();                 // they began at a level: what has opened by then opens now
  bool raiseLevel();                           // as far as the player's experience goes
  void greet();                                // somebody new, as the answers to NewcomerArrives say
  void beginHour(int64_t hour, bool isToday);  // so many since 1970: as the answers to HourBegins say
  void beginTask(int64_t task);                // as the answer to TaskBegins says
  void endTask(int64_t task);
  bool setBattleValue(int64_t battleValue);
  template <class News>
  News latest() {  // as the player was told last
    return player().latest<News>();
  }
  void welcomeBack();  // after a lost connection: where the player is
  bool fights() const { return fightSince_ > 0; }
  double fightSince() const { return fightSince_; }
  double fightEndTime();    // when nobody does anything about it
  void endFight(bool won);  // the one in which the player is, as the answer to FightEnds says
  const List<int64_t>& victories() {
    return victoryMaps_[player_];
  }  // the maps of the player's, one after the other
  void countVictory(int64_t map) { victoryMaps_[player_].push_back(map); }
  // As time does: a fight that is left alone ends, a map closes, and what was to come later comes.
  bool goOn();
  bool bringDueAnswers(double until = Clock::Now());  // only the latter
  void forgetLaterAnswers();  // what was to come because of a play, but for what is owed
  // From now on. Of several answers the latest counts whose request has those fields: U2GS_MailOp(m_type 2). What
  // happens by itself, such as HourBegins, is answered by all that fit.
  void answer(std::string_view request, std::string_view records);
  void call(std::string_view name, std::string_view text) {
    serverMemory_.namedTexts[std::string(name)] = text;
  }
  void forgetAnswers() { answers_.clear(); }
  // Their own rules come before what plays have had them answer, which holds where they know none.
  void preferOwnAnswers(const std::function<void()>& giveOwn);
  // One with these fields; each is found once.
  std::optional<headless::Record> takeRequest(std::string_view request);
  bool takeIfSent(std::string_view request) { return takeRequest(request).has_value(); }
  void expect(std::string_view record);  // says what it got instead

  std::function<void()> keepsTime = [] {};  // ahead of each answer: an hour may have begun
  // Ahead of a login, which tells how all stands: days may have gone by while the player was away.
  std::function<void(int64_t player)> catchesUp = [](int64_t) {};
  // All that a login tells waits for whoever asks to see it, and may be changed before the player gets it.
  std::function<void(std::vector<headless::Record>&)> seesLogin;
  bool update();                               // true when a request came
  bool refuse();                               // what the game waits for: nobody knows how to do it
  std::vector<std::string_view> unanswered();  // names of requests since it was last asked
  headless::net::Traffic traffic() const;

 private:
  enum FightEnding { told, leftAlone };
  void endFight(bool won, int64_t seconds, FightEnding how);
  struct Server {
    headless::Listener listener;
    headless::Socket client;
  };
  using Record = headless::Record;
  struct Answer {
    const RecordType* type;
    std::string request, records;
    bool isTo(const Record& asked) const;
  };
  bool serve(Server& server);
  const Answer* answerTo(const Record& request) const;
  void giveAllAnswers(std::string_view event, double at = Clock::Now());  // as all its answers say
  void giveLatestAnswer(std::string_view event);                          // as the latest one says that fits
  void send(const Record& record);
  AnswerContext contextOf(const Record& request) { return contextOf(request, Clock::Now()); }
  AnswerContext contextOf(const Record& request, double at);
  std::string characters(const Record& request) const;
  bool isNameTaken(const Record& request) const;  // by another one than is being made
  Character& player();
  int64_t strength();  // the player's battle value, and what makes them stronger in this fight
  double closingTime(int64_t map);
  int64_t battleValueAgainst(int64_t map);  // what they need there when they leave a fight alone

  Server loginServer_, gameServer_;
  std::map<int64_t, Character> characters_;
  std::map<std::string, List<int64_t>, std::less<>> accounts_;
  std::string account_;
  int64_t player_ = 0;
  bool wasSilent_ = false;  // to a request
  double fightSince_ = 0;   // 0: the player is at peace
  double closesAt_ = 0;     // the map where they are; 0: it doesn't
  std::map<int64_t, List<int64_t>> victoryMaps_;
  struct DueAnswer {
    double at;
    std::string records, one;
    Record request;
    int64_t player;
    bool isOwed;  // else only until the player asks for the same again, or leaves the game
  };
  std::vector<DueAnswer> due_;
  std::vector<Answer> answers_;
  std::vector<std::string_view> unanswered_;
  std::vector<Record> requests_;                  // that nobody has asked about yet
  std::optional<std::vector<Record>> heldLogin_;  // of the login that is being answered
  ServerMemory serverMemory_;
};

}  // namespace layer
