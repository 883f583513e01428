#pragma once

#include "core/io/memory_stream.h"
#include "core/util/ref.h"

namespace tarvex::battle {

/// The recording in a movie, positioned at its start. Of a damaged movie, as much as can be unpacked; nothing of one
/// that is too long.
Ref<MemoryStream> OpenMovie(ByteView movie, bool isCompressed);
/// The first stage of a validation recording. Throws unless whole stages fill that exactly.
Ref<MemoryStream> FirstStageOf(const MemoryStream& recording);

/// `MemoryStream` and `ListExtensions`, with which scripts pack and unpack recordings.
void DescribeRecordingStreams();

}  // namespace tarvex::battle
