#include "shared/dungeons/showsAgain.h"

#include "core/Hears.h"
#include "core/ModuleState.h"
#include "shared/start/HostInfoToScript.h"

namespace {

MapState<Callback<>> show;

const Hears isThere{HostInfoToScript::battleScreenReady, [] { (*show)(); }};

}  // namespace

void showsAgain(Callback<> showEnd) { *show = std::move(showEnd); }
