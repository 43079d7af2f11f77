#pragma once

#include <string>
#include <utility>

namespace OrvikGames::Tamsic {

// The text that the player copies and pastes.
class IClipboard {
 public:
  virtual ~IClipboard() = default;
  virtual std::string Text() const = 0;
  virtual void SetText(std::string text) = 0;
};

// For as long as there is no window, whose system shares the text with other programs.
class MemoryClipboard final : public IClipboard {
 public:
  std::string Text() const override { return text_; }
  void SetText(std::string text) override { text_ = std::move(text); }

 private:
  std::string text_;
};

}  // namespace OrvikGames::Tamsic
