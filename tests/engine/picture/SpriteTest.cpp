#include <gmock/gmock.h>

#include "engine/fixtures/TestPicture.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/SpriteAtlas.h"

namespace kelpo {

namespace {

// 12 x 12 pixels: a white frame, 2 pixels wide, around red.
std::shared_ptr<const Texture> Framed() {
  Image image(12, 12, White);
  image.Paste(Image(8, 8, {255, 0, 0, 255}), 2, 2);
  return std::make_shared<Texture>(std::move(image));
}

}  // namespace

TEST(Sprite, IsTiledOrSliced) {
  const auto atlas = SpriteAtlas::Read(
      R"({"pixelsPerUnit": 1, "sprites": {"frame": {"area": [0, 0, 12, 12], "border": [2, 2, 2, 2]}}})",
      Framed(), "a");
  const Sprite& frame = *atlas->Find("frame");
  EXPECT_EQ(frame.Area(), (Rect{-6, -6, 12, 12}));

  TestPicture picture;
  DrawTiled(picture.List, frame, {}, {0, 0, 30, 12}, Color::White);
  DrawSliced(picture.List, frame, {}, {0, 20, 60, 40}, Color::White, 1);
  const Image image = picture.Draw();
  for (const int x : {0, 12, 24}) {
    EXPECT_EQ(image.At(x, 58), White);
    EXPECT_EQ(image.At(x + 4, 58), Red);
  }
  EXPECT_EQ(image.At(30, 58), Black);
  EXPECT_EQ(image.At(1, 30), White);
  EXPECT_EQ(image.At(8, 30), Red);
  EXPECT_EQ(image.At(50, 14), Red);
  EXPECT_EQ(image.At(58, 7), White);
}

TEST(SpriteAtlas, RejectsInvalidSprites) {
  const auto read = [](const char* json) { return [json] { SpriteAtlas::Read(json, Framed(), "units"); }; };
  for (const char* json :
       {R"({"sprites": {"a": {"area": [0, 0, 13, 1]}}})", R"({"sprites": {"a": {"area": [-1, 0, 1, 1]}}})",
        R"({"sprites": {"a": {"area": [2147483647, 0, 1, 1]}}})", R"({"sprites": {"a": {}}})", "{"}) {
    EXPECT_THAT(read(json), testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("\"units\"")));
  }
}

}  // namespace kelpo
