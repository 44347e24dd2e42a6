/*
 * Connects god weapons to the shared screens through static objects: one for growth and previews,
 * one for the offer to activate, one for use from the bag, and one that follows the weapon the
 * player wears. They forward to the manager's functions, whose present answers leave the skill
 * places empty and the offer unmade.
 */
#include "features/godweapons/GodWeaponManager.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "host/GodWeapons.h"
#include "host/Texts.h"
#include "shared/bag/ItemUse.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growable.h"
#include "shared/items/PushedKind.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer::GodWeaponManager {
namespace {

using ScriptCallHost::phrase;

// Previews show the weapon at its highest star and level. The turn is configured in hundredths, so
// 9000 becomes 90.
void growFully(Pattern& weapon) {
  weapon.star = ScriptCallHost::GetWeaponStarMaxStar(weapon.configId, 1);
  weapon.level = ScriptCallHost::GetWeaponLvMaxLv(weapon.configId);
  weapon.turn.y = double(ScriptCallHost::GetGodWeaponRotate(weapon.configId)) / 100;
  weapon.upDown = 0;
  weapon.ownPlace = false;
}

List<Growable::Place> places() {
  constexpr int64_t most = 6;
  List<Growable::Place> places;
  // Places count from 1 and stop at six, even if the manager reports more.
  for (int64_t i = 1; i <= std::min(skillPlaces(), most); ++i) {
    const SkillPlace place = skillPlace(i);
    places.push_back(
        {.isOpen = place.isOpen,
         .type = place.skillType,
         .skill = place.skillId,
         .level = place.skillLevel,
         .whenOpens = place.canOpen ? Markup::inGreen(phrase("AutoExport1166"))
                                    : Markup::inRed(phrase("AutoExport65", place.opensAt))});
  }
  return places;
}

const Growable kind{
    {.number = WhatGrows::GodWeapon,
     .figure = Pattern::godWeapon,
     .items = {{.type = ItemType::godWeapon}},
     .previews = growFully,
     .placeOpened = "恭喜你解锁了新的被动技技能槽，可以装备更多的被动技能",
     .places = places,
     .spirit = [] { return placedModel(soulModel(), "SoulModelPosition9"); },
     .soul = soulAttributes}};

// canActivateWith is asked about each stack by itself.
const PushedKind activating{
    {.type = PushedKind::PushType::GodWeapon,
     .switchId = 240,
     .itemTypes = {ItemType::godWeapon},
     .isUseful = canActivateWith,
     .place = PushedKind::eachStack}};

// Leaving the bag's screen is up to activateWith, which gets the callbacks for it.
const ItemUse use{{.itemType = ItemType::godWeapon, .use = [](const ItemUse::Used& weapon) {
                     activateWith(weapon.stack, weapon.leave, weapon.back);
                   }}};

const EventHandler worn{
    PlayerInfo::godWeaponChanged, [] { setWornWeapon(PlayerInfo::record().godWeaponId); }};

}  // namespace
}  // namespace layer::GodWeaponManager
