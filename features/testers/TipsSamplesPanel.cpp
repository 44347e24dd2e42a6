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
        {"PanelSite", itemCells([] {
           constexpr int64_t petGear = 14037, wingGear = 16036, mountGear = 15036, holyGear = 12086;
           List<ItemCellData> cells;
           for (int64_t item : {petGear, wingGear, mountGear, holyGear})
             cells.push_back({.m_itemId = item, .m_level = 1});
           return cells;
         })},
        {"Item1",
         Trait{
             .draw =
                 [](Node place) {
                   constexpr int64_t skill = 110003;
                   ItemDisplay::showSkill(
                       place, {.type = ItemDisplay::skill, .id = skill, .press = [] {
                                 Tips::showSkillTips(
                                     {.id = skill, .title = ScriptCallHost::phrase("需要1000金币解锁")});
                               }});
                 }}},
        {"Item2/Button", press([this] {
           CommonNotice::showBubble(
               ScriptCallHost::phrase(
                   "这是一段用来测试文字提示的长文本。它应当自动换行，并且完整地显示在屏幕之内，不遮挡被点击"
                   "的按"
                   "钮。"
                   "如果文字超出边框，或者在任何分辨率下被截断，请把屏幕截图和设备型号一起交给界面程序。"
                   "再次点击任意位置，提示就会关闭；重新打开本界面，示例的数量应当保持不变。"),
               child("Item2/Button"));
         })},
    };
  }
};

}  // namespace

SCREEN(testers::TipsSamplesPanel, SamplesPanel)

}  // namespace layer
