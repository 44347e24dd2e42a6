/*
 * Draws the page where the player picks the assistant's jobs with their targets and options, and
 * starts or stops it. enable() fills jobs_ with the jobs on offer, askAnew() forgets which of them
 * are done, and secondUpdate() polls for the answers and has the list sorted again. What shows
 * beside the list is worked out from chosen_, while ticks and toggles go straight into the
 * settings of AssistantManager. Jobs for certain hours are gathered in `limited`, whose targets
 * are jobs themselves. startOrStop() reads the switches back from the settings and hands them to
 * startJobs().
 */
#include <algorithm>
#include <map>
#include <optional>

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantWindow.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/ServerValueManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> AssistantJobsPage{.path = "ui/AiFriday/AiFridayLogicD", .chain = 1001, .later = true};
const FeatureTab tab{
    window,
    jobPage,
    {.name = "AssistantPlay_Text009",
     .show = [] { AssistantJobsPage.Open(); },
     .hide = [] { AssistantJobsPage.Close(); }}};

// The draw is offered only after a reply without an error that also names a type; a zero m_type
// ends here in silence.
void GS2U_BountyTaskFastFinishRet(const msg::GS2U_BountyTaskFastFinishRet& reply) {
  if (refused(reply.m_err_code) || !reply.m_type) return;
  ScriptCallHost::PostCallScriptFunction([] { TaskManager::offerBountyDraw(); }, 4);
}
const Handlers handlers{GS2U_BountyTaskFastFinishRet};

// The loops over the general settings run from 1 to this one, so it has to be the last of
// GeneralSetting, and the enum must stay without gaps.
constexpr int64_t lastGeneralSetting = smelts;
std::string nameOfSetting(int64_t page, int64_t id) {
  return phrase(HelperSetNewData.Get(key(page, id)).orEmpty().Describe);
}

// Jobs that run only at some hours are listed together, as the targets of one job.
List<AssistantJob::Target> limitedJobs() {
  List<AssistantJob::Target> jobs;
  for (const AssistantJob* job : timeLimited())
    jobs.push_back({.id = job->definition.id, .text = nameOf(job->definition.id)});
  return jobs;
}
// Filters what the job offers now by the ids that the player saved, so a saved id that the job no
// longer offers drops out: of the targets 1, 2 and 3 with 2 and 5 saved, 2 is left. Without a
// saved choice, or where the job plays all, nothing is filtered.
List<AssistantJob::Target> chosenOf(const AssistantJob& job) {
  List<AssistantJob::Target> targets =
      job.definition.targets ? job.definition.targets() : List<AssistantJob::Target>();
  if (const auto ids = chosenTargets(job.definition.id); ids && !job.definition.playsAll)
    erase_if(targets, [&](const AssistantJob::Target& target) { return !contains(*ids, target.id); });
  return targets;
}
// Declared ahead because `limited` needs its address, while its body reads the targets of
// `limited`.
AssistantJob::Answer limitedDone();
const AssistantJob limited{
    {.id = timeLimitedJobs, .done = limitedDone, .targets = limitedJobs, .setsEach = true}};
// Joins the answers of the chosen jobs: one "later" outweighs the rest, then one "no", and "yes"
// is left if neither came. So yes, no, later gives later. A target whose job isn't found or can't
// tell counts as "no"; with no targets chosen the answer is "yes".
AssistantJob::Answer limitedDone() {
  auto all = AssistantJob::yes;
  for (const auto& target : chosenOf(limited)) {
    const AssistantJob* job = AssistantJob::find(target.id);
    const AssistantJob::Answer done = job && job->definition.done ? job->definition.done() : AssistantJob::no;
    if (done == AssistantJob::later) return done;
    if (done == AssistantJob::no) all = done;
  }
  return all;
}

// An entry may outlive its target, when the player removes that one or the job stops offering it.
// shownTarget() checks for this and falls back to the first target.
AccountState<std::map<int64_t, int64_t>> targetsShown;  // by job: the target whose options show

// The jobs that the assistant plays, with what it is to do in each.
class Page final : public PanelScript {
  struct Entry {
    const AssistantJob* job = nullptr;
    std::optional<bool> isDone = {};  // nothing is left of it today; no value: not told yet
  };
  using Target = AssistantJob::Target;

  Controls controls() override {
    return {
        {"Btn_General", label("AssistantPlay_Text088"), press(&Page::chooseGeneral)},
        {"Tips", label("AssistantPlay_Text089")},
        {"Job", hidden()},
        {"Jobs", copies(
                     "Job", [this] { return jobs_; }, &Page::drawJob)},

        {"Hint", label("AssistantPlay_Text081")},
        {"Btn_Choose", showsWhile([this] { return choosesTargets(); }), press(&Page::chooseTargets),
         says([this] {
           return phrase(chosenJob()->definition.setsEach ? "AiHelperText004" : "AssistantPlay_Text082");
         })},
        {"Target", hidden()},
        {"Targets", copies(
                        "Target", [this] { return targets(); }, &Page::drawTarget)},
        {"Option", hidden()},
        {"Options", copies(
                        "Option", [this] { return settings(); }, &Page::drawOption)},
        {"Btn_Default", label("AssistantPlay_Text022"), press(&Page::reset)},

        {"Btn_Start", says([] {
           return phrase(assistantIsPlaying() ? "AssistantPlay_Text002" : "AssistantPlay_Text090");
         }),
         press(&Page::startOrStop), restsOnceChanged(assistantIsPlaying)},
    };
  }
  void start() override {  // asks again on a new day, even while another screen covers this one
    nextDay_ = eventHub::subscribe(ServerValueManager::settled, [this](const Value&) { askAnew(); });
  }
  // While the page is covered, its list and the choice stay as they are. Otherwise the list is
  // built anew, as other jobs may be on offer by now.
  void enable() override {
    redrawsOn(stateChanged);
    if (isCovered()) return;
    jobs_.clear();
    for (const AssistantJob* job : AssistantJob::all())
      if (!job->definition.timeLimited && job->isOffered()) jobs_.push_back({job});
    // A choice counts on only if its job is still listed. Otherwise sort() may put the first job
    // in its place, and chosen_ doesn't point to a job that the page doesn't show.
    hasChosen_ =
        hasChosen_ && std::ranges::any_of(jobs_, [this](const Entry& entry) { return entry.job == chosen_; });
    askAnew();
  }
  // With the answers gone, sort() goes by the table's order alone. The next checkDoneJobs() then
  // takes each yes or no as news.
  void askAnew() {
    for (Entry& entry : jobs_) {
      entry.isDone.reset();
      if (const auto ask = entry.job->definition.asksAnew) guarded(ask);
    }
    sort();
  }
  void secondUpdate() override {
    const auto costs = chosen_ ? chosen_->definition.restCosts : nullptr;
    // exchange() stores the new price and returns the former one: going from 30 to 20 redraws
    // once, and the next call compares 20 with 20. rest_ isn't kept by job, so choosing a job with
    // another price also leads to one more redraw.
    if (costs && std::exchange(rest_, costs().count) != costs().count) redraw();
    checkDoneJobs();
  }

  // Jobs that are done for today go to the end of the list, once the answers for all have come.
  void checkDoneJobs() {
    bool isNews = false;
    for (Entry& entry : jobs_) {
      // A job that has no such question counts as not done, so it doesn't hold up the sorting.
      const auto ask = entry.job->definition.done;
      const AssistantJob::Answer done = ask ? ask() : AssistantJob::no;
      // "Later" leaves the former answer in place. An empty isDone equals neither true nor false,
      // so the first real answer gets through even if it is "no".
      if (done == AssistantJob::later || entry.isDone == (done == AssistantJob::yes)) continue;
      entry.isDone = done == AssistantJob::yes;
      isNews = true;
    }
    if (!isNews) return;
    // As long as one answer is missing, the rows are drawn again where they are, so they don't
    // jump about with each answer that comes in.
    if (std::ranges::all_of(jobs_, [](const Entry& entry) { return entry.isDone.has_value(); })) sort();
    else redraw();
  }
  // Jobs not done, or not known to be, come before the done ones, and within both groups the
  // table's Order decides. With A (1, done), B (2) and C (3, unknown) the list becomes B, C, A.
  // Until the player picks a job, the chosen one follows the top of the list; it is null if the
  // list is empty.
  void sort() {
    std::ranges::stable_sort(jobs_, {}, [](const Entry& entry) {
      return std::pair(
          entry.isDone.value_or(false),
          HelperTrusteeshipNewData.Get(entry.job->definition.id).orEmpty().Order);
    });
    if (!hasChosen_) chosen_ = jobs_.empty() ? nullptr : jobs_[0].job;
    redraw();
  }

  // The jobs

  void drawJob(Node row, const Entry& entry) {
    const AssistantJob::Definition& job = entry.job->definition;
    row.child("Icon").setSprite("Atlas03/" + HelperTrusteeshipNewData.Get(job.id).orEmpty().Icon);
    row.child("Name").setText(nameOf(job.id));
    row.child("Done").setActive(entry.isDone.value_or(false));
    row.child("Done").setText(phrase("AutoExport1857"));
    row.child("Chosen").setActive(entry.job == chosen_);
    const auto doubled = job.doubled ? PromotionCenterManager::multipleOf(job.doubled) : std::nullopt;
    row.child("Double").setActive(doubled && doubled->m_multiNum > 0);
    if (doubled) row.child("Double").setText(phrase("AssistantPlay_Text044", doubled->m_multiNum));
    // The switch is saved at once under the job's id. startOrStop() reads it from there, so the
    // entries of jobs_ needn't know it.
    drawToggle(
        row.child("Toggle"), jobPlayed(job.id).isOn(), [id = job.id](bool on) { jobPlayed(id).set(on); });
    // Holds on to the job and not to the entry, since sort() moves the entries about in jobs_. The
    // targets scroll to the top only when another job is chosen; pressing the same row again keeps
    // the place.
    row.onPress(whileHere([this, job = entry.job] {
      const bool isOther = std::exchange(chosen_, job) != job;
      hasChosen_ = true;
      redraw();
      if (isOther) child("Targets").scrollTo(0);
    }));
  }

  // The targets of the chosen job

  const AssistantJob* chosenJob() const { return chosen_; }
  List<Target> targets() const {
    if (!chosen_) return {};
    // A job without targets of its own still gets one row, with its name and the id 0, so that
    // there is a place for the price of its rest.
    if (!chosen_->definition.targets) return {{.text = nameOf(chosen_->definition.id)}};
    return chosenOf(*chosen_);
  }
  // Counts what the job offers, not what is chosen: a player who has removed all targets but one
  // can still get the others back.
  bool choosesTargets() const {
    return chosen_ && chosen_->definition.targets && !chosen_->definition.playsAll &&
           chosen_->definition.targets().size() > 1;
  }
  // The target whose options show; 0: all targets of this job share them.
  int64_t shownTarget() const {
    const auto all = targets();
    if (!chosen_ || !chosen_->definition.setsEach || all.empty()) return 0;
    const auto shown = lookUp(*targetsShown, chosen_->definition.id);
    return shown && lookUp(all, *shown, &Target::id) ? *shown : all[0].id;
  }
  void drawTarget(Node row, const Target& each) {
    const AssistantJob::Definition& job = chosen_->definition;
    row.child("Text").setText(each.text);
    row.child("Chosen").setActive(job.setsEach && each.id == shownTarget());
    row.child("Btn_Remove").setActive(job.targets && !job.playsAll);
    row.child("Btn_Remove").onPress(whileHere([this, id = each.id] { removeTarget(id); }));
    row.onPress(
        job.setsEach ? whileHere([this, id = each.id] {
          (*targetsShown)[chosen_->definition.id] = id;
          redraw();
        })
                     : Callback<>());

    // The price is for the whole job and not for one target, so the rows of a job show the same
    // one.
    const Cost rest = job.restCosts ? job.restCosts() : Cost();
    row.child("Rest").setActive(rest.count > 0);
    row.child("Rest/Cost").setInLineText(phrase("AutoExport122", rest.item, rest.count));
    row.child("Rest/Btn_Finish").setText(phrase("AssistantPlay_Text083"));
    // The price is asked for again at the press, as it may have changed since the row was drawn.
    row.child("Rest/Btn_Finish").onPress(whileHere([this, &job] {
      hasChosen_ = true;  // this job stays chosen when the list is sorted anew
      if (job.finishRest && job.restCosts)
        pay(job.restCosts(), "AutoExport1248", unlessChanged(job.restCosts, job.finishRest), wayBack());
    }));
  }
  // Saves the ids that remain, not the one removed: taking 2 from 1, 2 and 3 saves 1 and 3. A
  // target that the job offers only later is therefore left out until the player ticks it.
  void removeTarget(int64_t id) {
    List<int64_t> ids;
    for (const Target& each : targets())
      if (each.id != id) ids.push_back(each.id);
    choose(chosen_->definition.id, ids);
  }
  void choose(int64_t job, const List<int64_t>& ids) {
    AssistantManager::chooseTargets(job, ids);
    redraw();
  }
  // Needs a chosen job with targets. The button for it shows only while choosesTargets() holds,
  // which checks both.
  void chooseTargets() {
    hasChosen_ = true;
    const auto all = chosen_->definition.targets(), now = targets();
    TickList list{.title = "AssistantPlay_Text082"};
    for (const Target& each : all)
      list.rows.push_back(
          {each.text, std::ranges::any_of(now, [&](const Target& chosen) { return chosen.id == each.id; })});
    // The places count the rows of `all`, so the callback keeps its own copy of that list: with
    // the ids 11, 12 and 13, the places 0 and 2 mean 11 and 13. It also keeps the job's id, as
    // chosen_ may change. An empty choice is saved only after the player confirms it.
    list.sure = whileHere([this, all, job = chosen_->definition.id](const List<int64_t>& places) {
      List<int64_t> ids;
      for (int64_t place : places) ids.push_back(all[place].id);
      if (!ids.empty()) return choose(job, ids);
      CommonNotice::askToConfirm(
          phrase("AssistantPlay_Text070"), whileHere([this, job] { choose(job, {}); }));
    });
    TickListPanel.Open(std::move(list));
  }

  // Settings

  List<Option> settings() const {
    if (!chosen_) return {};
    const int64_t job = chosen_->definition.id;
    if (!chosen_->definition.setsEach) return options(job);
    const int64_t each = shownTarget();
    if (!each) return {};
    // A target of the time-limited job is a job itself, so its own options show. Elsewhere the
    // target serves as the tab within the job.
    return job == timeLimitedJobs ? options(each) : options(job, each);
  }
  void drawOption(Node row, const Option& option) {
    row.child("Text").setText(nameOfSetting(ofJobs, option.id));
    // The setting is copied into the callback, because settings() builds a new list at each call
    // and `option` belongs to one of those.
    drawToggle(
        row.child("Toggle"), option.setting.isOn(), [setting = option.setting](bool on) { setting.set(on); });
  }
  // Resets just what the page shows: for a job that sets each target apart, the other targets keep
  // their options. The switches that tell which jobs are played stay too.
  void reset() {
    for (const Option& option : settings()) option.setting.set(option.fallback);
    redraw();
  }
  static void chooseGeneral() {
    TickList list{.title = "AssistantPlay_Text088"};
    for (int64_t i = 1; i <= lastGeneralSetting; ++i)
      list.rows.push_back({nameOfSetting(ofAll, i), generalSetting(GeneralSetting(i)).isOn()});
    // Writes ticked and unticked settings alike. Places start at 0 and settings at 1: the places 0
    // and 6 turn on timeLimitedFirst and smelts, and turn the five between them off.
    list.sure = [](const List<int64_t>& places) {
      for (int64_t i = 1; i <= lastGeneralSetting; ++i)
        generalSetting(GeneralSetting(i)).set(contains(places, i - 1));
      say("SHJDText58");
    };
    TickListPanel.Open(std::move(list));
  }

  void startOrStop() {
    if (!timeRuns()) return say("AssistantPlay_Text003");
    if (assistantIsPlaying()) return stopJobs();
    List<JobSwitch> all;
    bool plays = false;
    for (const Entry& entry : jobs_) {
      const int64_t id = entry.job->definition.id;
      all.push_back({id, jobPlayed(id).isOn()});
      // The time-limited job counts only if one of its targets is chosen; its switch alone would
      // start the assistant with nothing to do.
      plays |= all.back().isOn && (id != timeLimitedJobs || !chosenOf(limited).empty());
    }
    if (!plays) return say("AssistantPlay_Text091");
    // Jobs that are switched off are handed over too, in the order of the page, so those done
    // today come last.
    startJobs(std::move(all));
    eventHub::emit(window.closingEvent);
  }

  List<Entry> jobs_;
  int64_t rest_ = 0;  // what it cost a second ago to finish the rest of the chosen job
  const AssistantJob* chosen_ = nullptr;
  bool hasChosen_ = false;  // the player has chosen the job: it stays chosen when the list is sorted anew
  Subscription nextDay_;
};

}  // namespace

SCREEN(AssistantJobsPage, Page)

}  // namespace layer
