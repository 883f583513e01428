#include "zone/model/records/battle_record_player.h"

#include "core/io/message_factory.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {
namespace {

/// Far more than the largest battle needs, even in a long frame. More would stop the game.
constexpr int kMostAtOnce = 5000;

}  // namespace

BattleRecordPlayer::BattleRecordPlayer(const TemplateManager& templates, Ref<Stream> stream)
    : templates_(templates), stream_(std::move(stream)), input_(*stream_, &TemplateManager::MessageCodec()) {
    if (!BattleRecordData::DecodeHead(input_, *this)) {
        throw IOException("Error - 数据不包含战报文件头 BattleRecordData.HEAD !");
    }
}

BattleRecordPlayer::BattleRecordPlayer(const TemplateManager& templates, const BattleRecordData& data)
    : BattleRecordHead(data), templates_(templates), input_(nullptr), logs_(data.Events.begin(), data.Events.end()) {}

void BattleRecordPlayer::Start(IBattleRecordListener& listener) {
    if (!listener_) listener_ = &listener;
}

void BattleRecordPlayer::Update(int32_t intervalMS) {
    if (!listener_ || isDone_) return;
    passTime_ += intervalMS;
    for (int delivered = 0; FetchNext(); ++delivered) {
        if (passTime_ < logs_.front().PassTimeMS) return;
        if (delivered == kMostAtOnce) {
            isCutShort_ = true;
            break;
        }
        // Taken out first, so that an event on which the listener fails is not delivered again.
        const Ref<Event> event = std::move(logs_.front().EventData);
        logs_.pop_front();
        listener_->onEventHandler(event);
    }
    isDone_ = true;
}

bool BattleRecordPlayer::FetchNext() {
    if (logs_.empty() && stream_) {
        const bool hasMore = stream_->Remaining() != 0;
        if (auto log = BattleRecordData::TryDecodeLog(templates_, input_))
            logs_.push_back(std::move(*log));
        else
            isCutShort_ |= hasMore;
    }
    return !logs_.empty();
}

}  // namespace tarvex::zone
