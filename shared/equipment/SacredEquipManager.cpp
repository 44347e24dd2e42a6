/*
 * Ties sacred equipment to the shared parts of the game: the use of an item, a tab among the
 * player's tabs, and jumps that lead there. One description of the two bags serves both the item's
 * wear action and the screen in the tab, so the same rule on who may wear a piece holds in both.
 */
#include "shared/equipment/SacredEquipManager.h"

#include "config/ItemType.h"
#include "shared/bag/ItemUse.h"
#include "shared/equipment/WornAndLoose.h"
#include "shared/player/PlayerTabs.h"
#include "shared/ways/JumpTarget.h"

namespace layer::SacredEquipManager {
namespace {

// The tab and the jump below must use the same number, or the jump would open another tab.
constexpr int64_t tabOfSacred = 5;
// No title is given, since a screen with isTab set hides its title and its quit button.
const WornAndLoose bags{
    .worn = BagType::SacredWorn,
    .loose = BagType::SacredLoose,
    .isTab = true,
    .whyNot = EquipManager::whyNotWear};
const Screen<WornAndLoose> SacredEquipPanel{
    .path = WornAndLoose::screen, .name = "OldEquipPanel", .chain = Chains::aboveMainMenu + 1, .layer = 1};

const ItemUse pieces{{.itemType = ItemType::oldEquipment, .wear = [](int64_t uid) { bags.move(uid); }}};

const FeatureTab tab{
    PlayerTabs::panel,
    tabOfSacred,
    {.name = "OldEquipPanel_Title",
     .show = [] { SacredEquipPanel.Open(bags); },
     .hide = [] { SacredEquipPanel.Close(); },
     .functionId = gate.functionId,
     .redPoint =
         [] {
           // A score is the order times 10 plus the quality: a loose piece of order 4 and quality
           // 1 has 41 and beats a worn one of order 3 and quality 5 with 35. Equal scores give no
           // dot, while an empty place does if the player can wear the piece.
           return std::ranges::any_of(ItemBags::itemsIn(BagType::SacredLoose), [](auto& piece) {
             return beatsWorn(piece.m_cfg_id);
           });
         }}};
const JumpTarget jump{
    {gate.functionId, 341}, [](const JumpRequest& to) { PlayerTabs::Open(tabOfSacred, to.back); }};

}  // namespace
}  // namespace layer::SacredEquipManager
