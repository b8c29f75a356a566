#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "engine/fixtures/TestPicture.h"
#include "engine/picture/Text.h"

namespace kelpo {

namespace {

// How many pixels of a part of the picture are fully white.
int WhiteIn(const Image& image, int left, int top, int right, int bottom) {
  int count = 0;
  for (int y = top; y < bottom; ++y) {
    const auto row = image.Row(y).subspan(left, right - left);
    count += static_cast<int>(std::ranges::count(row, White));
  }
  return count;
}

}  // namespace

TEST(Text, IsAlignedByItsStyle) {
  TestPicture picture(200, 100);
  const Rect area{0, 0, 200, 100};
  Text("MM", {.Size = 24, .Across = Align::End, .Down = Align::End}, area)
      .Draw(picture.List, {}, Color::White);
  const Image image = picture.Draw();
  EXPECT_EQ(WhiteIn(image, 0, 0, 140, 100), 0);
  EXPECT_EQ(WhiteIn(image, 0, 0, 200, 70), 0);
  EXPECT_GT(WhiteIn(image, 140, 70, 200, 100), 20);
  EXPECT_EQ(picture.List.BatchCount(), 1);
}

TEST(Text, HasAnEqualOutlineOnAllSides) {
  TestPicture picture(100, 100);
  Text("H", {.Size = 60, .Outline = 0.05f}, {20, 20, 60, 60})
      .Draw(picture.List, {}, Color::White, Color::Red);
  const Image image = picture.Draw();
  // The rows and columns in which any pixel has enough of a colour: left, top, right and bottom.
  const auto bounds = [&image](std::uint8_t Pixel::* channel) {
    std::array<int, 4> found{100, 100, 0, 0};
    for (int y = 0; y < 100; ++y) {
      for (int x = 0; x < 100; ++x) {
        if (image.At(x, y).*channel < 128) continue;
        found = {std::min(found[0], x), std::min(found[1], y), std::max(found[2], x), std::max(found[3], y)};
      }
    }
    return found;
  };
  const auto outer = bounds(&Pixel::Red), letter = bounds(&Pixel::Green);
  for (const int side : {0, 1, 2, 3}) EXPECT_NEAR(std::abs(outer[side] - letter[side]), 3, 1) << side;
}

TEST(Font, LimitsOutlinesSoThatGlyphsFitOnAPage) {
  const GlyphPicture& glyph = Font::Default()->Picture(U'W', 1000, 20);
  EXPECT_LE(glyph.U1, 1);
  EXPECT_LE(glyph.V1, 1);
}

TEST(Text, WrapsBetweenWordsAndWithinLongOnes) {
  const TextStyle style{.Size = 20, .IsWrapped = true};
  const auto lines = [&style](const char* text, float width) {
    const Text set(text, style, {0, 0, width, 100});
    return std::lround(set.Area().height / set.LineHeight());
  };
  EXPECT_EQ(lines("one two", 1000), 1);
  EXPECT_EQ(lines("one two", 50), 2);
  EXPECT_EQ(lines("one\ntwo\n", 1000), 3);
  EXPECT_GT(lines("wwwwwwwwwwwwwwww", 50), 3);
  EXPECT_EQ(lines("w", 1), 1);
}

TEST(Text, HasGlyphsForManyScripts) {
  const auto look = [](const char* letter) {
    TestPicture picture(40, 40);
    Text(letter, {.Size = 24}, {0, 0, 40, 40}).Draw(picture.List, {}, Color::White);
    return picture.Draw().EncodePng();
  };
  const auto unknown = look("\U0010FFFD");
  for (const char* letter : {"й", "花", "ハ", "한", "🔥"}) EXPECT_TRUE(look(letter) != unknown) << letter;
}

TEST(Text, ConvertsBetweenPointsAndCaretPlaces) {
  const Text text("Grüße\nfrom here", {.Size = 20}, {0, 0, 300, 100});
  for (int place = 0; place <= 15; ++place) {
    EXPECT_EQ(text.PlaceAt(text.CaretAt(place) + Vector2{0.1f, 5}), place);
  }
  EXPECT_EQ(text.PlaceAt({-50, 200}), 0);
  EXPECT_EQ(text.PlaceAt({500, -50}), 15);
}

}  // namespace kelpo
