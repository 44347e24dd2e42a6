/*
 * Shows the profile held by PlayerProfileManager under two tabs: what the player wears and owns,
 * with their figure, and the line-up of their heroes. Show() sets the way back, returns to the
 * equipment and makes a new figure. The figure and its halo belong to figure_, which takes both
 * away before the next one is made and when the panel is destroyed.
 */
#include "features/achievements/PlayerTitleManager.h"
#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "features/people/SocialManager.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "schema/PlayerInfo.h"
#include "screens/PanelScript.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/guides/GuideManager.h"
#include "shared/models/ModelManager.h"
#include "shared/player/Me.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace PlayerProfileManager;
using ScriptCallHost::phrase;

namespace {

// Another player: who they are, what they wear and own, and which heroes fight for them.
class Panel final : public PanelScript {
  Controls controls() override {
    auto isOther = [] { return shownProfile().m_playerID != PlayerInfo::me().id; };
    // Tabs are numbered from 1 in the order in which awake() adds them, so this has to change with
    // that order.
    constexpr int64_t lineUp = 2;
    auto wears = [this] { return tabs_.currentTab() != lineUp; };
    return {
        {"Title", label("查看玩家")},
        {"Btn_Quit", press(&Panel::Back)},
        {"Head", Trait{.draw = showHead}},
        {"Achievement",
         Trait{
             .draw =
                 [](Node image) {
                   PlayerTitleManager::showTitle(image, shownProfile().m_battleInfo.m_titleID);
                 }}},
        {"Facts", Trait{.draw = showFacts}},
        {"Btn_AddFriend", showsWhile(isOther),
         press([] { SocialManager::addFriend(shownProfile().m_playerID); })},
        {"Btn_AddFriend/Text", label("添加好友")},
        {"Btn_Change", showsWhile(wears), press([this] {
           // The worn page holds a reference to this flag, so a redraw is enough to make it show
           // the other kind.
           showsArtifacts_ = !showsArtifacts_;
           redraw();
         }),
         sprite([this] { return showsArtifacts_ ? "CityTextures/CK_qhzb" : "CityTextures/CK_qhsq"; })},
        {"ModelPos", showsWhile(wears)},
    };
  }
  void awake() override {
    // Two pages belong to this tab, so it turns them on and off itself, while the next tab names
    // its single page.
    tabs_.addTab(
        {.name = phrase("装备"),
         .turned =
             [this](bool on) {
               worn_.turnOn(on);
               collections_.turnOn(on);
               redraw();
             },
         .decorate = Prefabs::colourTab});
    tabs_.addTab({.name = phrase("阵容"), .page = &lineUp_, .decorate = Prefabs::colourTab});
  }
  void enable() override {
    // Only the first time is no tab chosen; later the one that was open stays.
    if (!tabs_.currentTab()) tabs_.switchTo(1);
  }
  void destroy() override { figure_.end(); }

  void showFigure() {
    // The old figure goes first, or two would stand in the same place.
    figure_.end();
    const Node model = scene().createPattern(figureOf(shownProfile().m_battleInfo), child("ModelPos"));
    constexpr int64_t layer = 2;
    const int64_t realm = shownProfile().m_battleInfo.m_fateLevel;
    const Node halo = ModelManager::showQualityHalo(  // the ring of light of their realm
        FateLevelData.Get(realm).orEmpty().Character, 0, 0, child("ModelPos"), layer);
    // Set before the check of the model below, so that the halo is taken away even if there is no
    // model. The nodes are copied in because this runs long after the method has returned.
    figure_ = Subscription([scene = scene(), model, halo]() mutable {
      ModelManager::destroyVFXModel(halo);
      if (model) scene.releasePattern(model);
    });
    if (!model) return;
    turnByDragging(child("ModelPos"), model);
    model.play("show");
    // The figure keeps silent while a guide is speaking, so that the two don't sound together.
    if (!GuideManager::isSpeaking()) SFXManager::PlayShowSound(model);
  }

  bool showsArtifacts_ = false;
  Subscription figure_;  // takes the figure away when it ends
  TabStrip tabs_{*this, "Tabs"};
  WornPage worn_{*this, "Worn", showsArtifacts_};
  CollectionsPage collections_{*this, "Collections"};
  LineUpPage lineUp_{*this, "LineUp"};

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    // Each visit begins with the equipment, even if artifacts were shown last.
    showsArtifacts_ = false;
    collections_.openFirstTab();
    showFigure();
  }
};

}  // namespace

SCREEN(PlayerProfilePanel, Panel)

}  // namespace layer
