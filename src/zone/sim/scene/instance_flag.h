#pragma once

#include <string>

#include "core/util/multicast.h"
#include "zone/model/geometry/vector2.h"
#include "zone/sim/game_object.h"

namespace tarvex {
class Random;
}

namespace tarvex::zone {

class InstanceZone;

/// A named marker of a scene that can be switched on and off: a region, a way point or a decoration. It lives as long
/// as its zone.
class InstanceFlag : public GameObject {
public:
    InstanceZone& Parent() const { return zone_; }
    const std::string& Name() const { return name_; }
    const std::string& Alias() const { return alias_; }
    void SetAlias(std::string alias) { alias_ = std::move(alias); }
    Vector2 Pos() const { return pos_; }
    float X() const { return pos_.x; }
    float Y() const { return pos_.y; }

    bool Enable() const { return enable_; }
    /// Fires an event on a change, and always the first time.
    void SetEnable(bool enable);

    virtual Vector2 getRandomPos(Random& random) const = 0;
    /// The zone has registered it.
    virtual void onAdded() { OnInit(*this); }
    /// Once a tick, after the objects have moved.
    virtual void update() {}

    // By the names that scripts use.
    bool get_enable() const { return Enable(); }
    bool set_enable(bool e);
    const std::string& get_name() const { return Name(); }
    float get_x() const { return X(); }
    float get_y() const { return Y(); }
    /// Asks the clients to look at whatever has that name.
    void look_at_target(const std::string& target);

    Multicast<InstanceFlag&> OnInit;
    Multicast<InstanceFlag&> OnFlagEnabled;
    Multicast<InstanceFlag&> OnFlagDisabled;

    static void Describe();

protected:
    InstanceFlag(InstanceZone& zone, std::string name, Vector2 pos) : zone_(zone), name_(std::move(name)), pos_(pos) {}

private:
    InstanceZone& zone_;
    std::string name_;
    std::string alias_;
    Vector2 pos_;
    bool enable_ = true;
    bool everSet_ = false;
};

}  // namespace tarvex::zone
