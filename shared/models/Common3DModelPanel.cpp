/*
 * Shows a model for other screens, with a platform under it and a picture behind it. They reach it
 * through the ModelPanelView that enable() hands to modelPanels. showBackground() picks the
 * picture by the purpose of the model, and Show() replaces the figure, sets it moving and reports
 * it through a callback. Figures, platform and effects live in the fields until they are replaced
 * or until disable() clears them. While such a panel is open, the pushed items are hidden.
 */
#include "host/Materials.h"
#include "host/Models.h"
#include "host/Tweens.h"
#include "schema/ModelManager.h"
#include "screens/PanelScript.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/models/ModelManager.h"
#include "shared/models/Models.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace CommonUI;
using namespace ModelPurpose;

namespace {

// node is the object to switch on, and image the object that gets the sprite. An empty node means
// no backdrop at all, and an empty image leaves the picture of the node as it is. scale and
// material count only if node is the main image.
struct Backdrop {
  List<int64_t> showTypes;
  std::string_view node = {}, image = {}, sprite = {};
  bool hasGround = true;
  Vector3 scale = {1, 1, 1};
  std::string_view material = {};
};
constexpr std::string_view mainImage = "Background";

// The picture behind a model, by what the model is shown for. The last row is for all other purposes.
// clang-format off
const Backdrop backdrops[] = {
    {{DragonScroll_Main, DragonEquip_Main, Wing_Preview, Mount_Preview, Holy_Preview, GodWeapon_Preview, Dragon_Get,
      Holy_Get, GodWeapon_Get, DragonEquip_Get, LadderTrophy_Get, DragonScroll_Get, DeepHoly_Get, Wing_Get},
     mainImage, mainImage, "bg03/bg03", false, {1.55, 1.55, 1.55}},
    {{Wing_Main, Mount_Main, Pet_Main}, mainImage, mainImage, "QDHD_bg3/QDHD_bg3", true, {1.55, 1.406, 1}},
    {{Dragon_Preview}, mainImage, mainImage, "Atlas06/06_bg002", true, {3, 3, 3},
     "UI/Atlas/Atlas06/Atlas06Mat"},
    {{HolyShield}, mainImage, mainImage, "bg_ShengBing/bg_ShengBing", true, {1.6, 1.4, 1.6}},
    {{GodBattlefield_Main}, mainImage, mainImage, "QDHD_bg3/QDHD_bg3", true, {2, 2, 2}},
    {{HolyArmor}, mainImage, mainImage, "bg_Sy/bg_Sy", true, {1.4, 1.4, 1.6}},
    {{BattlePassBuy}, mainImage, mainImage, "QDHD_bg19/QDHD_bg19", true, {2, 2, 2}},
    {{PetSoul, WingSoul, MountSoul}, "PetSoulBg", "PetSoulBg", "bg02/bg02"},
    {{Wing_Fly}, "WingFlyBg", "WingFlyBg/back", "bg02/bg02"},
    {{Rank_Main}, "PlayerBg", "PlayerBg", "bg06/bg06"},
    {{Attributes_Main}, "AttriBg", "AttriBg/BG2/BG2", "bg00/bg00"},
    {{FreePurchase_Main}, "ZeroRMBBuyBg"},
    {{CloudPurchase_Main}, "CloudPurchaseBg"},
    {{Guard_Main}, "GuardBg"},
    {{Title_Main}, "TitleBg", "TitleBg/Image", "bg07/bg07"},
    {{LadderTrophy_Main}, "Cup_BG"},
    {{Elite_Main}, "ElitePanel", "ElitePanel/Img_BG", "bg06/bg06", false},
    {{Hero_Preview}, "WingPrevierBg"},
    {{Horcrux_Main}, "HorcruxBg", "HorcruxBg/BG2/BG2", "QDHD_bg3/QDHD_bg3"},
    {{HolyWingType}, "HolyWingTypeDesBG", "HolyWingTypeDesBG", "bg_ShengBing/bg_ShengBing"},
    {{HolyWings_Preview, HolyWings_Get}, "HolyWingTypeDesBG", "HolyWingTypeDesBG", "bg03/bg03"},
    {{HolyWingWear_Main}, "HolyWingWearBG", "HolyWingWearBG", "bg_ShengBing/bg_ShengBing"},
    {{Monster_Main, Holy_Main, LevelReward_Main, VipWelfare_Main, ViewPlayer_Main, TalentSkill_Main,
      EventRank_Main, EventRecharge_Main, EventDragonTask_Main, TreasureHunt_Main, GodWeapon_Main,
      GodWeaponSoul_Main, Lottery_Main, HolyWing_Main, PetGradeUp_Preview, LadderAward_Main,
      DeepHoly_Main}, {}, {}, {}, false},
    {{}, mainImage, mainImage, "Atlas00/00_bg_03", true, {2, 2, 2}, "UI/Atlas/Atlas00/Atlas00Mat"},
};
// clang-format on

Vector3 placeOfMainImage(int64_t showType) {
  // Purposes with the same picture can still differ in place: Dragon_Get and Wing_Get share the
  // first backdrop, but the former sits at the origin and the latter falls to the default, 33
  // higher.
  switch (showType) {
    case Wing_Main:
    case Mount_Main:
    case Pet_Main: return {-18, 0, 0};
    case DragonEquip_Main: return {-139, 0, 0};
    case DragonScroll_Main: return {-100, 0, 0};
    case Dragon_Preview:
    case Wing_Preview:
    case Mount_Preview:
    case Holy_Preview:
    case Dragon_Get: return {};
    case HolyShield: return {-32, 0, 0};
    case HolyArmor: return {-230, 0, 0};
    default: return {0, 33, 0};
  }
}

class Panel final : public PanelScript, public ModelPanelView {
  void enable() override {
    // The name of the scene tells which of the two layers this panel serves.
    for (int layer : {0, 1})
      if (scene().name() == Common3DModelPanel[layer].name) keep(modelPanels[layer].take(*this));
    PushItemManager::setPushVisible(false);
    on("ClearHorcruxModelVfx", &Panel::hideGrowthEffect);
    on("CreateHorcruxModelOrderVfx", &Panel::showOrderEffect);
    on("ClearHorcruxModelOrderVfx", &Panel::hideOrderEffect);
  }
  void disable() override {
    // The other layer may still be open and need the pushed items hidden. This panel is left out
    // by name, so the answer doesn't depend on whether it still counts as open while it closes.
    bool isLast = std::ranges::none_of(Common3DModelPanel, [this](const auto& panel) {
      return panel.name != scene().name() && panel.isOpen();
    });
    if (isLast) PushItemManager::setPushVisible(true);
    // Material and scale belong to the last purpose shown, and would otherwise still be on the
    // main image at the next opening.
    setMaterial(child(mainImage), "");
    child(mainImage).setScale(1);
    clearModels();
    hideGrowthEffect();
    hideOrderEffect();
  }
  void update(double) override {
    // Only Show() for a god weapon sets a turn. A zero vector means that the model rests.
    if (model_ && turn_ != Vector3()) ScriptCallHost::Turn(model_, turn_);
  }

  void showBackground(int64_t showType) override {
    // Every backdrop node is switched off first, because the previous purpose isn't remembered.
    for (const Backdrop& backdrop : backdrops)
      if (!backdrop.node.empty()) child(backdrop.node).setActive(false);
    // An empty list of purposes matches everything. So the search always finds a row as long as
    // the general one exists, and that one must stay last or it would hide the rows after it.
    auto found = std::ranges::find_if(backdrops, [=](const Backdrop& backdrop) {
      return backdrop.showTypes.empty() || std::ranges::count(backdrop.showTypes, showType);
    });
    // Set before the return below, so that purposes without a backdrop get their ground switched
    // off too.
    child("ground").setActive(found->hasGround);
    child(mainImage).setPosition(placeOfMainImage(showType));
    if (found->node.empty()) return;
    child(found->node).setActive(true);
    if (found->node == mainImage) {
      child(mainImage).setScale(found->scale);
      setMaterial(child(mainImage), found->material);
    }
    if (!found->image.empty()) child(found->image).setSprite(found->sprite);
  }

  void hideBackground() override { child(mainImage).setActive(false); }
  void hideGround() override { child("ground").setActive(false); }

  void clearModels() override {
    // The field is emptied before the node is destroyed, so it never refers to a destroyed
    // platform. platformType_ stays, which platformFor() allows for.
    if (Node platform = std::exchange(platform_, {})) platform.destroy();
    release(player_);
    release(model_);
    stopMoving();
  }
  void release(Node& figure) {
    if (Node old = std::exchange(figure, {})) scene().releasePattern(old);
  }
  // The floating is applied to modelRoot, which all figures share, so without this the next model
  // would go on floating in place of the last.
  void stopMoving() {
    turn_ = {};
    ScriptCallHost::StopFloating(child("modelRoot"));
  }

  // shows is set to true only once a figure has been made; otherwise it keeps the value that the
  // caller gave it.
  void Show(const ModelToShow& show, bool& shows) override {
    Node root = child("modelRoot");
    Pattern pattern = show.what;
    constexpr Pattern::Kind withOwnPlace[]{
        Pattern::wing, Pattern::dragon, Pattern::godWeapon, Pattern::horcrux};
    // value_or keeps a choice that the caller has made, so an explicit false still wins for these
    // kinds.
    if (contains(withOwnPlace, pattern.kind)) pattern.ownPlace = pattern.ownPlace.value_or(true);
    if (pattern.kind == Pattern::dragon) clearModels();  // no platform, and the player sits on the dragon
    // The local player has a field of its own, so it can stand beside another model. A new figure
    // replaces only the one in the same field, except for a dragon, which clears both.
    Node& figure = pattern.kind == Pattern::localPlayer ? player_ : model_;
    release(figure);  // also when there is nothing to show in its place
    stopMoving();
    const Node made = figure = scene().createPattern(pattern, root);
    if (!made) return;
    shows = true;
    if (show.origin) root.setPosition(show.origin.position());
    if (pattern.kind == Pattern::player || pattern.kind == Pattern::localPlayer)
      made.setRotation({0, 180, 0});  // towards the viewer
    if (pattern.kind == Pattern::godWeapon) {
      // The position is read after show.origin has been applied, so the model floats about its
      // final place: with y = 10 and upDown = 5 it moves between 15 and 5.
      auto [x, y, z] = root.position();
      turn_ = pattern.turn;
      if (pattern.upDown) ScriptCallHost::Float(root, {x, y + pattern.upDown, z}, {x, y - pattern.upDown, z});
    }
    if (pattern.kind == Pattern::monster) ScriptCallHost::PlayClips(made, {"idle"});
    if (pattern.kind == Pattern::horcrux) {
      // Taken off first, so that a horcrux that isn't growing doesn't keep the effect of the one
      // before.
      hideGrowthEffect();
      if (pattern.isGrowing) effects_.show(child(around), "Prefabs/VFX/UI/Fx_ui_hunqi_huanraomoxing");
    }
    Node platform = pattern.kind == Pattern::dragon ? Node() : platformFor(show.showType);
    show.shown(made, platform);  // last, as the callback may already show another model
  }
  // The platform stays while the next models have the same purpose. Returned only if the player may turn it.
  Node platformFor(int64_t showType) {
    // Without a purpose no platform is made, and one that already stands is left alone.
    if (!showType) return {};
    // Stores the new purpose and compares the old one in a single step: going from 3 to 5 destroys
    // the platform, while 5 followed by 5 keeps it.
    if (std::exchange(platformType_, showType) != showType)
      if (Node old = std::exchange(platform_, {})) old.destroy();
    // Asks for the node and not for the purpose, since clearModels() may have destroyed the
    // platform while the purpose stayed the same.
    if (!platform_) platform_ = scene().createFootPlatform(showType, child("turnRoot"));
    return UIScene::canTurnFootPlatform(showType) ? platform_ : Node();
  }

  void hideGrowthEffect() { effects_.show(child(around), ""); }
  void hideOrderEffect() { effects_.show(child(ofOrder), ""); }
  // An order without a row in HorcuxShowData gives an empty path, which takes the effect away as
  // hideOrderEffect() does.
  void showOrderEffect(const Value& order) {
    auto row = HorcuxShowData.Get(order.whole());
    effects_.show(child(ofOrder), row ? str("Prefabs/", row->Show) : "");
  }

  Node model_, player_, platform_;
  static constexpr std::string_view around = "HorcruxBg/vfx", ofOrder = "HorcruxBg/OrderVfx";
  Effects effects_;  // of a horcrux
  int64_t platformType_ = 0;
  Vector3 turn_;
};

}  // namespace

SCREEN(Common3DModelPanel[0], Panel)

}  // namespace layer
