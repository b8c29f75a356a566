#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

class QuibBody;
struct Manifold;

// Changes the velocities of bodies by the impulses at their contacts.
class ContactSolver {
 public:
  void Clear() { _contacts.clear(); }
  void Add(const Manifold& manifold);
  void Solve(int iterationCount);

 private:
  struct Contact {
    QuibBody* A;
    QuibBody* B;
    Vector2 Normal;  // from A to B
    Vector2 Position;
    float NormalMass = 0;
    float TangentMass = 0;
    float NormalImpulse = 0;  // sum of all iterations so far
    float TangentImpulse = 0;
  };

  void Iterate(int count, float elasticity);
  static void PreStep(Contact& contact);
  static bool SolveContact(Contact& contact, float elasticity);
  static void ApplyImpulse(Contact& contact, float normalImpulse, float tangentImpulse);

  std::vector<Contact> _contacts;
};

}  // namespace kelpo
