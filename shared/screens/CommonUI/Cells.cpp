#include "shared/screens/CommonUI/Cells.h"

#include "core/helper.h"
#include "core/print.h"
#include "features/player/PlayerInfo.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "schema/GameBattleManager.h"
#include "shared/activities/Schedule.h"
#include "shared/tips/Tips.h"

namespace CommonUI {
namespace {

Node load(std::string_view prefab, Node parent, Vector3 position = {}) {
  Node node = ScriptCallHost::SyncLoadUIPrefab(str("UI/Prefabs/CommonUI/", prefab), parent);
  node.setPosition(position);
  return node;
}

constexpr int64_t mostStars = 100;  // whatever a table or a server says

Node addStar(Node parent, int64_t number, bool lit) {
  Node star = load("Star_Prefabs", parent);
  star.setName(str(number));
  star.setGrey(!lit);
  return star;
}

// The lengths of the first stage and of each other, in parts of the bar.
std::pair<double, double> stageLengths(int64_t stages, double firstRatio) {
  firstRatio = std::clamp(firstRatio, 0.0, 1.0);
  double lengths = firstRatio + double(stages - 1);
  double each = lengths > 0 ? 1 / lengths : 1;
  return {firstRatio * each, each};
}

}  // namespace

Cell Chall_Init(Node parent, const ItemCellData& item, const WayBack& way) {
  Cell cell = GetIconSprite::CreateItem(parent, item);
  Tips::reg(cell.frame, item.m_itemId, way);
  return cell;
}

Cell Chall_InitWithBigTip(Node parent, const ItemCellData& item, const WayBack& way) {
  Cell cell = GetIconSprite::CreateItem(parent, item);
  Tips::regBig(cell.frame, item, way);
  return cell;
}

Cell Chall_InitWithBigTipBytype(Node parent, const ItemCellData& item, const WayBack& way) {
  constexpr int64_t types[] = {3, 4, 5, 6, 15, 16}, detailedTypes[] = {14, 24, 26};
  bool isBig = std::ranges::count(types, ScriptCallHost::GetItemType(item.m_itemId)) ||
               std::ranges::count(detailedTypes, ScriptCallHost::GetItemDetailedType(item.m_itemId));
  return (isBig ? Chall_InitWithBigTip : Chall_Init)(parent, item, way);
}

Cell Chall_InitWithVFXAndSound(Node parent, const ItemCellData& item) {
  SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
  Cell cell = Chall_Init(parent, item);
  VFXManager::Load("Prefabs/VFX/UI/UI_shanguang", cell.cell);
  return cell;
}

Cell Chall_InitWithInsItem(Node parent, ItemCellData item, int64_t level) {
  if (!item.m_bind) item.m_bind = item.m_itemId > 2000;
  item.m_level = level;
  Cell cell = GetIconSprite::CreateItem(parent, item);
  Tips::reg(cell.frame, item);
  cell.cell.child("Level").setText(level > 0 ? str("+", level) : "");
  return cell;
}

Node RewardInfo(Node parent, ItemCellData item, bool isCurrency) {
  if (isCurrency && item.m_itemId < 99) item.m_itemId += 1000;
  Node cell = Chall_Init(parent, item).cell;
  cell.setName(str(item.m_itemId));
  return cell;
}

ItemCellData coinItem(int64_t type, int64_t amount) {
  constexpr int64_t experience = 100;
  if (type == -1) type = experience;
  else if (type >= 0 && type < 100) type += 1000;
  return {.m_itemId = type, .m_itemNum = amount};
}

std::string PinItemBg(int64_t quality) { return str("Atlas00/00_pinitem", quality); }

Node ItemIcon(Node parent, int64_t itemId, std::optional<int64_t> count) {
  if (!ScriptCallHost::ExistItem(itemId)) {
    print_e(str("item表缺失:", itemId));
    return {};
  }
  Node cell = load("Drop_prefabs", parent);
  int64_t quality = ScriptCallHost::GetItemPinzhi(itemId);
  cell.setName(str("item_", itemId));
  cell.setSprite(PinItemBg(quality));
  cell.child("Image").setItemIcon(itemId);
  GetIconSprite::SetColors(cell.child("IconBack"), quality);
  if (count) setNumber(cell.child("Text"), double(*count));
  return cell;
}

Node Monster_Init(Node parent, int64_t id, Loot kind, bool isDropped) {
  Node cell = load(isDropped ? "Drop_prefabs" : "Monster_prefabs", parent, {0, 55, 0});
  Node icon = cell.child("Image"), frame = cell.child("IconBack");
  icon.setActive(kind != Loot::nothing);
  GetIconSprite::SetColors(frame, -1);
  if (kind == Loot::monster) {
    cell.setName("monster");
    if (auto row = MonsterBaseData.Get(id)) icon.setTexture(row->Icon);
    else print_e(str("Monster表缺失：", id));
  } else if (kind == Loot::item) {
    cell.setName(str("item", id));
    if (!ScriptCallHost::ExistItem(id)) return print_e(str("Item表缺失：", id)), cell;
    int64_t quality = ScriptCallHost::GetItemPinzhi(id);
    icon.setItemIcon(id);
    if (isDropped) cell.setSprite(PinItemBg(quality));
    GetIconSprite::SetColors(frame, quality);
  }
  return cell;
}

void Stars_Init(Node parent, int64_t lit, int64_t count) {
  for (int64_t number = 1; number <= std::min(count, mostStars); ++number)
    addStar(parent, number, number <= lit);
}

void Map_Stars_Icon(Node parent, int64_t lit, int64_t count) {
  constexpr Vector3 places[][3] = {
      {{44, -6, 0}},
      {{20, -6, 0}, {75, -6, 0}},
      {{16.9, -6, 0}, {50.5, -15.5, 0}, {82.9, -6, 0}},
  };
  for (int64_t number = 1; number <= std::min(count, mostStars); ++number) {
    Node star = addStar(parent, number, number <= lit);
    star.setSize({32, 30});
    if (count <= 3) star.setPosition(places[count - 1][number - 1]);
  }
}

void SetProgressItemPosition(Node mark, double barWidth, int64_t stages, int64_t stage, double firstRatio) {
  auto [first, each] = stageLengths(stages, firstRatio);
  mark.setPosition({barWidth * (first + each * double(stage - 1)), 0, 0});
}

void SetProgressSliderValue(
    Node slider, std::span<const int64_t> thresholds, int64_t current, double firstRatio) {
  auto [first, each] = stageLengths(std::ssize(thresholds), firstRatio);
  auto next = std::ranges::upper_bound(thresholds, current);
  double value = 0;
  if (!thresholds.empty() && next == thresholds.end()) value = 1;
  else if (next != thresholds.begin()) {
    double reached = double(next[-1]), within = (double(current) - reached) / (double(*next) - reached);
    value = first + each * (double(next - thresholds.begin() - 1) + within);
  } else if (!thresholds.empty()) {
    value = first * double(current) / double(*next);
  }
  slider.setValue(value);
}

std::string GetNumber(double number) {
  int64_t whole = math::floor(number);
  if (number >= 100000) return ScriptCallHost::String("itemcount_count", whole / 10000);
  return number == double(whole) ? str(whole) : str(number);
}
void setNumber(Node text, double number) { text.setText(GetNumber(number)); }

List<ItemCellData> awards(const List<List<int64_t>>& rows, std::optional<int64_t> tier) {
  List<ItemCellData> mine;
  auto take = [&](const List<int64_t>& row) {
    const int64_t first = tier.has_value();
    if (tier && row[0] != *tier) return;
    if (row[first] != 0 && row[first] != PlayerInfo::me().career) return;
    mine.push_back(
        {.m_itemId = CurrencyType::asItem(row[first + 2]),
         .m_itemNum = row.size() > first + 4 ? row[first + 4] : 0,
         .m_bind = row[first + 3]});
  };
  for (const auto& row : rows) guarded([&] { take(row); });
  return mine;
}

List<OrderReward> GetItemsByOrderReward(
    const List<List<int64_t>>& tiers, const List<List<int64_t>>& rewards, RewardRows rows,
    std::optional<int64_t> mapAi, std::optional<int64_t> serverType) {
  int64_t tier = GetOrderReward(tiers, mapAi, serverType);
  List<OrderReward> mine;
  auto take = [&](const List<int64_t>& row) {
    if (row[0] != tier || (row[1] != 0 && row[1] != PlayerInfo::me().career)) return;
    switch (rows) {
      case RewardRows::items: return mine.push_back({.itemId = row[2]});
      case RewardRows::counted:
        return mine.push_back({.itemId = row[3], .itemType = row[2], .itemBind = row[4], .itemNum = row[5]});
      case RewardRows::equipment:
        return mine.push_back({.itemId = row[2], .itemQuality = row[3], .itemStar = row[4]});
    }
  };
  for (const auto& row : rewards) guarded([&] { take(row); });
  return mine;
}

}  // namespace CommonUI
