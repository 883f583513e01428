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
    std::fwrite(line.data(), 1, line.size(), stdout);
    std::fflush(stdout);
}

TextWriterLogger::TextWriterLogger(std::ostream& writer, std::string name) : mWriter(writer) {
    SetName(std::move(name));
}

void TextWriterLogger::Print(std::string_view text) { mWriter << NamedLine(*this, text) << std::flush; }

struct FileStreamLogFactory::Writer {
    std::mutex mutex;
    std::shared_ptr<std::ostream> output;
};

class FileStreamLogFactory::FileStreamLogger : public Logger {
public:
    explicit FileStreamLogger(std::shared_ptr<Writer> writer) : mWriter(std::move(writer)) {}

protected:
    void Print(std::string_view text) override {
        const std::lock_guard lock(mWriter->mutex);
        *mWriter->output << text << '\n';
    }

private:
    std::shared_ptr<Writer> mWriter;
};

FileStreamLogFactory::FileStreamLogFactory(std::shared_ptr<std::ostream> output) : mWriter(std::make_shared<Writer>()) {
    mWriter->output = std::move(output);
}

std::unique_ptr<Logger> FileStreamLogFactory::CreateLogger(std::string name) {
    auto logger = std::make_unique<FileStreamLogger>(mWriter);
    logger->SetName(std::move(name));
    return logger;
}

}  // namespace tarvex
