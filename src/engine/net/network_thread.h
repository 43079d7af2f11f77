#pragma once

#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include <curl/curl.h>

#include "http_job.h"

namespace OrvikGames::Tamsic {

class Transfer;

// Runs all transfers of a client. Destroying it drops those that are under way.
class NetworkThread {
 public:
  NetworkThread();
  ~NetworkThread();

  void Start(Shared<HttpJob> job);
  // Makes the thread look for aborted jobs.
  void Wake();

 private:
  using Transfers = std::vector<std::unique_ptr<Transfer>>;

  void Run();
  // Returns false once the thread is to end.
  bool BeginNew(Transfers& transfers);
  void EndFinished();

  const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> multi_;
  std::mutex mutex_;
  std::vector<Shared<HttpJob>> new_jobs_;
  bool stopping_ = false;
  std::thread thread_;  // last member: starts when the others are there
};

}  // namespace OrvikGames::Tamsic
