#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/ItemDisplay.h"
#include "schema/Prefabs.h"
#include "schema/TalismanManager.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using PlayerProfileManager::shownProfile;
using ScriptCallHost::phrase;

namespace {

enum PageNumber : int64_t { cloak = 1, fashion, holySeal, mount, wing, talisman };

Function<void(Node)> cellOf(int64_t itemId, int64_t star = 0) {
  return [item = ItemCellData{.m_itemId = itemId, .m_star = star}](Node parent) {
    showItemCells(parent, {item});
  };
}
std::string fashionTitle(int64_t career) {
  switch (career) {
    case 1002: return phrase("View_fashion3");
    case 1003: return phrase("View_fashion2");
    case 1004: return phrase("View_fashion1");
    case 1001:
    case 1005: return phrase("时装");
  }
  return {};
}
// Sorts by what `rank` returns for each item, the highest first.
template <class Items, class Rank>
auto sorted(Items items, Rank rank) {
  std::ranges::stable_sort(items, std::greater(), rank);
  return items;
}

using Group = CollectionsPage::Group;
using Entries = List<CollectionsPage::Entry>;

List<Group> fashions() {  // a group for each career
  std::map<int64_t, Group> byCareer;
  for (const auto& piece : shownProfile().m_battleInfo.m_fashionList) {
    const int64_t career = ScriptCallHost::GetItemUseParam1(piece.m_itemDataID);
    Group& group = byCareer[career];
    group.title = fashionTitle(career);
    group.picture = ItemDisplay::careerHead(career);
    group.entries.push_back({{}, str(phrase("精炼"), "+", piece.m_quality), cellOf(piece.m_itemDataID)});
  }
  List<Group> groups;
  for (auto& [career, group] : byCareer) groups.push_back(std::move(group));
  return groups;
}
Entries cloaks() {
  const int64_t level = shownProfile().m_battleInfo.m_ponchoData.m_level;
  return level ? Entries{{phrase("披风"), str("LV", level)}} : Entries();
}
Entries mounts() {
  auto rank = [](const auto& mount) {
    return std::tuple(
        MountBaseData.Get(mount.m_itemDataID).orEmpty().PieceType, mount.m_star, mount.m_chara, mount.m_level,
        -mount.m_itemDataID);
  };
  Entries entries;
  for (const auto& mount : sorted(shownProfile().m_mountList, rank)) {
    const auto& row = MountBaseData.Get(mount.m_itemDataID).orEmpty();
    entries.push_back(
        {Prefabs::inQualityColour(row.Name, row.Character), str(phrase("等级"), mount.m_level),
         [=](Node parent) {
           Prefabs::addMountCell(parent, mount.m_itemDataID, mount.m_star, mount.m_awaken);
         }});
  }
  return entries;
}
Entries wings() {
  auto rank = [](const auto& wing) {
    return std::tuple(WingBaseData.Get(wing.m_itemDataID).orEmpty().Class, wing.m_star, wing.m_level);
  };
  Entries entries;
  for (const auto& wing : sorted(shownProfile().m_wingList, rank))
    entries.push_back(
        {ItemDisplay::nameOfWings(wing.m_itemDataID, wing.m_star), str("LV", wing.m_level),
         cellOf(wing.m_itemDataID, wing.m_star)});
  return entries;
}
Entries talismans() {
  auto rank = [](const auto& talisman) {
    return std::tuple(
        TalismanBaseData.Get(talisman.m_itemDataID).orEmpty().Class, talisman.m_star, talisman.m_level);
  };
  Entries entries;
  for (const auto& talisman : sorted(shownProfile().m_sutra_list, rank))
    entries.push_back(
        {ItemDisplay::nameOfTalisman(talisman.m_itemDataID, talisman.m_star),
         str(phrase("等级"), talisman.m_level, " ", phrase("精炼"), talisman.m_ambitLv),
         cellOf(talisman.m_itemDataID, talisman.m_star)});
  return entries;
}

}  // namespace

static void emptyEntries(Node groups) {  // the next page shows other kinds of cells in the same places
  for (Node group : groups.children())
    for (Node row : group.child("Entries").children()) {
      clearCellsOn({row.child("Icon")});
      trimChildren(row.child("Icon"), 0);
    }
}

List<Group> CollectionsPage::groups(int64_t page) {
  Group all;
  switch (page) {
    case cloak: all.entries = cloaks(); break;
    case fashion: return fashions();
    case mount: all.entries = mounts(); break;
    case wing: all.entries = wings(); break;
    case talisman: all.entries = talismans(); break;
  }
  if (all.entries.empty()) return {};
  return {all};
}

Controls CollectionsPage::controls() {
  auto shown = [this] { return groups(tabs_.currentTab()); };
  return {
      {"None", showsWhile([=] { return shown().empty(); }), says([this] {
         switch (tabs_.currentTab()) {
           case mount: return phrase("Mount_text35");
           case talisman: return phrase("暂无已激活法宝");
         }
         return phrase("暂无");
       })},
      {"Groups", Trait{.hide = emptyEntries}, copies("Group", shown, &CollectionsPage::drawGroup)},
  };
}
void CollectionsPage::awake() {
  for (std::string_view name : {"披风", "时装", "圣印", "Mount", "Wings", "Talismans"})
    tabs_.addTab(
        {.name = phrase(name),
         .turned =
             [this](bool on) {
               if (!on) return;
               emptyEntries(child("Groups"));
               redraw();
             },
         .decorate = Prefabs::colourEquipmentTab});
  openFirstTab();
}
void CollectionsPage::openFirstTab() { tabs_.switchTo(cloak); }
void CollectionsPage::drawGroup(Node node, const Group& group) {
  node.child("Title").setText(group.title);
  node.child("Picture").setActive(!group.picture.empty());
  if (!group.picture.empty()) node.child("Picture").setTexture(group.picture);
  Node entries = node.child("Entries"), pattern = entries.child("Entry");
  pattern.setActive(false);
  copyForEach(entries, pattern, group.entries, [](Node row, const Entry& entry) {
    row.child("Name").setText(entry.name);
    row.child("Text").setText(entry.text);
    if (entry.showCell) entry.showCell(row.child("Icon"));
  });
}

}  // namespace layer
