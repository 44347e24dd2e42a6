#pragma once
#include <string>
#include <string_view>

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"
#include "shared/screens/gates.h"

namespace layer {

// What a feature adds to the main menu, told in its own source:
//
//   const MainMenuEntry entry{{.name = "BourseBtn", .gate = {124}, .red = isRedPoint}};
//
// The main menu asks all of them a few times a second, and after each press of one.
class MainMenuEntry : public Registered<MainMenuEntry> {
 public:
  enum Area { top, bottom, activities, dungeons, push };  // push: it comes and goes, on the moving strip

  struct Button {  // as it shows now
    std::string text = {}, icon = {};
    bool red = false;
    Callback<> press = {};
    bool effect = false;                // it sparkles
    Function<std::string()> says = {};  // below its name, each second anew
  };

  struct Definition {
    std::string_view name = {};  // for its place among the others, which `order` in the source lists
    Gate gate = {};              // its function gives the text and icon, and says where a press leads
    Area area = top;
    Function<bool()> shows = {};  // besides the gate
    Function<bool()> red = {};
    Callback<> press = {};                  // in place of the function's own screen
    std::string_view textKey = {};          // in place of the function's name
    Function<std::string()> says = {};      // below it, each second anew
    Function<List<Button>()> buttons = {};  // in place of the one button: as many as the server told of
    Callback<Node> drawn = {};              // hears of its node whenever it is drawn
  };

  explicit MainMenuEntry(Definition definition, std::source_location at = std::source_location::current());

  List<Button> buttons() const;  // none while it is locked, switched off or has nothing to show

  const Definition definition;
};

}  // namespace layer
