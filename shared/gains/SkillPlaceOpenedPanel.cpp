/*
 * Shows that a new place for a skill has opened, together with the spirit the places belong to and
 * up to six places. Show takes the text, the spirit and the places from the Growable of the given
 * kind, and the entries in changes() draw them.
 */
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/growth/Growable.h"
#include "shared/models/Showcase.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

using Place = Growable::Place;

class PlaceOpenedPanel final : public Showcase {
 public:
  PlaceOpenedPanel() : Showcase({.sound = "*yangchengshengxin"}) {}

 private:
  Controls changes() override {
    Controls all{
        {"Title", label("AutoExport2293")},
        {"ComUI_headline_mod", label("AutoExport2293")},
        {"Notice", label("AutoExport1200")},
        {"ComUI_text_tips", says([this] { return tip_; })},
    };
    // The nodes count from 1, so place 0 goes to SoulSkill_Btn1. With four places, the fifth and
    // sixth node are hidden; the check against the size comes first, so no missing place is read.
    for (int64_t i = 0; i < 6; ++i)
      all.push_back({str("SkillNode/SoulSkill_Btn", i + 1), Trait{.draw = [this, i](Node node) {
                       bool isShown = i < places_.size() && places_[i].isShown;
                       node.setActive(isShown);
                       if (isShown) drawPlace(node, places_[i]);
                     }}});
    return all;
  }
  static void drawPlace(Node node, const Place& place) {
    // A place is closed, free or taken: closed shows when it opens, free shows the Add node and no
    // text, taken shows its level.
    bool isFree = place.isOpen && !place.skill;
    node.child("Add").setActive(isFree);
    node.child("bg").setActive(!isFree);
    node.child("Text").setText(!place.isOpen ? place.whenOpens : isFree ? "" : str("Lv.", place.level));
    ItemDisplay::showSkill(
        node.child("Icon"), {.type = place.type,
                             .id = place.isOpen ? place.skill : 0,
                             .press = [] {},
                             .isLocked = !place.isOpen});
  }

  std::string tip_;
  List<Place> places_;

 public:
  void Show(WhatGrows grown) {
    const Growable::Definition& kind = Growable::of(grown);
    tip_ = ScriptCallHost::phrase(kind.placeOpened);
    // Emptied first, so that the places of an earlier call don't remain if asking for the new ones
    // fails.
    places_ = {};
    guarded([&] { present(kind.spirit()); });
    guarded([&] { places_ = kind.places(); });
  }
};

}  // namespace

SCREEN(CommonUI::SkillPlaceOpenedPanel, PlaceOpenedPanel)

}  // namespace layer
