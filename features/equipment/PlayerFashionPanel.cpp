/*
 * Lists the fashions that the player has, then the properties they add for the player, the team
 * and the heroes. The sections are built anew on each draw, and two events ask for a redraw, so
 * the panel keeps no copy that could go stale.
 */
#include "features/attributes/PropertiesManager.h"
#include "features/equipment/FashionBagBaseScript.h"
#include "features/player/PlayerInfo.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Sections.h"
#include "shared/cells/GetIconSprite/Names.h"

using namespace FashionBagBaseScript;
using ScriptCallHost::String;

namespace {

// The older fashions that the player has, and what they add for whom. Worn ones shine.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Tip", label("PlayerFashionPanel_None"), showsWhile([] { return GetAllList().empty(); })},
        {"Sections", Trait{.draw = [](Node node) { showSections(node, sections()); }}},
    };
  }
  void enable() override {
    for (auto event : {changed, PropertiesManager::fashionsChanged}) on(event, &Panel::redraw);
  }

  static List<Section> sections() {
    Section owned;
    // Shining goes by the player's own career: a fashion that only another career wears stays
    // plain.
    for (const auto& [id, fashion] : GetAllList())
      owned.lines.push_back(
          {.text = GetIconSprite::GetItemName(fashion.m_cfgID),
           .mark = CheckOnBody(PlayerInfo::me().career, id) ? Section::shining : Section::plain});
    List<Section> sections;
    if (!owned.lines.empty()) sections.push_back(owned);
    const auto adds = PropertiesManager::GetFashionShowProps();
    for (auto [titleKey, props] :
         {std::pair("PlayerFashionPanel_You", &adds.att),
          {"PlayerFashionPanel_Team", &adds.attTeam},
          {"PlayerFashionPanel_Heroes", &adds.attHero}}) {
      Section section{.title = String(titleKey)};
      // Properties count from 1 and their texts from 0, so property 1 reads AttributeName0. Values
      // of 0 are left out, and a section without lines doesn't show.
      for (auto [property, value] : *props)
        if (value) section.lines.push_back({String(str("AttributeName", property - 1)), str("+", value)});
      if (!section.lines.empty()) sections.push_back(section);
    }
    return sections;
  }
};

}  // namespace

SCREEN(PlayerFashionPanel, Panel)
