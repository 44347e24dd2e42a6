#pragma once
#include <gtest/gtest.h>

#include <source_location>

#include "core/codec.h"
#include "core/message.h"
#include "headless/PlayerView.h"

using namespace layer;

// A test plays the game from outside: it gives the layer tables and records of the server, presses what the
// player would press, and reads what the player would see or what the server would get. Texts are those of
// data/texts, unless the test sets others. Each test starts afresh, on a Wednesday at noon, UTC.
class Game : public testing::Test {
 public:
  // Stands between the tests and the game, and changes what they give it, as tools/mutate does. The tests
  // then go on without what they don't find.
  struct Meddler {
    virtual std::string table(std::string text) = 0;
    // May hand the record on to the game.
    virtual void receive(const RecordType& type, const std::string& bytes) = 0;
    virtual void goesOn() = 0;  // time passes in the test, or its player has done something
    virtual void press(std::string_view screen, std::string_view node);
    virtual void back();

   protected:
    ~Meddler() = default;
  };
  static inline Meddler* meddler = nullptr;

  // Where a test last did something. If it fails by an exception, that line is named.
  using Line = std::source_location;
  static inline Line lastStep;

 protected:
  Game();
  // The test fails if a screen sets something anew though nothing has changed, if closed screens have left
  // something behind, or if the log holds an error of which the test hasn't asked by logged().
  ~Game() override;

  static void table(std::string_view name, std::string_view text);  // named as in the schema, without "Data"
  static void text(std::string_view key, std::string_view value);

  // The server.
  template <class Record>
  void receive(const Record& record) {
    receive(Record::type, &record);
  }
  // The first record of that type that the test hasn't read yet.
  template <class Record>
  Record sent(Line at = Line::current()) {
    Record record;
    sent(Record::type, &record, at);
    return record;
  }
  bool sentNothing() const;
  void forgetSent();  // forgets all that was sent until now, such as by the login
  // Each function of the game is locked until the server opens it. This opens some as if they had been open
  // at the login. To open one while the player plays, receive(msg::GS2U_openFunction{.m_funcID = 48}).
  void opens(std::initializer_list<int64_t> functionIds);

  // The player. These find a node by its path or the end of it, and a button also by what is written on it.
  void press(std::string_view screen, std::string_view node, Line at = Line::current());
  static void back();  // the device's back key
  void toggle(std::string_view screen, std::string_view node, Line at = Line::current()) {
    press(screen, node, at);
  }
  void type(std::string_view screen, std::string_view node, std::string_view text, Line at = Line::current());
  void slide(std::string_view screen, std::string_view node, double value, Line at = Line::current());
  void choose(
      std::string_view screen, std::string_view node, std::string_view option, Line at = Line::current());
  std::string read(std::string_view screen, std::string_view node, Line at = Line::current());
  bool sees(std::string_view screen, std::string_view node);
  bool isOpen(std::string_view screen);
  // The text of a node in each row, joined by "|".
  std::string column(
      std::string_view screen, std::string_view list, std::string_view node, Line at = Line::current());
  std::string floatTexts();  // all that haven't been read yet, joined by "|"
  // What the layer has asked of the host's scene since the last call, each with "|" behind it; with a
  // beginning, only what starts so.
  static std::string askedOfScene(std::string_view beginning = {});
  void goForItemAndBack();  // from an open item tip to where the item is found, and back

  void tick(double seconds = 0);  // lets time pass, at least one frame: screens show news only then
  bool logged(std::string_view text);

 private:
  void receive(const RecordType& type, const void* record);
  void sent(const RecordType& type, void* record, Line at);

  std::vector<std::string> asked_;  // errors of which logged() has been asked
};

// A test whose player has that level and stands in the main city.
class InGame : public Game {
 protected:
  // `give` sets tables that the city's screens read: they have to be there before the login.
  explicit InGame(int64_t level = 80, void (*give)() = [] {});

  void money(int64_t type, int64_t amount);
  // Gives the player a stack of that item, or changes its count, and returns its id.
  int64_t own(int64_t itemId, int64_t count = 1, int64_t bag = 1);
};
