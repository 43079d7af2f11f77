/*
 * Saves and loads records through two file handlers that share one Storage, and writes network
 * traffic to a file of one JSON object per line. Loading and saving answer through observables, so
 * the tests run frames of a main loop until a Recording has ended. The traffic serialiser writes
 * directly and is checked by reading its file back, also while several threads use it.
 */
#include "engine/storage/files.h"

#include <thread>

#include <gmock/gmock.h>

#include "engine/loop/main_loop.h"
#include "engine/storage/storage.h"
#include "engine/text/split.h"
#include "engine/time/manual_time.h"
#include "foundation/files/json_service.h"
#include "foundation/files/local_file_file_io_handler.h"
#include "foundation/files/traffic_serialisers.h"
#include "support/container_of.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

struct Note {
  int number = 0;
  std::optional<std::string> text = {};
  // Not empty by default, so that a test can see whether a null in the file leaves the default
  // alone.
  std::vector<int> list = {7};

  static void Describe(Fields<Note>& fields) {
    fields("number", &Note::number)("text", &Note::text)("list", &Note::list);
  }
};

class FilesTest : public testing::Test {
 protected:
  FilesTest() {
    // Both handlers get the same Storage, which lets the order of calls hold across them.
    Container services = ContainerOf<IGameLogger, IJSONService, Storage>(log_, json_, storage_);
    for (LocalFileFileIoHandler* const handler : {&files_, &other_files_}) services.Inject(*handler);
  }

  template <class T>
  void Finish(const Recording<T>& work) {
    ASSERT_TRUE(RunFramesUntil(loop_, [&] { return work.HasEnded(); }));
  }

  const TemporaryFolder folder_;
  const fs::path file_ = folder_.Path() / "notes/note.json";
  MainLoop loop_{std::make_shared<ManualTime>()};
  LogBook log_;
  JSONService json_;
  Storage storage_;
  LocalFileFileIoHandler files_, other_files_;
};

TEST_F(FilesTest, RecordsAreSavedAsTheyWereAtTheCallAndInTheOrderOfTheCalls) {
  Note note;
  // Odd numbers go through one handler and even ones through the other. The note changes right
  // after each call, so Save has to take its content at once: the loop leaves number at 21, but
  // the file must end with 20.
  for (note.number = 1; note.number <= 20; ++note.number) (note.number % 2 ? files_ : other_files_).Save(note, file_);
  const Observable<Note> loaded = files_.Load<Note>(file_);
  Finish(Recording(loaded));

  // A subscription after the end still gets the one value, so the result is kept and not lost with
  // the first observer.
  const Recording late(loaded);
  ASSERT_EQ(late.values.size(), 1);
  EXPECT_EQ(late.values[0].number, 20);
  EXPECT_EQ(ReadFile(file_), R"({"number":20,"text":null,"list":[7]})");
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(FilesTest, AMissingFileIsNoneAndAMarkOrANullDoesNoHarm) {
  const Recording missing(files_.Load<std::optional<Note>>(file_));
  Finish(missing);
  EXPECT_FALSE(missing.values.at(0).has_value());

  // Begins with the byte order mark of UTF-8, gives null for a list and spells a field with a
  // capital; none of this may fail or be logged.
  WriteFile(file_, "\xEF\xBB\xBF{\"list\":null,\"Number\":3}");
  const Recording found(files_.Load<Note>(file_));
  Finish(found);
  ASSERT_EQ(found.values.size(), 1);
  EXPECT_EQ(json_.Serialise(found.values[0]), R"({"number":3,"text":null,"list":[7]})");
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(FilesTest, FailuresAreLoggedWithTheFileAndPassedOn) {
  WriteFile(file_, "{\"number\":");
  const Recording load(files_.Load<Note>(file_));
  // The parent of this path is a regular file, so no file can be made there.
  const Recording save(files_.Save(Note(), file_ / "below"));
  // The load was asked for first, so once the save has ended the load has its result too.
  Finish(save);
  ASSERT_TRUE(load.error && save.error);
  EXPECT_THROW(std::rethrow_exception(load.error), JsonError);
  EXPECT_THAT(log_.Take(), ElementsAre(StartsWith(Format("Unable to deserialise '{0}', message; ", file_.string())),
                                       StartsWith(Format("Unable to save {0}/below, message; ", file_.string()))));
}

class TrafficTest : public FilesTest {
 protected:
  void Open(const fs::path& file) {
    Bindings bindings;
    bindings.Instance(&log_).As<IGameLogger>();
    bindings.Instance(file).WithId("networkTrafficFile");
    bindings.Instance(&loop_.Clock());
    Container(std::move(bindings)).Inject(traffic_);
  }

  DebugTrafficSerialiser traffic_;
};

TEST_F(TrafficTest, EachRunBeginsAnewAndEachEntryIsOnDiscAtOnce) {
  WriteFile(file_, "the last run\n");
  Open(file_);
  traffic_.Received(Note{.number = 1}, "Note");
  traffic_.Sent(std::string("Melee"), "Move");
  // No frame runs between the two calls, so both entries carry the same time.
  const std::string expected =
      R"({"Operation":"Note","Data":{"number":1,"text":null,"list":[7]},"Direction":"Received",)"
      R"("TimeStamp":"2026-01-01T12:00:00Z"})"
      "\n"
      R"({"Operation":"Move","Data":"Melee","Direction":"Sent","TimeStamp":"2026-01-01T12:00:00Z"})"
      "\n";
  // Read before Close, so an entry that was still held in a buffer would be missing here.
  EXPECT_EQ(ReadFile(file_), expected);
  EXPECT_EQ(fs::status(file_).permissions(), fs::perms::owner_read | fs::perms::owner_write);

  traffic_.Close();
  traffic_.Close();
  // Sending after Close is allowed and leaves the file as it was.
  traffic_.Sent(std::string(), "ConcedeGame");
  EXPECT_EQ(ReadFile(file_), expected);
}

TEST_F(TrafficTest, LinesOfSeveralThreadsStayWholeAlsoWhileItIsClosed) {
  Open(file_);
  const auto write = [&] {
    for (int i = 0; i < 100; ++i) traffic_.Sent(std::string(5000, 'x'), "Move");
  };
  {
    const std::jthread other(write);
    write();
    // This thread has written its 100 lines by now, while the other may still be writing; its
    // later lines are dropped. That is why the count below is a lower bound.
    traffic_.Close();
  }
  // The block above has ended, which joins the other thread, so nothing writes to the file any
  // more.
  const std::string text = *ReadFile(file_);
  const auto lines = Split(Trim(text), '\n');
  EXPECT_GE(lines.size(), 100);
  EXPECT_THAT(lines, testing::Each(lines.front()));
}

TEST_F(TrafficTest, AFileThatCannotBeMadeIsLoggedOnce) {
  WriteFile(file_, "");
  Open(file_ / "below");
  // The failure was met on opening, so this call must add no second message.
  traffic_.Sent(std::string(), "ConcedeGame");
  EXPECT_THAT(log_.Take(), ElementsAre(StartsWith("Failed to log traffic: ")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
