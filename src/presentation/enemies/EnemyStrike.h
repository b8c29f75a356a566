#pragma once

#include <string_view>

namespace kelpo {

class EnemyView;
class Figure;

// An enemy's strike as players see it: the figure strikes, and an effect on the ground shows how far that
// reaches.
class EnemyStrike {
 public:
  EnemyStrike(const EnemyView& view, Figure& body, Figure& ground)
      : _view(view), _body(body), _ground(ground) {}

  bool IsShown() const;  // the figure is striking a player
  // It is, and the damage is still to come: until then, hits neither stop the enemy nor make it strike back.
  bool IsPending() const;

  // Call it once per frame, after the figure has moved.
  void Update();
  // Call these when:
  void Begin();                       // the enemy attacks
  void ShowStrikeBack(float health);  // its health has changed
  void Finish();                      // a freeze or stun has ended
  void Cancel();                      // it has lost all health

 private:
  void ShowReach(std::string_view animation, float atMost);
  float SparksProgress() const;

  const EnemyView& _view;
  Figure& _body;
  Figure& _ground;
  float _health = 0;  // in the last call of ShowStrikeBack
};

}  // namespace kelpo
