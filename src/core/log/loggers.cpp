/*
 * The sinks behind the loggers: standard output, a caller's stream, or one stream shared by many
 * loggers. The first two put the logger's name before the text.
 */
#include "core/log/loggers.h"

#include <cstdio>
#include <mutex>
#include <ostream>

namespace tarvex {
namespace {

std::string NamedLine(const Logger& logger, std::string_view text) {
    return logger.Name() + " - " + std::string(text) + '\n';
}

}  // namespace

void ConsoleLogger::Print(std::string_view text) {
    const std::string line = NamedLine(*this, text);
    // The line goes out in one call, so lines from several threads do not mix.
    std::fwrite(line.data(), 1, line.size(), stdout);
    std::fflush(stdout);
}

TextWriterLogger::TextWriterLogger(std::ostream& writer, std::string name) : writer_(writer) {
    SetName(std::move(name));
}

void TextWriterLogger::Print(std::string_view text) {
    writer_ << NamedLine(*this, text) << std::flush;
}

// Owned jointly by the factory and its loggers, so the stream and its lock last as long as any of
// them.
struct FileStreamLogFactory::Writer {
    std::mutex mutex;
    std::shared_ptr<std::ostream> output;
};

class FileStreamLogFactory::FileStreamLogger : public Logger {
public:
    explicit FileStreamLogger(std::shared_ptr<Writer> writer) : writer_(std::move(writer)) {}

protected:
    void Print(std::string_view text) override {
        // The lock belongs to the shared Writer; one per logger would not keep their lines apart.
        const std::lock_guard lock(writer_->mutex);
        *writer_->output << text << '\n';
    }

private:
    std::shared_ptr<Writer> writer_;
};

FileStreamLogFactory::FileStreamLogFactory(std::shared_ptr<std::ostream> output) : writer_(std::make_shared<Writer>()) {
    writer_->output = std::move(output);
}

std::unique_ptr<Logger> FileStreamLogFactory::CreateLogger(std::string name) {
    auto logger = std::make_unique<FileStreamLogger>(writer_);
    logger->SetName(std::move(name));
    return logger;
}

}  // namespace tarvex
