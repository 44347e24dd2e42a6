/*
 * Shows a text and runs the stored callback if the player agrees; quitting drops it. The four
 * screens differ in name only, since their classes are aliases of one.
 */
#include "features/rooms/RoomManager.h"
#include "screens/Asks.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace RoomManager;

namespace {

// A text, and what comes of agreeing.
class Question final : public PanelScript, public Asks {
  Controls controls() override {
    return {
        {"Text", says([this] { return asked_.text; })},
        {"Btn_Sure", label("SURE"), press([this] {
           // The copy keeps the callback alive through Close, and through a new Show that it may
           // cause itself.
           const auto sure = asked_.sure;
           Close();
           sure();
         })},
        {"Btn_Quit", press(&Question::Close)},
    };
  }
  Asked asked_;

 public:
  void Show(const Asked& asked) { asked_ = asked; }
};
using Gone = Question;
using Warning = Question;
using Creation = Question;
using Friends = Question;

}  // namespace

SCREEN(LeaderGoneWarning, Gone)
SCREEN(SquardWarning, Warning)
SCREEN(CreatSquardPanel, Creation)
SCREEN(SquardAddFriend, Friends)

}  // namespace layer
