#pragma once

#include <stdexcept>
#include <string>

namespace tarvex {

/// Root of every error that our code throws. Loops, worker threads and script entries catch it and log the message.
class Exception : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A file or stream cannot be read or written, or does not hold what it should.
class IOException : public Exception {
public:
    using Exception::Exception;
};

/// Text does not have the form that was asked for.
class FormatException : public Exception {
public:
    using Exception::Exception;
};

/// A value does not fit where it has to go.
class OverflowException : public Exception {
public:
    using Exception::Exception;
};

/// The caller passed something that the operation cannot take.
class ArgumentException : public Exception {
public:
    using Exception::Exception;
};

/// An index lies outside its collection, or a key is not in its map.
class OutOfRangeException : public Exception {
public:
    using Exception::Exception;
};

/// An object that is needed is absent or already gone.
class NullReferenceException : public Exception {
public:
    using Exception::Exception;
};

/// An object or value is not of the type that was asked for.
class InvalidCastException : public Exception {
public:
    using Exception::Exception;
};

/// The object is in no state to do this.
class InvalidOperationException : public Exception {
public:
    using Exception::Exception;
};

/// This kind of object never does this.
class NotSupportedException : public Exception {
public:
    using Exception::Exception;
};

// Out of line, so that the checks in hot inline code stay small.
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowIndexOutOfRange(long long index, std::size_t size);

/// The element at an index that came from a file, a message or a script.
template <class Container>
decltype(auto) At(Container&& container, long long index) {
    if (index < 0 || static_cast<std::size_t>(index) >= std::size(container)) {
        ThrowIndexOutOfRange(index, std::size(container));
    }
    return container[static_cast<std::size_t>(index)];
}

/// What a pointer that may be null points to.
template <class T>
T& Require(T* pointer) {
    if (!pointer) ThrowNullReference();
    return *pointer;
}

}  // namespace tarvex
