#include "screens/PanelScript.h"

#include "config/UISceneChainDef.h"
#include "core/Trail.h"
#include "host/UIManager.h"
#include "screens/TabHost.h"

namespace {

// What changes much at once, so that whatever shows is drawn anew: the server has told all afresh, at a login or
// on a new day, a day has begun, or the player has another level or VIP level.
constexpr std::string_view turns[] = {"ZeroFuncReset", "NewDay", "PlayerLevelled", "Player_OnVipChange"};

const PanelClass* newest = nullptr;
std::array<Offered, 0> nothing;
std::vector<PanelScript*> showing;  // the latest last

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
  return panel;
}

void Opening::open() const {
  TabHost::opens(name, [this] {
    auto show = [*this](UIScene scene) { hand(scene); };
    if (later) ScriptCallHost::TryAsyncOpenUIScene(name, path, chain, show, layer);
    else hand(ScriptCallHost::TryOpenUIScene(name, chain, path, layer));
  });
}
void Opening::openAnother(std::string_view prefab) const {
  hand(UIManager::OpenSceneInScript(prefab, chain, path, layer));
}
void Opening::hand(UIScene scene) const {
  if (!scene || !kind) return;
  if (auto panel = dynamic_cast<PanelScript*>(scene.script())) guarded([&] { panel->take(*this); });
}

PanelScript::PanelScript() = default;
PanelScript::~PanelScript() { std::erase(showing, this); }

void PanelScript::open(const PanelClass& panelClass, UIScene scene) {
  class_ = &panelClass;
  root_ = scene_ = scene;
  ready_ = !panelClass.takes;
}

void PanelScript::take(const Opening& opening) {
  if (class_->given != *opening.kind)
    throw std::logic_error(str("the card of ", scene_.name(), " hands over what its screen doesn't take"));
  opened_ = opening;
  ready_ = true;
  drawnNow_ = false;
  class_->show(*this, opening.given.get());
  if (!drawnNow_) redraw();
}

bool PanelScript::run(SceneStep step, double dt) noexcept {
  Trail trail("screen", class_->modulePath);
  bool used = false;
  guarded([&] {
    switch (step) {
      case SceneStep::awake: build(); break;
      case SceneStep::start: start(); break;
      case SceneStep::enable:
        if (isShown()) break;
        showing.push_back(this);
        enter();
        for (auto turn : turns) on(turn, &Page::redraw);
        break;
      case SceneStep::update:
        update(dt);
        if ((sinceLook_ += dt) < 0.25) break;
        sinceLook_ = 0;
        if (isDated()) redraw();
        lookAgain();
        break;
      case SceneStep::lateUpdate: lateUpdate(); break;
      case SceneStep::secondUpdate: secondUpdate(); break;
      case SceneStep::disable:
        std::erase(showing, this);
        leave();
        break;
      case SceneStep::destroy: destroy(); break;
      case SceneStep::onEscKeyDown: used = onEscKeyDown() || quit() || leadsBack(); break;
    }
  });
  return used;
}

bool PanelScript::leadsBack() {
  if (back_) return Back(), true;
  PanelScript* host = TabHost::hostOf(scene_);
  return host && host->run(SceneStep::onEscKeyDown, 0);
}

WayBack PanelScript::wayBack() {
  if (PanelScript* host = TabHost::hostOf(scene_)) return host->wayBack();
  Opening again = opened_;
  if (!again.kind) again = {str(class_->modulePath), scene_.name(), scene_.chain()};
  return {whileHere(&PanelScript::Close), [again] { again.open(); }};
}

Callback<> cameFrom(std::string_view screen) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(screen);
  const auto panel = scene ? dynamic_cast<PanelScript*>(scene.script()) : nullptr;
  return panel ? panel->back_ : Callback<>();
}

bool PanelScript::mayCover() const {
  const PanelScript* host = TabHost::hostOf(scene_);
  return !(host ? host : this)->quits_.empty() &&
         (opened_.layer > 0 || scene_.chain() > UISceneChainDef::BattleInfoChain);
}

WayBack leavingAll(const WayBack& way) {
  if (!way.leave) return way;
  struct Left {
    UIScene scene;
    std::string name;
    Callback<> openAgain;
  };
  const auto all = std::make_shared<std::vector<Left>>();
  return {
      [=] {
        way.leave();
        for (PanelScript* panel : showing)
          if (panel->mayCover()) all->push_back({panel->scene_, panel->scene_.name(), panel->wayBack().back});
        for (const Left& left : *all) UIManager::HideUIScene(left.scene);
      },
      [=] {
        for (const Left& left : std::exchange(*all, {}))
          if (ScriptCallHost::FindUISceneByName(left.name) == left.scene) UIManager::ShowUIScene(left.scene);
          else left.openAgain();  // the player went to another page of it, or it closes where others hide
        way.back();
      }};
}

void PanelScript::Close() { UIManager::CloseScene(scene_); }
void PanelScript::Back() {
  auto back = std::exchange(back_, {});
  Close();
  back();
}
void PanelScript::Hide() { UIManager::HideUIScene(scene_); }
