/*
 * Carries one job through curl, across redirects, to a single outcome. Send() configures the easy
 * handle and adds it to the multi handle; curl then calls OnBody() and OnProgress(), and End()
 * receives the result. End() fails, succeeds or goes round again through Follow() and Send(). Curl
 * is not told to follow redirects itself, so Redirect() decides what the next host gets to see.
 */
#include "transfer.h"

#include <chrono>
#include <exception>
#include <new>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "engine/text/errors.h"
#include "engine/text/host_names.h"

#include "address.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::chrono::milliseconds connect_limit = 15s;
constexpr int max_redirects = 10;
constexpr long least_progress = 200;  // in bytes a second
// Many servers end a connection that has rested for five seconds, and a phone may lose it without a word.
constexpr long longest_rest = 3;

HttpFailure StoringFailure(const std::exception& problem) {
  // Errors of the file system derive from std::system_error; an answer above the size limit does
  // not and counts as NotStored.
  const auto* const error = dynamic_cast<const std::system_error*>(&problem);
  return error && HasNoRoom(*error) ? HttpFailure::NoRoom : HttpFailure::NotStored;
}

}  // namespace

Transfer::Transfer(CURLM* multi, Shared<HttpJob> job)
    : multi_(multi),
      job_(std::move(job)),
      headers_(nullptr, &curl_slist_free_all),
      easy_(curl_easy_init(), &curl_easy_cleanup) {
  if (!easy_) throw std::bad_alloc();
  // This pointer shares ownership of the job but points at its request, so the first request needs
  // no copy. If Send() fails here, the transfer is over at once and the network thread drops it in
  // the same round.
  Send(Shared<const WebRequest>(job_, &job_->request));
}

Transfer::~Transfer() {
  curl_multi_remove_handle(multi_, easy_.get());
}

Transfer& Transfer::Of(CURL* easy) {
  void* transfer = nullptr;
  curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
  return *static_cast<Transfer*>(transfer);
}

void Transfer::Send(Shared<const WebRequest> request) {
  request_ = std::move(request);
  try {
    SetOptions();
    SetContent();
  } catch (const std::exception& problem) {
    return Fail(HttpFailure::NoAnswer, problem.what());
  }
  curl_multi_add_handle(multi_, easy_.get());
}

void Transfer::SetOptions() {
  // Clears what an earlier request of a redirect chain has set, such as its body, so everything
  // below must be set again each time.
  curl_easy_reset(easy_.get());
  Set(CURLOPT_PRIVATE, this);
  Set(CURLOPT_ERRORBUFFER, curl_problem_.data());

  const std::string url = ToUrl(request_->address);
  Set(CURLOPT_URL, url.c_str());
  Set(CURLOPT_PROTOCOLS_STR, "http,https,file");
  // With HTTP/2, a GET would join the connection of a POST. When it then ends, curl sends both again.
  Set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
  if (IsThisDevice(Origin::Of(request_->address).host)) Set(CURLOPT_PROXY, "");

  Set(CURLOPT_NOSIGNAL, 1L);
  // Dropping a transfer whose name look-up hangs would otherwise hold up all the others.
  Set(CURLOPT_QUICK_EXIT, 1L);
  Set(CURLOPT_TCP_KEEPALIVE, 1L);
  Set(CURLOPT_MAXAGE_CONN, longest_rest);
  Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(connect_limit.count()));
  Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request_->time_limit / 1ms));
  // Curl counts whole seconds and takes 0 for no limit. Rounding up turns 500 ms into 1 second,
  // where cutting off would switch the limit off.
  const auto stall_limit = std::chrono::ceil<std::chrono::seconds>(request_->stall_limit);
  Set(CURLOPT_LOW_SPEED_LIMIT, least_progress);
  Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(stall_limit.count()));

  Set(CURLOPT_WRITEFUNCTION, &OnBody);
  Set(CURLOPT_WRITEDATA, this);
  Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
  Set(CURLOPT_XFERINFODATA, this);
  // Curl calls OnProgress() only with this at 0, and aborting depends on that call.
  Set(CURLOPT_NOPROGRESS, 0L);
}

void Transfer::SetContent() {
  const std::string& method = request_->method;
  const std::string& body = request_->body;
  if (!body.empty() || method == "POST" || method == "PUT" || method == "PATCH") {
    // Curl keeps the pointer and copies nothing; request_ holds the body until the next Send().
    // The explicit size lets it contain null bytes.
    Set(CURLOPT_POSTFIELDS, body.data());
    Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
  }
  if (method == "HEAD") Set(CURLOPT_NOBODY, 1L);
  // When a connection that was used before ends without an answer, curl sends the request again by itself. But the
  // server may have done what it was asked for, so whatever changes something has a new one.
  if (method != "GET" && method != "HEAD") Set(CURLOPT_FRESH_CONNECT, 1L);
  // This replaces only the word in the request line. How curl treats the bodies follows from the
  // options above, which is why HEAD needs CURLOPT_NOBODY as well.
  Set(CURLOPT_CUSTOMREQUEST, method.c_str());
  Set(CURLOPT_ACCEPT_ENCODING, "");  // all that curl can unpack

  HttpHeaders headers = request_->headers;
  if (!body.empty() && !request_->content_type.empty()) headers.Set("Content-Type", request_->content_type);
  headers_.reset();
  // "Name;" is curl's way to write a header with an empty value; "Name:" would remove it instead.
  for (const auto& [name, value] : headers) AddHeaderLine(value.empty() ? name + ";" : name + ": " + value);
  AddHeaderLine("Content-Type:");  // without a value, this takes out what curl would add by itself
  Set(CURLOPT_HTTPHEADER, headers_.get());
}

void Transfer::AddHeaderLine(const std::string& line) {
  // The length is given so that the null character is searched for too. A line break would begin
  // another header.
  if (line.find_first_of({"\r\n\0", 3}) != line.npos) throw std::invalid_argument("A header must fit into one line.");
  curl_slist* const longer = curl_slist_append(headers_.get(), line.c_str());
  if (!longer) throw std::bad_alloc();
  // The longer list still contains the old one, so it must be released, not freed. If appending
  // fails, headers_ keeps what it had.
  headers_.release();
  headers_.reset(longer);
}

// Curl's function is variadic and converts nothing, so the type of the value must be just what the
// option expects: hence 1L and the casts to long.
template <class T>
void Transfer::Set(CURLoption option, T value) {
  const CURLcode code = curl_easy_setopt(easy_.get(), option, value);
  if (code != CURLE_OK) throw std::runtime_error(curl_easy_strerror(code));
}

// No exception may pass through curl's C code. It is kept in storing_problem_, and the returned
// error makes curl end the transfer.
std::size_t Transfer::OnBody(char* bytes, std::size_t, std::size_t size, void* self) {
  auto& transfer = *static_cast<Transfer*>(self);
  try {
    transfer.Store({bytes, size});
    return size;
  } catch (const std::exception& problem) {
    transfer.storing_problem_ = {StoringFailure(problem), problem.what()};
    return CURL_WRITEFUNC_ERROR;
  }
}

int Transfer::OnProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
  const auto& transfer = *static_cast<const Transfer*>(self);
  // The total is 0 while the length is unknown. Error pages and redirects do not count; 250 of
  // 1000 bytes give 0.25.
  if (total > 0 && transfer.HasSucceeded()) {
    transfer.job_->progress = static_cast<double>(now) / static_cast<double>(total);
  }
  // Anything but 0 makes curl end the transfer with an error, which then reaches End().
  return transfer.job_->aborted;
}

void Transfer::Store(std::string_view bytes) {
  size_ += bytes.size();
  if (size_ > request_->size_limit) throw std::length_error("The answer is larger than allowed.");
  if (GoesToFile()) {
    File().Write(bytes);
  } else {
    body_.append(bytes);
  }
}

// An error page goes to memory even if a file was asked for, so the HttpError can carry it.
bool Transfer::GoesToFile() const {
  return !request_->file.empty() && HasSucceeded();
}

PartialFile& Transfer::File() {
  // Made on first use. For an empty answer that is in Succeed(), so an empty file still appears.
  return file_ ? *file_ : file_.emplace(request_->file);
}

int Transfer::Status() const {
  long status = 0;
  curl_easy_getinfo(easy_.get(), CURLINFO_RESPONSE_CODE, &status);
  return static_cast<int>(status);
}

bool Transfer::HasSucceeded() const {
  const int status = Status();
  // A 304 is not among these, so it leaves the stored file alone, although End() treats it as a
  // success.
  return status / 100 == 2 || status == 0;  // files have none
}

// Curl takes a folder, or what it fails to read, for the end of the file.
bool Transfer::IsUnreadableFile() const {
  curl_off_t size = 0;
  curl_easy_getinfo(easy_.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
  // With 400 of 1000 bytes read, the file counts as unreadable. Web answers have a status and are
  // not judged here.
  return Status() == 0 && (size < 0 || size_ < static_cast<std::uint64_t>(size));
}

HttpResponse Transfer::Response() {
  HttpHeaders headers;
  constexpr int last_answer = -1;
  curl_header* header = nullptr;
  while ((header = curl_easy_nextheader(easy_.get(), CURLH_HEADER, last_answer, header))) {
    const std::string* const former = headers.Find(header->name);
    // Two lines "a" and "b" of one name become "a, b".
    headers.Set(header->name, former ? *former + ", " + header->value : header->value);
  }
  return {.response_code = Status(), .headers = std::move(headers), .body = std::move(body_)};
}

void Transfer::End(CURLcode result) {
  if (IsOver()) return;
  // This comes before the check of the result, since curl would only report that writing failed.
  if (storing_problem_) return Fail(storing_problem_->first, storing_problem_->second);
  if (result != CURLE_OK) {
    return Fail(HttpFailure::NoAnswer, curl_problem_[0] ? curl_problem_.data() : curl_easy_strerror(result));
  }
  if (IsUnreadableFile()) return Fail(HttpFailure::NoAnswer, "The file cannot be read.");
  char* new_address = nullptr;
  curl_easy_getinfo(easy_.get(), CURLINFO_REDIRECT_URL, &new_address);
  // The text belongs to the handle; passing it on copies it before Follow() changes that handle.
  if (new_address) return Follow(new_address);
  if (Status() >= 400) {
    return Fail(HttpFailure::ErrorStatus, "The server answered with status " + std::to_string(Status()) + ".");
  }
  Succeed();
}

void Transfer::Follow(std::string new_address) {
  try {
    // Ten redirects are followed; the eleventh fails.
    if (++redirects_ > max_redirects) throw std::runtime_error("The server redirects without end.");
    // The status must be read before Send() resets the handle. The handle then has to leave the
    // multi handle before it can be added again, and the size limit starts anew for the next
    // answer.
    auto request = std::make_shared<const WebRequest>(Redirect(*request_, Status(), std::move(new_address)));
    curl_multi_remove_handle(multi_, easy_.get());
    body_.clear();
    size_ = 0;
    Send(std::move(request));
  } catch (const std::exception& problem) {
    Fail(HttpFailure::NoAnswer, problem.what());
  }
}

void Transfer::Succeed() {
  try {
    if (GoesToFile()) File().Complete();
  } catch (const std::exception& problem) {
    return Fail(StoringFailure(problem), problem.what());
  }
  // An answer of unknown length has reported nothing until now.
  job_->progress = 1;
  HttpResponse response = Response();
  // A file that was read has no status, so callers see it as an ordinary success.
  if (response.response_code == 0) response.response_code = 200;
  Finish({.response = std::move(response)});
}

void Transfer::Fail(HttpFailure failure, std::string problem) {
  file_.reset();  // whoever hears of it finds the partial file gone
  Finish({.response = Response(), .failure = failure, .problem = std::move(problem)});
}

void Transfer::Finish(HttpOutcome outcome) {
  over_ = true;
  job_->outcome.Give(std::move(outcome));
}

}  // namespace OrvikGames::Tamsic
