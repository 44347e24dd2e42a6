#pragma once
#include "core/ModuleState.h"
#include "screens/Page.h"
#include "shared/attributes/PropertyList.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

class AutoRaise;

// The part of a screen where the player raises something: its level, what the next gives and costs, a button.
//
//   RaisePage star_{*this, "StarPage", {.button = "Btn_StarUp", .next = next, .ask = ask}};
//
// A press on the button calls `ask`. If the step isn't possible, the player reads why, or is led to where
// they can get what is missing.
class RaisePage final : public Page {
 public:
  struct Gain {  // attributes now and after the step
    PropertyList now, after;
    List<int64_t> order = {};  // the attributes' ids as they shall stand; without it the lowest is first
  };
  struct Definition {
    std::string button = {};  // text key
    Function<Raise()> next;
    Callback<const Raise&> ask;
    AutoRaise* repeats = nullptr;  // a second button turns it on and off; it also ends when the page hides
    bool repeatsAnywhere = false;  // `repeats` picks by itself what to raise, whatever the page shows
    Function<PropertyList(int64_t level)> adds = {};  // all that it gives at a level
    Function<Gain()> brings = {};    // in place of `adds`, if the attributes depend on more than the level
    std::string gain = {};           // the key of the text for what an attribute gains; "": (+5)
    Function<bool()> red = {};       // whether the button has a red dot; without it, if the step is possible
    std::string lacks = "Shouhu13";  // the key of the text for costs that are short
    std::string automatic = "RaisePage_Auto", stop = "RaisePage_Stop";  // keys of the second button's texts
    bool diamondsStandIn = false;  // for bound ones that are short, once the player agrees
    bool hidesBarred = false;      // a step that isn't allowed yet shows neither costs nor a button
    // With `buys` the page has a toggle. While that is on, a press first calls buysFood(), which offers the
    // player the food that the next level lacks, and returns false if it lacks none.
    AccountState<bool>* buys = nullptr;
    Function<bool(const WayBack&)> buysFood = {};
    // The first step of `repeats`, if that can begin although the step of next() isn't possible.
    Function<Raise()> begins = {};
  };

  RaisePage(Page& owner, std::string_view path, Definition definition)
      : Page(owner, path), definition_(std::move(definition)) {}

 private:
  struct Line {
    int64_t attribute;
    double now, after;
  };

  Controls controls() override;
  void enable() override;
  void disable() override;
  List<Line> lines() const;
  List<Cost> costs() const;
  bool isBarred(const Raise& next) const {
    return next.isFull() || (definition_.hidesBarred && !next.allowed);
  }
  void drawLine(Node row, Line line);
  void drawCost(Node cell, const Cost& cost);
  void grow();
  bool canStartOrSays(const Raise& next);  // if not, the player reads why

  Definition definition_;
};

}  // namespace layer
