#pragma once
#include "host/Pattern.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

namespace layer {

// What a 3D model is shown for. The shared panel chooses its background by this number, and the engine the
// platform under the model.
namespace ModelPurpose {
// From 1 on a feature's own screen, from 101 on what was just won, from 201 on previews, from 301
// on the rest.
inline constexpr int64_t Wing_Main = 1, Mount_Main = 2, Pet_Main = 3, Bag_Main = 4, Artifact_Main = 5,
                         Monster_Main = 6, LocalPlayer_Main = 7, DragonEquip_Main = 8, DragonScroll_Main = 9,
                         Guard_Main = 10, Holy_Main = 11, Elite_Main = 12, Player_Main = 13, Rank_Main = 14,
                         LevelReward_Main = 15, VipWelfare_Main = 16, ViewPlayer_Main = 17,
                         TalentSkill_Main = 18, Title_Main = 19, Attributes_Main = 20, TreasureHunt_Main = 21,
                         FreePurchase_Main = 22, CloudPurchase_Main = 23, TotalRecharge_Main = 24,
                         EventRank_Main = 25, EventRecharge_Main = 26, EventDragonTask_Main = 27,
                         GodWeapon_Main = 28, GodWeaponSoul_Main = 29, Lottery_Main = 30,
                         GodBattlefield_Main = 31, HolyWing_Main = 32, HolyWingWear_Main = 33,
                         LadderAward_Main = 34, LadderTrophy_Main = 35, DeepHoly_Main = 36;
inline constexpr int64_t Wing_Get = 101, Mount_Get = 102, Pet_Get = 103, Dragon_Get = 104, Holy_Get = 105,
                         LZDragon_Get = 106, DragonEquip_Get = 107, DragonScroll_Get = 108,
                         GodWeapon_Get = 109, HolyWings_Get = 110, LadderTrophy_Get = 111, DeepHoly_Get = 112;
inline constexpr int64_t Wing_Preview = 201, Mount_Preview = 202, Hero_Preview = 203, Artifact_Preview = 204,
                         Dragon_Preview = 205, Holy_Preview = 206, GodWeapon_Preview = 207,
                         HolyWings_Preview = 208, PetGradeUp_Preview = 209;
inline constexpr int64_t Wing_Fly = 301, WingSoul = 401, MountSoul = 402, PetSoul = 403, Horcrux_Main = 405,
                         Ornament = 406, HolyShield = 407, HolyWingType = 408, HolyArmor = 409,
                         BattlePassBuy = 410;
}  // namespace ModelPurpose

// A screen with a 3D model opens a shared panel behind itself and hands it the model. There are two
// such panels, on the camera layers 0 and 1. Each shows one model at a time, and the player's own
// figure beside it.
//
//   void enable() override {
//     CommonUI::openModelPanel(0, ModelPurpose::Mount_Main);
//     CommonUI::ShowMountModel(0, {.what = {.configId = mount_}, .origin = child("ModelPos")});
//   }
//   void disable() override { CommonUI::closeModelPanel(0); }
namespace CommonUI {

struct ModelToShow {
  Pattern what = {};
  Node origin = {};                 // the model stands where this node is
  int64_t showType = 0;             // a ModelPurpose; 0: that of the ModelShower, or else no platform
  Callback<Node, Node> shown = {};  // hears the model, and its platform if the player may turn it
};

struct ModelPanelView {
  virtual void showBackground(int64_t showType) = 0;
  virtual void hideBackground() = 0;  // for screens with a picture of their own
  virtual void hideGround() = 0;      // the ground in front of the background
  virtual void clearModels() = 0;
  // `shows` becomes true if the engine has the model.
  virtual void Show(const ModelToShow& show, bool& shows) = 0;

 protected:
  ~ModelPanelView() = default;
};
inline ViewSlot<ModelPanelView> modelPanels[2];
inline const Screen<> Common3DModelPanel[] = {
    {.path = "ui/Common/Common3DModelPanel", .name = "Common3DModelPanel0", .chain = 500},
    {.path = "ui/Common/Common3DModelPanel", .name = "Common3DModelPanel1", .chain = 500, .layer = 1},
};

bool openModelPanel(int64_t layer = 0, int64_t showType = ModelPurpose::Wing_Get);
void closeModelPanel(int64_t layer = 0);
// Event, with the panel's layer: a screen has closed the panel, so one beneath it can show its own
// model again.
inline constexpr std::string_view modelPanelFree = "Common3DModelPanel_free";

struct ModelShower {
  std::string_view name;
  Pattern::Kind kind;
  int64_t showType = 0;  // for calls that give none
  bool operator()(int64_t layer, ModelToShow show) const;
};
// Each shows a model of its kind in the panel of that layer, in place of the one before. False if the engine
// has no such model, or the panel isn't open. figure() of shared/looks/PlayerLook.h gives the pattern of
// another player. Players face the viewer.
inline constexpr ModelShower showPatternModel{"ShowPatternModel", Pattern::model},
    showLocalPlayerModel{"ShowLocalPlayerModel", Pattern::localPlayer, ModelPurpose::LocalPlayer_Main},
    showPlayerModel{"ShowPlayerModel", Pattern::player}, ShowDragonModel{"ShowDragonModel", Pattern::dragon},
    ShowMountModel{"ShowMountModel", Pattern::mount, ModelPurpose::Mount_Main},
    ShowWingsModel{"ShowWingsModel", Pattern::wing, ModelPurpose::Wing_Main},
    ShowPetModel{"ShowPetModel", Pattern::pet, ModelPurpose::Pet_Main},
    showHorcruxModel{"ShowHorcruxModel", Pattern::horcrux, ModelPurpose::Horcrux_Main},
    ShowGodWeaponModel{"ShowGodWeaponModel", Pattern::godWeapon, ModelPurpose::GodWeapon_Main},
    ShowMonsterModel{"ShowMonsterModel", Pattern::monster};

// Shows the model on the screen itself, under `origin`, without a shared panel. Empty if the engine has
// no such model.
Node showModelOn(UIScene screen, const ModelToShow& show);

// Plays the film of a special item, but only the first time that this player gets one. Runs `end` after it,
// or at once if there is nothing to play. `screenKind`: the engine's number for the kind of screen that asks.
void playItemFilm(int64_t itemId, int64_t screenKind, Callback<> end = {});

}  // namespace CommonUI
}  // namespace layer
