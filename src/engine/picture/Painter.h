#pragma once

#include <functional>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/picture/DrawList.h"
#include "foundation/Color.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Camera;
class Renderer;
class SceneObject;
class SortingGroup;
class Stage;

// Draws a stage in every frame: what the cameras show, then lines over it, then screens. Without a
// device it still finds out what would be seen.
class Painter {
 public:
  explicit Painter(Stage& stage);

  Camera* MainCamera() const;  // the first one that draws on the screen; null when there is none
  Vector2 ScreenSize() const;  // in pixels

  // One picture, at once.
  void Draw(const Camera& camera, const Texture* target);

  // How the world is lit at a point, in a picture of that area; none: evenly. Maps and the like, which are
  // drawn into a texture, have no night.
  std::function<Color(Vector2 at, const Rect& picture)> LightAt;

  // A thin line over the picture of the main camera, for this frame only. For calls of OnDrawn.
  void DrawLine(Vector2 from, Vector2 to, const Color& color);

  // What is drawn over the world in every frame, in pixels from the screen's lower left corner; the
  // higher layers at last.
  void AddScreen(std::function<void(DrawList&)> draw, int layer = 0) {
    _screens.emplace(layer, std::move(draw));
  }

  void Add(Renderer& renderer) { _renderers.push_back(&renderer); }
  void Add(SortingGroup& group) { _groups.push_back(&group); }
  void Add(Camera& camera) { _cameras.push_back(&camera); }
  void Remove(Renderer& renderer) { std::erase(_renderers, &renderer); }
  void Remove(SortingGroup& group) { std::erase(_groups, &group); }
  void Remove(Camera& camera) { std::erase(_cameras, &camera); }

 private:
  // A renderer or a group among what is sorted together: the members of a group, or the top.
  struct Entry {
    int Among;
    int Layer, Order;
    float Height;
    int Age;
    Renderer* Shown;  // null for a group
    int Group;
  };

  void DrawCameras();
  void DrawOverlays();
  void Sort(const Rect& area, int mask);
  void PlaceGroups();
  int GroupAbove(const SceneObject* object) const;
  void DrawMembers(int group);
  template <typename Work>
  static bool Try(Renderer& renderer, Work work);

  Stage& _stage;
  std::vector<Renderer*> _renderers;
  std::vector<SortingGroup*> _groups;
  std::vector<Camera*> _cameras;
  std::multimap<int, std::function<void(DrawList&)>> _screens;

  struct Line {
    Vector2 From, To;
    class Color Color;
  };
  std::vector<Line> _lines;

  std::unordered_map<const SceneObject*, int> _groupOf;
  std::vector<Entry> _entries;
  std::vector<std::size_t> _firstOf;  // where the members of each group begin; the top comes first
  DrawList _list;
};

}  // namespace kelpo
