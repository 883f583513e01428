#pragma once

#include <functional>
#include <vector>

#include "zone/sim/scene/trigger.h"
#include "zone/sim/support/timers.h"

namespace tarvex {
class Random;
}

namespace tarvex::zone {

class InstanceZoneObject;

/// Keeps the list of objects inside a shape, and tells a listener who enters and leaves. To stay cheap it looks only
/// once per check period and in ticks with a change nearby, so it can miss what passes through quickly.
class ViewTrigger : public Trigger {
public:
    class ViewTriggerListener {
    public:
        virtual void onObjectEnterView(ViewTrigger& src, InstanceZoneObject& obj) = 0;
        virtual void onObjectLeaveView(ViewTrigger& src, InstanceZoneObject& obj) = 0;
        /// Whether the object is of interest. One in view that no longer is, leaves.
        virtual bool select(ViewTrigger& src, InstanceZoneObject& obj) = 0;

    protected:
        ~ViewTriggerListener() = default;
    };

    /// Needed before the first `onLookUpdate`.
    void setListener(ViewTriggerListener* listener) { listener_ = listener; }
    bool Enable() const { return enable_; }
    void SetEnable(bool enable) { enable_ = enable; }

    /// Call once a tick with the shape's centre. While disabled, it lets everything in view leave.
    void onLookUpdate(InstanceZone& zone, float x, float y);

    /// In order of entry.
    const std::vector<InstanceZoneObject*>& InViewed() const { return viewed_; }
    /// Puts an object into view without telling the listener.
    void addViewed(InstanceZoneObject& obj);
    /// None, and no draw, when nothing is in view.
    InstanceZoneObject* getRandomViewed(Random& random) const;
    std::vector<InstanceZoneObject*> getRandomViewedList(Random& random) const;

protected:
    using Visitor = std::function<void(InstanceZoneObject&, bool& cancel)>;

    explicit ViewTrigger(InstanceZone& zone);

    /// Whether to look although the check period has not run out.
    virtual bool IsStale(const InstanceZone& zone, float x, float y) const = 0;
    virtual bool Contains(const InstanceZoneObject& obj, float x, float y) const = 0;
    virtual void ForEachCandidate(const InstanceZone& zone, float x, float y, const Visitor& visit) const = 0;

private:
    void Check(const InstanceZone& zone, float x, float y);
    void DropUnless(const std::function<bool(InstanceZoneObject&)>& stays);
    bool IsViewed(const InstanceZoneObject& obj) const;

    ViewTriggerListener* listener_ = nullptr;
    std::vector<InstanceZoneObject*> viewed_;
    TimeInterval<> checkRate_;
    bool enable_ = true;
};

/// Sees objects whose position lies within a range.
class ViewTriggerRoundCenter : public ViewTrigger {
public:
    ViewTriggerRoundCenter(InstanceZone& zone, float r) : ViewTrigger(zone), lookRange_(r) {}

    float LookRange() const { return lookRange_; }

protected:
    bool IsStale(const InstanceZone& zone, float x, float y) const override;
    bool Contains(const InstanceZoneObject& obj, float x, float y) const override;
    void ForEachCandidate(const InstanceZone& zone, float x, float y, const Visitor& visit) const override;

private:
    float lookRange_;
};

/// Sees objects whose block body reaches into a range.
class ViewTriggerRoundBody : public ViewTriggerRoundCenter {
public:
    using ViewTriggerRoundCenter::ViewTriggerRoundCenter;

protected:
    bool Contains(const InstanceZoneObject& obj, float x, float y) const override;
};

/// Sees objects whose position lies within a range and at most `angle` to either side of `Direction`. It looks on
/// every call.
class ViewTriggerFanCenter : public ViewTriggerRoundCenter {
public:
    ViewTriggerFanCenter(InstanceZone& zone, float range, float angle)
        : ViewTriggerRoundCenter(zone, range), angleRange_(angle) {}

    float Direction = 0;

protected:
    bool IsStale(const InstanceZone&, float, float) const override { return true; }
    bool Contains(const InstanceZoneObject& obj, float x, float y) const override;

private:
    float angleRange_;
};

/// Sees objects whose position lies in a rectangle around the centre.
class ViewTriggerRectCenter : public ViewTrigger {
public:
    ViewTriggerRectCenter(InstanceZone& zone, float w, float h) : ViewTrigger(zone), halfW_(w / 2), halfH_(h / 2) {}

protected:
    bool IsStale(const InstanceZone& zone, float x, float y) const override;
    bool Contains(const InstanceZoneObject& obj, float x, float y) const override;
    void ForEachCandidate(const InstanceZone& zone, float x, float y, const Visitor& visit) const override;

private:
    float halfW_;
    float halfH_;
};

}  // namespace tarvex::zone
