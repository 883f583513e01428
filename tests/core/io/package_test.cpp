/*
 * Exercises package files from writing to lookup and reading. HandMadePackage spells out the bytes
 * without the writer, so the reader is checked against a fixed layout, while Save goes through
 * PackageWriter for the tests about mounting. MPQFileSystem keeps one index over the loaded
 * packages and picks a winner for each key. Entries found there are then used for reading, also
 * after the index is replaced, after disposal and from two threads.
 */
#include <thread>

#include <gmock/gmock.h>

#include "core/io/package/mpq_file_system.h"
#include "core/io/package/package_writer.h"
#include "core/text/strings.h"
#include "core/util/cutils.h"
#include "support/temp_folder.h"

namespace tarvex {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::StrEq;
using testing::ThrowsMessage;

/// One entry "/a" of 1970-01-02 over the data "xabc", with every unused field filled.
Bytes HandMadePackage(const std::string& start = "01000000", const std::string& size = "03000000",
                      const std::string& count = "01000000") {
    // The parameters are little-endian hex, which lets a test plant impossible numbers in an
    // otherwise valid file. The second magic starts at byte 4 + 4 + 8 = 16.
    const std::string head = "56784653 09090909 0102030405060708 56784554" + count;
    // Texts carry a two-byte length before them, as in 0200 2F61 for "/a". The date bytes are
    // 0x15180 = 86400 seconds, one day after the epoch.
    const std::string entry =
        "1111111111111111 22222222 0200 2F61 33333333 0100 44" + start + size + "8051010000000000 0200 5555";
    // The data block is "xabc", so a start of 1 and a size of 3 select "abc" and end exactly at
    // the end of the file.
    return CUtils::HexToBin(ReplaceAll(head + entry + "5678544B 78616263", " ", ""));
}

class Packages : public testing::Test {
protected:
    struct Item {
        const char* key;
        std::string content;
        std::int64_t date = 0;
    };

    std::string Save(const char* name, std::initializer_list<Item> items) const {
        PackageWriter writer;
        for (const Item& item : items) writer.Add(item.key, ToBytes(item.content), item.date);
        writer.Save(folder.Path(name));
        return folder.Path(name);
    }

    // A missing key throws from value(), which fails the test at once.
    std::string TextOf(const char* key) const { return std::string(AsText(files.getData(key).value())); }

    test::TempFolder folder;
    MPQFileSystem files;
};

TEST_F(Packages, ReadsAHandMadeFileByExactKey) {
    files.load(folder.Write("a.mpq", HandMadePackage()));
    EXPECT_EQ(TextOf("/a"), "abc");
    EXPECT_EQ(files.findEntry("/a")->Date(), DateTime(1970, 1, 2));
    for (const char* key : {"a", "/A", "/a/"}) EXPECT_FALSE(files.getData(key) || files.openStream(key)) << key;
}

TEST_F(Packages, TheNewestEntryWinsAndThenTheFirstMounted) {
    Save("a/deep.mpq", {{"/new", "deep", 9}, {"/tie", "deep", 5}});
    Save("c.MPQ", {{"/tie", "c", 5}, {"/empty", ""}});
    // The date decides first, so 9 beats 1 for "/new". All "/tie" entries have date 5, so the
    // first one seen stays, also between two entries of one package.
    Save("b.mpq", {{"/new", "b", 1}, {"/tie", "b", 5}, {"/tie", "b again", 5}});
    Save("none.mpq", {});
    folder.Write("notes.txt", "no package");

    files.init(folder.Path());
    EXPECT_EQ(TextOf("/new"), "deep");
    EXPECT_EQ(TextOf("/tie"), "b");
    EXPECT_EQ(TextOf("/empty"), "");
    // Overridden entries are not listed: "/new", "/tie" and "/empty" remain. The empty package and
    // the text file add nothing.
    EXPECT_EQ(files.listEntrys().size(), 3u);

    files.Dispose();
    // A list is mounted in the given order, but nothing comes from c.MPQ, the path with the
    // upper-case ending: "/tie" is from the second path, and "/empty", which only c.MPQ holds, is
    // not found.
    files.init(std::vector{folder.Path("c.MPQ"), folder.Path("a/deep.mpq"), folder.Path("b.mpq")});
    EXPECT_EQ(TextOf("/tie"), "deep");
    EXPECT_FALSE(files.findEntry("/empty"));
}

TEST_F(Packages, KeepEveryKeyAsMoreAreMountedAndAnEntryOutlivesTheIndex) {
    const auto keyOf = [](int i) { return "/" + std::string(i, 'k'); };
    // The packages share their first keys, so the index has to grow while it keeps earlier
    // winners: key 0 stays with "1", keys 1 to 39 with "40", and the rest come from "300".
    for (const int count : {1, 40, 300}) {
        PackageWriter writer;
        for (int i = 0; i < count; ++i) writer.Add(keyOf(i), ToBytes(std::to_string(count)));
        writer.Save(folder.Path(std::to_string(count)));
        files.load(folder.Path(std::to_string(count)));
    }
    for (int i = 0; i < 300; ++i) ASSERT_EQ(TextOf(keyOf(i).c_str()), i < 1 ? "1" : i < 40 ? "40" : "300") << i;
    EXPECT_FALSE(files.findEntry(keyOf(300)));

    const MPQFileSystem::Entry last = files.listEntrys().at(299);
    // Replaces the index without calling Dispose. The entry alone must keep its package readable,
    // even through the new, empty file system.
    files = {};
    EXPECT_EQ(last->Key(), keyOf(299));
    EXPECT_EQ(AsText(files.getEntryData(last).value()), "300");
}

TEST_F(Packages, EveryCutAndWrongMagicIsAnErrorThatNamesTheFile) {
    const Bytes whole = HandMadePackage();
    // Loading and reading run together, because some damage shows only when the data is fetched.
    // Either way the message must name the file.
    const auto failure = [&](ByteView bytes, const char* message) {
        const auto read = [&] {
            MPQFileSystem fresh;
            fresh.load(folder.Write("bad.mpq", bytes));
            fresh.getData("/a");
        };
        EXPECT_THAT(read, ThrowsMessage<Exception>(AllOf(HasSubstr(message), HasSubstr("bad.mpq")))) << bytes.size();
    };
    // Every shorter length must fail. This includes a cut within the data, since the entry reaches
    // the last byte.
    for (std::size_t size = 0; size < whole.size(); ++size) failure(ByteView(whole).first(size), "EOF of stream");
    for (const std::size_t magic : {std::size_t{0}, std::size_t{16}, whole.size() - 8}) {
        Bytes wrong = whole;
        wrong[magic] = 'W';
        failure(wrong, "Cannot Init MPQ file : ");
    }
    // In turn: start -1, size -1, a start and size whose sum overflows 32 bits, and a count of
    // 2147483647. The last must end as a short read, not as an attempt to reserve room for that
    // many entries.
    failure(HandMadePackage("FFFFFFFF", "01000000"), "EOF of stream");
    failure(HandMadePackage("00000000", "FFFFFFFF"), "EOF of stream");
    failure(HandMadePackage("FFFFFF7F", "FFFFFF7F"), "EOF of stream");
    failure(HandMadePackage("00000000", "01000000", "FFFFFF7F"), "EOF of stream");
}

TEST_F(Packages, AStreamRefusesAReadPastItsEntryWhole) {
    files.load(Save("a.mpq", {{"/ten", "0123456789"}, {"/next", "neighbour"}}));
    const auto stream = files.openStream("/ten");
    Bytes four(4);
    stream->Read(four);
    stream->Read(four);
    EXPECT_EQ(AsText(four), "4567");
    // Two bytes are left of ten. The read must neither return just these nor run on into
    // "neighbour", and it leaves the position at 8.
    EXPECT_THAT([&] { stream->Read(four); }, ThrowsMessage<IOException>(StrEq("EOF of MPQEntry")));
    EXPECT_EQ(stream->Position(), 8);
    // A negative position is accepted here and refused only by the read.
    stream->SetPosition(-1);
    EXPECT_THROW(stream->Read(four), IOException);
}

TEST_F(Packages, AnEntryIsReadOnlyFromItsOwnOpenPackage) {
    files.load(Save("a.mpq", {{"/a", "a"}}));
    const auto other = files.load(Save("b.mpq", {{"/b", "b"}}));
    const auto entry = files.findEntry("/a");
    // Offsets mean something only within their own package, so a foreign entry is refused before
    // it could return wrong bytes.
    EXPECT_THAT([&] { other->ReadAll(*entry); }, ThrowsMessage<Exception>(StrEq("MPQStream read error")));
    // Unlike replacing the index, Dispose closes the packages, so an entry that is still held can
    // no longer be read.
    files.Dispose();
    EXPECT_THROW(files.getEntryData(entry), IOException);
}

TEST_F(Packages, ThreadsReadOnePackageSideBySide) {
    files.load(Save("a.mpq", {{"/a", std::string(9000, 'a')}, {"/b", std::string(9000, 'b')}}));
    // Each text is one repeated letter, so a read position shared between the threads would show
    // up as the wrong letter.
    const auto readOften = [&](const char* key) {
        for (int i = 0; i < 300; ++i) ASSERT_EQ(TextOf(key), std::string(9000, key[1]));
    };
    const std::jthread a(readOften, "/a"), b(readOften, "/b");
}

}  // namespace
}  // namespace tarvex
