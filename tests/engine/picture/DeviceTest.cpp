#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/fixtures/TestPicture.h"
#include "engine/picture/Device.h"
#include "engine/picture/Sprite.h"
#include "support/TestLog.h"

namespace kelpo {

namespace {

// Four pixels, each of its own colour.
std::shared_ptr<Texture> FourColors() {
  Image image(2, 2);
  image.At(0, 0) = {255, 0, 0, 255};
  image.At(1, 0) = {0, 255, 0, 255};
  image.At(0, 1) = {0, 0, 255, 255};
  image.At(1, 1) = {255, 255, 255, 255};
  return std::make_shared<Texture>(std::move(image));
}

}  // namespace

TEST(Device, DrawsTexturesUprightAndTinted) {
  TestPicture picture;
  const auto sprite = Sprite::Whole(FourColors(), 0.1f);  // 20 x 20 units
  DrawSprite(picture.List, *sprite, {}, {0, 0, 20, 20}, Color::White);
  DrawSprite(picture.List, *sprite, {}, {40, 0, 20, 20}, {Color{1, 0, 1, 1}, Color{0, 1, 0, 1}});
  const Image image = picture.Draw();

  EXPECT_EQ(image.At(1, 45), (Pixel{255, 0, 0, 255}));  // the first row is the upper one
  EXPECT_EQ(image.At(18, 45), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(image.At(1, 62), (Pixel{0, 0, 255, 255}));
  EXPECT_EQ(image.At(1, 40), Black);
  EXPECT_EQ(image.At(41, 45), (Pixel{255, 255, 0, 255}));  // what isn't green gets green from the dark tint
  EXPECT_EQ(picture.List.BatchCount(), 1);
}

// At a quarter of its size, lines of one pixel become an even grey, and wider ones stay sharp.
TEST(Device, ScalesTexturesDownWithoutJaggedOrBlurredEdges) {
  for (const int line : {1, 8}) {
    TestPicture picture;
    Image stripes(256, 256, Black);
    for (int x = 0; x < 256; ++x) {
      if (x / line % 2 == 0) stripes.Paste(Image(1, 256, White), x, 0);
    }
    DrawSprite(picture.List, *Sprite::Whole(std::make_shared<Texture>(std::move(stripes))), {},
               {0, 0, 64, 64}, Color::White);
    const Image image = picture.Draw();
    for (int x = 8; x < 24; ++x) {
      const int expected = line == 1 ? 128 : x / 2 % 2 == 0 ? 255 : 0;
      EXPECT_NEAR(image.At(x, 32).Red, expected, 3) << line << " " << x;
    }
  }
}

TEST(Device, ClipsAndBlends) {
  TestPicture picture;
  const auto white = Sprite::Whole(Texture::White());
  DrawSprite(picture.List, *white, {}, {0, 0, 64, 64}, Color{0, 0, 1, 1});
  picture.List.SetClip(Rect{0, 32, 32, 32});
  DrawSprite(picture.List, *white, {}, {0, 0, 64, 64}, Color{1, 0, 0, 0.5f});
  const Image image = picture.Draw();

  EXPECT_NEAR(image.At(5, 5).Red, 128, 1);
  EXPECT_NEAR(image.At(5, 5).Blue, 127, 1);
  EXPECT_EQ(image.At(40, 5), (Pixel{0, 0, 255, 255}));
  EXPECT_EQ(image.At(5, 40), (Pixel{0, 0, 255, 255}));
}

TEST(Device, DrawsIntoTargetsAndFromThem) {
  TestPicture picture;
  const auto target = std::make_shared<Texture>(16, 16);
  DrawSprite(picture.List, *Sprite::Whole(Texture::White()), {}, {0, 8, 16, 8}, Color{1, 0, 0, 1});
  picture.Screen.Draw(picture.List,
                      {.Area = {0, 0, 16, 16}, .Background = Color{0, 0, 1, 1}, .Target = target.get()});
  EXPECT_EQ(picture.Screen.Read(target.get()).At(3, 3), (Pixel{255, 0, 0, 255}));

  picture.List.Begin(picture.Screen.Textures(), 1);
  DrawSprite(picture.List, *Sprite::Whole(target), {}, {0, 0, 64, 64}, Color::White);
  const Image image = picture.Draw();
  EXPECT_EQ(image.At(8, 8), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(image.At(8, 56), (Pixel{0, 0, 255, 255}));
}

// Without a graphics card, only what has changed is drawn. The result must be the same as if all were drawn.
TEST(Device, PartialRedrawsLookLikeFullOnes) {
  TestPicture picture;
  const Texture target(8, 8);
  const auto ground = Sprite::Whole(FourColors()), white = Sprite::Whole(Texture::White());
  for (int frame = 0; frame < 30; ++frame) {
    picture.List.Begin(picture.Screen.Textures(), 1);
    DrawSprite(picture.List, *ground, {}, {0, 0, 64, 64}, Color::White);
    const auto place = static_cast<float>(frame) * 1.7f;
    picture.List.SetClip(Rect{10, 5, 40, 50});
    DrawSprite(picture.List, *white, {{1, 0.3f}, {-0.3f, 1}, {place, 9}}, {0, 0, 7, 5}, Color{1, 0, 0, 0.5f});
    const Image image = picture.Draw();
    picture.Screen.Draw({}, {.Area = {0, 0, 8, 8}, .Target = &target});  // the next frame is drawn as a whole
    const Image whole = picture.Draw();
    for (int y = 0; y < 64; ++y) ASSERT_TRUE(std::ranges::equal(image.Row(y), whole.Row(y))) << frame;
  }
}

// The picture in a file is decoded only when it's drawn, or shortly before, so that's when errors in it show.
TEST(Device, DecodesPictureFilesWhenDrawn) {
  TestPicture picture;
  TextureStore& textures = picture.Screen.Textures();
  std::vector<std::byte> file = FourColors()->Pixels()->EncodePng();
  const auto draw = [&](bool isExpected = false) {
    const auto texture = std::make_shared<Texture>(file, "four.png");
    if (isExpected) textures.DecodeAhead(texture);
    while (textures.UploadNext()) std::this_thread::yield();
    const int before = textures.UploadCount();
    textures.PlaceOf(*texture);
    EXPECT_EQ(textures.UploadCount() == before, isExpected);
    picture.List.Begin(picture.Screen.Textures(), 1);
    DrawSprite(picture.List, *Sprite::Whole(texture), {}, {0, 0, 64, 64}, Color::White);
    return picture.Draw();
  };
  EXPECT_EQ(draw().At(1, 1), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(draw(true).At(1, 1), (Pixel{255, 0, 0, 255}));

  const TestLog log;
  file.resize(file.size() / 2);
  EXPECT_EQ(draw().At(1, 1), Black);
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(testing::HasSubstr("four.png")));
}

// Textures on several sheets, in places that were freed before, and one that is too large to share a sheet.
TEST(Device, KeepsTexturesApart) {
  TestPicture picture;
  const auto texture = [](int side, Pixel color) {
    return std::make_shared<Texture>(Image(side, side, color));
  };
  const auto check = [&picture](const std::shared_ptr<Texture>& shown, Pixel color) {
    picture.List.Begin(picture.Screen.Textures(), 1);
    DrawSprite(picture.List, *Sprite::Whole(shown), {}, {0, 0, 64, 64}, Color::White);
    const Image image = picture.Draw();
    for (const int corner : {0, 63}) EXPECT_EQ(image.At(corner, 63 - corner), color);
  };

  std::vector<std::shared_ptr<Texture>> textures;
  for (int i = 0; i < 6; ++i)
    textures.push_back(texture(1024, {static_cast<std::uint8_t>(40 * i), 7, 7, 255}));
  for (const auto& each : textures) check(each, each->Pixels()->At(0, 0));
  textures[1] = texture(900, {1, 2, 3, 255});
  textures.push_back(std::make_shared<Texture>(Image(4200, 8, {3, 2, 1, 255})));  // too wide to share
  for (const auto& each : textures) check(each, each->Pixels()->At(0, 0));

  textures[0]->Paste(Image(100, 1000, White), 900, 10);
  check(textures[0], textures[0]->Pixels()->At(0, 0));
  DrawSprite(picture.List, *Sprite::Whole(textures[0]), {}, {0, 0, 64, 64}, Color::White);
  EXPECT_EQ(picture.Draw().At(59, 32), White);
}

}  // namespace kelpo
