#include "shared/screens/CommonUI/ItemPreview.h"

#include "core/helper.h"
#include "core/print.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/equipment/EquipManager.h"
#include "host/GodWeapons.h"
#include "host/Items.h"
#include "schema/BourseManager.h"
#include "schema/HolyManager.h"

namespace CommonUI {
namespace {

constexpr int64_t any = -1;

struct Kind {
  int64_t itemType;
  TypeEnum kind;
  int64_t detailedType = any;
  bool onlyUsable = false;
};
constexpr Kind kinds[] = {
    {15, Mount},        {16, Mount, any, true}, {17, Wing},         {18, Wing, any, true},
    {3, Pet},           {4, Pet, any, true},    {30, Holy},         {31, Holy, any, true},
    {32, MainDragon},   {33, MainDragon},       {34, SpriteDragon}, {35, SpriteDragon},
    {36, DragonWeapon}, {37, DragonWeapon},     {38, DragonReel},   {39, DragonReel},
    {2, GuardExp, 40},  {2, GuardDef, 41},      {2, Title, 26},     {43, GodWeapon},
};

struct Model {
  TypeEnum kind;
  Pattern::Kind model;
  const ModelShower& show;
  bool byItem = false;  // not by the number in the item's row
};
constexpr Model models[] = {
    {Mount, Pattern::mount, ShowMountModel},
    {Wing, Pattern::wing, ShowWingsModel},
    {Pet, Pattern::pet, ShowPetModel},
    {Holy, Pattern::holy, ShowPatternModel},
    {MainDragon, Pattern::dragon, ShowDragonModel},
    {SpriteDragon, Pattern::dragonGear, ShowPatternModel},
    {DragonWeapon, Pattern::dragonGear, ShowPatternModel},
    {DragonReel, Pattern::dragonGear, ShowPatternModel, true},
    {GuardExp, Pattern::guard, ShowPatternModel, true},
    {GuardDef, Pattern::guard, ShowPatternModel, true},
    {GodWeapon, Pattern::godWeapon, ShowGodWeaponModel},
};

bool isThere(int64_t itemId) {
  bool there = ScriptCallHost::ExistItem(itemId);
  if (!there) print_e(str("麻烦仔细点啦，传的ID找不到物品啦，赶快检查：", itemId));
  return there;
}

// What shows the item's model, with its kind and number filled in; nothing for an item without one.
const Model* prepare(int64_t itemId, ModelShow& show) {
  auto model = std::ranges::find(models, GetTypeByItemId(itemId), &Model::kind);
  if (model == std::end(models)) return nullptr;
  show.what.kind = model->model;
  show.what.configId = model->byItem ? itemId : GetModelCfgIdByItemId(itemId);
  show.what.isActive = true;
  if (model->kind == MainDragon) show.what.ownPlace = true;
  if (model->kind == GodWeapon) {  // fully grown
    int64_t weapon = show.what.configId;
    show.what.star = ScriptCallHost::GetWeaponStarMaxStar(weapon, 1);
    show.what.level = ScriptCallHost::GetWeaponLvMaxLv(weapon);
    show.what.turn.y = double(ScriptCallHost::GetGodWeaponRotate(weapon)) / 100;
    show.what.upDown = 0;
    show.what.ownPlace = false;
  }
  if (show.what.configId) return model;
  print_e(str("模型id配置为空，检查道具配置：", itemId));
  return nullptr;
}

int64_t growthValue(const Growth& growth, int64_t id, bool highest) {
  return highest ? growth.highestValue(id) : growth.previewValue(id);
}

double holyValue(int64_t id, bool highest) {
  if (!highest) return HolyManager::GetHolyBattleValue(id, 1, 0, 1, 0);
  auto row = HallowsBaseNewData.Get(id);
  return !row ? 0
              : row->ValueTips * HolyManager::GetHolyBattleValue(
                                     id, HallowsLevelNewData.Get(key(1, row->Element))->MaxLv,
                                     HallowsBreakNewData.Get(key(0, row->Element))->MaxBL,
                                     HallowsStarNewData.Get(key(id, 1))->StarMax,
                                     HallowsAwakenNewData.Get(key(id, 0))->LvMax);
}

}  // namespace

TypeEnum GetTypeByItemId(int64_t itemId) {
  if (!isThere(itemId)) return Nothing;
  int64_t type = ScriptCallHost::GetItemType(itemId), detailed = ScriptCallHost::GetItemDetailedType(itemId);
  bool usable = ScriptCallHost::GetItemUseType(itemId) != 0;
  for (const Kind& kind : kinds)
    if (kind.itemType == type && (kind.detailedType == any || kind.detailedType == detailed) &&
        (usable || !kind.onlyUsable))
      return kind.kind;
  return Nothing;
}

int64_t GetModelCfgIdByItemId(int64_t itemId) {
  if (!isThere(itemId)) return 0;
  int64_t second = ScriptCallHost::GetItemUseParam2(itemId);
  return second ? second : ScriptCallHost::GetItemUseParam1(itemId);
}

bool LoadModelByItemId(int64_t itemId, int64_t layer, ModelShow show) {
  const Model* model = prepare(itemId, show);
  return model && model->show(layer, show);
}

Node GetModelByItemId(int64_t itemId, UIScene screen, ModelShow show) {
  if (!show.origin) return print_e("OriginModelTrans is nil,Please check!"), Node();
  return prepare(itemId, show) ? ShowOnlyModel(screen, show) : Node();
}

int64_t GetBattleValueByType(int64_t itemId, bool highest) {
  int64_t id = GetModelCfgIdByItemId(itemId);
  if (!id) return 0;
  return math::ceil(guarded([&]() -> double {
    switch (GetTypeByItemId(itemId)) {
      case Mount: return double(growthValue(MountManagerNew::mounts, id, highest));
      case Wing: return double(growthValue(WingManager::wings, id, highest));
      case Pet: return double(growthValue(PetManager::pets, id, highest));
      case Holy: return holyValue(id, highest);
      default: return 0;
    }
  }));
}

EquipPreview MaxGoodEquipInfo(const ItemCellData& piece) {
  int64_t id = piece.m_itemId, quality = piece.m_character.value_or(0), star = piece.m_star.value_or(0);
  EquipPreview best{
      .m_cfg_id = id,
      .m_character = quality,
      .m_star = star,
      .m_score = EquipManager::GetEquipBaseScore(id, quality, star),
      .m_isLock = piece.m_bind == 1};
  auto row = EquipTradeData.Get(id);
  if (!row) return best;
  auto column = std::ranges::find(row->ChaStar, List<int64_t>{quality, star}) - row->ChaStar.begin();
  if (column == row->ChaStar.size()) column = 0;

  auto add = [column](const List<List<int64_t>>& attributes, List<EquipProperty>& properties) {
    if (column >= attributes.size()) return;
    const auto& attribute = attributes[column];
    if (attribute[0] > 0)
      properties.push_back(
          {.m_index = attribute[0],
           .m_value = attribute[1],
           .m_add_value = attribute.size() > 2 ? attribute[2] : 0});
  };
  for (auto attribute : {&EquipTradeRow::Attribute1, &EquipTradeRow::Attribute2, &EquipTradeRow::Attribute3})
    add((*row).*attribute, best.m_rand_prop);
  add(row->Attribute4, best.m_beyond_prop);
  if (EquipManager::IsDragonOrnament(id)) add(row->AttributeD, best.m_gd_prop);
  return best;
}

}  // namespace CommonUI
