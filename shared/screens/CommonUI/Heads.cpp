#include "shared/screens/CommonUI/Heads.h"

#include "core/Module.h"
#include "core/print.h"
#include "features/looks/HeadManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Heads.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "schema/GameBattleManager.h"
#include "schema/Prefabs.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"

namespace CommonUI {

Node LoadPlayerHead(Node parent, const PlayerHead& head, Callback<> tapped) {
  Node node = HeadManager::CreateHead(parent, head.headId, head.career, head.frameId, head.scale);
  if (!node || !head.playerId) return node;
  node.onPress([id = *head.playerId, tapped] {
    if (id <= 0) return say("无法与其他服务器玩家交互");
    callFeature("SocialManager.RequestPlayerViewData", {id});
    tapped();
  });
  return node;
}

Node SetHeadIconWithLevel(Node parent, const HeadWithLevel& head) {
  return ScriptCallHost::SetHeadIconWithLevel(
      parent, head.headId.value_or(PlayerInfo::me().headID), head.fateLevel, head.vipLevel, head.level,
      head.sex);
}

namespace {

struct Look {
  int64_t quality = 0, stars = 0;
};
// What a table says of it; a row that it lacks is logged.
template <class Row, class Key, class RowKey>
int64_t fact(Table<Row, Key>& table, const RowKey& key, int64_t Row::*column, std::string_view name) {
  if (auto row = table.Get(key)) return (*row).*column;
  print_e(str(name, "表缺失:", key));
  return 0;
}

Look lookOf(const GrownHead& head) {
  int64_t id = head.id, quality = head.quality.value_or(0);
  switch (head.kind) {
    case HeadKind::hero:
      return {
          fact(HeroCharacterData, key(id, quality), &HeroCharacterRow::Character, "HeroCharacter"),
          head.star == -1 ? fact(HeroStarsData, key(id, 0), &HeroStarsRow::StarIniti, "HeroStars")
                          : head.star.value_or(0)};
    case HeadKind::mount:
      return {
          head.quality ? quality : fact(MountBaseData, id, &MountBaseRow::Character, "MountBase"),
          head.star.value_or(1)};
    case HeadKind::monster: break;
  }
  return {fact(MonsterBaseData, id, &MonsterBaseRow::Character, "Monster")};
}

}  // namespace

Node LoadHead(Node parent, const GrownHead& head) {
  if (!head.id) return {};
  Node cell = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonUI/HeroIcon_Prefabs", parent);
  auto [quality, stars] = lookOf(head);
  bool isMonster = head.kind == HeadKind::monster;
  if (!isMonster && !ScriptCallHost::ExistItem(head.id)) print_e(str("item表缺失:", head.id));
  cell.setName(str("_type_", head.id));
  cell.setSprite(PinItemBg(quality));
  GetIconSprite::SetColors(cell.child("character"), quality);
  if (!isMonster) cell.child("icon").setItemIcon(head.id);
  else if (auto row = MonsterBaseData.Get(head.id)) cell.child("icon").setTexture(row->Icon);
  cell.child("type").setActive(!isMonster);
  cell.child("star").setActive(!isMonster);
  cell.child("star").setSize({double(stars) * 12, 12});
  cell.child("Text_Awaken").setText(head.awakenLevel > 0 ? str("+", head.awakenLevel) : "");
  return cell;
}

}  // namespace CommonUI
