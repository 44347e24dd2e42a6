/*
 * Lists the bosses that the guild can attack together and puts one of them in front, with its name
 * and picture. The choice lies in shown_, set by Show() or by a press on a row, and boss() falls
 * back to attackedBoss() while it is 0. The controls ask boss() as they draw, so a change of
 * shown_ has to be followed by redraw().
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/GuildCalls.h"
#include "shared/dungeons/MonsterInfo.h"

namespace layer {

using namespace GuildCalls;
using ScriptCallHost::phrase;

namespace {

// The bosses that the guild attacks together, with the one of now in front.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("FireBossPanel_Title")},
        {"Btn_Help", label("FireBossPanel_Help"), press(callForHelp)},
        {"Now", showsWhile([this] { return boss() > 0; })},
        {"Now/Name", says([this] { return MonsterInfo::nameOf(boss()); })},
        {"Now/Head", texture([this] { return head(boss()); })},
        {"Bosses", copies(
                       "Bosses/Row", [] { return guildTargets().m_boss_list; },
                       [this](Node row, const auto& listed) {
                         row.child("Name").setText(MonsterInfo::nameOf(listed.m_boss_id));
                         row.child("Players").setText(phrase("FireBossPanel_Players", listed.m_player_num));
                         row.child("Chosen").setActive(listed.m_boss_id == boss());
                         // The handler copies the id, because `listed` refers to an entry of a
                         // list that was returned by value and may be gone when the player
                         // presses.
                         row.onPress(whileHere([this, id = listed.m_boss_id] {
                           shown_ = id;
                           redraw();
                         }));
                       })},
    };
  }
  void enable() override {
    on(attackedBossChanged, [this] {
      // With 0, boss() follows attackedBoss() again, so an older choice doesn't hide the new
      // target.
      shown_ = 0;
      redraw();
    });
  }

  int64_t boss() { return shown_ ? shown_ : attackedBoss(); }
  static std::string head(int64_t boss) {
    return str("Textures/png/itemicon/", MonsterBaseData.Get(boss).orEmpty().Icon);
  }
  int64_t shown_ = 0;  // that the player chose, until the guild turns to another

 public:
  void Show(int64_t boss) { shown_ = boss; }
};

}  // namespace

SCREEN(GuildTargetPanel, Panel)

}  // namespace layer
