#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Placing.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace BoneYardManager;
using ScriptCallHost::phrase;

namespace {

// A kind of tower that could be built, beside the icon that was tapped.
class TipsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", press(&TipsPanel::Close)},
        {"Tip/Text_Build", label("可修建")},
        {"Tip/Icon", Trait{.draw = [this](Node icon) { showIcon(icon, kind_); }}},
        {"Tip/Name", says([this] { return towerRow(kind_)->Name; })},
        {"Tip/Desc", says([this] { return phrase(towerRow(kind_)->Des); })},
        {"Tip/Cost", says([this] { return phrase("BaiGuiBaseDesc14", towerRow(kind_)->Consume); })},
        {"Tip/Text_Hint", label("移动到箭头指向位置，选择图标建塔")},
    };
  }

  // Puts the tip on that side of the icon that faces the middle of the view.
  static void placeBeside(Node tip, Node icon) {
    const Vector3 at = ScriptCallHost::placeInView(icon);
    const double x = at.x < -0.8 ? 1 : at.x > 0.8 ? 0 : 0.5;
    const double y = at.y > 0.3 ? 0 : at.y < -0.3 || x == 0.5 ? 1 : 0.5;
    ScriptCallHost::putBeside(tip, icon, {x, y});
  }

  int64_t kind_ = 0;

 public:
  void Show(const TowerTips& tips) {
    if (!tips.widget || !towerRow(tips.kind)) return Hide();
    kind_ = tips.kind;
    redraw();
    child("Tip").layOut();  // it is as large as its texts
    placeBeside(child("Tip"), tips.widget);
  }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardTowerTips, TipsPanel)

}  // namespace layer
