/*
 * Links subscribers on the main thread with jobs on the network thread. Send() wraps a request in
 * an Exchange, which starts its job at once; the Queue phase of every frame then polls the open
 * exchanges and passes on progress and outcomes. An exchange is over after its answer, its error
 * or an abort, and leaves the list at the end of the next Step().
 */
#include "engine/net/http_client.h"

#include <utility>

#include "engine/log/log.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/subject.h"

#include "http_job.h"
#include "network_thread.h"

namespace OrvikGames::Tamsic {

// The main thread's half of one request.
class HttpClient::Exchange {
 public:
  using Answer = Shared<const HttpResponse>;

  // The callback is taken out before the request moves into the job, which must hold none; this
  // relies on on_progress_ being declared before job_.
  Exchange(WebRequest request, NetworkThread& network)
      : on_progress_(std::exchange(request.on_progress, nullptr)),
        job_(std::make_shared<HttpJob>(std::move(request))),
        network_(network) {
    network_.Start(job_);
  }

  static Observable<Answer> Answers(const Shared<Exchange>& self) {
    return Create<Answer>([self](const Observer<Answer>& observer) {
      return Subscription([self, hearing = self->answer_.Subscribe(observer)]() mutable {
        // This observer has to leave first, or HasObservers() would still count it.
        hearing.Dispose();
        if (!self->answer_.HasObservers()) self->Abort();
      });
    });
  }

  // Once a frame: tells what the network thread has found out.
  void Step() {
    if (over_) return;
    // The outcome is taken before progress is read. The network thread sets progress to 1 before
    // it hands over a success, so listeners hear the 1 ahead of the answer.
    std::optional<HttpOutcome> outcome = job_->outcome.Take();
    ReportProgress();
    // The progress callback may have dropped the last subscription and so aborted the exchange;
    // its outcome is then discarded.
    if (!outcome || std::exchange(over_, true)) return;
    if (outcome->failure) {
      answer_.OnError(std::make_exception_ptr(HttpError(*outcome->failure, outcome->problem, job_->request.method,
                                                        job_->request.address, std::move(outcome->response))));
    } else {
      answer_.Yield(std::make_shared<const HttpResponse>(std::move(outcome->response)));
    }
  }

  void Abort() {
    if (std::exchange(over_, true)) return;
    answer_.Dispose();
    job_->aborted = true;
    network_.Wake();
  }

  bool IsOver() const { return over_; }

 private:
  void ReportProgress() {
    const double progress = job_->progress;
    if (!on_progress_ || progress == reported_progress_) return;
    reported_progress_ = progress;
    Log::Guard([&] { on_progress_(progress); });
  }

  const std::function<void(double)> on_progress_;
  const Shared<HttpJob> job_;
  NetworkThread& network_;  // there until the exchange is over
  LastValueSubject<Answer> answer_;
  double reported_progress_ = 0;
  bool over_ = false;
};

HttpClient::HttpClient()
    : network_(std::make_unique<NetworkThread>()),
      frames_(MainLoop::Current().On(FramePhase::Queue, [this] { Step(); })) {}

HttpClient::~HttpClient() {
  // A subscription can keep an exchange alive for longer than the client. Once it is over, it no
  // longer touches network_.
  for (const auto& exchange : open_) exchange->Abort();
}

Observable<Shared<const HttpResponse>> HttpClient::Send(WebRequest request) {
  return Exchange::Answers(open_.emplace_back(std::make_shared<Exchange>(std::move(request), *network_)));
}

void HttpClient::Step() {
  // Whoever hears an answer may send the next request, so the list can grow meanwhile.
  for (std::size_t i = 0; i < open_.size(); ++i) {
    // The copy keeps the exchange alive and stays valid when a new request makes the list
    // reallocate.
    const auto exchange = open_[i];
    exchange->Step();
  }
  std::erase_if(open_, [](const auto& exchange) { return exchange->IsOver(); });
}

}  // namespace OrvikGames::Tamsic
