#pragma once
#include "host/Pattern.h"
#include "screens/Screen.h"
#include "screens/Seat.h"

namespace layer {

// What a 3D model is shown for: the shared panel has a background and a platform for each.
namespace Common3DShowType {
// The main views, what was just got, previews, and special views.
inline constexpr int64_t Wing_Main = 1, Mount_Main = 2, Pet_Main = 3, Bag_Main = 4, ArtiQH_Main = 5,
                         Monster_Main = 6, pattern_Main = 7, D_Equip_Main = 8, D_Scroll_Main = 9,
                         Guard_Main = 10, Holy_Main = 11, Elite_Main = 12, Player_Main = 13, Rank_Main = 14,
                         LevelReward_Main = 15, VipWelfare_Main = 16, ViewPlayer_Main = 17,
                         GeniusSkill_Main = 18, Title_Main = 19, Attri_Main = 20, TreasureHunt_Main = 21,
                         ZeroRMBBuy_Main = 22, CloudPurchase_Main = 23, TotalRecharge_Main = 24,
                         QDHDRank_Main = 25, QDHDRecharge_Main = 26, QDHDDragonTask_Main = 27,
                         GodWeapon_Main = 28, GodWeaponSoul_Main = 29, NewLotteryActive_Main = 30,
                         DivinePowerBattlefield_Main = 31, HolyWing_Main = 32, HolyWingWear_Main = 33,
                         King1V1Award_Main = 34, King1V1Develop_Main = 35, DeepHoly_Main = 36;
inline constexpr int64_t Wing_Get = 101, Mount_Get = 102, Pet_Get = 103, Dragon_Get = 104, Holy_Get = 105,
                         LZDragon_Get = 106, DragonEquip_Get = 107, DragonScroll_Get = 108,
                         GodWeapon_Get = 109, HolyWingsGet = 110, King1V1CupGet = 111, DeepHoly_Get = 112;
inline constexpr int64_t Wing_Preview = 201, Mount_Preview = 202, Hero_Preview = 203, ArtiQH_Preview = 204,
                         Dragon_Preview = 205, Holy_Preview = 206, GodWeapon_Preview = 207,
                         HolyWings_Preview = 208, PetGradeUp_Preview = 209;
inline constexpr int64_t Wing_Fly = 301, WingSoul = 401, MountSoul = 402, PetSoul = 403, Horcrux_Main = 405,
                         Ornament = 406, HolyShield = 407, HolyWingTypeDes = 408, HolyArmor = 409,
                         NewBattlePassBuy = 410;
}  // namespace Common3DShowType

// Screens that show a 3D model open the shared panel behind them and hand it the model. There are two, on the
// camera layers 0 and 1; each shows one model, and the player's own figure beside it.
//
//   void enable() override {
//     CommonUI::openModelPanel(0, Common3DShowType::Mount_Main);
//     CommonUI::ShowMountModel(0, {.what = {.configId = mount_}, .origin = child("ModelPos")});
//   }
//   void disable() override { CommonUI::closeModelPanel(0); }
namespace CommonUI {

struct ModelShow {
  Pattern what = {};
  Node origin = {};                 // the model stands where this node is
  int64_t showType = 0;             // 0: without a platform
  Callback<Node, Node> shown = {};  // told the model, and its platform where that may be turned
};

struct ModelPanel {
  virtual void showBackground(int64_t showType) = 0;
  virtual void hideBackground() = 0;  // for screens with a picture of their own
  virtual void hideGround() = 0;      // the ground in front of it
  virtual void clearModels() = 0;
  virtual void Show(const ModelShow& show, bool& shows) = 0;  // false: the host has no such model

 protected:
  ~ModelPanel() = default;
};
inline Seat<ModelPanel> modelPanels[2];
inline const Screen<> Common3DModelPanel[] = {
    {.path = "ui/Common/Common3DModelPanel", .name = "Common3DModelPanel0", .chain = 500},
    {.path = "ui/Common/Common3DModelPanel", .name = "Common3DModelPanel1", .chain = 500, .layer = 1},
};

bool openModelPanel(int64_t layer = 0, int64_t showType = Common3DShowType::Wing_Get);
void closeModelPanel(int64_t layer = 0);
inline constexpr std::string_view modelPanelFree = "Common3DModelPanel_free";  // with its layer

struct ModelShower {
  std::string_view name;
  Pattern::Kind kind;
  int64_t showType = 0;  // unless the call says another
  bool operator()(int64_t layer, ModelShow show) const;
};
// True when the model shows; else the one before stays. Another player's figure comes from figure() of
// shared/looks/PlayerLook.h.
inline constexpr ModelShower showPatternModel{"ShowPatternModel", Pattern::model},
    showLocalPlayerModel{"ShowLocalPlayerModel", Pattern::localPlayer, Common3DShowType::pattern_Main},
    showPlayerModel{"ShowPlayerModel", Pattern::player}, ShowDragonModel{"ShowDragonModel", Pattern::dragon},
    ShowMountModel{"ShowMountModel", Pattern::mount, Common3DShowType::Mount_Main},
    ShowWingsModel{"ShowWingsModel", Pattern::wing, Common3DShowType::Wing_Main},
    ShowPetModel{"ShowPetModel", Pattern::pet, Common3DShowType::Pet_Main},
    showHorcruxModel{"ShowHorcruxModel", Pattern::horcrux, Common3DShowType::Horcrux_Main},
    ShowGodWeaponModel{"ShowGodWeaponModel", Pattern::godWeapon, Common3DShowType::GodWeapon_Main},
    ShowMonsterModel{"ShowMonsterModel", Pattern::monster};

// On a screen itself, under the origin. Empty when the host has no such model.
Node showModelOn(UIScene screen, const ModelShow& show);

// The film of a special item, the first time that this player gets one; the end follows in any case.
void playItemFilm(int64_t itemId, int64_t screenKind, Callback<> end = {});

}  // namespace CommonUI
}  // namespace layer
