/*
 * Shows sample cells for four pieces of gear, a skill and a long text, to try out their tips. The
 * cells are cloned once in awake() from templates that the controls keep hidden. Each draw of the
 * site only fills these clones again, so their number stays the same.
 */
#include "features/testers/TipsSamplesPanel.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

// One sample of each kind of tips: a tap on it shows them.
class SamplesPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"quitBtn", press(&SamplesPanel::Close)},
        {"PanelSite/Item", hidden()},
        {"PanelSite/Item1", hidden()},
        {"PanelSite/Item2", hidden()},
        {"PanelSite", Trait{.draw = [this](Node) { drawSamples(); }}},
    };
  }
  void awake() override {
    const Node site = child("PanelSite");
    for (Node& cell : items_) cell = site.child("Item").clone(site);
    skill_ = site.child("Item1").clone(site);
    text_ = site.child("Item2").clone(site, "TextTips");
  }
  void drawSamples() const {
    constexpr int64_t petGear = 14037, wingGear = 16036, mountGear = 15036, holyGear = 12086, skill = 110003;
    constexpr std::array gear{petGear, wingGear, mountGear, holyGear};
    // Cell i shows gear i, so items_ needs at least as many cells as the gear list has entries.
    // Adding a fifth piece means enlarging both.
    for (size_t i = 0; i < gear.size(); ++i) showItemCells(items_[i], {{.m_itemId = gear[i], .m_level = 1}});
    ItemDisplay::showSkill(
        skill_, {.type = ItemDisplay::skill, .id = skill, .press = [] {
                   Tips::showSkillTips({.id = skill, .title = ScriptCallHost::phrase("需要1000金币解锁")});
                 }});
    const Node button = text_.child("Button");
    // The button is captured by value, since the handler runs long after this function has
    // returned, and the bubble is given the button it belongs to.
    button.onPress([button] {
      CommonNotice::showBubble(
          ScriptCallHost::phrase(
              "这是一段用来测试文字提示的长文本。"
              "它应当自动换行，并且完整地显示在屏幕之内，不遮挡被点击的按钮。"
              "如果文字超出边框，或者在任何分辨率下被截断，请把屏幕截图和设备型号一起交给界面程序。"
              "再次点击任意位置，提示就会关闭；重新打开本界面，示例的数量应当保持不变。"),
          button);
    });
  }

  std::array<Node, 4> items_;
  Node skill_, text_;
};

}  // namespace

SCREEN(testers::TipsSamplesPanel, SamplesPanel)

}  // namespace layer
