#include "engine/skeleton/SkinPacker.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <tuple>
#include <vector>

namespace kelpo {

namespace {

// A part of a texture, and where it goes.
struct Piece {
  const Attachment* Source;  // one of those that use it
  int X = 0, Y = 0;
};

using PieceKey = std::tuple<const Texture*, int, int, int, int>;

PieceKey KeyOf(const Attachment& attachment) {
  return {attachment.Texture.get(), attachment.X, attachment.Y, attachment.Width, attachment.Height};
}

bool HasPixels(const Attachment& attachment) {
  return attachment.Texture != nullptr && attachment.Texture->Pixels() != nullptr;
}

// Puts the pieces in rows. Returns the height that they need, or nothing when that is too much.
std::optional<int> Arrange(std::vector<Piece>& pieces, int width, int maxHeight, int padding) {
  int x = padding;
  int y = padding;
  int rowHeight = 0;
  for (Piece& piece : pieces) {
    if (x + piece.Source->Width + padding > width) {
      x = padding;
      y += rowHeight + padding;
      rowHeight = 0;
    }
    piece.X = x;
    piece.Y = y;
    x += piece.Source->Width + padding;
    rowHeight = std::max(rowHeight, piece.Source->Height);
    if (x > width || y + rowHeight + padding > maxHeight) return std::nullopt;
  }
  return y + rowHeight + padding;
}

void Copy(const Piece& piece, Image& target) {
  const Attachment& source = *piece.Source;
  for (int row = 0; row < source.Height; ++row) {
    const auto pixels =
        source.Texture->Pixels()->Row(source.Y + row).subspan(static_cast<std::size_t>(source.X));
    std::copy_n(pixels.begin(), source.Width, target.Row(piece.Y + row).begin() + piece.X);
  }
}

std::shared_ptr<const Attachment> Move(const Attachment& original, const Piece& piece,
                                       const std::shared_ptr<const Texture>& texture) {
  const auto moved = std::make_shared<Attachment>(original);
  moved->Texture = texture;
  moved->X = piece.X;
  moved->Y = piece.Y;
  const auto shift = [](float part, int oldSize, int newSize, int by) {
    return (part * static_cast<float>(oldSize) + static_cast<float>(by)) / static_cast<float>(newSize);
  };
  for (Attachment::Point& point : moved->Points) {
    point.U = shift(point.U, original.Texture->Width(), texture->Width(), piece.X - original.X);
    point.V = shift(point.V, original.Texture->Height(), texture->Height(), piece.Y - original.Y);
  }
  return moved;
}

}  // namespace

PackedSkin PackSkin(const Skin& skin, const std::string& name, int padding, int maxSide) {
  std::vector<Piece> pieces;  // each only once, however many attachments use it
  std::set<PieceKey> known;
  for (const auto& [place, attachment] : skin.All()) {
    if (HasPixels(*attachment) && known.insert(KeyOf(*attachment)).second)
      pieces.push_back({attachment.get()});
  }
  std::stable_sort(pieces.begin(), pieces.end(),
                   [](const Piece& a, const Piece& b) { return a.Source->Height > b.Source->Height; });

  int width = std::min(64, maxSide);
  std::optional<int> height;
  while (!(height = Arrange(pieces, width, width, padding))) {
    if (width == maxSide) return {};
    width = std::min(width * 2, maxSide);
  }

  Image image(width, *height);
  std::map<PieceKey, Piece> placed;
  for (const Piece& piece : pieces) {
    Copy(piece, image);
    placed.emplace(KeyOf(*piece.Source), piece);
  }
  const auto texture = std::make_shared<const Texture>(std::move(image));
  const auto packed = std::make_shared<Skin>(name, true);
  for (const auto& [place, attachment] : skin.All()) {
    const bool isPacked = HasPixels(*attachment);
    packed->Set(place.first, place.second,
                isPacked ? Move(*attachment, placed.at(KeyOf(*attachment)), texture) : attachment);
  }
  return {packed, texture};
}

}  // namespace kelpo
