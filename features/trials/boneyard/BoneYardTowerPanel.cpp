/*
 * Shows one built tower and lets the player raise or remove it. The panel works on its own copy of
 * the tower, which Show() sets. Two sources move that copy's level forward: the run's news through
 * updateLevel(), and the answer to raise(). They may come in either order, so both take the higher
 * level and neither adds to it.
 */
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"

namespace layer {

using namespace BoneYardManager;
using ScriptCallHost::phrase;

namespace {

// A tower that stands: what it does, what its next level brings and costs, and the souls spent on it.
class TowerPanel final : public PanelScript {
  Controls controls() override {
    // Consume is the price of the next level, so 0 marks the last one. The text for the next level
    // reads the row of m_lv + 1 only while this holds, so each level with a price needs a row
    // after it.
    auto grows = [this] { return level().Consume > 0; };
    return {
        {"Background", press(&TowerPanel::Hide)},
        {"Text_Build", label("GhostDes13")},
        {"Name", says([this] { return level().Name; })},
        {"Text_Now", label("GhostDes7")},
        {"Desc", says([this] { return phrase(level().Des); })},
        {"Text_Next", label("GhostDes8")},
        {"Next", says([this, grows] {
           return grows() ? phrase(towerRow(tower_.m_id, tower_.m_lv + 1)->Des)
                          : Markup::inDarkRed(phrase("BaiGuiBaseDesc11"));
         })},
        {"Text_Cost", showsWhile(grows), label("GhostDes9")},
        {"Cost", showsWhile(grows), says([this] {
           return (canGrow(tower_) ? Markup::inDarkGreen : Markup::inDarkRed)(
               phrase("GhostDes17", level().Consume));
         })},
        {"Text_Spent", label("GhostDes10")},
        {"Spent", says([this] { return phrase("GhostDes17", soulSpent()); })},
        {"Btn_LevelUp", label("GhostDes12"), press(&TowerPanel::raise), showsWhile(grows)},
        {"Btn_Remove", label("GhostDes11"), press(&TowerPanel::remove)},
    };
  }
  void awake() override {
    on(runChanged, &TowerPanel::updateLevel);
    on(&TowerPanel::GS2U_DefTowerAddLvRet);
    on(&TowerPanel::GS2U_DefTowerDelRet);
  }

  // The row is dereferenced here, so tower_ must hold a kind and level that the table has.
  const TowerDefRow& level() const { return *towerRow(tower_.m_id, tower_.m_lv); }
  // Each row's Consume pays the step to the level above it, so the levels below the present one
  // add up to what was spent. With 50, 80 and 120 on levels 0, 1 and 2, a tower on level 2 has
  // cost 130.
  int64_t soulSpent() const {
    int64_t sum = 0;
    for (const auto& row : TowerDefData.rows())
      if (row.ID == tower_.m_id && row.Level < tower_.m_lv) sum += row.Consume;
    return sum;
  }

  // The news of the tower's new level may come before the answer to the request, or without one.
  void updateLevel() {
    const auto& known = towerAt(tower_.m_index).orEmpty();
    // The spot may hold another kind of tower by now, or none; then the level there says nothing
    // about this one.
    if (known.m_id == tower_.m_id) tower_.m_lv = std::max(tower_.m_lv, known.m_lv);
    redraw();
  }
  void raise() {
    if (!canGrow(tower_)) return say("BaiGuiBaseDesc01");
    // Kept for the answer, which sets the level to this value. If the news has already brought
    // level 3, the maximum of 3 and 3 stays 3, where adding one would give 4.
    raised_ = tower_.m_lv + 1;
    send(msg::U2GS_DefTowerAddLv{.m_id = tower_.m_id, .m_index = tower_.m_index});
  }
  void GS2U_DefTowerAddLvRet(const msg::GS2U_DefTowerAddLvRet& reply) {
    if (refused(reply.m_err_code)) return;
    say("BaiGuiBaseDesc12");
    // The panel may show another tower by the time the answer comes. The notice is still due, but
    // the level must not go to the wrong tower.
    if (!answersMine(&msg::U2GS_DefTowerAddLv::m_index, tower_.m_index)) return;
    tower_.m_lv = std::max(tower_.m_lv, raised_);
    redraw();
  }
  void remove() { send(msg::U2GS_DefTowerDel{.m_index = tower_.m_index}); }
  void GS2U_DefTowerDelRet(const msg::GS2U_DefTowerDelRet& reply) {
    if (refused(reply.m_err_code)) return;
    say("BaiGuiBaseDesc13");
    if (answersMine(&msg::U2GS_DefTowerDel::m_index, tower_.m_index)) Hide();
  }

  msg::DefTower tower_;
  int64_t raised_ = 0;  // the level that was asked for

 public:
  void Show(const msg::DefTower& tower) { tower_ = tower; }
};

}  // namespace

SCREEN(BoneYardManager::BoneYardTowerPanel, TowerPanel)

}  // namespace layer
