/*
 * Shows the gods of one kind and everything the player can do with the chosen one. The state is
 * type_, id_ and tab_: choose sets the kind and the god, the tab strip sets the tab, and both lead
 * to arrange, which decides from them and from ownership which pages are on. The pages ask for
 * raises through the manager, whose godsChanged event then calls arrange again. Automatic
 * levelling works on a god kept by the manager, so choose stops it before it names another one
 * there.
 */
#include "core/anyOf.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "features/gods/GearPages.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/growth/Growth/Reincarnation.h"
#include "shared/growth/drawSkill.h"
#include "shared/models/Models.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/gates.h"

namespace layer {

using namespace DragonGodManager;
using ScriptCallHost::phrase;

namespace {

using enum GodDot;
using Growing = DragonGodManager::Step;

const Screen<Sections> DragonGodPreviewPanel{
    .path = Sections::screen,
    .name = "DragonGodPreViewPanel",
    .chain = Chains::dragonGodScreens + 1,
    .layer = 1,
    .later = true};
const Screen<BreakDown> DragonGodBreakDownPanel{
    .path = BreakDown::screen,
    .name = "DragonGodSplitPanel",
    .chain = Chains::dragonGodScreens + 1,
    .layer = 1};

// Opens the preview with the model of the god that owns the skill, which for a lent skill is the
// lender and not the god on the panel. The type of the offer decides which of two texts describes
// it.
void openSkillPreview(const SkillOffer& skill) {
  using namespace ScriptCallHost;
  static const Screen<ModelPresentation> DragonSkillPreviewPanel{
      .path = ModelPresentation::screen,
      .name = "DragonSkillPreviewPanel",
      .chain = Chains::dragonGodScreens + 1,
      .layer = 1,
      .later = true};
  DragonSkillPreviewPanel.Open(
      {.title = DragonBaseNewData.Get(skill.owner).orEmpty().Name,
       .name = skillName(skill),
       .text = skill.type == ItemDisplay::skill ? GetSkillSkillInfoString(skill.skill, skill.level)
                                                : GetSkillCorrSkillInfoString(skill.skill, skill.level),
       .model = {skill.owner},
       .showType = ModelPurpose::Dragon_Preview,
       .layer = 0,
       .shower = &showerOf(skill.owner)});
}

// The gods of one kind, and the pages of the chosen one: how to win it,
// or once the player has it, how it grows.
class Panel final : public PanelScript, GodsView {
  Controls controls() override {
    auto anyGod = [this] { return id_ != 0; };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"List", copies(
                     "God", [this] { return DragonGodManager::listedGods(type_); }, &Panel::drawGod)},
        {"Nobody", label("DragonGodPanel_Nobody"), showsWhile([this] { return !id_; })},
        {"Name", says([this] { return row().Name; })},
        {"BattleValue", says([this] { return battleValue(id_); }), showsWhile(anyGod)},
        {"Highest", says([this] { return phrase("DragonGodPanel_Highest", highestBattleValue(id_)); }),
         showsWhile(anyGod)},
        {"Skills", copies(
                       "Skill", &Panel::skills,
                       [](Node cell, const SkillOffer& skill) {
                         drawSkill(cell, skill);
                         cell.child("Btn_Preview/Text").setText(phrase("DragonGodPanel_SeeSkill"));
                         cell.child("Btn_Preview").onPress([skill] { openSkillPreview(skill); });
                       })},
        {"Btn_Preview", press(&Panel::showPreview), showsWhile(anyGod)},
        {"Btn_Preview/Text", label("DragonGodPanel_Preview")},
        {"Btn_Battle", press([this] { sendToBattle(id_); }),
         showsWhile([this] { return type_ == mainGod && isOwned() && id_ != battleGod(); })},
        {"Btn_Battle/Text", label("GrowthPanel_Battle")},
        {"Btn_Lend", press([this] { DragonGodLenderPanel.Open(id_); }),
         showsWhile([this] { return type_ == mainGod && isOwned() && secondGodsGate.isOpen(); }),
         redPoint([this] { return hasRedDot(lentSkillDot, id_); })},
        {"Btn_Lend/Text", label("DragonGodPanel_Lend")},
        {"Btn_Equipment", press([this] {
           // The way back is taken before this panel is left, and then handed to the equipment
           // panel so that it can return here. The id 0 lets that panel choose its first piece.
           const WayBack way = wayBack();
           way.leave();
           openEquipment(0, way.back);
         }),
         showsWhile([] { return equipmentGate.isOpen(); }),
         redPoint([] { return isAnyRed(godEquipment, godEquipmentDot); })},
        {"Btn_Equipment/Text", label("DragonGodPanel_Type4")},
        {"Btn_Reincarnate", press(&Panel::openReincarnation), showsWhile([this] {
           // The button also shows when reincarnation isn't allowed yet but there is a reason to
           // tell. With neither, the god has nothing to offer here and the button is hidden.
           const Raise life = nextRaise(Growing::reincarnate, id_);
           return isOwned() && (life.allowed || !life.why.empty());
         }),
         redPoint([this] { return nextRaise(Growing::reincarnate, id_).can(); })},
        {"Btn_Reincarnate/Text", label("GrowthPanel_Reincarnate")},
        {"Btn_Split", press(&Panel::openSplit), showsWhile([this] { return type_ == godScroll; })},
        {"Btn_Split/Text", label("DragonGodPanel_Split")},
        {"Pieces", copies("Piece", &Panel::pieces, &Panel::drawPiece)},
        {"Gathered", showsWhile([this] { return id_ && !isOwned(); }),
         filled([this] { return activationProgress(id_); })},
        {"Progress", showsWhile([this] { return level_.isShown() && fullExp() > 0; })},
        {"Progress/Exp",
         filled([this] { return double(held().m_exp) / double(std::max<int64_t>(fullExp(), 1)); })},
        {"Progress/Text", says([this] { return str(held().m_exp, "/", fullExp()); })},
        {"Progress/Cap", says([this] { return str(held().m_level, "/", levelCap(id_)); }),
         showsWhile([this] { return levelCap(id_) > 0; })},
    };
  }

  void awake() override {
    addTypes();
    addTabs();
    on(godsChanged, &Panel::arrange);
  }
  // Adds one tab for each kind that this panel shows. Equipment isn't among them, as it has a
  // panel of its own.
  void addTypes() {
    for (auto [type, gate] :
         {std::pair{mainGod, Gate{}}, {secondGod, secondGodsGate}, {godScroll, scrollsGate}})
      types_.addTab(
          {.name = phrase(str("DragonGodPanel_Type", type)),
           .turned =
               [this, type = type](bool on) {
                 // Show chooses a god first and switches the strip afterwards. Without the
                 // comparison with type_, that switch would choose again with id 0 and lose the
                 // god that was asked for.
                 if (on && type != type_) choose(type, 0);
               },
           .shows =
               [this, type = type, gate = gate] {  // a god's item opens its kind even while it is locked
                 return type == type_ || gate.isOpen();
               },
           .redPoint = [type = type] { return anyOf(DragonGodManager::listedGods(type), isRed); }});
  }
  // Builds the tabs from a table, so that a new tab needs only an entry with its name, its
  // condition, its last kind and its red dots.
  void addTabs() {
    struct GodTabEntry {
      GodTab tab;
      std::string_view name;
      bool (*isOpen)();
      GodType last;  // the last kind of gods that has this tab
      std::vector<GodDot> dots;
    };
    for (const GodTabEntry& entry :
         {GodTabEntry{
              levelsTab, "GrowthPanel_Level", nullptr, godScroll, {gatherDot, riseDot, scrollAwakenDot}},
          GodTabEntry{starsTab, "GrowthPanel_Stars", [] { return starsGate.isOpen(); }, secondGod, {starDot}},
          GodTabEntry{
              weaponsTab,
              "DragonGodPanel_Weapons",
              [] { return ServerSwitchManager::activityIsOpen(weaponsGate.switchId); },
              mainGod,
              {godWeaponDot}},
          GodTabEntry{
              holyTab,
              "DragonGodPanel_Holy",
              [] { return holyGate.isOpen(); },
              mainGod,
              {holySkillDot, holyPlaceDot}}})
      tabs_.addTab(
          {.name = phrase(entry.name),
           .turned =
               [this, tab = entry.tab](bool on) {
                 // The strip also reports the tab that is turned off; acting on it would set tab_
                 // to the tab just left.
                 if (!on) return;
                 tab_ = tab;
                 arrange();
               },
           .shows =
               [this, entry] {
                 // Relies on the order of GodType. The stars end at secondGod, so main and second
                 // gods have them and scrolls don't. An entry without isOpen, the levels, shows
                 // even for a god not yet won; the others need an owned god.
                 return type_ <= entry.last && (!entry.isOpen || (isOwned() && entry.isOpen()));
               },
           .redPoint =
               [this, entry] {
                 return std::ranges::any_of(entry.dots, [this](auto dot) { return hasRedDot(dot, id_); });
               }});
  }
  // Makes this panel the view that the manager looks for before it plays the film of a new god or
  // celebrates a raise.
  void enable() override { keep(godsView.take(*this)); }
  // Levelling must not go on spending while the player can't see it.
  void disable() override { autoLevelling.turn(false); }
  // The manager hides the panel this way during the film of a new god and shows it again at the
  // end.
  void showGods(bool shows) override { root().setActive(shows); }

  const DragonBaseNewRow& row() const { return DragonBaseNewData.Get(id_).orEmpty(); }
  // Gives an empty record for an unknown god, so callers can read its fields without a check.
  const God& held() const { return find(id_).orEmpty(); }
  bool isOwned() const { return bool(owned(id_)); }
  // A level without a row gives 0, which hides the progress bar.
  int64_t fullExp() const { return DragonLevelNewData.Get(held().m_level).orEmpty().Exp; }

  // Chooses a god of the given kind. An id that is 0 or belongs to another kind is replaced by the
  // god that is next to level, or failing that by the first one listed; with an empty list id_
  // becomes 0.
  void choose(int64_t type, int64_t id) {
    autoLevelling.turn(false);
    type_ = type;
    if (typeOf(id) != type) id = nextToLevel(type);
    const auto all = DragonGodManager::listedGods(type);
    id_ = id || all.empty() ? id : all[0];
    setAutoLevelledGod(id_);
    // The tab's turned callback calls arrange, which is how the new choice gets drawn.
    tabs_.switchTo(tab_);  // the same tab as before, if this god has it
  }
  // Turns on the pages that fit the chosen god. One not yet won has only the gather page, an owned
  // scroll only the awakening page, and other owned gods the pages of the open tab. For an owned
  // main god on the stars tab, for example, star_ is on and the rest are off.
  void arrange() {
    const bool grows = isOwned() && type_ != godScroll, levels = grows && tab_ == levelsTab;
    gather_.turnOn(id_ && !isOwned());
    awaken_.turnOn(isOwned() && type_ == godScroll);
    level_.turnOn(levels);
    // The button for a whole level goes away when the next single level isn't allowed, while the
    // level page itself stays.
    wholeLevel_.turnOn(levels && nextRaise(Growing::level, id_).allowed);
    star_.turnOn(grows && tab_ == starsTab);
    // The weapon and holy pages hold their own god, so they are told of it before they are turned
    // on.
    weapons_.choose(id_);
    weapons_.turnOn(grows && tab_ == weaponsTab);
    holy_.choose(id_);
    holy_.turnOn(grows && tab_ == holyTab);
    if (id_) model_.show({id_}, showerOf(id_));
    else model_.clear();  // it would be a god of another kind
    redraw();
  }

  // Tells whether anything can be done for a god, for its cell in the list and for the tab of its
  // kind. Reincarnation isn't one of the dots and is asked separately.
  static bool isRed(int64_t id) {
    return nextRaise(Growing::reincarnate, id).can() ||
           std::ranges::any_of(
               std::array{
                   gatherDot, riseDot, starDot, lentSkillDot, scrollAwakenDot, holySkillDot, holyPlaceDot,
                   godWeaponDot},
               [=](auto dot) { return hasRedDot(dot, id); });
  }
  void drawGod(Node cell, int64_t id) {
    // The record can be read without a check, because listedGods leaves out ids that have none.
    const auto god = find(id);
    const auto& row = DragonBaseNewData.Get(id).orEmpty();
    cell.child("Name").setText(row.Name);
    cell.child("Icon").setTexture("Textures/png/itemicon/" + row.HeadPic);
    // Scrolls grow by awakening and not by level, so their cell shows the awakening level.
    cell.child("Level").setText(type_ == godScroll ? god->m_awaken_lv : god->m_level);
    cell.child("Fights").setActive(id == battleGod());
    cell.child("Grey").setActive(!god->owned);
    cell.child("Chosen").setActive(id == id_);
    cell.setRedPoint(isRed(id));
    cell.onPress(whileHere([=, this] {
      // Pressing the god already chosen does nothing, which also keeps automatic levelling
      // running.
      if (id != id_) choose(type_, id);
    }));
  }
  // Collects the god's own skills first, then the one lent to a main god, then that of its scroll.
  // Two own skills and a lender without a scroll skill give three offers. The god's own skills and
  // the lent one are shown at level 1.
  List<SkillOffer> skills() const {
    List<SkillOffer> all;
    for (const auto& skill : row().SkillInit) all.push_back({.owner = id_, .skill = skill[0], .level = 1});
    // Without a lender m_relate_id is 0 and the list is empty. The test of type_ below matters
    // because a second god's m_relate_id is set too while it lends.
    const auto& lent = DragonBaseNewData.Get(held().m_relate_id).orEmpty().SkillInit;
    if (type_ == mainGod && !lent.empty())
      all.push_back({.owner = held().m_relate_id, .skill = lent[0][0], .level = 1});
    if (SkillOffer skill = scrollSkill(id_); skill.skill) all.push_back(skill);
    return all;
  }

  // The pieces of a god that the player doesn't have yet.
  List<int64_t> pieces() const {
    List<int64_t> all;
    // Pieces count from 1, as the server does. The list is empty for an owned god and for one that
    // isn't won by pieces.
    for (int64_t piece = 1; !isOwned() && takesPieces(row()) && piece <= row().Consume.size(); ++piece)
      all.push_back(piece);
    return all;
  }
  void drawPiece(Node cell, int64_t piece) {
    const Raise next = nextPiece(id_, piece);
    cell.child("Icon").setItemIcon(shownPiece(id_, piece));
    cell.child("Grey").setActive(!next.isFull());
    cell.setRedPoint(next.can());
    cell.onPress(whileHere([=, this] { DragonGodPiecePanel.Open({id_, piece}); }));
  }

  // Describes a raise page for one step. The callbacks look up id_ at each call, so the page
  // follows the choice. Without repeats the page has no automatic raise.
  RaisePage::Definition raiseDefinition(Growing step, std::string button, AutoRaise* repeats = nullptr) {
    return {
        .button = std::move(button),
        .next = [this, step] { return nextRaise(step, id_); },
        .ask = [this, step](const Raise&) { takeStep(step, id_); },
        .repeats = repeats,
        .brings = [this, step] { return gain(step, id_); }};
  }
  RaisePage::Definition levelDefinition() {
    RaisePage::Definition all = raiseDefinition(Growing::level, "DragonGodPanel_LevelUp", &autoLevelling);
    // Replaces the red dot of the single level, which would otherwise light up for each small
    // step.
    all.red = [this] { return nextWholeLevel(id_).can(); };  // red once there is enough for the whole level
    return all;
  }
  // Uses the same gain as a single level, but with the flag that counts the whole level.
  RaisePage::Definition wholeLevelDefinition() {
    return {
        .button = "DragonGodPanel_WholeLevel",
        .next = [this] { return nextWholeLevel(id_); },
        .ask = [this](const Raise&) { raiseWholeLevel(id_); },
        .brings = [this] { return gain(Growing::level, id_, true); }};
  }
  // Compares the god as it is now with the god fully grown. One not yet won shows no attributes in
  // the first section.
  void showPreview() {
    DragonGodPreviewPanel.Open(
        {.title = row().Name,
         .sections = {
             {.title = phrase("DragonGodPanel_Now"),
              .note = str(battleValue(id_)),
              .lines = Section::attributes(isOwned() ? attributes(held()) : PropertyList(), "+")},
             {.title = phrase("DragonGodPanel_Grown"),
              .note = str(highestBattleValue(id_)),
              .lines = Section::attributes(fullyGrownAttributes(id_), "+")}}});
  }
  void openReincarnation() {
    // The reincarnation panel keeps acting on the god it was opened for, even if id_ changes
    // behind it.
    const int64_t id = id_;
    ReincarnatePanel.Open(
        {.kind = WhatGrows::Dragon,
         .id = id,
         .row = *ReelReincarnationData.Get(id),
         .next = [id] { return nextRaise(Growing::reincarnate, id); },
         .ask = [id] { takeStep(Growing::reincarnate, id); },
         .changed = std::string(godsChanged)});
  }
  // Opens the panel that breaks scrolls down into goods. It offers scrolls from the normal bag
  // whose row lists something in Recount; others would give nothing.
  void openSplit() {
    constexpr int64_t scroll = 39;
    DragonGodBreakDownPanel.Open(
        {.items =
             [] {
               List<ItemCellData> all;
               for (const auto& item : ItemBags::itemsIn(BagType::BagNormal))
                 if (ItemData.Get(item.m_cfg_id).orEmpty().ItemType == scroll &&
                     !DragonBaseNewData.Get(item.m_cfg_id).orEmpty().Recount.empty())
                   all.push_back(ItemDisplay::cell(item));
               return all;
             },
         .changed = std::string(godsChanged),
         .precious = [](const ItemCellData& item) { return find(item.m_itemId) && !owned(item.m_itemId); },
         .warning = [](const ItemCellData&) { return phrase("DragonGodPanel_SplitNew"); },
         .dayMark = "DragonGodSplitPanel_New",
         .gives =
             [](const List<int64_t>& ids) {
               List<ItemCellData> goods;
               // Adds the goods of each chosen stack times its amount: a stack of 3 gives three
               // times its Recount. An id whose stack has left the bag meanwhile is passed over.
               for (int64_t id : ids)
                 if (auto item = ItemBags::findStack(id))
                   addGoods(goods, DragonBaseNewData.Get(item->m_cfg_id).orEmpty().Recount, item->m_amount);
               return goods;
             },
         .ask = [](const List<int64_t>& ids) { send(msg::U2GS_DragonEqSplit{ids}); }});
  }

  // Declared before the strips and pages, which are built with these values or read them in their
  // callbacks.
  int64_t type_ = 0, id_ = 0, tab_ = levelsTab;
  TabStrip types_{*this, "Types"};
  // A kept god of another kind is ignored, as choosing it under the present type_ would replace it
  // with a different god.
  KeptChoice kept_{*this, "List", id_, [this](int64_t id) {
                     if (typeOf(id) == type_) choose(type_, id);
                   }};
  TabStrip tabs_{*this, "Tabs"};
  ModelView model_{*this, "ModelNode", ModelPurpose::Dragon_Preview};
  GrowthLight light_{*this, "Name"};
  RaisePage gather_{*this, "Gather", raiseDefinition(Growing::activate, "DragonGodPanel_Call")},
      awaken_{*this, "Awaken", raiseDefinition(Growing::awaken, "DragonGodPanel_Awaken")},
      level_{*this, "Level", levelDefinition()}, wholeLevel_{*this, "WholeLevel", wholeLevelDefinition()},
      star_{*this, "Star", raiseDefinition(Growing::star, "DragonGodPanel_StarUp")};
  WeaponPage weapons_{*this, "Weapons"};
  HolyEquipPage holy_{*this, "Holy"};

 public:
  void Show(const GodVisit& visit) {
    // Without a way back, as after the card of a new god, the last one stays.
    if (visit.back) comesBackTo(visit.back);
    // A tab of 0 keeps the one open before. Other values are held between the first and the last
    // tab.
    if (visit.tab) tab_ = std::clamp<int64_t>(visit.tab, levelsTab, holyTab);
    const int64_t type = visit.type ? visit.type : mainGod;  // a jump may not name the kind
    // Comes before the switch of the strip, so that type_ already matches when its callback runs.
    choose(type, visit.id);
    types_.switchTo(type);
    // The wish is taken out of the visit and needs the god and its page in place. A card is used
    // instead of levelling, and levelling starts only if the choice above has led to the level
    // page.
    const GodWish wish = visit.wish.take();
    if (wish.card) ItemBags::useStack(wish.card, 1);
    else if (wish.raises && level_.isShown()) autoLevelling.turn(true);
    wish.opened();
  }
};

}  // namespace

SCREEN(DragonGodMainPanel, Panel)

}  // namespace layer
