#pragma once
#include <string>
#include <string_view>

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "shared/screens/gates.h"

namespace layer {

// A button that a feature adds to the main menu. The feature declares it in its own source:
//
//   const MainMenuEntry entry{{.name = "BourseBtn", .gate = {124}, .red = isRedPoint}};
//
// The main menu asks all entries a few times a second, and after each press of a button, whether they
// have changed.
class MainMenuEntry : public Registered<MainMenuEntry> {
 public:
  enum Area { top, bottom, activities, dungeons, strip };  // strip: for buttons that come and go

  struct Button {  // what the button shows at the moment
    std::string text = {}, icon = {};
    bool red = false;
    Callback<> press = {};
    bool effect = false;  // it sparkles
    // The two texts below its name, asked each second: whether it has begun, and the time left or the like.
    Function<std::string()> state = {}, says = {};
  };

  struct Definition {
    std::string_view name = {};  // decides its place among the others: see `order` in the source
    // The function of the gate gives the text, the icon and the screen that a press opens.
    Gate gate = {};
    Area area = top;
    Function<bool()> shows = {};  // a further condition, besides the gate
    Function<bool()> red = {};
    Callback<> press = {};                          // replaces the screen of the function
    std::string_view textKey = {};                  // replaces the name of the function
    Function<std::string()> state = {}, says = {};  // the texts below the name: see Button
    Function<List<Button>()> buttons = {};  // replaces the one button, where there may be several or none
    Callback<Node> drawn = {};              // called with the button's node whenever it is drawn
  };

  explicit MainMenuEntry(Definition definition, std::source_location at = std::source_location::current());

  List<Button> buttons() const;  // none while the gate is closed or there is nothing to show

  const Definition definition;
};

}  // namespace layer
