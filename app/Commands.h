#pragma once
#include <filesystem>
#include <functional>
#include <iosfwd>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>

#include "app/PlayerProgress.h"
#include "app/StandInServers.h"
#include "headless/ObservedChanges.h"
#include "headless/PlayerView.h"

namespace layer {

// The game as its player and its servers drive it, one line at a time. Play files hold such lines; each
// names one command, and an indented line goes on with the one above.
class Commands {
 public:
  // Starts the game afresh, on a new device; it shows the login.
  explicit Commands(std::ostream& out, bool traces = true);
  ~Commands();

  // They throw what went wrong and what would have worked.
  void run(std::string_view line);
  void play(std::string_view name);  // of a file, or of one in app/plays
  void answerAsAtFirst();            // whatever plays have told the servers to say
  // To somebody who plays by hand: from now on there are tasks, and experience raises the level.
  void handOver();

  bool fights() const { return servers_.fights(); }  // the player does, and the end is still to be told
  std::string whereabouts() const;                   // "Mon 23:50, The market town"

  StandInServers& servers() { return servers_; }
  bool exchange();  // of records between the game and its servers; true when there were any

  // What the last command did that acts in the game.
  const headless::ObservedChanges& happened() const { return happened_; }

  bool quits = false;
  bool explains = false;  // also new log lines, and requests that nobody answers
  bool traces;  // what is for developers: these, names in the code, and what the game sends to its servers
  // Tells only what is this play's own: neither the plays that it goes on from, nor what stands beside the main
  // menu.
  bool brief = false;
  // Somebody watches: a play that tells a story stops at each sentence until this returns, and shows only what
  // changes. When it returns false, the rest goes by unseen.
  std::function<bool()> readsOn;
  // Somebody looks at each button that this play presses itself, just before it does.
  std::function<void(const headless::NamedControl&)> seesPress;

 private:
  struct Command;
  static const Command commands[];
  static const Command* findCommand(std::string_view line);  // nothing: there is none
  bool beginsCommand(std::string_view line) const;
  std::span<const Command> offeredCommands() const;
  const Command& find(std::string_view line) const;
  static bool showsToPlayers(const Command& command);
  void run(const Command& command, std::string_view line);
  void runOrPress(std::string_view line);

  std::string_view pressAllButLast(std::string_view digits);  // that one is left
  std::vector<headless::NamedControl> uncoverControls(std::string_view name, headless::ControlUse use);
  void uncoverNews();
  headless::NamedControl find(
      std::string_view name, headless::ControlUse use);  // asks when several things are called so

  void press(std::string_view button);
  void unfold(Node button, std::string_view menu);
  void type(std::string_view textIntoField);
  void slide(std::string_view sliderToNumber);
  void choose(std::string_view optionFromList);
  void openScreen(std::string_view screen);
  void back(std::string_view);
  void loseConnection(std::string_view);
  void callAsHost(std::string_view functionAndArguments);
  void setPlatform(std::string_view name);
  void putBuffOnPlayer(std::string_view idForSeconds);
  void inspirePlayer(std::string_view column);
  void fall(std::string_view killer);
  void rise(std::string_view);
  void kill(std::string_view experience);
  void addFighter(std::string_view whoWithLife);
  void setDownloaded(std::string_view sizeOfTotal);
  void giveOrEndTask(std::string_view kindAndId);
  void wait(std::string_view seconds);
  void logOut(std::string_view);
  void look(std::string_view);
  void sendFromServer(std::string_view records);
  void winFight(std::string_view);
  void loseFight(std::string_view);
  void endFight(bool won);
  void reachLevel(std::string_view number);
  void setAnswer(std::string_view requestAndRecords);
  void setNamedText(std::string_view nameAndText);
  void say(std::string_view text);
  void expectText(std::string_view text);
  void expectNoText(std::string_view text);
  void expectSent(std::string_view record);
  void showLog(std::string_view);
  void toggleTrace(std::string_view);
  void help(std::string_view);
  void quit(std::string_view);

  bool letServersGoOn();   // true: a fight has ended
  bool bringDueAnswers();  // true: it asks the player something new
  bool isAskedAnew() const;
  void goOn();  // with the player's tasks
  void passQuickly(double seconds);
  void passTime(double seconds);
  void keepTime();     // by hand the servers' clock follows the game's; in plays only wait() lets it go on
  void settle();       // lets everything happen that the last command set off
  void nameScreens();  // those without a title, by what led there
  void recognizeMenus();
  std::string silentGains();
  bool tellChanges();  // what the last command did; true: there was anything to tell
  bool isTold(std::string_view screen) const;
  bool tellShown();
  bool tellClosed();
  bool tellFolded();
  bool tellWayBack();
  bool tellArrival();
  void tellFailures(std::span<const std::string_view> unanswered);  // for developers
  void tellOutcome(const Command& command, bool told);              // it came to that, or to nothing
  void tellStory();                                                 // the same, for a reader
  bool isByHand() const { return byHand_ && playing_.empty(); }     // no play presses now
  bool isStory() const { return story_ != Story::none; }
  bool isHushed() const;
  bool tellsCode() const { return traces && !isStory(); }
  std::string asTold(std::string_view part, std::string_view screen);

  std::ostream& out_;
  StandInServers servers_;
  PlayerProgress playerProgress_{servers_};
  bool byHand_ = false;                         // the game was handed over
  bool knowsFights_ = false;                    // how they end
  bool knowsEnd_ = false;                       // of the characters, with the game
  bool knowsPayment_ = false;                   // that only phones can do it
  std::set<std::string> questions_;             // that stood before the player when time began to pass
  bool isAsked_ = false;                        // by another one, which ended that
  double fightToldAt_ = 0;                      // when the latest one began of which they were told
  int64_t mapToldLast_ = 0;                     // where the player was when they were last told something
  std::pair<int64_t, int64_t> recordsLost_;     // records of the game and of its servers that never arrived
  std::vector<std::filesystem::path> playing_;  // plays that play one another
  headless::ChangeWatch watch_;
  headless::ObservedChanges happened_;
  // The tab, or the entry of the menu, that was pressed last, until its screens have shown; empty if it names none.
  std::optional<std::string> pressedTab_;
  std::string screenOfTab_;       // the screen on which that was, unless it leads to others
  std::string titleOfTabScreen_;  // what that is called: so is a window over it that has no name of its own
  std::vector<std::string> screensAtTabPress_;              // the screens that showed then
  std::map<std::string, std::string, std::less<>> hidden_;  // what stood beside the rest, by name
  std::string unfolded_;                                    // what the latest press would have hidden
  bool isOn_ = false;                                       // a toggle that was on when it was pressed last
  bool typesInto_ = false;            // a field of another screen: the latest press was on its pad
  size_t mostRows_ = 10;              // that are told of a list
  std::string heading_;               // of the screen that was told last
  std::map<int64_t, int64_t> items_;  // whatever the player had then
  int64_t ownerOfItems_ = 0;          // and who that was
  std::string shortTexts_;            // the short texts since the last command

  enum class Story { none, ahead, told, skipped } story_ = Story::none;
  std::string screensAtStoryStart_;              // the screens when a story was opened
  std::string ambiguousCommand_;                 // the command that named several things
  std::vector<headless::NamedControl> choices_;  // those, until the next command
  std::optional<headless::NamedControl> chosen_;
};

}  // namespace layer
