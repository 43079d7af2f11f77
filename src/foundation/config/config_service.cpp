/*
 * Turns the section at a path into a record for each reader and decides whether that record is
 * emitted. For each document, a Reader moves the Section that it shares with the others of its
 * path, compares version numbers and takes the record from the section's cache. The version rises
 * only when the content at the path differs. Errors in reading are logged, and the stream goes on.
 */
#include "config_service.h"

#include <set>

#include "engine/records/loose_reading.h"
#include "foundation/config/json_pointer.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

// What all readers of one path share.
class ConfigService::Section {
 public:
  Section(IGameLogger& logger, std::string_view path) : logger_(logger), path_(path) {}

  // Throws if the path is malformed.
  void MoveTo(const Shared<const Json>& document) {
    // Only the first reader to bring a document pays for the lookup and the comparison.
    if (document == document_) return;
    const Json* node = JSONPointer::Get(*document, path_);
    if (node && node->IsNull()) node = nullptr;
    // Missing before and after is no change; appearing or vanishing is one.
    if (node && node_ ? *node != *node_ : node != node_) ++version_;
    node_ = node;
    // This comes last: the old node lies inside the old document, which has to live until the
    // comparison is done.
    document_ = document;
  }

  // Stands still while the content does.
  std::uint64_t Version() const { return version_; }
  // Null while it is missing.
  Boxed As(const ConfigType& type) {
    Converted& converted = converted_[&type];
    // A new entry has no version, which differs even from version 0, so the first call converts.
    if (converted.version != version_) converted = {version_, Convert(type)};
    return converted.record;
  }

 private:
  struct Converted {
    std::optional<std::uint64_t> version;
    Boxed record;
  };

  // Whoever waits for it is not to wait for somebody to correct the backend.
  Boxed Convert(const ConfigType& type) {
    if (!node_) return nullptr;
    const Shared<void> record = type.make();
    std::vector<JsonError> misfits;
    ReadLoosely(type.value, *node_, record.get(), misfits);
    for (const JsonError& misfit : misfits) {
      // A message is logged once for the section, however many documents repeat the misfit.
      if (told_misfits_.insert(misfit.what()).second) {
        logger_.ErrorFormat("Error fetching config: in '{0}', {1}", path_, misfit.what());
      }
    }
    return record;
  }

  IGameLogger& logger_;
  const std::string path_;
  Shared<const Json> document_;
  const Json* node_ = nullptr;
  std::uint64_t version_ = 0;
  std::map<const ConfigType*, Converted> converted_;
  std::set<std::string> told_misfits_;
};

// One subscription.
class ConfigService::Reader {
 public:
  Reader(IGameLogger& logger, Shared<Section> section, const ConfigType& type)
      : logger_(logger),
        section_(std::move(section)),
        type_(type),
        drops_repeats_(type.is_compared_by_value && !type.value.record().HoldsLists()) {}

  void operator()(const Shared<const Json>& document, Emit<Boxed> emit) {
    bool is_news = false;
    try {
      is_news = Read(document);
    } catch (const std::exception& error) {
      logger_.ErrorFormat("Error fetching config: {0}", error);
    }
    // This stands outside the try, so that an exception from a subscriber is not logged as an
    // error of the configuration.
    if (is_news) emit(record_);
  }

 private:
  bool Read(const Shared<const Json>& document) {
    section_->MoveTo(document);
    // The content is the same: a record that does not drop repeats comes again, while a missing
    // section is not repeated.
    if (version_ == section_->Version()) return record_ && !drops_repeats_;
    const Boxed earlier = std::exchange(record_, section_->As(type_));
    const bool is_first = !std::exchange(version_, section_->Version());
    // The first answer is given even if the section is missing. Later, vanishing and appearing are
    // news.
    if (is_first || !record_ || !earlier) return is_first || record_ != earlier;
    // If {"isEnabled": true} gains a key that the record does not have, the version rises, but the
    // two records are equal and nothing is emitted.
    return !drops_repeats_ || !type_.value.Equal(record_.get(), earlier.get());
  }

  IGameLogger& logger_;
  const Shared<Section> section_;
  const ConfigType& type_;
  const bool drops_repeats_;
  // The last record, and of which version of the section.
  Boxed record_;
  std::optional<std::uint64_t> version_;
};

Observable<Boxed> ConfigService::GetConfig(std::string_view path, const ConfigType& type) {
  Shared<Section>& section = sections_[std::string(path)];
  // The path is not checked here; a malformed escape in it is logged by the reader when a document
  // comes.
  if (!section) section = std::make_shared<Section>(logger_, path);
  return HandleEach<Boxed>(documents_, Reader(logger_, section, type));
}

}  // namespace OrvikGames::Tamsic
