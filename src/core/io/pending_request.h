#pragma once

#include <cstdint>
#include <functional>

#include "core/log/logger.h"
#include "core/util/cutils.h"

namespace tarvex {

/// A message that was sent and waits for its response. Its owner ends it once, in either way. That lets go of both
/// handlers; an error of the one that is called goes to the logger of the given name.
template <class RequestType, class ResponseType>
class PendingRequest {
public:
    using Handler = std::function<void(PendingRequest&)>;

    /// Either handler may be empty.
    PendingRequest(Ref<RequestType> message, Handler handler, Handler timeout, int timeOutMS)
        : RequestMessage(std::move(message)),
          MessageID(RequestMessage->MessageID()),
          TimeOutMS(timeOutMS),
          handler_(std::move(handler)),
          timeout_(std::move(timeout)) {}

    void onRecivedMessage(Ref<ResponseType> response, const char* logger) {
        ResponseMessage = std::move(response);
        Finish(handler_, logger);
    }
    void onTimeout(const char* logger) { Finish(timeout_, logger); }

    const Ref<RequestType> RequestMessage;
    Ref<ResponseType> ResponseMessage;
    const std::int32_t MessageID;
    const int TimeOutMS;
    const std::int64_t SendTime = CUtils::CurrentTimeMS();
    const std::int64_t EndTime = SendTime + TimeOutMS;

private:
    void Finish(Handler handler, const char* logger) {
        handler_ = nullptr;
        timeout_ = nullptr;
        try {
            if (handler) handler(*this);
        } catch (const std::exception& error) {
            LoggerFactory::GetLogger(logger)->Error(error.what());
        }
    }

    Handler handler_;
    Handler timeout_;
};

}  // namespace tarvex
