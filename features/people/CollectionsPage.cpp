/*
 * Draws a page with six tabs on what the shown profile has collected, from cloaks to talismans. A
 * function for each kind with data turns the profile's lists into entries, made of texts and a
 * function that draws the cell, and `layouts` tells where in the prefab these go. Turning to a tab
 * redraws: draw() picks the layout by the tab's number, hides the other prefabs, loads its own if
 * need be and fills copies of a pattern row. The tabs, PageNumber and `layouts` must therefore
 * keep the same order.
 */
#include "core/textAndNumbers.h"
#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/ItemDisplay.h"
#include "schema/Prefabs.h"
#include "schema/TalismanManager.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using PlayerProfileManager::shownProfile;
using ScriptCallHost::phrase;

namespace {

// draw() takes these numbers from currentTab() and uses them in layouts[number - 1]: mount is 4
// and has the fourth layout, CheckMount.
enum PageNumber : int64_t { cloak = 1, fashion, holySeal, mount, wing, talisman };

// Keeps the item by value, as the cell is drawn after the function that made the entry has
// returned.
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
  // Tuples compare from their first part on, and items of equal rank stay in the order of the
  // profile.
  std::ranges::stable_sort(items, std::greater(), rank);
  return items;
}

// Cloaks leave showCell empty, which CollectionsPage::draw tests for. drawGroup calls it untested,
// as fashions() fills it in for each piece.
struct Entry {
  std::string name, text;
  Function<void(Node)> showCell = {};
  std::string more = {};
};
using Entries = List<Entry>;
struct Group {
  std::string title = {}, picture = {};
  Entries entries = {};
};

List<Group> fashions() {  // a group for each career
  // The map puts the groups in ascending order of career, whatever order the pieces come in:
  // pieces for 1003, 1001, 1003 give the group of 1001 with one entry, then that of 1003 with two.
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
  return level ? Entries{{phrase("披风"), str(level)}} : Entries();
}
Entries mounts() {
  // The sort is descending, so the negated id puts the lower one first: with the rest equal, -20
  // comes before -30 and so mount 20 before mount 30.
  auto rank = [](const auto& mount) {
    return std::tuple(
        MountBaseData.Get(mount.m_itemDataID).orEmpty().PieceType, mount.m_star, mount.m_chara, mount.m_level,
        -mount.m_itemDataID);
  };
  Entries entries;
  for (const auto& mount : sorted(shownProfile().m_mountList, rank)) {
    const auto& row = MountBaseData.Get(mount.m_itemDataID).orEmpty();
    // [=] copies the mount itself, though `mount` is a reference: the sorted list is gone by the
    // time the cell is drawn.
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
        {ItemDisplay::nameOfWings(wing.m_itemDataID, wing.m_star), str(wing.m_level),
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
         str(phrase("等级"), talisman.m_level), cellOf(talisman.m_itemDataID, talisman.m_star),
         str(phrase("精炼"), talisman.m_ambitLv)});
  return entries;
}
// Fashion has groups instead and the holy seals have no data, so both get an empty list here.
Entries entriesOf(int64_t page) {
  switch (page) {
    case cloak: return cloaks();
    case mount: return mounts();
    case wing: return wings();
    case talisman: return talismans();
  }
  return {};
}

// What each page and its parts are called. All but the cloak's are prefabs of their own, which load once the
// player turns to them.
struct Layout {
  std::string_view prefab, list = {}, entry = {}, none = {};
  std::string_view name = {}, text = {}, more = {};  // of an entry
};
constexpr Layout layouts[] = {
    {"Cloak", "List", "Item1", "none", "EquipName", "LV_"},
    {"SuuuuperEquip", "List", "List/Group", "none"},
    {"HolySealCarrier", "", "", "none"},
    {"CheckMount", "Mask/Grid", "Mask/Grid/Mount", "Text_NoMount", "Name", "Text"},
    {"CheckWings", "List", "Item1", "none", "EquipName", "LV_"},
    {"CheckTalis", "List", "Item1", "none", "EquipName", "LV1", "LV2"}};

void sayNone(Node none, int64_t page) {
  if (page == mount) none.setText(phrase("Mount_text35"));
  else if (page == talisman) none.setText(phrase("暂无已激活法宝"));
  else if (none.text().empty()) none.setText(phrase("暂无"));  // a prefab may have better words of its own
}

void drawGroup(Node node, const Group& group) {
  node.child("Title").setText(group.title);
  node.child("Picture").setActive(!group.picture.empty());
  if (!group.picture.empty()) node.child("Picture").setTexture(group.picture);
  copyForEach(node.child("Entries"), node.child("Entry"), group.entries, [](Node row, const Entry& entry) {
    row.child("Text").setText(entry.text);
    entry.showCell(row.child("Icon"));
  });
  constexpr int64_t inLine = 4;
  constexpr double title = 60, line = 100;  // their heights
  // The height follows the number of lines, the width stays: eight entries in lines of 4 need 60 +
  // 100 * 2 = 260.
  node.setSize({node.size().width, title + line * double(math::howMany(group.entries.size(), inLine))});
}

}  // namespace

Controls CollectionsPage::controls() {
  return {{"", Trait{.draw = [this](Node area) { draw(area); }}}};
}
void CollectionsPage::draw(Node area) {
  // A number below 1 would make layouts[number - 1] reach before the array, so the cloak's page
  // stands in.
  const int64_t number = std::max<int64_t>(tabs_.currentTab(), cloak);
  const Layout& layout = layouts[number - 1];
  // Prefabs load on demand, so a page that wasn't visited yet has no child to hide.
  for (const Layout& other : layouts)
    if (&other != &layout && area.hasChild(other.prefab)) area.child(other.prefab).setActive(false);
  const Node page =
      number == cloak
          ? area.child(layout.prefab)
          : Prefabs::loadOnce(area, layout.prefab, str("UI/Prefabs/CheckTeamPanel/", layout.prefab));
  page.setActive(true);
  const auto groups = number == fashion ? fashions() : List<Group>();
  const auto entries = entriesOf(number);
  const Node none = page.child(layout.none);
  // At most one of the two lists is filled, as fashion uses groups and the other pages entries.
  // For holySeal both are empty, so the words show.
  none.setActive(groups.empty() && entries.empty());
  sayNone(none, number);
  // Has to leave before the next lines, as its layout names neither a list nor an entry to copy.
  if (number == holySeal) return;  // the server doesn't tell of them
  const Node list = page.child(layout.list), pattern = page.child(layout.entry);
  if (number == fashion) return copyForEach(list, pattern, groups, drawGroup);
  copyForEach(list, pattern, entries, [&layout](Node row, const Entry& entry) {
    row.child(layout.name).setText(entry.name);
    row.child(layout.text).setText(entry.text);
    if (!layout.more.empty()) row.child(layout.more).setText(entry.more);
    if (entry.showCell) entry.showCell(row.child("Icon"));
  });
}
void CollectionsPage::awake() {
  for (std::string_view name : {"披风", "时装", "圣印", "Mount", "Wings", "Talismans"})
    tabs_.addTab(
        {.name = phrase(name),
         .turned =
             [this](bool on) {
               // Reacts just to being turned on, so leaving a tab draws nothing.
               if (on) redraw();
             },
         .decorate = Prefabs::colourEquipmentTab});
  openFirstTab();
}
void CollectionsPage::openFirstTab() { tabs_.switchTo(cloak); }

}  // namespace layer
