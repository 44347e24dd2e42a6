/*
 * Draws another player's equipment, rings, figure, names and attributes from
 * ViewPlayerManager::viewed(). The panel keeps no copy of that player, so the visit must be filled
 * before it opens. The controls draw the flat parts, while enable() puts the figure into model
 * panel 1 and disable() closes that again. The compare button hands the same player's id to
 * openComparison.
 */
#include "features/guild/GuildManager.h"
#include "features/people/ComparisonHeading.h"
#include "features/people/ViewPlayerManager.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "host/UITouchRotate.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/newDay.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/cells/ItemDisplay/OtherPlayers.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Safe.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/models/Models.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Sex.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/Sections.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace ViewPlayerManager;
using ScriptCallHost::phrase;

namespace {

struct Group {
  std::string_view title;
  std::initializer_list<int64_t> attributes;
};
// Sections and lines appear in the order written here. Each number is an attribute id that finds
// both the value and the name: 3 takes its name from the phrase "BuffAttributeName3".
constexpr Group groups[] = {
    {"ViewPlayer31", {3, 1, 5, 4, 15, 16, 19, 20}},
    {"ViewPlayer32", {7, 11, 8, 12, 9, 13, 10, 14}},
    {"ViewPlayer33", {37, 38, 47, 48, 63, 64, 35, 36, 23, 24, 27, 28, 132, 86}},
    {"ViewPlayer34", {17, 18, 21, 22, 33, 34, 25, 26, 29, 30, 31, 32, 113, 114}},
};

// Another player: their figure between what they wear, who they are, and their attributes.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Compare", press(&Panel::compare)},
        {"Btn_Compare/Text", label("ViewPlayer14")},
        {"Equipment", Trait{.draw = drawEquipment}},
        {"Rings", Trait{.draw = drawRings}},
        {"Head",
         Trait{
             .draw =
                 [](Node head) {
                   HeadManager::createHead(
                       head, viewed().m_head_id, viewed().m_career, viewed().m_head_frame, 1);
                 }}},
        {"Name", says([] { return Markup::inSexColour(viewed().m_sex, Markup::safe(viewed().m_name)); })},
        {"Vip", says([] { return str("VIP", viewed().m_vip); }),
         showsWhile([] { return viewed().m_vip > 0; }),
         Trait{.draw = [](Node text) { ScriptCallHost::SetVipBgDisplay(text, viewed().m_vip); }}},
        {"CareerLabel", label("ViewPlayer15")},
        {"Career",
         says([] { return CareerStageManager::nameOfCareer(viewed().m_career, viewed().m_career_lv); })},
        {"LevelLabel", label("ViewPlayer16")},
        {"Level", saysInLine([] { return MaxLevelManager::levelText(viewed().m_level); })},
        {"GuildLabel", label("ViewPlayer10")},
        {"Guild", says(guild)},
        {"PartnerLabel", label("ViewPlayer11")},
        {"Partner", says(partner)},
        {"Attributes", arrows(), Trait{.draw = [](Node node) { showSections(node, attributes()); }}},
    };
  }
  void enable() override {
    if (isNewDay()) return;
    CommonUI::openModelPanel(1, ModelPurpose::ViewPlayer_Main);
    // This is a copy of its own, so the scale and clips set here affect no other user of
    // viewedFigure().
    Pattern figure = viewedFigure();
    figure.scale = 0.6;
    figure.clips = {"show_1", "show_LoopIdle"};
    CommonUI::showPlayerModel(
        1, {.what = figure,
            .origin = child("ModelPos"),
            .showType = ModelPurpose::ViewPlayer_Main,
            .shown = whileHere([this](Node model, Node platform) {
              turnByDragging(child("RotateNode"), model, platform);
              if (!GuideManager::isSpeaking()) SFXManager::PlayShowSound(model);
            })});
  }
  void disable() override { CommonUI::closeModelPanel(1); }

  // The server sends places and pieces apart, and m_equid joins them: the place gives position and
  // levels, the piece gives the item. shownAt turns the position into a slot, and slots outside 1
  // to 13 are passed over, as there is no cell for them.
  static void drawEquipment(Node places) {
    constexpr int64_t firstOrnament = 11, last = 13;  // the places for ornaments of dragons
    const auto& worn = viewed().m_equipment;
    // Without this, a slot that has no piece now would keep the cell of an earlier draw.
    clear(places);
    for (const auto& place : worn.m_eqps)
      for (const auto& piece : worn.m_eqs) {
        if (piece.m_equid != place.m_equid) continue;
        const int64_t slot = EquipManager::shownAt(place.m_pos);
        if (slot < 1 || slot > last) continue;
        auto cell =
            ItemDisplay::showOthersPiece(places.child(str(slot)), piece, place.m_suit_lv, place.m_add_lv);
        ItemCellData shown = ItemDisplay::cell(piece);
        shown.m_id = 0;  // it isn't the player's
        Tips::reg(cell.frame, shown);
      }
    // The slots 11 to 13 are shown or hidden as a whole, whether or not they hold a piece. A
    // layout may lack them, hence the check for the child.
    for (int64_t slot = firstOrnament; slot <= last; ++slot)
      if (places.hasChild(str(slot)))
        places.child(str(slot)).setActive(EquipManager::dragonOrnamentsAreOpen());
  }
  // Rings with a position outside 1 to 4 are left out.
  static void drawRings(Node places) {
    constexpr int64_t last = 4;
    clear(places);
    for (const auto& ring : viewed().m_lord_rings)
      if (1 <= ring.m_pos && ring.m_pos <= last)
        showItemCells(places.child(str(ring.m_pos)), {{.m_itemId = ring.m_cfgid}});
  }
  static void clear(Node places) {
    for (Node place : places.children()) clearCells(place);
  }

  // Guild id 0 means no guild. Only the name goes through safe(), before the coloured post is
  // added, so that the colour's own markup stays intact. A member "Elder" of "Wolves" reads
  // Wolves[Elder], with the brackets in purple too.
  static std::string guild() {
    const auto& guild = viewed().m_guild;
    if (!guild.m_guild_id) return phrase("ViewPlayer13");
    return Markup::safe(guild.m_guild_name) +
           Markup::inPurple("[" + GuildManager::postName(guild.m_guild_rank) + "]");
  }
  // The colour is derived from the viewed player's sex: the partner is taken to be of the other
  // one. An empty name means no partner.
  static std::string partner() {
    const std::string name = Markup::safe(viewed().m_wedding.m_name);
    if (name.empty()) return phrase("ViewPlayer13");
    return Markup::inSexColour(Sex::other(viewed().m_sex), name);
  }
  // Every attribute in `groups` gets a line: values[id] yields 0 for one that the server didn't
  // list. Listed attributes that are in no group aren't shown.
  static List<Section> attributes() {
    std::map<int64_t, int64_t> values;
    for (const auto& [id, value] : viewed().m_property_list) values[id] = value;
    List<Section> sections;
    for (const Group& group : groups) {
      Section section{.title = phrase(group.title)};
      for (int64_t id : group.attributes)
        section.lines.push_back(
            {phrase(str("BuffAttributeName", id)), Prefabs::attributeValueText(id, values[id])});
      sections.push_back(section);
    }
    return sections;
  }

  // Gives no way back of its own; ViewPlayerManager's show() works out how to return to the
  // screens that were open.
  static void compare() { openComparison(viewed().m_player_id); }

  ComparisonHeading heading_{*this, "Heading", true};
};

}  // namespace

SCREEN(ViewPlayerAttributesPanel, Panel)

}  // namespace layer
