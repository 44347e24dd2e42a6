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

// Takes the place of the login server and the game server, over sockets on this machine. Keeps the characters
// of each account, and answers requests and events as app/servers/README.md describes.
class StandInServers {
 public:
  StandInServers();
  uint16_t loginPort() const { return loginServer_.listener.port(); }

  bool send(std::string_view records);  // carries out an answer now; false: the player can't pay for it
  void raiseLevelTo(int64_t level);     // also opens the functions of the levels up to that one
  void openReachedFunctions();          // for a character who began above level 1
  bool raiseLevel();       // to the one that the player's experience suffices for; false: it hasn't changed
  void welcomeNewcomer();  // the player is new: gives the answers to NewcomerArrives
  // Gives the answers to HourBegins. The hour is counted since 1970.
  void beginHour(int64_t hour, bool isToday);
  void beginTask(int64_t task);  // gives the answer to TaskBegins
  void endTask(int64_t task);
  bool setBattleValue(int64_t battleValue);
  template <class News>
  News latest() {  // the latest record of that kind that the player was sent
    return player().latest<News>();
  }
  bool hasDone(std::string_view deed) { return player().hasDone(deed); }
  void welcomeBack();  // after a lost connection: sends the player back to their map
  bool isPlayerFighting() const { return fightSince_ > 0; }
  double fightSince() const { return fightSince_; }
  double fightEndTime();    // when the fight ends if nobody wins or loses it before
  void endFight(bool won);  // ends the player's fight, and gives the answer to FightEnds
  // The maps on which the player has won, in that order.
  const List<int64_t>& victories() { return victoryMaps_[player_]; }
  void countVictory(int64_t map) { victoryMaps_[player_].push_back(map); }
  // Does what is due by now: ends a fight that was left alone, closes a map, and gives the answers that were
  // to come later. True when there was anything.
  bool goOn();
  bool bringDueAnswers(double until = Clock::Now());  // only gives the answers that were to come later
  void forgetLaterAnswers();  // drops requests and answers that a play has left, but for those that are owed
  // Adds an answer. Of several to one request the latest counts whose fields are those of the request:
  // U2GS_MailOp(m_type 2). Of events such as HourBegins all answers count that fit.
  void addAnswer(std::string_view request, std::string_view records);
  void nameText(std::string_view name, std::string_view text) {
    serverMemory_.namedTexts[std::string(name)] = text;
  }
  void forgetAnswers() { answers_.clear(); }
  // From now on the answers given in `giveOwn` win; those that plays have set remain only for requests that
  // have no other.
  void preferOwnAnswers(const std::function<void()>& giveOwn);
  // Finds a request with these fields among those that have come, and removes it.
  std::optional<headless::Record> takeRequest(std::string_view request);
  bool takeIfSent(std::string_view request) { return takeRequest(request).has_value(); }
  void expect(std::string_view record);  // throws, and says what came instead, if there was no such request

  // Called before each request is answered: a new hour may have begun meanwhile.
  std::function<void()> beforeAnswer = [] {};
  // Called before a login is answered: hours and days may have passed while the player was away.
  std::function<void(int64_t player)> beforeLogin = [](int64_t) {};
  // Called with all records of a login before they are sent. It may change them.
  std::function<void(std::vector<headless::Record>&)> changeLogin;
  bool update();  // answers all requests that have come; false: there were none
  // Refuses the request that the game waits for, as there is no answer to it. False: it waits for none.
  bool refuse();
  // Names of requests that had no answer, since the last call.
  std::vector<std::string_view> takeUnanswered();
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
  void giveAllAnswers(std::string_view event, double at = Clock::Now());  // all answers to it
  void giveLatestAnswer(std::string_view event);                          // the latest answer to it that fits
  void send(const Record& record);
  AnswerContext contextOf(const Record& request) { return contextOf(request, Clock::Now()); }
  AnswerContext contextOf(const Record& request, double at);
  std::string characters(const Record& request) const;
  bool isNameTaken(const Record& request) const;  // by a character that exists already
  Character& player();
  int64_t strength();  // the player's battle value, raised by the buffs of this fight
  double closingTime(int64_t map);
  int64_t battleValueAgainst(int64_t map);  // a fight that is left alone is won with at least that much

  Server loginServer_, gameServer_;
  std::map<int64_t, Character> characters_;
  std::map<std::string, List<int64_t>, std::less<>> accounts_;
  std::string account_;
  int64_t player_ = 0;
  bool wasSilent_ = false;  // some request got no answer since the last refuse()
  double fightSince_ = 0;   // when the fight began; 0: the player isn't in one
  double closesAt_ = 0;     // when the activity on the player's map ends; 0: none runs there
  std::map<int64_t, List<int64_t>> victoryMaps_;
  struct DueAnswer {
    double at;
    std::string records, one;
    Record request;
    int64_t player;
    bool isOwed;  // else dropped when the player asks the same again, or leaves the game
  };
  std::vector<DueAnswer> due_;
  std::vector<Answer> answers_;
  std::vector<std::string_view> unanswered_;
  std::vector<Record> requests_;                  // that takeRequest() hasn't found yet
  std::optional<std::vector<Record>> heldLogin_;  // the records of the login that is being answered
  ServerMemory serverMemory_;
};

}  // namespace layer
