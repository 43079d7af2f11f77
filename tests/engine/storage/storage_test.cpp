/*
 * Checks that storage carries out loads, saves and deletes in the order of the calls and reports
 * each on the main thread. The tests queue operations, call Flush so that the file work is done,
 * and then run one frame, which delivers the results to the subscribers. What they hear is
 * gathered in one list, whose order is the proof.
 */
#include "engine/storage/storage.h"

#include <exception>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/storage/files.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class StorageTest : public testing::Test {
 protected:
  // Takes the text by value, as the callback runs long after this call, and marks a delivery that
  // comes on another thread.
  std::function<void()> Note(const std::string& text) {
    return [this, text] { heard_.push_back(text + (loop_.IsMainThread() ? "" : " on the wrong thread")); };
  }

  const TemporaryFolder folder_;
  const std::filesystem::path file_ = folder_.Path() / "private" / "tams.cfg";
  MainLoop loop_;
  // Optional so that a test can end the storage early. Being declared after loop_, it is also
  // destroyed before it.
  std::optional<Storage> storage_{std::in_place};
  std::vector<std::string> heard_;
  Subscriptions subscriptions_;
};

TEST_F(StorageTest, EverythingHappensInTheOrderOfTheCalls) {
  const auto load = [&] {
    storage_->Load(file_)
        .Subscribe([&](const std::optional<std::string>& bytes) { heard_.push_back(bytes.value_or("nothing")); })
        .AddTo(subscriptions_);
  };
  load();
  storage_->Save(file_, "first").Subscribe(Note("saved")).AddTo(subscriptions_);
  load();
  storage_->Save(file_, "second");  // needs no subscriber
  load();
  storage_->Delete(file_).Subscribe(Note("deleted")).AddTo(subscriptions_);
  load();
  storage_->Flush();
  loop_.RunFrame();
  // The second save adds no entry of its own, but the load after it hears its content.
  EXPECT_THAT(heard_, ElementsAre("nothing", "saved", "first", "second", "deleted", "nothing"));
}

TEST_F(StorageTest, AFailureIsTheFailureOfItsStreamOnly) {
  const std::filesystem::path folder = folder_.Path() / "folder";
  // A folder in the place of the file makes both the save and the load fail, without any need for
  // permissions.
  std::filesystem::create_directory(folder);
  const auto fail = [&](const std::exception_ptr& error) { heard_.push_back(ToText(error)); };
  storage_->Save(folder, "text").Subscribe(Note("saved"), fail).AddTo(subscriptions_);
  storage_->Load(folder).Subscribe(Note("loaded"), fail).AddTo(subscriptions_);
  storage_->Save(file_, "text").Subscribe(Note("saved"), fail).AddTo(subscriptions_);
  storage_->Flush();
  loop_.RunFrame();
  EXPECT_THAT(heard_, ElementsAre(HasSubstr("cannot"), HasSubstr("cannot read"), "saved"));
}

TEST_F(StorageTest, TheEndFinishesWhatWasAskedFor) {
  for (int i = 0; i < 50; ++i) storage_->Save(file_, std::to_string(i));
  // There is no Flush before this, so the destructor itself has to finish the fifty saves; the
  // last one wrote 49.
  storage_.reset();
  EXPECT_EQ(ReadFile(file_), "49");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
