/*
 * Turns the bytes of a movie or a validation recording into a stream that Play() can read from its
 * start, and describes the stream classes to scripts. A validation recording is a row of stages,
 * each preceded by its length as a 32-bit integer.
 */
#include "game/battle/modes/replay/recording_streams.h"

#include "app/util/list_extensions.h"
#include "core/reflection/describe.h"

namespace tarvex::battle {

using app::ListExtensions;

Ref<MemoryStream> OpenMovie(ByteView movie, bool isCompressed) {
    const auto stream =
        MakeRef<MemoryStream>(isCompressed ? ListExtensions::ExtGetDecompressGZip(movie) : MemoryStream(movie));
    // Play() starts wherever the stream stands, so the position is set whichever way the stream
    // was made.
    stream->SetPosition(0);
    return stream;
}

Ref<MemoryStream> FirstStageOf(const MemoryStream& recording) {
    if (ListExtensions::ExtGetStreamArrayCount(&recording) < 1) throw IOException("Malformed validation recording");
    // Read only after the check above, since subspan() needs the length to fit the recording. A
    // length of 100 selects bytes 4 to 103.
    const auto length = static_cast<size_t>(ListExtensions::ParseToInt(recording.View()));
    return MakeRef<MemoryStream>(recording.View().subspan(sizeof(int32_t), length));
}

// Scripts see lengths and positions as int, so the values are cast on the way in and out.
void DescribeRecordingStreams() {
    using T = MemoryStream;
    Class<T>("MemoryStream")
        .Constructor<Bytes>()
        .Property("Length", [](T& self) { return static_cast<int>(self.Length()); })
        .Property(
            "Position", [](T& self) { return static_cast<int>(self.Position()); },
            [](T& self, int position) { self.SetPosition(static_cast<size_t>(position)); })
        .Method("ToArray", [](T& self) { return self.ToArray(); });
    Class<ListExtensions>("ListExtensions")
        .Abstract()
        .StaticMethod("ExtGetCompressGZip", &ListExtensions::ExtGetCompressGZip)
        .StaticMethod("ExtGetDecompressGZip",
                      [](const Bytes& movie) { return ListExtensions::ExtGetDecompressGZip(movie); })
        .StaticMethod("ExtGetStreamArrayCount",
                      [](const T& stream) { return ListExtensions::ExtGetStreamArrayCount(&stream); });
}

}  // namespace tarvex::battle
