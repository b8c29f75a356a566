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

// Draws a stage in every frame: the cameras' pictures, then lines over them, then screens. Without a Device
// it still finds out which renderers are visible.
class Painter {
 public:
  explicit Painter(Stage& stage);

  Camera* MainCamera() const;  // the first one that draws on the screen; null when there is none
  Vector2 ScreenSize() const;  // in pixels

  // Draws the camera's view to `target` immediately; null: to the screen.
  void Draw(const Camera& camera, const Texture* target);

  // Returns the light at a point of the world; `picture` is the visible area. Null: no lighting. Not used for
  // cameras that have a texture as their Target, such as that of the map.
  std::function<Color(Vector2 at, const Rect& picture)> LightAt;

  // Draws a thin line over the main camera's picture, in this frame only. Call it in OnDrawn.
  void DrawLine(Vector2 from, Vector2 to, const Color& color);

  // Adds a callback that draws over the world in every frame, in pixels from the screen's lower left corner.
  // Higher layers are drawn last.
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
  // A renderer or group to be sorted. `ParentGroup` can be Top.
  struct Entry {
    int ParentGroup;
    int Layer, Order;
    float Height;
    int Number;       // keeps entries that are equal otherwise in the same order in every frame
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
  std::vector<std::size_t> _firstEntryOfGroup;  // the index of each group's first entry; Top comes first
  DrawList _list;
};

}  // namespace kelpo
