/*
 * Drives all transfers through one curl multi handle on one thread. Other threads only queue jobs
 * or set the stop flag under the mutex and then wake it; the transfers themselves are local to
 * Run(). Each round begins new jobs, lets curl work, ends what has finished, drops it and sleeps.
 */
#include "network_thread.h"

#include <csignal>
#include <new>

#include "transfer.h"

namespace OrvikGames::Tamsic {
namespace {

CURLM* MakeMulti() {
  // Never undone: a name look-up that was given up may still be running.
  static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
  CURLM* const multi = initialised == CURLE_OK ? curl_multi_init() : nullptr;
  if (!multi) throw std::bad_alloc();
  return multi;
}

// Writing to a connection that the server has closed must not end the program.
void IgnoreBrokenPipes() {
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGPIPE);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

}  // namespace

NetworkThread::NetworkThread() : multi_(MakeMulti(), &curl_multi_cleanup), thread_([this] { Run(); }) {}

NetworkThread::~NetworkThread() {
  {
    const std::lock_guard lock(mutex_);
    stopping_ = true;
  }
  Wake();
  // Run() destroys its transfers on the way out, which takes their handles out of multi_ before
  // that is cleaned up.
  thread_.join();
}

void NetworkThread::Start(Shared<HttpJob> job) {
  {
    const std::lock_guard lock(mutex_);
    new_jobs_.push_back(std::move(job));
  }
  Wake();
}

void NetworkThread::Wake() {
  // If the thread is not waiting right now, curl lets its next poll return at once, so no wake-up
  // is lost.
  curl_multi_wakeup(multi_.get());
}

void NetworkThread::Run() {
  IgnoreBrokenPipes();
  constexpr int until_woken = 1'000'000;
  Transfers transfers;
  while (BeginNew(transfers)) {
    int running = 0;
    curl_multi_perform(multi_.get(), &running);
    EndFinished();
    std::erase_if(transfers, [](const auto& transfer) { return transfer->IsOver(); });
    // The limit is in milliseconds, about 17 minutes; activity on a connection or curl's own
    // timers end the wait sooner.
    curl_multi_poll(multi_.get(), nullptr, 0, until_woken, nullptr);
  }
}

bool NetworkThread::BeginNew(Transfers& transfers) {
  std::vector<Shared<HttpJob>> jobs;
  {
    const std::lock_guard lock(mutex_);
    if (stopping_) return false;
    jobs.swap(new_jobs_);
  }
  // The transfers are set up outside the lock, so Start() does not wait for that.
  for (auto& job : jobs) transfers.push_back(std::make_unique<Transfer>(multi_.get(), std::move(job)));
  return true;
}

void NetworkThread::EndFinished() {
  int left = 0;
  while (const CURLMsg* const message = curl_multi_info_read(multi_.get(), &left)) {
    Transfer::Of(message->easy_handle).End(message->data.result);
  }
}

}  // namespace OrvikGames::Tamsic
