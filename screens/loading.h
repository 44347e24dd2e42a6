#pragma once

bool isLoading();  // a screen that opens later is about to
