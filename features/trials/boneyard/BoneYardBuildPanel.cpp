/*
 * Offers the kinds of tower for one free spot and asks the server to build the chosen one. Show()
 * takes the spot, draw() prices each row and build() sends the request; the panel hides itself
 * once the server has accepted it. The new tower arrives separately, through the manager's run.
 */
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/GhostGoManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"

namespace layer {

using namespace BoneYardManager;
using ScriptCallHost::phrase;

namespace {

// The choice of a tower for a free spot.
class BuildPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Close", press(&BuildPanel::Hide)},
        {"Text_Desc", label("BaiGuiBaseDesc15")},
        {"Towers", rows(towerKinds, &BuildPanel::draw)},
    };
  }
  void awake() override { on(&BuildPanel::GS2U_CreateDefTowerRet); }
  void enable() override { redrawsOn(runChanged); }

  void draw(Node row, int64_t index) {
    const int64_t kind = index + 1;
    showIcon(row.child("Icon"), kind);
    // Kinds 1 to 4 have their names under BaiGuiBaseDesc17 to BaiGuiBaseDesc20.
    row.child("Name").setText(phrase(str("BaiGuiBaseDesc", kind + 16)));
    row.onPress(whileHere([this, kind] { build(kind); }));
    if (auto cost = towerRow(kind)) {
      constexpr Markup::Colour enough{"#FFBF01FF"};
      row.child("Cost").setText((cost->Consume <= soulsLeft() ? enough : Markup::inDarkRed)(cost->Consume));
    }
  }
  void build(int64_t kind) {
    auto cost = towerRow(kind);
    if (!cost) return;
    // A row that costs too much is only coloured red and can still be pressed, so the price is
    // checked here.
    if (cost->Consume > soulsLeft()) return say("BaiGuiBaseDesc01");
    const Vector3 place = GhostGoManager::GetTowerTransform(spot_);
    send(msg::U2GS_CreateDefTower{.m_id = kind, .m_index = spot_, .m_x = place.x, .m_y = place.z});
  }
  void GS2U_CreateDefTowerRet(const msg::GS2U_CreateDefTowerRet& reply) {
    // If the player has moved to another spot before the reply comes, the choice for the new spot
    // stays open.
    if (!reply.m_err_code && answersMine(&msg::U2GS_CreateDefTower::m_index, spot_)) Hide();
  }

  int64_t spot_ = 0;

 public:
  void Show(int64_t spot) { spot_ = spot; }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardBuildPanel, BuildPanel)

}  // namespace layer
