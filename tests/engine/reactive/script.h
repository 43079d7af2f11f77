#pragma once

#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

inline std::string Reason(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& exception) {
    return exception.what();
  }
}

// Notes what a stream says: "1 2 ." for two values and the end, "1 !oh" for a value and a failure.
template <class T>
class Note {
 public:
  explicit Note(std::string& text) : text_(&text) {}

  Subscription Subscribe(const Observable<T>& stream) const {
    return stream.Subscribe([*this](const T& value) { Write(value); },
                            [*this](const std::exception_ptr& error) { Write("!" + Reason(error)); },
                            [*this] { Write("."); });
  }

 private:
  template <class V>
  void Write(const V& value) const {
    std::ostringstream word;
    word << value;
    if (!text_->empty()) *text_ += ' ';
    *text_ += word.str();
  }

  std::string* text_;
};

template <class T>
Subscription Hear(const Observable<T>& stream, std::string& text) {
  return Note<T>(text).Subscribe(stream);
}

// Two sources that follow a script: "a1 b2 a. b!" publishes 1 from a and 2 from b, completes a and fails b.
struct Sources {
  void Play(const std::string& script) {
    std::istringstream words(script);
    for (std::string word; words >> word;) {
      Subject<int>& subject = word[0] == 'a' ? a : b;
      if (word[1] == '.') {
        subject.OnCompleted();
      } else if (word[1] == '!') {
        subject.OnError(std::make_exception_ptr(std::runtime_error(word.substr(0, 1))));
      } else {
        subject.OnNext(std::stoi(word.substr(1)));
      }
    }
  }

  Subject<int> a, b;
};

}  // namespace OrvikGames::Tamsic
