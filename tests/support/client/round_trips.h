#pragma once

#include <map>
#include <set>

#include "support/client/client_test.h"

namespace tarvex::test {

/// From a picture of a test, follows whatever opens a screen or a window, goes back as a player would, and expects to
/// find everything as it was. A double tap must lead to the same, there and back.
class ClientTest::RoundTrips {
public:
    /// With two steps, it does the same once more from where each way leads.
    explicit RoundTrips(int steps) : steps_(steps) {}

    /// False when a tap has led away for good, as into a battle. For the rest, the test must lead here again.
    bool MakeAll(ClientTest& player, const std::string& picture);

private:
    struct Place;
    enum class Back { Button, Key };

    bool TryAll(const std::string& trail, int steps);
    /// Those that a tap would reach, but for the ways back.
    static std::vector<std::pair<std::string, engine::Vec2>> Controls();
    /// The name of one that has not been tried, and now counts as such.
    static std::optional<std::string> NextControl(std::set<std::string>& tried);
    void Follow(const std::string& control, bool withDoubleTap);
    void DoubleTapAt(engine::Vec2 pixel);
    /// Stops where a step back does not lead back.
    Place Return(const Place& start, Back back);
    Place Look();
    /// The same after a while.
    Place Rest();
    void Compare(const Place& start, const Place& end, const std::string& way, bool onlyScene);

    const int steps_;
    int made_ = 0;
    ClientTest* player_ = nullptr;
    /// The controls, by the picture or place where they are.
    std::map<std::string, std::set<std::string>> tried_;
    std::set<std::string> failed_;
    /// What changes by itself, such as the skill points, and the mark on the hero who was chosen last.
    std::set<std::string> restless_ = {"lbl_jjdszhi", "img_xuanzhong"};
};

}  // namespace tarvex::test
