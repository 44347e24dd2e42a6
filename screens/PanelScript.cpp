#include "screens/PanelScript.h"

#include "core/Trail.h"
#include "host/UIManager.h"
#include "screens/TabHost.h"

namespace {

const PanelClass* newest = nullptr;
std::array<Offered, 0> nothing;

const PanelClass* find(std::string_view modulePath) {
  static const auto classes = [] {
    std::unordered_map<std::string_view, const PanelClass*> byPath;
    for (auto panel = newest; panel; panel = panel->next) byPath.emplace(panel->modulePath, panel);
    return byPath;
  }();
  auto found = classes.find(modulePath);
  return found == classes.end() ? nullptr : found->second;
}

}  // namespace

std::vector<const PanelClass*> panelClasses() {
  std::vector<const PanelClass*> classes;
  for (auto panel = newest; panel; panel = panel->next) classes.push_back(panel);
  return classes;
}

PanelClass::PanelClass(
    std::string_view path, decltype(make) make, const std::type_info& given, decltype(show) show, bool takes)
    : module(path, "", "", nothing),
      modulePath(path),
      make(make),
      given(given),
      show(show),
      takes(takes),
      next(std::exchange(newest, this)) {}

std::unique_ptr<SceneScript> makeSceneScript(std::string_view path, UIScene scene) {
  const PanelClass* panelClass = find(path);
  if (!panelClass) return nullptr;
  auto panel = panelClass->make();
  panel->open(*panelClass, scene);
  TabHost::opens(scene);
  return panel;
}

void showPanel(UIScene scene, const std::type_info& kind, const void* given) {
  if (auto panel = dynamic_cast<PanelScript*>(scene.script())) guarded([&] { panel->take(kind, given); });
}

PanelScript::PanelScript() = default;
PanelScript::~PanelScript() = default;

void PanelScript::open(const PanelClass& panelClass, UIScene scene) {
  class_ = &panelClass;
  root_ = scene_ = scene;
  ready_ = !panelClass.takes;
}

void PanelScript::take(const std::type_info& kind, const void* given) {
  if (class_->given != kind)
    throw std::logic_error(str("the card of ", scene_.name(), " hands over what its screen doesn't take"));
  ready_ = true;
  drawnNow_ = false;
  class_->show(*this, given);
  if (!drawnNow_) redraw();
}

bool PanelScript::run(SceneStep step, double dt) noexcept {
  Trail trail("screen", class_->modulePath);
  bool used = false;
  guarded([&] {
    switch (step) {
      case SceneStep::awake: build(); break;
      case SceneStep::start: start(); break;
      case SceneStep::enable: enter(); break;
      case SceneStep::update: update(dt); break;
      case SceneStep::lateUpdate: lateUpdate(); break;
      case SceneStep::secondUpdate: secondUpdate(); break;
      case SceneStep::disable: leave(); break;
      case SceneStep::destroy: destroy(); break;
      case SceneStep::onEscKeyDown: used = onEscKeyDown() || TabHost::quits(scene_); break;
    }
  });
  return used;
}

void PanelScript::Close() { UIManager::CloseScene(scene_); }
void PanelScript::Back() {
  auto back = std::exchange(back_, {});
  Close();
  back();
}
void PanelScript::Hide() { UIManager::HideUIScene(scene_); }
