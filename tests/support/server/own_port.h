#pragma once

namespace tarvex::test {

/// A free port of this machine that nobody else is given for as long as this lives, also while nothing listens there.
/// Only a listener that shares its address can use it, as `tarvex-server` does.
class OwnPort {
public:
    OwnPort();
    ~OwnPort();
    OwnPort(const OwnPort&) = delete;
    OwnPort& operator=(const OwnPort&) = delete;

    int Number() const { return number_; }

private:
    const int socket_;
    int number_ = 0;
};

}  // namespace tarvex::test
