/*
 * Covers gzip packing, memory and file streams, replacing files, resource lookup, byte buffers and
 * endpoint parsing. Each test builds its own data, and those that need real files put them in a
 * TempFolder. Besides results, the tests check what a failure leaves behind: the position of a
 * stream, the old content of a file, or a draft that must be gone.
 */
#include "core/io/io_util.h"

#include <gmock/gmock.h>

#include "core/io/byte_buffer.h"
#include "core/io/ip_util.h"
#include "core/io/resource.h"
#include "core/util/scope_exit.h"
#include "support/streams.h"
#include "support/temp_folder.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

// "hello", packed by the gzip program.
constexpr std::string_view kHello = "1F8B0800000000000003CB48CDC9C9070086A6103605000000";

TEST(Gzip, RestoresAnyBytes) {
    Bytes noise(200'000);
    std::uint32_t state = 1;
    // A fixed generator gives the same noise in each run. The top eight bits are used because the
    // low bits of such a generator repeat after a short period.
    for (std::uint8_t& byte : noise) byte = (state = state * 1664525 + 1013904223) >> 24;
    for (const Bytes& data : {Bytes(), Bytes(16 * 1024), Bytes(1'000'000, 7), noise}) {
        EXPECT_EQ(IOUtil::Unzip(*IOUtil::Zip(data)), data);
    }
}

// The gzip format allows several members back to back, so the reader must go on after the first
// trailer instead of stopping at "hello".
TEST(Gzip, JoinsMembersFromASlowStream) {
    TrickleStream source(FromHex(std::string(kHello) + std::string(kHello)));
    MemoryStream text;
    IOUtil::Unzip(source, text);
    EXPECT_EQ(AsText(text.View()), "hellohello");
}

TEST(Gzip, RefusesDataThatIsCutOrDamaged) {
    Bytes packed = FromHex(kHello);
    // Even zero bytes are refused, whereas packed empty data is accepted above, so an empty result
    // and a failure stay distinct.
    for (std::size_t size = 0; size < packed.size(); ++size) EXPECT_FALSE(IOUtil::Unzip(ByteView(packed).first(size)));
    // A gzip member ends with a four-byte checksum and a four-byte length, so this flips a bit in
    // the last checksum byte. The text itself still unpacks, and only the check can notice.
    packed[packed.size() - 5] ^= 1;
    EXPECT_FALSE(IOUtil::Unzip(packed));
    EXPECT_FALSE(IOUtil::Unzip(AsBytes("not gzip at all")));
}

TEST(MemoryStream, OverwritesInPlaceAndNeverShowsBytesThatWereCutOff) {
    MemoryStream stream(FromHex("01 02 03"));
    stream.SetPosition(2);
    stream.Write(FromHex("08 09"));
    EXPECT_EQ(ToHex(stream.View()), "01 02 08 09");
    // Cutting to 1 leaves nothing to read at the current position. Growing again to 3 must yield
    // zeros, not the old 02 and 08.
    stream.SetLength(1);
    EXPECT_EQ(stream.ReadByte(), -1);
    stream.SetLength(3);
    EXPECT_EQ(ToHex(stream.View()), "01 00 00");
    EXPECT_THROW(stream.SetPosition(4), IOException);
}

TEST(FileStream, AppendsSeeksAndReportsFailures) {
    const TempFolder folder;
    const std::string path = folder.Write("new/a.txt", "abc");
    // The temporary stream is destroyed at the end of this statement, so "de" is in the file
    // before the next line opens it.
    FileStream(path, FileMode::Append).Write(AsBytes("de"));
    FileStream file(path, FileMode::Read);
    file.SetPosition(2);
    // Only three bytes follow position 2. The failed request must not use them up, as the next
    // line reads the same three.
    EXPECT_EQ(ErrorOf([&] { IOUtil::ReadExpect(file, 4); }), "EOF of stream");
    EXPECT_EQ(AsText(IOUtil::ReadExpect(file, 3)), "cde");

    EXPECT_THAT(ErrorOf([&] { folder.Read("missing"); }), testing::HasSubstr(folder.Path("missing")));
    EXPECT_THROW(folder.Read("new"), IOException);
    // /dev/full is a Linux device on which each write fails for lack of space, so the error has to
    // surface from the write and not from opening.
    EXPECT_THROW(File::WriteAllText("/dev/full", "x"), IOException);
}

TEST(File, IsReplacedInOneStepAndAFailureLeavesItAndNoDraft) {
    const TempFolder folder;
    const std::string path = folder.Write("a.txt", "old");
    const std::string draft = path + ".new";
    File::Replace(path, draft, [&](Stream& file) {
        file.Write(AsBytes("new"));
        // The callback writes to the draft, so a reader still sees the old text until the callback
        // has returned.
        EXPECT_EQ(folder.Read("a.txt"), "old");
    });
    EXPECT_EQ(folder.Read("a.txt"), "new");

    // Throws after some output is written. The caller must get this very exception, with the
    // target untouched and the draft removed.
    const auto breakOff = [](Stream& file) {
        file.Write(AsBytes("half"));
        throw IOException("no more");
    };
    EXPECT_EQ(ErrorOf([&] { File::Replace(path, draft, breakOff); }), "no more");
    EXPECT_EQ(folder.Read("a.txt"), "new");
    EXPECT_FALSE(File::Exists(draft));

    // A folder at the target path makes the last step fail after the draft is complete, which is a
    // different way out from the callback that throws.
    folder.Write("taken/b.txt", "");
    EXPECT_THAT(ErrorOf([&] { File::ReplaceText(folder.Path("taken"), "x", draft); }),
                testing::HasSubstr("taken: Is a directory"));
    EXPECT_FALSE(File::Exists(draft));
}

TEST(Resource, LooksAtThePathAndThenUnderTheRoot) {
    const TempFolder folder;
    // The loader is shared by the whole process. This guard is declared after the folder, so it
    // runs before the folder object is destroyed.
    const ScopeExit restore([] { DefaultResourceLoader::SetRoot("."); });
    const std::string absolute = folder.Write("outside.txt", "a\xFF");
    folder.Write("root/sub/x.txt", "\uFEFFx");
    Resource::SetLoader(MakeRef<DefaultResourceLoader>(folder.Path("root")));

    // The byte FF is not valid UTF-8 and turns into U+FFFD, while a leading byte order mark stays
    // in the text, as the next check shows.
    EXPECT_EQ(Resource::LoadAllText(absolute), "a\uFFFD");
    EXPECT_EQ(Resource::LoadAllText(Resource::FormatPath("sub\\x.txt")), "\uFEFFx");
    // No such file is expected at the absolute path itself, so the leading slash must not keep the
    // lookup from trying the root. A folder such as "sub" does not count as data.
    EXPECT_TRUE(Resource::ExistData("/sub/x.txt"));
    for (const char* missing : {"nothing", "sub", ""}) {
        EXPECT_FALSE(Resource::ExistData(missing));
        EXPECT_FALSE(Resource::LoadData(missing));
    }
}

TEST(ByteBuffer, StaysWithinItsLimit) {
    ByteBuffer buffer = ByteBuffer::Allocate(4);
    buffer.Put(10).Put(Bytes{20, 30});
    // Three of four bytes are used, so two more do not fit, and the call must not store the first
    // of them.
    EXPECT_EQ(ErrorOf([&] { buffer.Put(Bytes{1, 2}); }), "BufferOverflowException");
    buffer.Flip();
    EXPECT_EQ(buffer.Get(), 10);
    EXPECT_THROW(buffer.Get(3), OutOfRangeException);

    // Moves the unread 20 and 30 to the front and opens the rest for writing: position 2, limit 4.
    buffer.Compact();
    EXPECT_EQ(buffer.Position(), 2);
    EXPECT_EQ(buffer.Limit(), 4);
    // The mark is at 2. Lowering the limit to 1 pulls the position down to 1 and drops the mark,
    // so Reset fails and a relative Get has nothing left. The indexed Get still works below the
    // limit.
    buffer.Mark().Limit(1);
    EXPECT_EQ(ErrorOf([&] { buffer.Reset(); }), "InvalidMarkException");
    EXPECT_EQ(ErrorOf([&] { buffer.Get(); }), "BufferUnderflowException");
    EXPECT_EQ(buffer.Get(0), 20);
}

TEST(ByteBuffer, SlicesShareTheArray) {
    const auto array = MakeRef<Bytes>(Bytes{1, 2, 3, 4, 5, 6});
    ByteBuffer slice = ByteBuffer::Wrap(array, 2, 3).Slice();
    ByteBuffer front = ByteBuffer::Wrap(array, 0, 3);
    // Source and target overlap at array index 2. The 3 there must be copied before the 1 replaces
    // it; a simple forward loop would end with 1, 2, 1 instead of 1, 2, 3.
    slice.Put(front);
    EXPECT_EQ(*array, (Bytes{1, 2, 1, 2, 3, 6}));
    EXPECT_FALSE(slice.HasRemaining() || front.HasRemaining());
    EXPECT_THROW(ByteBuffer::Wrap(array, 4, 3), OutOfRangeException);
}

TEST(IPUtil, FindsHostAndPortInAUri) {
    // The user part is skipped, and the colon in the path must not be taken for the one before the
    // port.
    EXPECT_EQ(IPUtil::ToEndPoint("tcp://me@127.0.0.1:900/a:b").ToString(), "127.0.0.1:900");
    EXPECT_EQ(IPUtil::ToEndPoint("https://[::1]").ToString(), "[::1]:443");
    // In turn these have no scheme, no port for a scheme without a default, a port above 65535,
    // and no host.
    for (const char* uri : {"127.0.0.1:80", "tcp://127.0.0.1", "tcp://127.0.0.1:70000", "tcp://:80"}) {
        EXPECT_THROW(IPUtil::ToEndPoint(uri), Exception) << uri;
    }
}

}  // namespace
}  // namespace tarvex::test
