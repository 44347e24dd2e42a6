#include "features/trials/boneyard/BoneYardManager.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

constexpr int64_t pages = 3;
constexpr double glideSeconds = 0.5;

// Advice on three pages that stand side by side; the second one tells of the towers.
class AdvicePanel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Btn_Close", press(&AdvicePanel::Close)},
        {"Text_Title", label("FuBenText025")},
        {"Btn_Left", press([this] { turnTo(page_ - 1); }), showsWhile([this] { return page_ > 0; })},
        {"Btn_Right", press([this] { turnTo(page_ + 1); }), showsWhile([this] { return page_ < pages - 1; })},
    };
    constexpr std::string_view texts[] = {"1/Text1", "1/Text2", "1/Text3", "2/Text",  "2/Name1",
                                          "2/Desc1", "2/Name2", "2/Desc2", "2/Name3", "2/Desc3",
                                          "2/Name4", "2/Desc4", "3/Text1", "3/Text2"};
    for (int64_t key = 26; auto text : texts)
      all.push_back({str("Pages/", text), label(str("FuBenText0", key++))});
    for (int64_t page = 0; page < pages; ++page)
      all.push_back({str("Dots/", page, "/On"), showsWhile([this, page] { return page == page_; })});
    return all;
  }
  void start() override { row().setPosition({}); }
  void update(double dt) override {
    if (left_ <= 0) return;
    at_ += (placeOf(page_) - at_) * std::min(dt / left_, 1.0);
    left_ -= dt;
    row().setPosition({.x = at_});
  }

  Node row() const { return child("Pages"); }
  double placeOf(int64_t page) const {  // where the row of pages has to stand to show that one
    double x = 0;
    for (int64_t before = 1; before <= page; ++before) x -= row().child(str(before)).size().width;
    return x;
  }
  void turnTo(int64_t page) {
    page_ = std::clamp<int64_t>(page, 0, pages - 1);
    left_ = glideSeconds;
    redraw();
  }

  int64_t page_ = 0;
  double at_ = 0, left_ = 0;  // where the row stands; the seconds until it has reached its page
};

}  // namespace

SCREEN(BoneYardManager::BoneYardAdvicePanel, AdvicePanel)

}  // namespace layer
