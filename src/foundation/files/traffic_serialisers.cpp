/*
 * Empties the traffic file at the start, then appends one line for each message until it is
 * closed. Close and Write take the same lock, so closing cannot cut a line and two threads cannot
 * mix theirs.
 */
#include "traffic_serialisers.h"

#include "engine/loop/clock.h"
#include "engine/storage/files.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

void DebugTrafficSerialiser::OnInitialise() {
  try {
    WriteFile(*file_, "");  // which the stream alone would leave open to other users
    writer_.open(*file_, std::ios::app);
    if (!writer_) throw std::runtime_error(Format("Cannot open '{0}'.", file_->string()));
  } catch (const std::exception& error) {
    // A failure is only logged: the writer stays closed, and Write then drops each message.
    logger_->ErrorFormat("Failed to log traffic: {0}", error);
  }
}

void DebugTrafficSerialiser::Close() {
  const std::lock_guard lock(write_lock_);
  writer_.close();
}

void DebugTrafficSerialiser::Write(AnyValue info, std::string_view operation, std::string_view direction) {
  const std::lock_guard lock(write_lock_);
  if (!writer_.is_open()) return;
  const Json entry = Json::Object{{"Operation", operation},
                                  {"Data", info.ToJson()},
                                  {"Direction", direction},
                                  {"TimeStamp", clock_->Now().ToUtcText()}};
  writer_ << ToText(entry) << std::endl;
}

}  // namespace OrvikGames::Tamsic
