#pragma once

#include "zone/client/mirror/zone_layer.h"

namespace tarvex::zone {

class KickedByServerNotifyB2C;

/// A source of a battle: it owns a `ZoneLayer`, feeds it and carries its actions to the zone.
///
/// Each frame its owner calls `BeginUpdate`, then the zone's `Update` if the zone runs in this process, then `Update`.
/// Only `QueueTask` is for other threads.
class AbstractBattle : public Object, public ILayerClient {
public:
    using Task = std::function<void(AbstractBattle&)>;

    ~AbstractBattle() override { layer_->DetachClient(); }
    AbstractBattle(const AbstractBattle&) = delete;
    AbstractBattle& operator=(const AbstractBattle&) = delete;

    ZoneLayer& Layer() const { return *layer_; }
    const Ref<ZoneActor>& Actor() const { return layer_->Actor(); }
    const Ref<EditorTemplates>& DataRoot() const { return layer_->DataRoot(); }

    virtual bool IsNet() const { return false; }
    /// The last round trip, in milliseconds.
    virtual int CurrentPing() const { return 0; }
    virtual std::int64_t RecvPackages() const { return 0; }
    virtual std::int64_t SendPackages() const { return 0; }
    /// Why the server threw this client out, if it did.
    virtual Ref<KickedByServerNotifyB2C> KickMessage() const { return nullptr; }

    /// The task runs at the start of the next `Update`, whose caller gets its errors.
    void QueueTask(Task task) { tasks_.Enqueue(std::move(task)); }

    virtual void BeginUpdate(int intervalMS) { layer_->BeginUpdate(intervalMS); }
    virtual void Update(int intervalMS) {
        tasks_.ProcessMessages([this](const Task& task) { task(*this); });
        layer_->Update(intervalMS);
    }

protected:
    explicit AbstractBattle(Ref<EditorTemplates> datas) : layer_(MakeRef<ZoneLayer>(std::move(datas), *this)) {}

private:
    const Ref<ZoneLayer> layer_;
    SyncMessageQueue<Task> tasks_;
};

}  // namespace tarvex::zone
