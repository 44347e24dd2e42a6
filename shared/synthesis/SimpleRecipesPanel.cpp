/*
 * Shows the recipes of SyntItemBlendData as a tree of groups under one menu and makes the chosen
 * one for items and currencies. place_ names the chosen recipe, open_ the unfolded group and
 * times_ the count; the press handlers change these and call redraw() to bring the controls up to
 * date. Held buttons feed hold_, which update() turns into steps of times_. make() sends the
 * order, and the answer arrives in GS2U_ItemSynt(), which resets the count and plays the effects.
 * Show() picks the starting place and goes through choose(), as a tap in the tree does.
 */
#include "core/lookUp.h"
#include "core/timer.h"
#include "host/Gems.h"
#include "host/Holding.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "schema/SynthesisManager.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Indexed by menu - 1, so it needs one entry for each number in Panel::menus. drawTree() also
// takes the largest entry, 5, as the number of groups to go through.
constexpr std::array<int64_t, 4> groupsOfMenu{3, 5, 1, 3};  // how many groups each menu has
constexpr int64_t mostItems = 20, mostTimes = 99;           // recipes in a group; how many times at once

struct Place {
  int64_t menu = 1, group = 1, item = 1;
  bool operator==(const Place&) const = default;
};
LookupResult<SyntItemBlendRow> recipeAt(Place place) {
  return SyntItemBlendData.Get(key(place.menu, place.group, place.item));
}
// Tries the items from 1 upwards and stops at the first missing one, so they must be numbered
// without gaps: with 1, 2 and 4 in the table, only 1 and 2 are found.
List<Place> recipesOf(int64_t menu, int64_t group) {
  List<Place> places;
  for (Place place{menu, group, 1}; place.item <= mostItems && recipeAt(place); ++place.item)
    places.push_back(place);
  return places;
}

List<Cost> materialsOf(const SyntItemBlendRow& recipe) {  // tables fill unused places with (0, 0)
  List<Cost> all = allCosts(recipe.NeedItem);
  // Dropping counts of zero also keeps timesOf() from dividing by zero.
  erase_if(all, [](const Cost& cost) { return cost.count <= 0; });
  return all;
}
List<Cost> prices(const SyntItemBlendRow& recipe) {
  List<Cost> all = materialsOf(recipe);
  for (const Cost& cost : allCosts(recipe.NeedCoin))
    if (cost.count > 0) addCost(all, cost);
  return all;
}
int64_t timesOf(Place place) {  // how often the player can pay for that recipe
  // Starts at the cap and lets the scarcest cost lower it: 25 held at 10 each gives 2, 7 held at 2
  // each gives 3, so the answer is 2. A recipe without costs stays at 99.
  int64_t most = mostTimes;
  if (auto recipe = recipeAt(place))
    for (const Cost& cost : prices(*recipe)) most = std::min(most, cost.held() / cost.count);
  return most;
}
// Each recipe is counted as if it had the materials to itself, so recipes that share some can add
// up to more than could be made together.
int64_t timesOf(int64_t menu, int64_t group) {
  int64_t sum = 0;
  for (Place place : recipesOf(menu, group)) sum += timesOf(place);
  return std::min(sum, mostTimes);
}
bool canMakeAny(int64_t menu) {
  for (int64_t group = 1; group <= groupsOfMenu.at(size_t(menu) - 1); ++group)
    if (timesOf(menu, group)) return true;
  return false;
}

// A button that is held counts faster and faster.
struct Hold {
  // `first` outlives the release of the button: a tap shorter than 0.1 s still gives its one step,
  // because update() goes on until `first` is cleared.
  bool pressed = false, first = false;
  int64_t step = 0, steps = 0;
  double time = 0;

  void press(int64_t by) { *this = {.pressed = true, .first = true, .step = by}; }
  int64_t update(double dt) {  // what to add now
    if (!pressed && !first) return 0;
    time += dt;
    if (time <= 0.1) return 0;
    time = 0;
    first = false;
    int64_t now = step;
    // The step doubles after the first tick and then after five more each time: holding +1 gives
    // 1, then 2 five times, 4 five times, 8 five times, and so on up to 99. The sign is kept, so
    // -10 goes on to -20, -40, -80 and -99.
    if (steps % 5 == 0) {
      steps = 0;
      step = std::clamp(step * 2, -mostTimes, mostTimes);
    }
    ++steps;
    return now;
  }
};

// The older recipes, which take only items and currencies. They stand in groups of four menus, and the player
// chooses how many times to make one.
class Panel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Button_Back", press(&Panel::Back)},
        {"Select", press([this] { showList(true); }), redPoint([this] {
           return std::ranges::any_of(
               menus, [this](int64_t menu) { return menu != place_.menu && canMakeAny(menu); });
         })},
        {"Select/Text", says([this] { return phrase(str("Synthesis_Label", place_.menu)); })},
        {"SelectItemNode", showsWhile([this] { return lists_; }), press([this] { showList(false); })},
        {"ItemTitle", hidden()},
        {"ItemNode", hidden()},
        {"Item", hidden()},
        {"Material", hidden()},
        {"Tree", Trait{.draw = [this](Node tree) { drawTree(tree); }}},
        {"Recipe", showsWhile([this] { return bool(recipeAt(place_)); })},
        {"Recipe/Materials", copies(
                                 "Material", [this] { return materialsOf(recipe()); }, &Panel::drawMaterial)},
        {"Recipe/Product/Icon",
         itemCells([this] { return List<ItemCellData>{{.m_itemId = recipe().SyntItem}}; })},
        {"Recipe/Product/Name", says([this] { return ItemDisplay::itemName(recipe().SyntItem); })},
        {"Recipe/Number", says([this] { return times_; })},
        {"Recipe/Cost", showsWhile([this] { return !recipe().NeedCoin.empty(); })},
        {"Recipe/Cost/Icon", itemIcon([this] { return coin().item; })},
        {"Recipe/Cost/Text", says([this] {
           int64_t price = coin().count * times_;
           return coin().held() >= price ? Markup::inGreen(price) : Markup::inRed(price);
         })},
        {"Recipe/Cost/InBag", says([this] { return coin().held(); })},
        {"Recipe/BuyBtn", press(&Panel::make)},
        {"Recipe/BuyBtn/Text", label("Equip_Text30")},
        {"Top", copies(
                    "Top/use1",
                    [] {
                      return std::array{
                          CurrencyType::coins, CurrencyType::diamonds, CurrencyType::boundDiamonds};
                    },
                    &Panel::drawMoney)},
    };
    for (int64_t menu : menus) {
      std::string entry = str("SelectItemNode/SelectItem/Image", menu);
      all.push_back(
          {entry, press([=, this] {
             // The present menu just closes the list and keeps recipe and count; another menu
             // starts at its first recipe.
             if (menu == place_.menu) showList(false);
             else choose({menu, 1, 1});
           }),
           redPoint([=, this] { return menu != place_.menu && canMakeAny(menu); })});
      all.push_back({entry + "/Text", says([=] { return phrase(str("Synthesis_Label", menu)); })});
      all.push_back({entry + "/Select", showsWhile([=, this] { return menu == place_.menu; })});
    }
    return all;
  }
  static constexpr std::array<int64_t, 4> menus{1, 2, 3, 4};

  void awake() override {
    for (auto [button, by] :
         {std::pair("AddButton", 1), {"AddTenButton", 10}, {"ReduceButton", -1}, {"ReduceTenButton", -10}})
      onHold(child(str("Recipe/", button)), whileHere([this, by](bool held) {
               if (held) hold_.press(by);
               else hold_.pressed = false;
             }));
    on(ItemBags::itemsChanged, [this] {
      times_ = possibleTimes(times_);
      redraw();
    });
    on(&Panel::GS2U_ItemSynt);
  }
  void disable() override {
    effects_.end();
    hold_.pressed = false;
  }
  void update(double dt) override {
    constexpr double unfoldingTakes = 0.3;
    if (unfolded_ < 1) {
      unfolded_ = std::min(unfolded_ + dt / unfoldingTakes, 1.0);
      fitOpenGroup();
    }
    if (int64_t by = hold_.update(dt)) {
      times_ = possibleTimes(times_ + by);
      redraw();
    }
  }

  // The upper limit comes first and the lower one last, so the count stays at 1 or more even if
  // nothing can be paid for. With 7 affordable, 12 becomes 7 and -9 becomes 1; with 0 affordable
  // the result is 1.
  int64_t possibleTimes(int64_t times) const {
    return std::max<int64_t>(std::min(times, timesOf(place_)), 1);
  }
  const SyntItemBlendRow& recipe() const { return *recipeAt(place_); }
  // Needs a recipe with at least one currency and gives the first; prices() takes all of them into
  // account.
  Cost coin() const { return allCosts(recipe().NeedCoin)[0]; }

  void drawMoney(Node cell, int64_t type) {
    const int64_t item = CurrencyType::asItem(type);
    cell.child("icon").setItemIcon(item);
    cell.child("Text").setText(PlayerInfo::amountText(type));
    cell.child("Image").onPress(whileHere([this, item] { ItemWayManager::show(item, wayBack()); }));
  }

  // The tree

  void showList(bool shows) {
    lists_ = shows;
    redraw();
  }
  void choose(Place place) {
    lists_ = false;
    // This has to be compared before place_ and open_ are overwritten. Another recipe in the open
    // group leaves the unfolding alone, while a folded group (open_ is 0) or another menu starts
    // it from nothing.
    if (open_ != place.group || place_.menu != place.menu) unfolded_ = 0;
    place_ = place;
    open_ = place.group;
    times_ = 1;
    redraw();
  }
  static void drawCount(Node dot, int64_t count) {
    dot.setActive(count > 0);
    dot.setText(count);
  }
  // Each group has a title, and behind it a node for its recipes, which shows while the group is open.
  void drawTree(Node tree) {
    const int64_t count = groupsOfMenu.at(size_t(place_.menu) - 1);
    // Runs to the largest group count, not to this menu's: after a menu with 5 groups, one with 1
    // must hide the titles and nodes of groups 2 to 5.
    for (int64_t group = 1; group <= std::ranges::max(groupsOfMenu); ++group) {
      // Titles take the even places and the recipe nodes the odd ones behind them: group 1 gets 0
      // and 1, group 2 gets 2 and 3.
      const Node title = childAt(tree, child("ItemTitle"), 2 * group - 2),
                 node = childAt(tree, child("ItemNode"), 2 * group - 1);
      const bool isThere = group <= count, isOpen = isThere && group == open_;
      title.setActive(isThere);
      if (isThere) drawTitle(title, group);
      node.setActive(isOpen);
      const Node items = node.child("ItemNode");
      copyForEach(
          items, child("Item"), isOpen ? recipesOf(place_.menu, group) : List<Place>(),
          [this](Node row, Place place) { drawItem(row, place); });
      if (!isOpen) continue;
      // The layout comes first, because fitOpenGroup() reads the height that the rows give to the
      // inner node.
      items.layOut();
      openNode_ = node;
      fitOpenGroup();
    }
  }
  void fitOpenGroup() const {  // it grows to the height of its recipes
    const auto [width, height] = openNode_.child("ItemNode").size();
    openNode_.setSize({width, height * unfolded_});
  }
  void drawTitle(Node title, int64_t group) {
    bool opened = group == open_;
    title.child("Text").setText(phrase(str("Synthesis_Label", place_.menu, "_", group)));
    title.child("Text").setColor(opened ? Color::rgb(91, 58, 49) : Color::rgb(216, 189, 155));
    title.child("Arrow").setSprite(opened ? "UniversalTextures/XDT_7" : "UniversalTextures/XDT_6");
    title.setSprite(
        opened ? "UI/Atlas/Sprites/TianMoTextures/TM_click_small"
               : "UI/Atlas/Sprites/TianMoTextures/TM_normal_small");
    drawCount(title.child("RedPoint"), timesOf(place_.menu, group));
    title.onPress(whileHere([=, this] {
      if (!opened) return choose({place_.menu, group, 1});
      // Folding leaves place_ alone, so the chosen recipe stays on show.
      open_ = 0;
      redraw();
    }));
  }
  void drawItem(Node row, Place place) {
    int64_t product = recipeAt(place)->SyntItem;
    row.onPress(whileHere([=, this] { choose(place); }));
    Node icon = row.child("Icon");
    clearCells(icon);
    ItemDisplay::showItem(icon, {.m_itemId = product});
    constexpr int64_t gem = 13, notOne = 9;
    int64_t type = ScriptCallHost::GetItemDetailedType(product);
    bool isGem = ScriptCallHost::GetItemType(product) == gem && type != notOne;
    std::string name = ItemDisplay::itemName(product);
    row.child("Gem").setActive(isGem);
    row.child("Name").setActive(!isGem);
    row.child("Name").setText(name);
    if (isGem) {
      List<std::string> lines{name};
      auto attributes =
          ScriptCallHost::GetGemBaseAttribute(1, type, ScriptCallHost::GetItemUseParam1(product));
      for (int64_t id : {2, 14, 15})
        if (auto found = lookUp(attributes, id))
          lines.push_back(str(phrase(str("BuffAttributeName", id)), "+", *found));
      // The name and at most the first two attributes found, in the order 2, 14, 15, fill the
      // three texts. Places without a line are emptied, so nothing stays from an earlier drawing.
      for (int64_t line = 0; line < 3; ++line)
        row.child(str("Gem/Text", line + 1)).setText(line < lines.size() ? lines[line] : "");
    }
    row.child("Chosen").setActive(place == place_);
    drawCount(row.child("RedPoint"), timesOf(place));
  }
  void drawMaterial(Node row, const Cost& cost) {
    std::string count = phrase("（{0}/{1}）", cost.held(), cost.count);
    row.child("Name").setText(ItemDisplay::itemName(cost.item));
    showItemCells(row.child("Icon"), {{.m_itemId = cost.item}});
    row.child("Count").setText(cost.enough() ? Markup::inGreen(count) : Markup::inRed(count));
  }

  // Making it

  void make() {
    // Checking the cost of a single making is enough here, since possibleTimes() lets times_ rise
    // above 1 only when that many can be paid for. The first cost that falls short opens the ways
    // to get it, and nothing is sent.
    for (const Cost& cost : prices(recipe()))
      if (!cost.enough()) return ItemWayManager::show(cost.item, wayBack());
    send(msg::U2GS_ItemSynt{
        .m_k1 = place_.menu, .m_k2 = place_.group, .m_k3 = place_.item, .m_times = times_});
  }
  void GS2U_ItemSynt(const msg::GS2U_ItemSynt& reply) {
    auto order = asked<msg::U2GS_ItemSynt>();
    if (refused(reply.m_errorCode) || !order) return;
    // Taken from the order that was sent, not from place_, as the player may have chosen another
    // recipe since. With 2 made at a time and 3 times ordered, the notice shows 6.
    const auto recipe = recipeAt({order->m_k1, order->m_k2, order->m_k3}).orEmpty();
    const ItemCellData made{.m_itemId = recipe.SyntItem, .m_itemNum = recipe.ItemNum * order->m_times};
    times_ = 1;
    SFXManager::Play2DSound("Sounds/UI/ui_jinengshengji");
    redraw();
    effects_.end();
    for (Node material : child("Recipe/Materials").children())
      effects_.show(material.child("Icon"), "Prefabs/VFX/UI/HD/UI_fabaohecheng1");
    effects_.show(child("Recipe/Product/Icon"), "Prefabs/VFX/UI/HD/UI_fabaohecheng2");
    // `made` is copied into the timer, so the notice needs nothing from the panel; ending the
    // effects does, and so goes through whileHere.
    timer::delay(0.5, [made, end = whileHere([this] { effects_.end(); })] {
      end();
      CommonNotice::showGained({made});
    });
  }

  // A missing material may be made on this same screen: `back` then opens it anew at the present recipe.
  WayBack wayBack() override {
    // The product and the way back are read at the time of leaving, since place_ may be different
    // when the player returns.
    return keeping(
        {whileHere(&Panel::Close), [product = recipeAt(place_).orEmpty().SyntItem,
                                    closed = wayBackFrom(EquipScreens::SimpleRecipesPanel.name)] {
           EquipScreens::openRecipe(product, closed);
         }});
  }

  Place place_;
  int64_t open_ = 1;  // the group whose recipes show; 0: none
  Node openNode_;
  double unfolded_ = 0;  // how much of it shows, 0 to 1
  // Stays from 1 to 99, being written either as 1 or through possibleTimes().
  int64_t times_ = 1;
  bool lists_ = false;  // the menus
  Hold hold_;
  Effects effects_;

 public:
  void Show(const EquipScreens::RecipePlace& wanted) {
    comesBackTo(wanted.closed);
    Place place = place_;
    // A wanted menu goes before a wanted product; it is held within 1 to 4, and the first recipe
    // of its group is taken. For a product the whole table is searched and the last fitting row
    // wins. If none fits, the present place stays.
    if (wanted.menu)
      place = {std::clamp<int64_t>(wanted.menu, 1, menus.size()), std::max<int64_t>(wanted.group, 1), 1};
    else if (wanted.productId)
      for (const auto& row : SyntItemBlendData.rows())
        if (row.SyntItem == wanted.productId && row.Menu >= 1 && row.Menu <= std::ssize(menus))
          place = {row.Menu, row.Group, row.Item};
    choose(place);
  }
};

}  // namespace

SCREEN(EquipScreens::SimpleRecipesPanel, Panel)

}  // namespace layer
