#pragma once

#include <iosfwd>
#include <memory>
#include <string>

#include "core/log/logger.h"

namespace tarvex {

/// Writes "name - text" lines to standard output.
class ConsoleLogger : public Logger {
protected:
    void Print(std::string_view text) override;
};

/// Discards everything.
class BlankLogger : public Logger {
protected:
    void Print(std::string_view) override {}
};

/// Writes "name - text" lines to a stream, which must outlive it, and flushes each.
class TextWriterLogger : public Logger {
public:
    TextWriterLogger(std::ostream& writer, std::string name);

protected:
    void Print(std::string_view text) override;

private:
    std::ostream& writer_;
};

/// Makes loggers that share one stream and write bare lines to it, never interleaved. Flushing is up to the stream's
/// owner.
class FileStreamLogFactory : public LoggerFactory {
public:
    explicit FileStreamLogFactory(std::shared_ptr<std::ostream> output);

    std::unique_ptr<Logger> CreateLogger(std::string name) override;

private:
    struct Writer;
    class FileStreamLogger;

    std::shared_ptr<Writer> writer_;
};

}  // namespace tarvex
