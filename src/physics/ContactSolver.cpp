#include "physics/ContactSolver.h"

#include <algorithm>
#include <bit>
#include <cstdint>

#include "physics/Collision.h"
#include "physics/QuibBody.h"
#include "physics/QuibShape.h"

namespace kelpo {

using QuibMath::Cross;
using QuibMath::Square;

namespace {

std::uint64_t BitsOf(Vector2 v) { return std::bit_cast<std::uint64_t>(v); }

}  // namespace

void ContactSolver::Add(const Manifold& manifold) {
  for (const auto& [position, normal] : manifold.Contacts) {
    _contacts.push_back({manifold.ShapeA->Body(), manifold.ShapeB->Body(), normal, position});
  }
}

// Iterates towards a separating speed of 1 at each contact, applies the impulses found so far once more, and
// then iterates towards a speed of 0.
void ContactSolver::Solve(int iterationCount) {
  if (_contacts.empty()) return;
  for (Contact& contact : _contacts) PreStep(contact);
  Iterate(iterationCount / 3, 1);
  for (Contact& contact : _contacts) ApplyImpulse(contact, contact.NormalImpulse, contact.TangentImpulse);
  Iterate(2 * iterationCount / 3, 0);
}

void ContactSolver::Iterate(int count, float elasticity) {
  for (int i = 0; i < count; ++i) {
    bool hasChanged = false;
    for (Contact& contact : _contacts) hasChanged |= SolveContact(contact, elasticity);
    if (!hasChanged) return;  // further iterations would change nothing, either
  }
}

void ContactSolver::PreStep(Contact& contact) {
  const QuibBody& a = *contact.A;
  const QuibBody& b = *contact.B;
  const Vector2 toA = contact.Position - a.Position();
  const Vector2 toB = contact.Position - b.Position();
  const auto massAlong = [&](Vector2 direction) {
    return 1 / (a.InvMass() + b.InvMass() + a.InvInertia() * Square(Cross(toA, direction)) +
                b.InvInertia() * Square(Cross(toB, direction)));
  };
  contact.NormalMass = massAlong(contact.Normal);
  contact.TangentMass = massAlong(QuibMath::Left(contact.Normal));
}

// Returns false if it changed nothing, not even the last bit.
bool ContactSolver::SolveContact(Contact& contact, float elasticity) {
  const Vector2 velocityA = contact.A->LinearVelocity();
  const Vector2 velocityB = contact.B->LinearVelocity();
  const Vector2 relative = velocityA - velocityB;

  const float normalBefore = contact.NormalImpulse;
  const float normalImpulse =
      std::max(contact.NormalMass * (elasticity + Vector2::Dot(relative, contact.Normal)), -normalBefore);
  contact.NormalImpulse += normalImpulse;

  // Friction can't be stronger than the pressure between the bodies.
  const float tangentBefore = contact.TangentImpulse;
  const float tangentTotal =
      tangentBefore + Vector2::Dot(relative, QuibMath::Left(contact.Normal)) * contact.TangentMass;
  contact.TangentImpulse = std::clamp(tangentTotal, -contact.NormalImpulse, contact.NormalImpulse);

  ApplyImpulse(contact, normalImpulse, contact.TangentImpulse - tangentBefore);
  return BitsOf(velocityA) != BitsOf(contact.A->LinearVelocity()) ||
         BitsOf(velocityB) != BitsOf(contact.B->LinearVelocity()) ||
         BitsOf({normalBefore, tangentBefore}) != BitsOf({contact.NormalImpulse, contact.TangentImpulse});
}

inline void ContactSolver::ApplyImpulse(Contact& contact, float normalImpulse, float tangentImpulse) {
  const Vector2 impulse = QuibMath::Rotate({normalImpulse, tangentImpulse}, contact.Normal);
  contact.A->ApplyImpulse(-impulse);
  contact.B->ApplyImpulse(impulse);
}

}  // namespace kelpo
