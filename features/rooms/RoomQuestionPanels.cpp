/*
 * Puts a question with two answers: agreeing closes the panel and runs the question's callback,
 * quitting only closes it. One class serves all four screens under aliases, so a change to it
 * reaches each of them.
 */
#include "features/rooms/RoomManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"

namespace layer {

using namespace RoomManager;

namespace {

// Asks the player a RoomQuestion.
class Question final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([this] { return asked_.text; })},
        {"Btn_Sure", label("SURE"), press([this] {
           // Copied first, as the callback may show another question here and overwrite asked_
           // while it runs.
           const auto sure = asked_.sure;
           Close();
           sure();
         })},
        {"Btn_Quit", press(&Question::Close)},
    };
  }
  RoomQuestion asked_;

 public:
  void Show(const RoomQuestion& asked) { asked_ = asked; }
};
using Gone = Question;
using Warning = Question;
using Creation = Question;
using Friends = Question;

}  // namespace

SCREEN(MasterGoneQuestion, Gone)
SCREEN(DungeonAdviceQuestion, Warning)
SCREEN(CreateRoomQuestion, Creation)
SCREEN(BefriendRoomQuestion, Friends)

}  // namespace layer
