/*
 * Lists a character's buffs below the tapped control and keeps their times current. Show() stores
 * the source and the arrow, and readBuffs() fetches the list, there and again each second before
 * redraw(). For the buff redNameBuff, suffix() and timeLeftText() take the points and the end from
 * the player's own values, not from the buff.
 */
#include "core/str.h"
#include "core/timer.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "screens/PanelScript.h"
#include "shared/player/BuffShowManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"

namespace layer {
namespace {

constexpr ServerValue redNameEnds{valueOfPlayer, 165};

constexpr int64_t redNameBuff = 30007;
constexpr double RowHeight = 90, MostRows = 4;  // the rest scrolls

std::string text(std::string_view key) { return ScriptCallHost::GetStringByName(key); }

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Bg", press(&Panel::Close)},
        {"panel/GainBuff/Grid", copies(
                                    "BuffItem", [this] { return buffs_; }, &Panel::fillRow)},
    };
  }
  void secondUpdate() override {
    readBuffs();
    redraw();
  }
  void disable() override {
    // The arrow is handed in by whoever opens the panel, so the half turn from Show() must be
    // taken back here.
    if (arrow_) arrow_.setRotation({});
  }

  void readBuffs() {
    buffs_ = BuffShowManager::listedBuffs(source_());
    // Show() calls this too, so closing waits for the next frame instead of happening while the
    // panel opens.
    if (buffs_.empty()) nextFrame(&Panel::Close);
    Node list = child("panel/GainBuff");
    // Six buffs give the height of 4 rows, 360; an empty list still gives one row, 90.
    list.setSize({list.size().width, RowHeight * std::clamp<double>(buffs_.size(), 1, MostRows)});
  }

  void fillRow(Node row, const Buff& buff, int64_t index) {
    auto config = BuffBaseData.Get(buff.m_buffId);
    row.child("icon").setTexture(str("Textures/png/skill/", config->BUFF_ICON));
    row.child("source").setText(text("BuffFrom") + text(config->Buff_From));
    const std::string name = text(config->Name), more = suffix(buff, *config);
    row.child("buffName").setText(more.empty() ? name : ScriptCallHost::phrase("{0}{1}", name, more));
    row.child("time").setText(timeLeftText(buff, *config));
    row.child("desc").setText(ScriptCallHost::GetBuffInfoString(buff.m_buffId));
    row.child("line").setActive(index + 1 < std::ssize(buffs_));
  }

  static std::string suffix(const Buff& buff, const BuffBaseRow& config) {
    if (buff.m_buffId == redNameBuff)
      return str("(", text("AutoExport1236"), ":", PlayerInfo::record().killerPoints, ")");
    // Layers show only for buffs whose fourth TimePara is above 1; such a buff reads x1 even with
    // a single layer.
    bool hasLayers = buff.m_layoutNum > 0 && config.TimePara.size() > 3 && config.TimePara[3] > 1;
    return hasLayers ? str("x", buff.m_layoutNum) : "";
  }

  static std::string timeLeftText(const Buff& buff, const BuffBaseRow& config) {
    int64_t left = buff.m_lifeTime;
    // This comes before the ShowPara cases, so this buff shows a time whatever its row says. An
    // end of 1000 at time 990.7 leaves 10, which is formatted as 11.
    if (buff.m_buffId == redNameBuff) left = redNameEnds() - static_cast<int64_t>(timer::time());
    else if (config.ShowPara == BuffShowManager::lasts) return text("Title_Time_Text1");
    else if (config.ShowPara == BuffShowManager::untilFightEnds) return text("AutoExport1029");
    else if (left < 0) return {};
    return ScriptCallHost::FromatTimeStrForBattleUIScene(left + 1);
  }

  LiveBuffs source_;
  std::vector<Buff> buffs_;
  Node arrow_;

 public:
  void Show(const BuffShowManager::BuffsShown& shown) {
    source_ = shown.buffs;
    arrow_ = shown.arrow;
    if (arrow_) arrow_.setRotation({0, 0, 180});
    child("panel").hangBelow(shown.anchor);
    readBuffs();
  }
};

}  // namespace

SCREEN(BuffShowManager::BuffShowPanel, Panel)

}  // namespace layer
