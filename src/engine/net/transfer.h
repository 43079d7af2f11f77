#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include <curl/curl.h>

#include "http_job.h"
#include "partial_file.h"

namespace OrvikGames::Tamsic {

// One job on the wire. Lives on the network thread.
class Transfer {
 public:
  Transfer(CURLM* multi, Shared<HttpJob> job);
  ~Transfer();
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  static Transfer& Of(CURL* easy);

  // Curl has done what it was asked for: tells the outcome, or follows a redirect.
  void End(CURLcode result);
  bool IsOver() const { return over_ || job_->aborted; }

 private:
  void Send(Shared<const WebRequest> request);
  void SetOptions();
  void SetContent();
  void AddHeaderLine(const std::string& line);
  template <class T>
  void Set(CURLoption option, T value);

  static std::size_t OnBody(char* bytes, std::size_t, std::size_t size, void* self);
  static int OnProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);
  void Store(std::string_view bytes);
  bool GoesToFile() const;
  PartialFile& File();

  int Status() const;
  bool HasSucceeded() const;
  bool IsUnreadableFile() const;
  HttpResponse Response();

  void Follow(std::string new_address);
  void Succeed();
  void Fail(HttpFailure failure, std::string problem);
  void Finish(HttpOutcome outcome);

  CURLM* const multi_;
  const Shared<HttpJob> job_;
  // Curl reads and writes these until its handle is gone.
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers_;
  std::array<char, CURL_ERROR_SIZE> curl_problem_ = {};
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy_;

  Shared<const WebRequest> request_;  // differs from the job's after a redirect
  int redirects_ = 0;

  std::string body_;
  std::optional<PartialFile> file_;
  std::uint64_t size_ = 0;
  std::optional<std::pair<HttpFailure, std::string>> storing_problem_;
  bool over_ = false;
};

}  // namespace OrvikGames::Tamsic
