/*
 * Crashes the game on demand, on Android through a static Java method that is given the current
 * activity, on desktops through the engine's crash reporter.
 */
#include "crash_utilities.h"

#include "engine/device/crash_reporter.h"
#include "platform/i_android.h"

namespace OrvikGames::Tamsic {

void CrashUtilityAndroid::CrashApp(const std::string& message) {
  android_->CallStatic("com.zurirovarer.utility.crashlib.CrashUtility", "crashApp",
                       {{{}, android_->CurrentActivity()}, {message}});
}

void CrashUtilityDesktop::CrashApp(const std::string& message) {
  reporter_->CrashApp(message);
}

}  // namespace OrvikGames::Tamsic
