#pragma once

#include <functional>
#include <initializer_list>
#include <stop_token>

#include "engine/lifetime/subscription.h"

// Work that may have to end early looks at a std::stop_token, and whoever can end it holds the std::stop_source. Here
// is what owners need beside them.

namespace OrvikGames::Tamsic {

// Calls back once, on the thread that stops the token; at once if it has been stopped already. Ending the subscription
// removes the callback, and waits for it while it runs on another thread.
Subscription OnStop(const std::stop_token& token, std::function<void()> callback);

// A source that stops with any of its parents, and with its owner: what an attempt has started ends with the attempt.
std::stop_source LinkedStopSource(std::initializer_list<std::stop_token> parents, Subscriptions& owner);

}  // namespace OrvikGames::Tamsic
