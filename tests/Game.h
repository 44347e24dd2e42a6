#pragma once
#include <gtest/gtest.h>

#include "core/codec.h"
#include "core/message.h"
#include "headless/PlayerView.h"

using namespace layer;

// A test plays the game from outside: it gives the layer tables and server records, presses what the player would
// press, and reads what the player would see or the server would get. The texts are those of data/texts, unless the
// test gives others. Each test starts afresh, on a Wednesday at noon, UTC.
class Game : public testing::Test {
 public:
  // Somebody between the tests and the game who changes what they give it, as tools/mutate does. Tests then go
  // on without what they don't find.
  struct Meddler {
    virtual std::string table(std::string text) = 0;
    virtual void receive(const RecordType& type, const std::string& bytes) = 0;  // hands it on, or doesn't
    virtual void goesOn() = 0;  // time passes in the test, or its player does something
    virtual void press(std::string_view screen, std::string_view node);
    virtual void back();

   protected:
    ~Meddler() = default;
  };
  static inline Meddler* meddler = nullptr;

 protected:
  Game();
  ~Game() override;  // fails when closed screens left something behind, or an error stands in the log that
                     // the test didn't ask for with logged()

  static void table(std::string_view name, std::string_view text);  // as schemas call it, without "Data"
  static void text(std::string_view key, std::string_view value);

  // The server.
  template <class Record>
  void receive(const Record& record) {
    receive(Record::type, &record);
  }
  template <class Record>
  Record sent() {  // the first one of that kind that wasn't read yet
    Record record;
    sent(Record::type, &record);
    return record;
  }
  bool sentNothing() const;
  void forgetSent();  // what the login asked for
  // Each function of the game is locked until the server opens it. These are open as well from now on, as if they had
  // been at the login. To have one open while the player plays, receive(msg::GS2U_openFunction{.m_funcID = 48}).
  void opens(std::initializer_list<int64_t> functionIds);

  // The player. A node is named by its path or the end of it, a button also by what is written on it.
  void press(std::string_view screen, std::string_view node);
  static void back();  // the device's key
  void toggle(std::string_view screen, std::string_view node) { press(screen, node); }
  void type(std::string_view screen, std::string_view node, std::string_view text);
  void slide(std::string_view screen, std::string_view node, double value);
  void choose(std::string_view screen, std::string_view node, std::string_view option);
  std::string read(std::string_view screen, std::string_view node);
  bool sees(std::string_view screen, std::string_view node);
  bool isOpen(std::string_view screen);
  std::string column(std::string_view screen, std::string_view list, std::string_view node);  // joined by "|"
  std::string floatTexts();  // joined by "|"; they count as read
  void goForItemAndBack();   // from its tips, to where it is found

  void tick(double seconds = 0);  // at least one frame
  bool logged(std::string_view text);

 private:
  void receive(const RecordType& type, const void* record);
  void sent(const RecordType& type, void* record);

  std::vector<std::string> asked_;  // of the log
};

// A player of that level who stands in the main city.
class InGame : public Game {
 protected:
  // Tables that the city's screens read have to be given before.
  explicit InGame(int64_t level = 80, void (*give)() = [] {});

  void money(int64_t type, int64_t amount);
  // So many from now on, in one stack, whose id it gives.
  int64_t own(int64_t itemId, int64_t count = 1, int64_t bag = 1);
};
