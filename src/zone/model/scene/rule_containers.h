#pragma once

#include <string>
#include <vector>

#include "zone/model/scene/rule_bases.h"

// The four lists of a scene event. Each is a class of its own because each is stored as an XML document of its own.
// An entry whose class could not be created is null.

namespace tarvex::zone {

class EventLocalVars : public Object {
public:
    std::vector<Ref<LocalVar>> Datas;

    std::string ToString() const override;
};

/// Any one of them fires the event.
class EventTriggers : public Object {
public:
    std::vector<Ref<AbstractTrigger>> Datas;

    std::string ToString() const override;
};

/// All of them must hold.
class EventConditions : public Object {
public:
    std::vector<Ref<AbstractCondition>> Datas;

    std::string ToString() const override;
};

/// They run in order.
class EventActions : public Object {
public:
    std::vector<Ref<AbstractAction>> Datas;

    std::string ToString() const override;
};

void DescribeRuleContainers();

}  // namespace tarvex::zone
