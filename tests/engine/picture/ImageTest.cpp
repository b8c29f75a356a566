#include <gmock/gmock.h>

#include <thread>

#include "engine/fixtures/TestPicture.h"
#include "engine/picture/Image.h"

namespace kelpo {

TEST(Image, SurvivesEncodingAsPng) {
  Image image(3, 2, White);
  image.At(2, 1) = {64, 0, 0, 128};
  const Image read = Image::Decode(image.EncodePng(), "test");
  ASSERT_EQ(read.Width(), 3);
  EXPECT_EQ(read.At(0, 0), White);
  EXPECT_EQ(read.At(2, 1), image.At(2, 1));
}

TEST(Image, RejectsInvalidFiles) {
  const auto decode = [](std::vector<std::byte> file) {
    return [file] { (void)Image::Decode(file, "bad.png"); };
  };
  const auto throwsAbout = [](const char* what) {
    return testing::ThrowsMessage<std::runtime_error>(
        testing::AllOf(testing::HasSubstr("bad.png"), testing::HasSubstr(what)));
  };
  std::vector<std::byte> huge = Image(1, 1).EncodePng();
  huge[16] = std::byte{0x7F};  // its width
  EXPECT_THAT(decode(huge), throwsAbout("2130706433 x 1"));

  std::vector<std::byte> cut = Image(300, 300, White).EncodePng();
  cut.resize(cut.size() / 2);
  // On another thread, as pictures are decoded in the game: SDL keeps an error for each thread.
  std::thread([&] { EXPECT_THAT(decode(cut), throwsAbout("can't be read")); }).join();
  EXPECT_THAT(decode({}), throwsAbout("neither PNG nor JPEG"));
}

}  // namespace kelpo
