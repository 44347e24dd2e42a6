/*
 * Tells the player that a new skill place is open, with a model and a row of up to six places. The
 * systems differ in where their places, model and model position come from, so a table holds
 * functions for each. Show picks an entry, presents the model and has the places built in one
 * common form, which the controls then draw. The functions run at each Show, so the row reflects
 * the state at that moment.
 */
#include "features/deepholies/HolyManager.h"
#include "features/gods/GodWeaponManager.h"
#include "features/growth/Growth/growthOf.h"
#include "features/horcruxes/HorcruxManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/HolyManager.h"
#include "schema/HorcruxManager.h"
#include "shared/cells/CW.h"
#include "shared/cells/GetIconSprite/Skills.h"
#include "shared/models/Showcase.h"

using CommonUI::Grown;
using ScriptCallHost::String;

namespace {

// A place for a skill, as the row of all places shows it.
struct Place {
  bool isShown = true, isOpen = false;
  // A skill of 0 means that the place is empty.
  int64_t type = 0, skill = 0, level = 0;
  std::string opens = {};  // when it does
};

// Level and type stay 0 if the place has no skill or its owner isn't found.
List<Place> placesOf(const Growth& growth) {
  List<Place> places;
  for (const SkillSlot& slot : growth.slots.all()) {
    const auto& row = growth.kind.skillPlaces.Get(slot.m_pos).orEmpty();
    Place place{
        .isShown = growth.slots.isShown(slot.m_pos),
        .isOpen = slot.m_isOpen,
        .skill = slot.m_skillId,
        .opens = opensWhen(row)};
    if (auto record = growth.find(slot.owner); record && place.skill) {
      // For pets the awakened skill may differ from the one in the slot, so the offer replaces the
      // id as well as type and level. The others read the level from the row of the owner's star.
      if (growth.kind.showcase == ArrivedPanelEnum::Pet) {
        SkillOffer offer = growth.awakenedSkill(*record);
        place.type = offer.type;
        place.skill = offer.skill;
        place.level = offer.level;
      } else {
        place.level = growth.kind.stars.Get(key(record->m_cfgId, record->m_starLv)).orEmpty().SkillLv;
      }
    }
    places.push_back(place);
  }
  return places;
}

// The pages of a horcrux that raise its skill; the first two come before its second level.
void addSoulSkill(Place& place, const Horcrux& horcrux) {
  const auto& order = HorcuxBaseData.Get(horcrux.m_cfgId).orEmpty().SkillOrder;
  if (order.empty()) return;
  const auto& pages = order[0];
  place.level = 1;
  // A page counts once the horcrux is past it, or is on it with all points filled. With pages 1,
  // 3, 5 and 7, order 5 and full points, page 5 counts and 7 doesn't, which gives level 2.
  for (int64_t i = 2; i < pages.size(); ++i)
    place.level +=
        horcrux.m_order > pages[i] || (horcrux.m_order == pages[i] && horcrux.m_point == horcrux.m_maxPoint);
  // The loop can't lift the level beyond the last index, so this catches lists with fewer than two
  // pages, where index 1 doesn't exist.
  if (place.level >= pages.size()) return;
  // The skill's type is read from the final point of the page at the index of the level.
  auto row = HorcuxLevelData.Get(key(pages[place.level], horcrux.m_maxPoint, 1, horcrux.m_cfgId));
  if (row && !row->Skill.empty()) place.type = row->Skill[0];
}
List<Place> placesOfHorcruxes() {
  List<Place> places;
  for (const SkillSlot& slot : HorcruxManager::EquipSkillData()) {
    const auto& row = HorcuxSkillOpensData.Get(slot.m_pos).orEmpty();
    Place place{
        .isOpen = slot.m_isOpen,
        .skill = slot.m_skillId,
        .opens = opensWhen(row, String("AutoExport65", row.NeedPetLv))};
    if (auto horcrux = HorcruxManager::GetHorcruxDataByCfgId(slot.owner); horcrux && place.skill)
      addSoulSkill(place, *horcrux);
    places.push_back(place);
  }
  return places;
}

List<Place> placesOfHolySprite() {
  List<Place> places;
  auto sprite = HolyManager::GetHolySpriteData();
  for (const auto& place : sprite.orEmpty().places) {
    // The number of a place is the count of those already added plus one, so each round has to add
    // exactly one. Without a sprite the list is empty and the loop body, which uses sprite
    // directly, doesn't run.
    const auto& row = HallowsSkillOpenNewData.Get(key(places.size() + 1, sprite->m_type)).orEmpty();
    places.push_back(
        {.isOpen = place.isOpen,
         .type = place.skillType,
         .skill = place.skillId,
         .level = place.skillLevel,
         .opens = opensWhen({.NeedWay = row.NeedWay, .NeedPetLv = row.MountLv})});
  }
  return places;
}

List<Place> placesOfGodWeapons() {
  List<Place> places;
  // Places are numbered from 1, and the panel has nodes for six.
  for (int64_t i = 1; i <= std::min<int64_t>(GodWeaponManager::skillPlaces(), 6); ++i) {
    auto place = GodWeaponManager::GetSkillOpensInfo(i);
    places.push_back(
        {.isOpen = place.isOpen,
         .type = place.skillType,
         .skill = place.skillId,
         .level = place.skillLevel,
         .opens = place.canOpen ? CW::WGreen(String("AutoExport1166"))
                                : CW::WRed(String("AutoExport65", place.opensAt))});
  }
  return places;
}

constexpr std::string_view passive = "恭喜你解锁了新的被动技技能槽，可以装备更多的被动技能";

// What the panel needs to know about one system. These are plain function pointers, so the lambdas
// given for them can't capture anything.
struct System {
  std::string_view tip;
  List<Place> (*places)();
  int64_t (*model)();
  int64_t (*placement)();  // number of its setup
};
// The kind is a template parameter because the lambdas need it without capturing it.
template <Grown kind>
System spiritOf(std::string_view tip) {
  return {
      tip, [] { return placesOf(growthOf(kind)); },
      [] { return ScriptCallHost::GetGlobalSetupParam(str("SoulModel", kind)); },
      [] { return int64_t(kind); }};
}
// The placement numbers pick the setup of the model's position: the first three kinds use their
// own enum value, holies use 3 plus the index of the sprite, and the last two have fixed numbers.
const std::map<Grown, System> systems{
    {Grown::pet, spiritOf<Grown::pet>("恭喜你解锁了新的魔灵技技能槽，可以装备更多的魔灵技能")},
    {Grown::wing, spiritOf<Grown::wing>(passive)},
    {Grown::mount, spiritOf<Grown::mount>(passive)},
    {Grown::holy,
     {passive, placesOfHolySprite, [] { return HolyManager::GetHolySpriteData().orEmpty().modelId; },
      [] { return 3 + HolyManager::GetHolySpriteData().orEmpty().index; }}},
    {Grown::horcrux,
     {"恭喜你解锁了新的魂灵技技能槽，可以装备更多的魂灵技能", placesOfHorcruxes,
      [] { return int64_t{2200001}; }, [] { return int64_t{8}; }}},
    {Grown::godWeapon,
     {passive, placesOfGodWeapons, [] { return GodWeaponManager::GetWeaponSoulModelId(); },
      [] { return int64_t{9}; }}},
};

class SkillDeblockingPanel final : public Showcase {
 public:
  SkillDeblockingPanel() : Showcase({.sound = "*yangchengshengxin"}) {}

 private:
  Controls changes() override {
    Controls all{
        {"Title", label("AutoExport2293")},
        {"ComUI_headline_mod", label("AutoExport2293")},
        {"Notice", label("AutoExport1200")},
        {"ComUI_text_tips", says([this] { return tip_; })},
    };
    // Node names count from 1 and places_ from 0. A node beyond the end of the list is hidden, so
    // a system may have fewer than six places.
    for (int64_t i = 0; i < 6; ++i)
      all.push_back({str("SkillNode/SoulSkill_Btn", i + 1), Trait{.draw = [this, i](Node node) {
                       bool isShown = i < places_.size() && places_[i].isShown;
                       node.setActive(isShown);
                       if (isShown) drawPlace(node, places_[i]);
                     }}});
    return all;
  }
  // A place is in one of three states: closed, with a lock and the words on when it opens; free,
  // with the add sign and no text; or filled, with the skill's level. A closed place passes 0 as
  // its skill, even if one is set.
  static void drawPlace(Node node, const Place& place) {
    bool isFree = place.isOpen && !place.skill;
    node.child("Add").setActive(isFree);
    node.child("bg").setActive(!isFree);
    node.child("Text").setText(!place.isOpen ? place.opens : isFree ? "" : str("Lv.", place.level));
    GetIconSprite::GetSkillIcon(
        node.child("Icon"), {.type = place.type,
                             .id = place.isOpen ? place.skill : 0,
                             .press = [] {},
                             .isLocked = !place.isOpen});
  }

  std::string tip_;
  List<Place> places_;

 public:
  // The kind must be in the table, as at throws otherwise. The old places are cleared first, so
  // none from an earlier system are left while the model is presented.
  void Show(Grown grown) {
    const System& system = systems.at(grown);
    tip_ = system.tip;
    places_ = {};
    guarded([&] {
      const auto& setup =
          ScriptCallHost::GetGlobalSetupTextParam2(str("SoulModelPosition", system.placement()));
      std::optional<ShownModel> model;
      // Without a setup there is no position, so the model stays unset and present is called with
      // nothing.
      if (!setup.empty()) model = placed(system.model(), setup[0]);
      if (model && grown == Grown::wing) model->clip = {};
      present(model);
    });
    guarded([&] { places_ = system.places(); });
  }
};

}  // namespace

SCREEN(CommonUI::OpenCommonSkillDeblockingPanel, SkillDeblockingPanel)
