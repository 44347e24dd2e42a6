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

// Runs the game by commands: what the player does, what the servers send, what the engine does. Play files
// hold one command on each line; an indented line continues the one above.
class Commands {
 public:
  // Starts the game afresh, on a new device; it shows the login.
  explicit Commands(std::ostream& out, bool traces = true);
  ~Commands();

  // run() and play() throw an error that says what went wrong, and what would have worked.
  void run(std::string_view line);
  void play(std::string_view name);  // a file, or the play of that name in app/plays
  void answerAsAtFirst();            // gives the servers the answers of app/servers again
  // From now on a person plays: they get tasks, their experience raises their level, and all words that they
  // type may also name a button.
  void handOver();

  bool isPlayerFighting() const { return servers_.isPlayerFighting(); }  // in a fight that hasn't ended
  std::string whereabouts() const;                                       // "Mon 23:50, The harbour"
  const std::string& latestCommand() const { return latestCommand_; }
  bool asksWhichOne() const { return !choices_.empty(); }  // that fits several things

  StandInServers& servers() { return servers_; }
  // Delivers what the game and its servers have sent to each other. False: there was nothing.
  bool exchange();

  // What came of the latest command that changes something in the game.
  const headless::ObservedChanges& happened() const { return happened_; }

  // The player wants to leave the program.
  bool quits = false;
  // With `traces`: also prints errors of the log, and requests that have no answer.
  bool tellsFailures = false;
  // Prints what developers want to see: what the game sends, and how the code calls screens and buttons.
  bool traces;
  // Prints only what this play itself does: neither the plays that it begins with, nor the main menu.
  bool brief = false;
  // Set when somebody reads along: a play that tells a story calls it after each sentence, and goes on when
  // it returns. After false the rest of the story isn't printed.
  std::function<bool()> waitForReader;
  // Called with each button that a play presses, just before; not for the plays that this one begins with.
  std::function<void(const headless::NamedControl&)> beforePress;

 private:
  struct Command;
  static const Command commands[];
  static const Command* findCommand(std::string_view line);  // nullptr: there is none
  bool beginsCommand(std::string_view line) const;
  std::span<const Command> offeredCommands() const;
  const Command& find(std::string_view line) const;
  static bool showsToPlayers(const Command& command);
  void run(const Command& command, std::string_view line);
  void runOrPress(std::string_view line);

  // Presses the keys of a pad for all digits of a number but the last, which it returns.
  std::string_view pressAllButLast(std::string_view digits);
  std::vector<headless::NamedControl> uncoverControls(std::string_view name, headless::ControlUse use);
  void uncoverNews();
  // Throws a question to the player when several controls have that name.
  headless::NamedControl find(std::string_view name, headless::ControlUse use);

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
  void walk(std::string_view);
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

  bool letServersGoOn();   // true: a fight has ended by that
  bool bringDueAnswers();  // true: the player is asked something new
  bool isAskedAnew() const;
  void goOn();  // lets servers and tasks react to what was typed by hand
  void passQuickly(double seconds);
  void passTime(double seconds);
  // Sets the servers' clock to the game's. Only used by hand: in plays that clock moves only in wait() and
  // while maps load.
  void keepTime();
  void settle();       // lets time pass until nothing more follows from the last command
  void nameScreens();  // names screens that have no title after the button that led there
  void recognizeMenus();
  std::string takeSilentGains();
  bool tellChanges();  // prints what has changed; false: nothing
  bool isTold(std::string_view screen) const;
  bool tellShown();
  bool tellClosed();
  bool tellFolded();
  bool tellWayBack();
  bool tellArrival();
  void tellFailures(std::span<const std::string_view> unanswered);  // requests without an answer, and errors
  // Prints what the screens don't show: a fight, a way, or that nothing has happened.
  void tellOutcome(const Command& command, bool hasPrinted);
  void tellStory();  // prints what has changed, as a reader of a story sees it
  bool isByHand() const { return byHand_ && playing_.empty(); }  // a person types, and no play runs
  bool isStory() const { return story_ != Story::none; }
  bool isHushed() const;
  bool tellsCode() const { return traces && !isStory(); }
  std::string asTold(std::string_view part, std::string_view screen);

  std::ostream& out_;
  StandInServers servers_;
  PlayerProgress playerProgress_{servers_};
  bool byHand_ = false;              // handOver() was called
  bool knowsFights_ = false;         // the player has read how a fight ends
  bool knowsEnd_ = false;            // the player has read that the characters are gone once the program ends
  bool knowsPayment_ = false;        // the player has read that nobody can pay real money here
  std::set<std::string> questions_;  // the questions that showed when the player began to wait
  bool isAsked_ = false;             // a new question has ended the waiting
  double fightToldAt_ = 0;           // when the latest fight began that was announced
  int64_t mapToldLast_ = 0;          // the map on which the player was at the latest output
  std::pair<int64_t, int64_t> recordsLost_;     // records of the game, and of its servers, that got lost
  std::vector<std::filesystem::path> playing_;  // the plays that run now, each begun by the one before it
  headless::ChangeWatch watch_;
  headless::ObservedChanges happened_;
  // What to call the screen that the latest press opens, if it has no title. Empty: the button doesn't say.
  // Nothing once the screens have their names.
  std::optional<std::string> nameForNextScreen_;
  // The screen with the button pressed last. Empty for tabs, menus and others that lead on to further
  // screens.
  std::string pressedScreen_;
  // Its title. A window without a title that opens over it is called the same.
  std::string pressedScreenTitle_;
  std::vector<std::string> screensAtPress_;  // the screens that showed at the latest press
  // Texts of menus and the like from before they were hidden, by their screens' names: shown again, they are
  // no news.
  std::map<std::string, std::string, std::less<>> hidden_;
  std::string unfolded_;              // the part of the menu that the latest press was about to fold up
  bool isOn_ = false;                 // the toggle pressed last was on before
  bool typesInto_ = false;            // the latest press was on a pad that types into another screen's field
  size_t mostRows_ = 10;              // how many rows of a list are printed at most
  std::string heading_;               // the title that was printed last
  std::map<int64_t, int64_t> items_;  // how many the player had of each item at the latest output
  int64_t ownerOfItems_ = 0;          // the id of that player
  std::string shortTexts_;            // short texts that have passed by since the latest command

  // `ahead`: a play that tells a story runs, but nothing is printed until its first sentence.
  enum class Story { none, ahead, told, skipped } story_ = Story::none;
  std::string screensAtStoryStart_;  // the screens from before the story
  // The latest command; it runs again once the player has chosen between things of one name.
  std::string latestCommand_;
  std::vector<headless::NamedControl> choices_;  // these things; only the next command may choose one
  std::optional<headless::NamedControl> chosen_;
};

}  // namespace layer
