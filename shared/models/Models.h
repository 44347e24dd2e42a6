#pragma once
#include "host/Pattern.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

namespace layer {

// What a 3D model is shown for: the shared panel has a background and a platform for each.
namespace ModelPurpose {
// The main views, what was just got, previews, and special views.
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

// Screens that show a 3D model open the shared panel behind them and hand it the model. There are two, on the
// camera layers 0 and 1; each shows one model, and the player's own figure beside it.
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
  int64_t showType = 0;             // 0: without a platform
  Callback<Node, Node> shown = {};  // told the model, and its platform where that may be turned
};

struct ModelPanelView {
  virtual void showBackground(int64_t showType) = 0;
  virtual void hideBackground() = 0;  // for screens with a picture of their own
  virtual void hideGround() = 0;      // the ground in front of it
  virtual void clearModels() = 0;
  virtual void Show(const ModelToShow& show, bool& shows) = 0;  // false: the host has no such model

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
inline constexpr std::string_view modelPanelFree = "Common3DModelPanel_free";  // with its layer

struct ModelShower {
  std::string_view name;
  Pattern::Kind kind;
  int64_t showType = 0;  // unless the call says another
  bool operator()(int64_t layer, ModelToShow show) const;
};
// True when the model shows; else the one before stays. Another player's figure comes from figure() of
// shared/looks/PlayerLook.h.
inline constexpr ModelShower showPatternModel{"ShowPatternModel", Pattern::model},
    showLocalPlayerModel{"ShowLocalPlayerModel", Pattern::localPlayer, ModelPurpose::LocalPlayer_Main},
    showPlayerModel{"ShowPlayerModel", Pattern::player}, ShowDragonModel{"ShowDragonModel", Pattern::dragon},
    ShowMountModel{"ShowMountModel", Pattern::mount, ModelPurpose::Mount_Main},
    ShowWingsModel{"ShowWingsModel", Pattern::wing, ModelPurpose::Wing_Main},
    ShowPetModel{"ShowPetModel", Pattern::pet, ModelPurpose::Pet_Main},
    showHorcruxModel{"ShowHorcruxModel", Pattern::horcrux, ModelPurpose::Horcrux_Main},
    ShowGodWeaponModel{"ShowGodWeaponModel", Pattern::godWeapon, ModelPurpose::GodWeapon_Main},
    ShowMonsterModel{"ShowMonsterModel", Pattern::monster};

// On a screen itself, under the origin. Empty when the host has no such model.
Node showModelOn(UIScene screen, const ModelToShow& show);

// The film of a special item, the first time that this player gets one; the end follows in any case.
void playItemFilm(int64_t itemId, int64_t screenKind, Callback<> end = {});

}  // namespace CommonUI
}  // namespace layer
