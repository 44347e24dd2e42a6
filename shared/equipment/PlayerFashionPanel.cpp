#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/player/Me.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"

namespace layer {

using namespace OlderFashions;
using ScriptCallHost::phrase;

namespace {

// Lists the older fashions that the player has, and the attributes that they add. The chosen one can be
// worn and raised.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Tip", label("PlayerFashionPanel_None"), showsWhile([] { return allFashions().empty(); })},
        {"Fashions", copies("Fashion", &Panel::owned, &Panel::drawFashion)},
        {"Made", showsWhile([] { return !fashionsToMake().empty(); }),
         copies("MadeFashion", fashionsToMake, &Panel::drawMade)},
        {"Btn_Wear", press([this] { wear(chosen_); }), showsWhile([this] { return chosen_ != 0; }),
         greyWhile([this] { return !fitsPlayer(chosen_); }),
         restsOnceChanged([this] { return isWorn(chosen_); })},
        {"Btn_Wear/Text", says([this] {
           return phrase(isWorn(chosen_) ? "PlayerFashionPanel_TakeOff" : "PlayerFashionPanel_Wear");
         })},
        {"Sections", Trait{.draw = [](Node node) { showSections(node, sections()); }}},
    };
  }
  void enable() override {
    redrawsOn(changed, PropertiesManager::fashionsChanged);
    on(&Panel::GS2U_EquipmentUpdate);
    renewChosen();
  }
  void GS2U_EquipmentUpdate(const msg::GS2U_EquipmentUpdate&) { renewChosen(); }
  void renewChosen() {
    if (!findFashion(chosen_)) chosen_ = allFashions().empty() ? 0 : allFashions().begin()->first;
    growth_.turnOn(nextRaise(chosen_).most > 0);
    redraw();
  }

  static bool isWorn(int64_t id) { return isWornBy(PlayerInfo::me().career, id); }
  static List<int64_t> owned() {
    List<int64_t> ids;
    for (const auto& [id, fashion] : allFashions()) ids.push_back(id);
    return ids;
  }
  void drawFashion(Node row, int64_t id) {
    row.child("Name").setText(ItemDisplay::itemName(findFashion(id).orEmpty().m_cfgID));
    row.child("Worn").setActive(isWorn(id));
    row.child("Chosen").setActive(id == chosen_);
    row.setRedPoint(nextRaise(id).can());
    row.onPress(whileHere([this, id] {
      chosen_ = id;
      renewChosen();
    }));
  }

  static void drawMade(Node button, int64_t itemId) {
    const Cost fragments = fragmentsOf(itemId);
    button.child("Text").setText(phrase(
        "PlayerFashionPanel_Make", ItemDisplay::itemName(itemId), fragments.count,
        ItemDisplay::itemName(fragments.item), fragments.held()));
    button.setRedPoint(true);
    button.onPress([itemId] { make(itemId); });
  }

  static List<Section> sections() {
    List<Section> sections;
    const auto adds = PropertiesManager::propsOfFashions();
    for (auto [titleKey, props] :
         {std::pair("PlayerFashionPanel_You", &adds.att),
          {"PlayerFashionPanel_Team", &adds.attTeam},
          {"PlayerFashionPanel_Heroes", &adds.attHero}}) {
      Section section{.title = phrase(titleKey)};
      for (auto [property, value] : *props)
        if (value) section.lines.push_back({phrase(str("AttributeName", property - 1)), str("+", value)});
      if (!section.lines.empty()) sections.push_back(section);
    }
    return sections;
  }

  int64_t chosen_ = 0;
  KeptChoice kept_{*this, "Fashions", chosen_, [this](int64_t id) {
                     chosen_ = id;
                     renewChosen();
                   }};
  RaisePage growth_{
      *this,
      "Growth",
      {.button = "PlayerFashionPanel_Raise",
       .next = [this] { return nextRaise(chosen_); },
       .ask = [this](const Raise&) { raise(chosen_); }}};
};

}  // namespace

SCREEN(PlayerFashionPanel, Panel)

}  // namespace layer
