/*
 * A storage driver for tests that reports one settable number as both the available and the total
 * space.
 */
#pragma once

#include <atomic>

#include "net/download/package/mpq_dirver.h"

namespace tarvex::test {

struct ScarceStorage final : net::MPQDirver {
    std::int64_t GetAvaliableSpace(const std::string&) override { return free; }
    std::int64_t GetTotalSpace(const std::string&) override { return free; }

    std::atomic<std::int64_t> free = 0;
};

}  // namespace tarvex::test
