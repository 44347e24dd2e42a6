#pragma once
#include "core/ModuleState.h"
#include "screens/Page.h"
#include "shared/attributes/PropertyList.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

class AutoRaise;

// The part of a screen where something is raised: its level, what the next one brings and costs, and the
// button.
//
//   RaisePage star_{*this, "StarPage", {.button = "Btn_StarUp", .next = next, .ask = ask}};
//
// A press on the button asks for the step. When it can't be taken, it says why, or leads to where what is
// missing can be got.
class RaisePage final : public Page {
 public:
  struct Gain {  // attributes now and after the step
    PropertyList now, after;
    List<int64_t> order = {};  // in which they stand, if not by their ids
  };
  struct Definition {
    std::string button = {};  // text key
    Function<Raise()> next;
    Callback<const Raise&> ask;
    AutoRaise* repeats = nullptr;                     // ends when the page hides
    bool repeatsAnywhere = false;                     // it picks what it raises, whatever the page shows
    Function<PropertyList(int64_t level)> adds = {};  // what it has brought by a level
    Function<Gain()> brings = {};                     // where the level alone doesn't tell that
    std::string gain = {};                            // the text for what an attribute gains; "" writes (+5)
    Function<bool()> red = {};                        // where the dot asks for more than the step
    std::string lacks = "Shouhu13";                   // the text for costs that are short
    std::string automatic = "RaisePage_Auto", stop = "RaisePage_Stop";  // on the button that repeats
    bool diamondsStandIn = false;  // for bound ones that are short, once the player agrees
    bool hidesBarred = false;      // what is held back shows neither costs nor a button
    // A toggle: with it on, a press offers the food that the level lacks. False: it lacks none.
    AccountState<bool>* buys = nullptr;
    Function<bool(const WayBack&)> buysFood = {};
    Function<Raise()> begins =
        {};  // what repeats, where that can also go on when the next step can't be taken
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
  bool affords(const Raise& next);  // else it is said why not

  Definition definition_;
};

}  // namespace layer
