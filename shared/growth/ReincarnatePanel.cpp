/*
 * Shows what a reincarnation asks for and what it changes: its conditions, the old and new limits,
 * and the attributes it adds. Show keeps a copy of the Reincarnation, and both the controls and
 * the closures of the page read that copy. Each `changed` event leads to refresh, which closes the
 * panel once the next raise is full and redraws it otherwise.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/growth/Growth/Reincarnation.h"
#include "shared/screens/RaisePage.h"

namespace layer {
namespace {

class ReincarnationPanel final : public PanelScript {
  struct Limit {
    std::string_view textKey;
    // Refers to a list in the row of `reincarnation_` and copies nothing, so a Limit must not
    // outlive that row.
    const List<int64_t>& most;
  };

  Controls controls() override {
    return {
        {"Btn_Quit", press(&ReincarnationPanel::Close)},
        {"Title", label("GrowthPanel_Reincarnate")},
        {"Conditions", copies(
                           "Condition", [this] { return reincarnation_.row.Condition; },
                           [](Node row, const List<int64_t>& condition) {
                             // Element 1 completes the key and element 2 goes into the text: {x,
                             // 3, 50} gives "GrowthPanel_Condition3" with 50.
                             row.child("Text").setText(ScriptCallHost::phrase(
                                 str("GrowthPanel_Condition", condition[1]), condition[2]));
                           })},
        {"Limits", copies("Limit", &ReincarnationPanel::limits, &ReincarnationPanel::drawLimit)},
    };
  }
  void awake() override { page_.turnOn(true); }
  // Leaves out lists with fewer than two entries, because drawLimit reads entries 0 and 1
  // unchecked.
  List<Limit> limits() const {
    List<Limit> all;
    for (const Limit& limit :
         {Limit{"GrowthPanel_Level", reincarnation_.row.LevelMax},
          Limit{"GrowthPanel_Stars", reincarnation_.row.StarMax},
          Limit{"GrowthPanel_Awakening", reincarnation_.row.AwakenMax}})
      if (limit.most.size() > 1) all.push_back(limit);
    return all;
  }
  void drawLimit(Node row, const Limit& limit) {
    row.child("Name").setText(ScriptCallHost::phrase(limit.textKey));
    row.child("Now").setText(limit.most[0]);
    row.child("After").setText(limit.most[1]);
  }
  void refresh() {
    if (reincarnation_.next().isFull()) Close();
    else redraw();
  }

  Reincarnation reincarnation_;
  RaisePage page_{
      *this,
      "Page",
      {.button = "GrowthPanel_Reincarnate",
       .next = [this] { return reincarnation_.next ? reincarnation_.next() : Raise(); },
       .ask = [this] { reincarnation_.ask(); },
       .brings =
           [this] {
             RaisePage::Gain gain;
             gain.after.addRows(reincarnation_.row.AttrAdd);
             return gain;
           }}};

 public:
  void Show(const Reincarnation& reincarnation) {
    // Stored first, because refresh and the page read the member and not the argument.
    reincarnation_ = reincarnation;
    on(reincarnation.changed, &ReincarnationPanel::refresh);
  }
};

}  // namespace

SCREEN(ReincarnatePanel, ReincarnationPanel)

}  // namespace layer
