#pragma once

#include <string>

#include "engine/records/json.h"
#include "platform/i_android.h"

namespace OrvikGames::Tamsic {

// The method runs later, on the thread of the phone's interface.
void CallOnUiThread(IAndroid& android, const Shared<IAndroidObject>& target, const std::string& method,
                    const AndroidArguments& arguments = {});

// A map with texts for keys. What is neither a text, a number nor a flag is left out.
Json::Object ReadMap(IAndroidObject& map);

}  // namespace OrvikGames::Tamsic
