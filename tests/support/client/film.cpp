/*
 * Copies frames, shrunk by taking one pixel in four each way, onto a sheet of 5 by 8 that is saved
 * once 40 are on it.
 */
#include "support/client/film.h"

#include <fmt/format.h>

namespace tarvex::test {
namespace {

/// Each frame is shown at a quarter of its size.
constexpr int kShrink = 4, kWidth = 1280 / kShrink, kHeight = 720 / kShrink, kGap = 4;
constexpr int kColumns = 5, kRows = 8;

}  // namespace

Film::Film(std::string path) : path_(std::move(path)), sheet_(kColumns * (kWidth + kGap), kRows * (kHeight + kGap)) {}

Film::~Film() {
    if (frames_ > 0) SaveSheet();
}

void Film::Add(const engine::Picture& frame) {
    // With frames_ at 7 the copy goes to column 2 of row 1: left is 2 * 324 = 648 and bottom is 6
    // * 184 = 1104, as y grows upwards.
    const int left = frames_ % kColumns * (kWidth + kGap);
    const int bottom = (kRows - 1 - frames_ / kColumns) * (kHeight + kGap);
    for (int y = 0; y < std::min(kHeight, frame.Height() / kShrink); ++y) {
        for (int x = 0; x < std::min(kWidth, frame.Width() / kShrink); ++x)
            sheet_.Set(left + x, bottom + y, frame.At(x * kShrink, y * kShrink));
    }
    if (++frames_ == kColumns * kRows) SaveSheet();
}

void Film::SaveSheet() {
    sheet_.SavePng(fmt::format("{}-{}.png", path_, ++sheets_));
    // A blank sheet keeps old frames out of the places that a partly filled last one leaves free.
    sheet_ = engine::Picture(sheet_.Width(), sheet_.Height());
    frames_ = 0;
}

}  // namespace tarvex::test
