/*
 * Draws the screens of the card collection: the cards of each type, the raising of one card, the
 * pieces in the bag and the bonds between cards. The screens keep little of their own, mostly the
 * tab that is on and the id of the card being raised, and ask AlbumManager afresh for cards, costs
 * and attributes when they draw. A press on a card either sends the request to activate it or
 * opens the raising screen with a CardVisit, which carries the card's id and the tab to show. What
 * the server changes comes back through the `changed` and `bondsChanged` events, on which the
 * screens redraw.
 */
#include <ranges>

#include "core/message.h"
#include "features/collection/AlbumManager.h"
#include "host/Texts.h"
#include "schema/AlbumManager.h"
#include "screens/Children.h"
#include "screens/PanelScript.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace AlbumManager;
using ScriptCallHost::phrase;

namespace {

// The way back to the cards tab at the page of this type, for a player who leaves to find missing
// pieces. AlbumCardPanel is a screen of its own and not a tab of the help-battle screen, so its
// closing is put before the leaving that the help-battle screen already does.
WayBack around(int64_t type) {
  const WayBack way = helpBattlePanel.wayBackTo(cardsTab, type);
  return {
      [leave = way.leave] {
        AlbumCardPanel.Close();
        leave();
      },
      way.back};
}

// Rarity counts from 0, so 2 gives "Atlas34/34_ic_SS". A rarity outside the four letters gives an
// empty path instead of reading past the table.
std::string rarityPicture(int64_t rarity) {
  static constexpr std::string_view letters[] = {"A", "S", "SS", "SSS"};
  return rarity >= 0 && rarity < std::ssize(letters) ? str("Atlas34/34_ic_", letters[rarity]) : std::string();
}
// With the kind "H34_Pinzhi", quality 4 gives "Atlas34/H34_Pinzhi4", and both 5 and 6 give
// "Atlas34/H34_Pinzhi5". Anything below 0 or above 6 gives an empty path.
std::string qualityPicture(std::string_view kind, int64_t quality) {  // the two highest share a picture
  return quality >= 0 && quality <= 6 ? str("Atlas34/", kind, std::min<int64_t>(quality, 5)) : std::string();
}

// Draws a card in the host's own widget. `says` is a CardVisit::Kind: whether the star or the quality is
// written below.
void drawCell(Node parent, const CardEntry& card, int64_t says) {
  const Node cell = Prefabs::loadOnce(parent, "TujianItem(Clone)", "UI/Prefabs/TujianPanel/TujianItem");
  const auto& row = IllustrationsBaseData.Get(card.id).orEmpty();
  const CardQuality quality = qualityOf(card);
  // The host's widget brings these parts along, but the screens here write their own progress text
  // instead, so they are hidden at each draw.
  for (auto unused : {"InactiveText", "CanActiveText", "Slider", "Power", "Mask"})
    cell.child(unused).setActive(false);
  cell.child("Name").setText(inColour(quality.quality, phrase(row.Name)));
  cell.child("HeadPic").setTexture("Textures/png/itemicon/" + row.Pic);
  cell.child("BigQuality").setSprite(rarityPicture(row.RareType));
  cell.child("BigQuality").setNativeSize();
  cell.child("Frame").setSprite(qualityPicture("H34_Pinzhi", quality.quality));

  // With 3 stars the row of pictures shows and its 4th and 5th are grey. With 7 the row is hidden
  // and the number 7 stands in its place.
  constexpr int64_t places = 5;  // for pictures of stars: more of them show as a number
  const bool fits = card.star <= places;
  cell.child("FiveStar").setActive(fits);
  for (int64_t i = 1; i <= places; ++i) cell.child(str("FiveStar/ActiveImage", i)).setGrey(i > card.star);
  cell.child("OverFiveStar").setActive(!fits);
  cell.child("OverFiveStar/Text").setText(card.star);

  // Image1 is the pattern for the copies and stays hidden itself; each level within the quality
  // gets one copy. The max with 0 matters because iota needs an end that is not below its start.
  const Node pips = cell.child("SmallQuality"), pip = pips.child("Image1");
  pip.setActive(false);
  copyForEach(
      pips, pip, std::views::iota(int64_t{0}, std::max<int64_t>(quality.level, 0)),
      [&](Node copy, int64_t) { copy.setSprite(qualityPicture("34_oth_PinzhiDou", quality.quality)); });

  // One text is filled and the other emptied, because the same cell is drawn again with the other
  // kind when the raising screen changes its tab.
  cell.child("StarText").setText(says == CardVisit::star ? phrase("TujianNewDesc05", card.star) : "");
  cell.child("QualityText").setText(says == CardVisit::quality ? qualityText(quality) : "");
}
void drawCard(Node node, const CardEntry& card, int64_t says) {
  drawCell(node, card, says);
  node.child("Progress").setText(nextStepText(card.id));
  node.setGrey(!card.isActive);
  node.setRedPoint(canGrow(card));
}

// Tells whether the news answers the request that is still under way, by comparing the card ids.
// With no such request it is false.
bool isMine(const msg::GS2U_CardAdd& news) {  // the player may win another card meanwhile
  const auto wish = underWay<msg::U2GS_CardAdd>();
  return wish && wish->m_card_id == news.m_card.m_id;
}

// The cards, with a tab for each type. A press on a card activates it, or opens its stars and quality.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Cards", copies(
                      "Line", [this] { return linesOf(type()); }, &Panel::drawLine)},
        {"BattleValue", says([] { return BattleValueManager::battleValue(allAttributes()); })},
        {"Btn_Attributes", press([] {
           // Static, so the screen object outlives the press that opens it and later presses use
           // the same one.
           static const Screen<Sections> CardAttributePanel{
               .path = Sections::screen,
               .name = "CardAttributePanel",
               .chain = Chains::dragonTowerScreens + 1,
               .layer = 1};
           CardAttributePanel.Open(
               {.title = phrase("Tujian_Attributes"),
                .sections = {{.lines = Section::attributes(allAttributes(), "+")}},
                .battleValue = str(BattleValueManager::battleValue(allAttributes()))});
         })},
        {"Btn_Attributes/Text", label("Tujian_Attributes")},
        {"Btn_Bag", press([] { AlbumBagPanel.Open(); })},
        {"Btn_Bag/Text", label("Tujian_Pieces")},
        {"Btn_Bonds", press(openBonds), redPoint(canActivateAnyBond)},
        {"Btn_Bonds/Text", label("Tujian_Bonds")},
    };
  }
  // Tabs are added in the order of cardTypes(), so tab n belongs to types[n - 1]. Both type() and
  // Show count on this order.
  void awake() override {
    for (int64_t type : cardTypes())
      tabs_.addTab(
          {.name = phrase(str("Tujian_Type", type)),
           .turned = [this](bool) { redraw(); },
           .redPoint = [type] { return std::ranges::any_of(cardsOf(type), canGrow); }});
  }
  void enable() override { redrawsOn(changed); }

  // The reverse of what Show does: with the types {3, 5}, tab 2 gives 5. A tab number outside the
  // list gives 0.
  int64_t type() const {
    const auto types = cardTypes();
    const int64_t on = tabs_.currentTab();
    return on >= 1 && on <= types.size() ? types[on - 1] : 0;
  }
  void drawLine(Node line, const List<CardEntry>& cards) {
    copyForEach(line, child("Card"), cards, [](Node cell, const CardEntry& card) { draw(cell, card); });
  }
  static void draw(Node cell, const CardEntry& card) {
    drawCard(cell, card, CardVisit::star);
    // The press can come long after this draw, so it holds its own copy of the card.
    cell.onPress([card] {
      // An active card opens on its stars, unless the quality is the one thing that can rise. If
      // both can rise, or neither, the stars come first.
      if (card.isActive)
        return AlbumCardPanel.Open(
            {!canRaiseStar(card) && canRaiseQuality(card) ? CardVisit::quality : CardVisit::star, card.id});
      // Two hurdles stand before the request: a rule that forbids the activation floats its
      // reason, and missing pieces are shown together with the way back to this page. The request
      // goes out once both are passed.
      const Raise next = nextActivation(card);
      if (!next.allowed) return CommonNotice::floatText(next.why);
      if (hasAllOrShows(next.costs, "道具不足", around(card.type)))
        send(msg::U2GS_CardAdd{card.id}, when<isMine>());
    });
  }

  TabStrip tabs_{*this, "Tabs", "Cards"};

 public:
  // Turns the type into a tab number, which counts from 1: the type at index 2 is on tab 3. A type
  // that is not in the list falls back to the first tab.
  void Show(int64_t type) {
    const auto types = cardTypes();
    auto found = std::ranges::find(types, type);
    tabs_.switchTo(found == types.end() ? 1 : found - types.begin() + 1);
  }
};

// Raises the stars and the quality of one card.
class CardPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&CardPanel::Close)},
        {"Card", Trait{.draw = [this](Node node) { drawCard(node, card(), tabs_.currentTab()); }}}};
  }
  // Stars must be added first and quality second: the tab numbers 1 and 2 double as
  // CardVisit::Kind, both where the card is drawn with the current tab and where Show switches to
  // the visit's kind.
  void awake() override {
    tabs_.addTab(
        {.name = phrase("Tujian_Star"),
         .turned = [this](bool) { redraw(); },
         .page = &star_,
         .redPoint = [this] { return canRaiseStar(card()); }});
    tabs_.addTab(
        {.name = phrase("Tujian_Quality"),
         .turned = [this](bool) { redraw(); },
         .page = &quality_,
         .redPoint = [this] { return canRaiseQuality(card()); }});
  }
  void enable() override { redrawsOn(changed); }

  // Looked up at each call, so the pages see the card as it is after the last news. An unknown id
  // gives an empty card.
  CardEntry card() const { return cardOf(id_).orEmpty(); }
  // The two pages differ in their request, in the function that tells the next step and in the
  // field that grows, so these are the parameters. The lambdas read id_ when they are called, not
  // when the page is built.
  template <class Request>
  RaisePage::Definition way(
      std::string_view button, Raise (*next)(const CardEntry&), int64_t CardEntry::* grows) {
    return {
        .button = std::string(button),
        .next = [this, next] { return next(card()); },
        .ask = [this](const Raise&) { send(Request{id_}); },
        .brings =
            [this, grows] {
              // The gain compares the card with a copy on which one field is a step higher, for
              // example 4 stars instead of 3. The card itself stays as it is until the server
              // answers.
              CardEntry after = card();
              ++(after.*grows);
              return RaisePage::Gain{attributesOf(card()), attributesOf(after)};
            },
        .lacks = "道具不足"};
  }

  // The card on show. It is still 0 while the pages below are built, and Show sets it.
  int64_t id_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  RaisePage star_{
      *this, "StarPage", way<msg::U2GS_CardAddStar>("Tujian_RaiseStar", nextStar, &CardEntry::star)};
  RaisePage quality_{
      *this, "QualityPage",
      way<msg::U2GS_CardAddQuality>("Tujian_RaiseQuality", nextQuality, &CardEntry::qualityLevel)};

 public:
  void Show(const CardVisit& visit) {
    // The id comes before the switch, because turning a tab redraws, and the redraw reads card().
    id_ = visit.id;
    tabs_.switchTo(visit.kind);
  }
};

// The pieces of cards that the player has.
class BagPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&BagPanel::Close)}, {"Pieces", itemCells([] {
                                                      List<ItemCellData> cells;
                                                      for (const auto& item : ItemBags::itemsIn(bag))
                                                        cells.push_back(ItemDisplay::cell(item));
                                                      return cells;
                                                    })}};
  }
};

// The bonds between cards: which star and quality each card needs, and what the next level adds.
class BondPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&BondPanel::Close)}, {"Bonds", copies("Bond", allBonds, &BondPanel::draw)}};
  }
  // A bond's box shows its own level as well as the state of its cards, so it has to follow both
  // events.
  void enable() override { redrawsOn(AlbumManager::bondsChanged, changed); }
  void draw(Node node, const Bond& bond) {
    // Rows are found by bond and level. A bond at level 2 shows the row of level 3, with what that
    // level needs and adds. At the top there is no next row, so the present one stays on show, and
    // if that is missing too, an empty row leaves both lists empty.
    const auto now = IllustrationsJiBanData.Get(key(bond.id, bond.level));
    const auto next = IllustrationsJiBanData.Get(key(bond.id, bond.level + 1));
    const auto row = next ? *next : now.orEmpty();
    node.child("Name").setText(phrase("Tujian_Bond", bond.id, bond.level));
    Section needs, adds{.title = phrase("Tujian_BondAdds")};
    // Group, NeedStar and NeedQualityLv run in parallel: entry i of each is about the same card,
    // so the three must be equally long.
    for (int64_t i = 0; i < row.Group.size(); ++i) {
      const auto card = cardOf(row.Group[i]).orEmpty();
      // All three must hold. If 3 stars and quality level 10 are needed, a card with 4 stars and
      // level 9 is still locked.
      const bool meets =
          card.isActive && card.star >= row.NeedStar[i] && card.qualityLevel >= row.NeedQualityLv[i];
      needs.lines.push_back(
          {phrase(IllustrationsBaseData.Get(row.Group[i]).orEmpty().Name),
           phrase("Tujian_BondNeeds", row.NeedStar[i], shortQualityText(row.NeedQualityLv[i])),
           meets ? Section::shining : Section::locked});
    }
    PropertyList sum;
    sum.addRows(row.AttrAdd);
    adds.lines = Section::attributes(sum, "+");
    showSections(node.child("Details"), {needs, adds});
    Node button = node.child("Btn_Active");
    // The button shows just while the level can rise, so its red dot can be on without a test of
    // its own.
    button.setActive(canActivateBond(bond));
    button.setRedPoint(true);
    button.child("Text").setText(phrase("Tujian_Bind"));
    // The request names the level to reach, not the present one: a bond at level 2 asks for 3.
    button.onPress([bond] { send(msg::U2GS_CardFetterActive{bond.id, bond.level + 1}); });
  }
};

}  // namespace

SCREEN(AlbumManager::AlbumPanel, Panel)
SCREEN(AlbumCardPanel, CardPanel)
SCREEN(AlbumBagPanel, BagPanel)
SCREEN(AlbumBondPanel, BondPanel)

}  // namespace layer
