// outlines: a match against three bots in which everything is a bare outline, for whoever wants to know how
// it plays. You are the white one.
//
//     W A S D      walk
//     mouse        aim; its button shoots
//     Space        shoot at whoever is nearest
//     Q            the other weapon
//     1, 2         cast a perk at the mouse
//     L            300 ms to the server and back, or none
//     G            show what only the server knows, too
//
// outlines PICTURE SECONDS: lets four bots play for so long and saves a picture. Its dots show where the
// enemies have walked.

#include <fmt/format.h>

#include <cstdlib>
#include <map>

#include "definitions/DropDef.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/LevelDef.h"
#include "engine/Application.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Line.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Text.h"
#include "engine/stage/Clock.h"
#include "foundation/BackendLoggerProvider.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/level/Pickup.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/bots/BotEntity.h"
#include "sessions/fixtures/OnlineMatch.h"

using namespace kelpo;

namespace {

// How the whole level stands on the screen.
struct LevelMap {
  LevelMap(const Rect& level, Vector2 screen)
      : Scale(Mathf::Min(screen.x / level.width, screen.y / level.height)),
        Offset(screen / 2 - level.Center() * Scale) {}

  Vector2 ToScreen(Vector2 point) const { return point * Scale + Offset; }
  Vector2 FromScreen(Vector2 pixel) const { return (pixel - Offset) / Scale; }

  float Scale;  // pixels of a unit
  Vector2 Offset;
};

class Pen final : public IDebugDrawer {
 public:
  Pen(DrawList& list, const LevelMap& map) : _list(list), _map(map) {}

  void DrawPoly(const Color& color, const Polygon& polygon) override { Draw(color, polygon.Points, 1.5f); }
  void DrawPolyWithText(const Color& color, const Polygon& polygon, std::int64_t, const std::string&,
                        Vector2) override {
    DrawPoly(color, polygon);
  }
  void DrawPhysicsPolyWithText(const Color& color, const Polygon& polygon, std::int64_t, const std::string&,
                               Vector2) override {
    DrawPoly(color, polygon);
  }

  void Draw(const Color& color, std::vector<Vector2> points, float width) {
    for (Vector2& point : points) point = _map.ToScreen(point);
    ::DrawLine(_list, points, {width, width, color, color, points.size() > 2});
  }
  void DrawBar(const Color& color, Vector2 middle, float part) {
    const Vector2 left = middle - Vector2{0.35f, 0};
    Draw(color.WithAlpha(0.3f), {left, left + Vector2{0.7f, 0}}, 4);
    if (part > 0) Draw(color, {left, left + Vector2{0.7f * part, 0}}, 4);
  }

 private:
  DrawList& _list;
  const LevelMap _map;
};

// A server, and somebody who plays there or only watches. They know each other by bytes alone.
class OutlineMatch {
 public:
  explicit OutlineMatch(bool isPlayed)
      : _guest(_online.Join(isPlayed ? 1 : 9)), _onServer(_online.Server.Join(1)) {
    RegisterScenarioTypes();
    if (!isPlayed) BotEntity::TakeOver(_onServer, {});
    for (int id = 2; id <= 4; ++id) BotEntity::TakeOver(_online.Server.Join(id), {});
    _online.SendState(_guest);
    _match.StartMatch();
  }

  bool IsOver() const { return _match.IsDestroyed(); }

  void Control(const UserInput& user, Vector2 screen) {
    const Player& player = Own();
    const Vector2 mouse = LevelMap(_match.LevelDef().Rect, screen).FromScreen(user.MousePosition());
    const auto axis = [&](const char* less, const char* more) {
      return float(user.IsHeld(more)) - float(user.IsHeld(less));
    };
    Input& input = *player.Profile->Input;
    input.WalkAxis = Vector2::ClampMagnitude({axis("A", "D"), axis("S", "W")}, 1);
    input.IsAutoAimHeld = user.IsHeld("Space");
    input.IsManualAiming = !user.Touches().empty();
    if (input.IsManualAiming) input.DirectionAxis = (mouse - player.Position()).Normalized();
    if (user.WasPressed("Q")) input.CurrentWeapon = 1 - input.CurrentWeapon();
    if (user.WasPressed("1")) input.ApplyPerk.Call({0, mouse});
    if (user.WasPressed("2")) input.ApplyPerk.Call({1, mouse});
    if (user.WasPressed("L")) _guest.Delay = 150ms - _guest.Delay;
    if (user.WasPressed("G")) _isServerShown = !_isServerShown;
  }

  void Advance(float seconds) {
    for (_ticks += seconds * 10; _ticks >= 1 && !IsOver(); --_ticks) {
      _before.clear();
      for (const Actor* actor : World().All<Actor>()) _before[actor] = PositionOf(*actor);
      _online.Tick();
    }
  }
  // The same, and remembers where enemies walk.
  void Watch() {
    Advance(0.1f);
    for (const Enemy* enemy : World().All<Enemy>()) {
      if (!enemy->IsDead) _steps.push_back(enemy->Position);
    }
  }

  void Draw(DrawList& list, Vector2 screen) const;

 private:
  const Domain& World() const { return _guest.World.Domain; }
  Player& Own() const { return _guest.Own(_onServer); }

  static Vector2 PositionOf(const Actor& actor) {
    const auto* const player = dynamic_cast<const Player*>(&actor);
    return player == nullptr ? actor.Position() : player->CurrentStateToView()->Position();
  }
  // On its way from one tick to the next.
  Vector2 At(const Actor& actor) const {
    const Vector2 now = PositionOf(actor);
    const auto before = _before.find(&actor);
    const bool hasJumped = before == _before.end() || Vector2::Distance(before->second, now) > 2;
    return hasJumped ? now : Vector2::Lerp(before->second, now, _ticks);
  }

  void DrawGround(Pen& pen) const;
  void DrawEnemy(Pen& pen, const Enemy& enemy) const;
  void DrawPlayer(Pen& pen, const Player& player) const;
  std::string Summary() const;

  OnlineMatch _online;
  Match& _match = _online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  OnlineMatch::Guest& _guest;
  Player& _onServer;
  float _ticks = 0;  // since the last one
  std::map<const Actor*, Vector2> _before;
  std::vector<Vector2> _steps;
  bool _isServerShown = false;
};

void OutlineMatch::Draw(DrawList& list, Vector2 screen) const {
  Pen pen(list, {_match.LevelDef().Rect, screen});
  DrawGround(pen);
  for (const Enemy* it : World().All<Enemy>()) DrawEnemy(pen, *it);
  for (const Player* it : World().All<Player>()) DrawPlayer(pen, *it);
  for (const PDBullet* it : World().All<PDBullet>()) {
    if (!it->IsDead) DrawCircle(pen, Color::White, At(*it), 0.06f);
  }
  if (_isServerShown) {
    for (IDebugDrawable* it : _online.Server.Domain.All<IDebugDrawable>()) it->Draw(pen);
  }
  Text(Summary(), TextStyle{.Outline = 0.1f}, {20, 20, screen.x - 40, screen.y - 40})
      .Draw(list, {}, Color::White);
}

void OutlineMatch::DrawGround(Pen& pen) const {
  for (const Vector2 step : _steps) pen.Draw(Color::Red.WithAlpha(0.5f), {step, step + Vector2{0.03f, 0}}, 2);
  for (const Obstacle* it : World().All<Obstacle>())
    pen.DrawPoly(Color::Gray, it->Polygon().Transform(it->Position));
  for (const Wall* it : World().All<Wall>()) pen.Draw(Color::Cyan, it->Polygon(), 3);
  for (const Trap* it : World().All<Trap>())
    pen.DrawPoly(Color::Orange, it->Polygon().Transform(it->Position));
  for (const Collector* it : World().All<Collector>()) {
    DrawCircle(pen, Color::Green, it->Position, 0.5f);
    pen.DrawBar(Color::Green, it->Position, 1 - it->Progress());
  }
  for (const Pickup* it : World().All<Pickup>()) {
    if (it->IsDead) continue;
    const std::string_view name = it->DropDef().Name;
    const Color color = name == "Kelpos1" ? Color::Yellow : name == "Health" ? Color::Red : Color::Cyan;
    DrawCircle(pen, color, At(*it), 0.1f);
  }
}

// Magenta is who is after nobody.
void OutlineMatch::DrawEnemy(Pen& pen, const Enemy& enemy) const {
  if (enemy.IsDead) return;
  const Vector2 at = At(enemy);
  const bool isUp = enemy.State == EnemyState::Walk || enemy.State == EnemyState::Throwing;
  const Color color = enemy.TargetPlayer == nullptr ? Color::Magenta : Color::Red;
  pen.DrawPoly(color.WithAlpha(isUp ? 1 : 0.4f), enemy.ViewDef().Polygon->Transform(at));
  pen.DrawBar(Color::Red, at + Vector2{0, 0.9f}, enemy.Health / enemy.MaxHealth());
}

void OutlineMatch::DrawPlayer(Pen& pen, const Player& player) const {
  if (player.IsDead) return;
  const Vector2 at = At(player);
  const Color color = &player == &Own() ? Color::White : Color::Orange;
  DrawCircle(pen, color, at, Player::Radius);
  pen.Draw(color, {at, at + player.CurrentStateToView()->Direction() * 0.6f}, 2);
  pen.DrawBar(Color::Green, at + Vector2{0, 0.6f}, player.Health / player.MaxHealth());
}

std::string OutlineMatch::Summary() const {
  const Player& player = Own();
  const Timer& timer = _match.State == MatchState::InProgress ? *_match.PlayTimer() : *_match.StartCountdown;
  const BaseWeapon& weapon = *player.CurrentWeapon();
  std::string points;
  for (const Player* it : World().All<Player>()) points += fmt::format("{} ", it->Profile->Results->Score());
  return fmt::format("{} s    points {}   health {:.0f}    kelpos {}/{}    {} {}    delay {} ms",
                     timer.Remained() / 1s, points, player.Health(), player.Kelpos(),
                     player.Profile->KelpoCapacity(), std::string(weapon.WeaponDef().Name),
                     weapon.UnlimitedAmmo() ? "" : std::to_string(weapon.Ammo), _guest.Delay * 2 / 1ms);
}

}  // namespace

int main(int count, char** arguments) {
  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  const bool isForPicture = count == 3;
  Application application("outlines", 1600, 900, isForPicture);
  Stage& stage = application.TheStage();
  Painter& painter = stage.The<Painter>();
  OutlineMatch match(!isForPicture);
  painter.AddScreen([&](DrawList& list) {
    if (!match.IsOver()) match.Draw(list, painter.ScreenSize());
  });
  if (isForPicture) {
    for (int tick = 0; tick < 10 * std::atoi(arguments[2]) && !match.IsOver(); ++tick) match.Watch();
    stage.RunFrame(100ms);
    application.Screen().Read().Save(arguments[1]);
    return 0;
  }
  stage.Every(FrameStep::Update, [&] {
    if (match.IsOver()) return application.Quit();
    match.Control(stage.The<UserInput>(), painter.ScreenSize());
    match.Advance(stage.Clock.Delta);
  });
  application.Run();
}
