/*
 * Lets the player pick a free second god to lend its skill to the main god in id_, or hand back
 * the skill that is lent now. A press only sends the request; the panel redraws from the gods'
 * records once these change.
 */
#include "features/gods/DragonGodManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/Skills.h"

namespace layer {

using namespace DragonGodManager;
using ScriptCallHost::phrase;

namespace {

// The player chooses the second god that lends its skill to a main god.
class LenderPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&LenderPanel::Close)},
        {"Title", label("DragonGodPanel_Lend")},
        {"None", label("DragonGodPanel_NoneFree"), showsWhile([this] { return lenders().empty(); })},
        {"Btn_Return", press([this] { returnSkill(id_); }), showsWhile([this] { return lender() != 0; })},
        {"Btn_Return/Text", says([this] {
           return phrase("DragonGodPanel_Return", DragonBaseNewData.Get(lender()).orEmpty().Name);
         })},
        {"List", copies("God", &LenderPanel::lenders, &LenderPanel::draw)},
    };
  }
  void enable() override { redrawsOn(godsChanged); }

  // A main god's m_relate_id names its lender; 0 means that it has none.
  int64_t lender() const { return find(id_).orEmpty().m_relate_id; }
  List<int64_t> lenders() const {
    List<int64_t> free = DragonGodManager::listedGods(secondGod);
    // Drops gods that the player doesn't own and those already tied to another god, so the present
    // lender isn't offered again.
    erase_if(free, [](int64_t id) {
      const auto god = owned(id);
      return !god || god->m_relate_id;
    });
    return free;
  }
  void draw(Node cell, int64_t id) {
    const auto& row = DragonBaseNewData.Get(id).orEmpty();
    cell.child("Name").setText(row.Name);
    cell.child("Icon").setTexture("Textures/png/itemicon/" + row.HeadPic);
    if (!row.SkillInit.empty())
      ItemDisplay::showSkill(cell.child("Skill"), {.type = 1, .id = row.SkillInit[0][0]});
    // The panel stays open here. The manager hides it when the server has accepted the loan.
    cell.onPress(whileHere([=, this] { lendSkill(id_, id); }));
  }

  int64_t id_ = 0;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(DragonGodLenderPanel, LenderPanel)

}  // namespace layer
