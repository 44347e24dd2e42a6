/*
 * Builds two screens, plants faults in effects, models, pictures and buttons among correct uses,
 * lets a tick pass and searches the log for the path of the node at fault. The correct uses count
 * as much: Arena/Figure and Shop/Fine must leave no line, so a check that complains about
 * everything fails too.
 */
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "host/LayerUtils.h"
#include "host/Pattern.h"
#include "host/Screens.h"
#include "host/VFXManager.h"
#include "shared/models/ModelManager.h"
#include "tests/Game.h"

namespace {

TEST_F(Game, TheLogTellsWhatAPlayerWouldSeeWrong) {
  const UIScene screen = ScriptCallHost::TryOpenUIScene("Shop", 100, {}, 1);
  VFXManager::Load("Prefabs/VFX/UI/Fx_Fits", screen.child("Title"));
  const Node beneath = ModelManager::showVFXModel("Prefabs/VFX/UI/Fx_Beneath", 0, screen.child("Title"));
  // The trailing 2 sets this effect apart from the one before, which goes without it and is
  // reported as covered.
  const Node above = ModelManager::showVFXModel("Prefabs/VFX/UI/Fx_Above", 0, screen.child("Title"), 2);
  EXPECT_TRUE(beneath && above);
  const UIScene other = ScriptCallHost::TryOpenUIScene("Arena", 100, {}, 1);
  other.child("Background").setParent(ScriptCallHost::TryOpenUIScene("NullPanel", 100));
  for (const UIScene& place : {screen, other})
    LayerUtils::Set(place.createPattern({.configId = 5}, place.child("Figure")), LayerUtils::Named("UI3D"));
  // Hidden gets the same empty sprite as Blank, but is inactive by then; only Blank is expected in
  // the log.
  screen.child("Hidden").setActive(false);
  screen.child("Hidden").setSprite("");
  screen.child("Blank").setSprite("");
  screen.child("Head").setTexture("Prefabs/VFX/Head");
  screen.child("Back").setTexture("bg06/bg06");
  screen.child("Bowl").setTexture("OboneTextures/Bowl");
  screen.child("Fine").setTexture("Textures/png/itemicon/Bowl");
  for (std::string_view name : {"Btn_Claim", "Btn_Buy", "Row/Btn_Take"}) {
    screen.child(name).setText("Press me");
    screen.child(name).onPress([] {});
    screen.child(name).setPressable(false);
  }
  // Btn_Take turns grey through its parent Row, so of the three unpressable buttons only Btn_Claim
  // keeps its colour.
  for (std::string_view grey : {"Btn_Buy", "Row"}) screen.child(grey).setGrey(true);
  tick();
  EXPECT_TRUE(logged("its own screen covers Shop/Title/Fx_Beneath"));
  EXPECT_TRUE(logged("its own screen covers Shop/Figure/model"));
  EXPECT_FALSE(logged("Arena/Figure")) << "the picture of that screen stands behind it";
  EXPECT_TRUE(logged("no picture for Shop/Blank"));
  EXPECT_TRUE(logged("Shop/Head gets a prefab for a picture"));
  EXPECT_TRUE(logged("Shop/Back gets a sprite of an atlas for a texture"));
  EXPECT_TRUE(logged("Shop/Bowl gets a sprite of an atlas for a texture"));
  EXPECT_TRUE(logged("Shop/Btn_Claim can't be pressed, but isn't grey"));
  EXPECT_FALSE(logged("Shop/Fine"));
}

}  // namespace
