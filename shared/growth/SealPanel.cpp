/*
 * Shows the seals of one line, souls or runes, and lets the player wear, remove, separate and
 * raise them. Both panels get a SoulsOrRunes from Show and keep a plain pointer to it; what
 * differs between the lines comes from its `kind`. Presses call methods of that object or requests
 * of its kind, and the panels redraw on SoulsOrRunes::changed. The main panel opens the growth
 * panel with the uid of a worn seal, and the growth panel looks that seal up anew whenever it
 * needs it.
 */
#include "core/lookUp.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/SealPanels.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using msg::Seal;
using ScriptCallHost::phrase;

namespace {

// Shows the places with the worn seals, and the loose ones below. A press on an empty place fills it, and a
// press on a worn seal opens the screen on which it grows.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"BattleValue", says([this] { return PlayerInfo::battleValueFrom(seals_->kind.battleValuePart); })},
        {"Places", rows([this] { return seals_->kind.core; }, &Panel::drawPlace)},
        {"Bag", copies(
                    "Seal", [this] { return seals_->sorted(); }, &Panel::drawLoose)},
        {"Btn_Find", label("ItemTips_Get"), showsWhile([this] { return seals_->stored().empty(); }),
         press([this] {
           // The filter compares the item's BagType with the store of this kind, so the ways
           // offered lead to seals of the line that is shown.
           ItemWayManager::showAny(
               [this](const ItemRow& item) { return item.BagType == seals_->kind.store; }, wayBack());
         })},
        {"Room", says([this] { return str(seals_->stored().size(), "/", seals_->limit()); })},
        {"Btn_Resolve", press([this] { seals_->openResolve(); })},
        {"Btn_Resolve/Text", label("fuwentext9")},
    };
  }
  void enable() override {
    redrawsOn(SoulsOrRunes::changed);
    // The event brings the position that was filled. It is kept until drawPlace has drawn that
    // place, because the flash plays on the icon of the new seal.
    on(SoulsOrRunes::putOn, [this](const Value& position) {
      putOn_ = position.whole();
      redraw();
    });
  }
  void disable() override { flash_.end(); }

  // Rows count from 0 but positions from 1, so row 0 draws position 1. A place is drawn either
  // empty, with a press that fills it or says that it is closed, or filled, with the seal and its
  // buttons.
  void drawPlace(Node row, int64_t index) {
    const int64_t position = index + 1;
    const auto& worn = seals_->worn();
    const auto found = lookUp(worn, position, &Seal::m_position);
    const bool isOpen = contains(seals_->kind.openPlaces(), position);
    row.child("Lock").setActive(!isOpen);
    // A kind may come without `whenOpens`; then a general text stands on the lock.
    row.child("Lock/Text")
        .setText(seals_->kind.whenOpens ? seals_->kind.whenOpens(position) : phrase("Seal_NotYet"));
    const bool isFilled = found;
    // Has to come before the return for empty places, or the icon of a seal just taken off would
    // stay.
    clearCells(row.child("Icon"));
    row.child("Btn_Off").setActive(isFilled);
    row.child("Btn_Off/Text").setText(phrase("Seal_TakeOff"));
    if (!isFilled) {
      row.setRedPoint(isOpen && seals_->canFill(position));
      onPressOnceRead(row, "", [=, this] {  // the second of two taps at "Take off" would hit this
        if (isOpen) seals_->wearBest(position);
        else say("Seal_Closed");
      });
      return;
    }
    // Copied because the press handlers below run later, when the list of worn seals may have
    // changed.
    const Seal seal = *found;
    ItemDisplay::showItem(row.child("Icon"), SoulsOrRunes::cellOf(seal));
    // Reset at once so that later redraws don't flash again. After putting on at position 3, row 2
    // flashes and `putOn_` becomes 0, which no row matches, since positions start at 1.
    if (putOn_ == position) {
      putOn_ = 0;
      flash_.play("Prefabs/VFX/UI/UI_shanguang", row.child("Icon"));
    }
    row.setRedPoint(seals_->canGrow(seal));
    onPressOnceRead(row, str(seal.m_uid), [=, this] { growthOf(*seals_).Open({seals_, seal.m_uid}); });
    row.child("Btn_Off").onPress([=, this] { seals_->takeOff(seal); });
  }
  void drawLoose(Node row, const Seal& seal) {
    showItemCells(row.child("Icon"), {SoulsOrRunes::cellOf(seal)});
    // Entries of level 0 can be neither worn nor separated here, so both buttons are hidden for
    // them.
    const bool isPiece = seal.m_level > 0;
    row.child("Btn_Wear").setActive(isPiece);
    row.child("Btn_Wear/Text").setText(phrase("Seal_Wear"));
    onPressOnceRead(row.child("Btn_Wear"), str(seal.m_uid), [=, this] { seals_->wear(seal); });
    row.child("Btn_Separate").setActive(isPiece);
    row.child("Btn_Separate/Text").setText(phrase("Seal_Separate"));
    row.child("Btn_Separate").onPress([=, this] { seals_->separate(seal.m_uid); });
  }

  // Not owned. It is null until Show, and the closures of the controls use it unchecked.
  const SoulsOrRunes* seals_ = nullptr;
  int64_t putOn_ = 0;  // the place of a rune that was put on just now
  Effect flash_;

 public:
  void Show(const SealVisit& visit) {
    seals_ = visit.seals;
    comesBackTo(visit.back);
    // A kind without such an event leaves the name empty; its battle value is then drawn anew with
    // the other redraws.
    if (!seals_->kind.battleValueChanged.empty()) redrawsOn(seals_->kind.battleValueChanged);
  }
};

// Raises the level, the star and the stage of a worn seal.
class GrowthPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GrowthPanel::Close)},
        {"Icon", itemCells([this] {
           auto raised = seals_->find(uid_);  // the player may lose it while the screen shows
           return raised ? List<ItemCellData>{SoulsOrRunes::cellOf(*raised)} : List<ItemCellData>{};
         })},
        {"Worn", copies(
                     "Seal", [this] { return seals_->worn(); },
                     [this](Node node, const Seal& seal) {
                       node.child("Name").setText(ItemDisplay::itemName(seal.m_cfg_id));
                       node.child("Chosen").setActive(seal.m_uid == uid_);
                       node.setRedPoint(seals_->canGrow(seal));
                       node.onPress(whileHere([this, id = seal.m_uid] {
                         // Changing the uid is enough to switch the whole screen: the icon, the
                         // pages and the red points of the tabs find their seal through it.
                         uid_ = id;
                         redraw();
                       }));
                     })}};
  }
  void awake() override {
    // Ties a page to the method that computes its next raise, so that one loop can set up all
    // three tabs.
    struct Tab {
      std::string_view name;
      RaisePage* page;
      Raise (SoulsOrRunes::*next)(const Seal&) const;
    };
    for (auto [name, page, next] :
         {Tab{"Seal_Level", &level_, &SoulsOrRunes::nextLevel},
          {"Seal_Star", &star_, &SoulsOrRunes::nextStar},
          {"Seal_Stage", &stage_, &SoulsOrRunes::nextStage}})
      tabs_.addTab(
          {.name = phrase(name),
           .page = page,
           .shows =
               [=, this] {
                 // The level tab shows for every kind, while the kind decides about star and
                 // stage. Without the test for null, a check that comes before Show would read
                 // through an empty pointer.
                 return page == &level_ || !seals_ ||
                        (page == &star_ ? seals_->kind.starOpen : seals_->kind.stageOpen)();
               },
           .redPoint = [=, this] { return seals_ && std::invoke(next, *seals_, seal()).can(); }});
  }
  void enable() override { redrawsOn(SoulsOrRunes::changed); }

  // Gives an empty Seal if the uid is no longer there, so the callers need no check of their own.
  Seal seal() const { return seals_->find(uid_).orEmpty(); }
  // Builds the definition that the three pages share. `next` points to a method of SoulsOrRunes.
  // `ask` points to a field of Kind that itself holds a function, so each line sends its own
  // request. Both are resolved when the page calls them, with the `seals_` and `uid_` of that
  // moment, and each request asks for one step.
  RaisePage::Definition way(
      std::string_view button, Raise (SoulsOrRunes::*next)(const Seal&) const,
      void (*SoulsOrRunes::Kind::*ask)(const msg::SealAsk&)) {
    return {
        .button = std::string(button),
        .next =
            [this, next] {
              // Not as a call with ->*: then gcc's sanitizers report a read of the closure before
              // it is there.
              const Seal raised = seal();
              return std::invoke(next, *seals_, raised);
            },
        .ask = [this, ask](const Raise&) { (seals_->kind.*ask)({.m_uid = uid_, .m_add_lv = 1}); },
        .lacks = "道具不足",
        .hidesBarred = true};
  }
  // The shared definition plus `adds`, which gives the page the attributes of the seal at a given
  // level. The star and stage pages go without it.
  RaisePage::Definition levelWay() {
    RaisePage::Definition all =
        way("Seal_RaiseLevel", &SoulsOrRunes::nextLevel, &SoulsOrRunes::Kind::addLevel);
    all.adds = [this](int64_t level) { return seals_->attributes(seal(), level); };
    return all;
  }

  const SoulsOrRunes* seals_ = nullptr;
  int64_t uid_ = 0;
  // A uid that is handed back counts only if that seal is still worn; otherwise `uid_` stays as it
  // is. `uid_` must stay declared above this member, whose constructor uses it.
  KeptChoice kept_{*this, "Worn", uid_, [this](int64_t uid) {
                     if (lookUp(seals_->worn(), uid, &Seal::m_uid)) uid_ = uid;
                   }};
  TabStrip tabs_{*this, "Tabs"};
  RaisePage level_{*this, "LevelPage", levelWay()};
  RaisePage star_{
      *this, "StarPage", way("Seal_RaiseStar", &SoulsOrRunes::nextStar, &SoulsOrRunes::Kind::addStar)};
  RaisePage stage_{
      *this, "StagePage", way("Seal_RaiseStage", &SoulsOrRunes::nextStage, &SoulsOrRunes::Kind::addStage)};

 public:
  void Show(const SealGrowthVisit& visit) {
    // Both fields are set before the switch of tabs, because the tabs and pages read them.
    seals_ = visit.seals;
    uid_ = visit.uid;
    tabs_.switchTo(visit.page);
  }
};

// Both give just the path, the same one that mainOf and growthOf use. The names differ by kind, so
// these two registrations serve souls and runes alike; a changed path must be changed in both
// places.
const Screen<SealVisit> anyMain{.path = "ui/SealPanel/SealPanel"};
const Screen<SealGrowthVisit> anyGrowth{.path = "ui/SealPanel/SealGrowthPanel"};

}  // namespace

SCREEN(anyMain, Panel)
SCREEN(anyGrowth, GrowthPanel)

}  // namespace layer
