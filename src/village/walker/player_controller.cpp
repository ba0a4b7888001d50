/*
 * Turns the sticks and the jump button into one move a frame. `Begin` must come first, since
 * `Step` uses the world it hands over. `Step` settles the level speed, then the vertical one, then
 * a jump, and passes their sum to `Move`; the touch flags that come back decide whether the
 * character is grounded. Steering, gravity and jumping therefore go by the previous move, facing
 * and landing by the new one.
 */
#include "village/walker/player_controller.h"

#include <algorithm>
#include <numbers>
#include <utility>

namespace game {

void PlayerController::Begin(WalkerWorld& world) {
  world_ = &world;
  moveDirection = world.Right();
}

void PlayerController::Step(double now, float seconds) {
  if (world_->ButtonWentDown("Jump")) lastJumpButtonTime = now;
  Steer(seconds);
  ApplyGravity(seconds);
  // Comes after gravity, which on the ground may overwrite the take-off speed.
  TryJump(now);
  Vec3 way = (moveDirection * moveSpeed + Vec3{0, verticalSpeed, 0} + inAirVelocity) * seconds;
  collisionFlags = world_->Move(way);
  world_->SetAnimation("run", _characterState == CharacterState::Running);
  Face(way, seconds);
  if (IsGrounded()) Land(now);
  constexpr Vec3 kCamera{-5, 5, -5};
  world_->PlaceCamera(world_->Position() + kCamera, world_->Position());
}

// As the camera sees it. In the air the way goes on, and the sticks only bend it.
void PlayerController::Steer(float seconds) {
  constexpr float kDeadZone = 0.1f;
  float across = world_->AxisRaw("Horizontal"), ahead = world_->AxisRaw("Vertical");
  Vec3 target = world_->CameraRight().Flat().Unit() * across + world_->CameraForward().Flat().Unit() * ahead;
  if (!IsGrounded()) {
    if (std::abs(across) > kDeadZone || std::abs(ahead) > kDeadZone)
      inAirVelocity = inAirVelocity + target.Unit() * (seconds * inAirControlAcceleration);
  } else if (target == Vec3()) {
    _characterState = CharacterState::Idle;
    moveSpeed = 0;
  } else {
    _characterState = CharacterState::Running;
    moveDirection = target.Unit();
    // With the defaults, at 60 frames a second, the first frame from rest gives 2 + 10/60, about
    // 2.17, and the full 6 is reached after 0.4 seconds.
    moveSpeed = std::min(runSpeed, std::max(moveSpeed, startSpeed) + acceleration * seconds);
  }
}

// Pressed down on stairs and over edges, so that it doesn't hop down them.
void PlayerController::ApplyGravity(float seconds) {
  constexpr float kNear = 0.02f;
  if (!IsGrounded())
    verticalSpeed -= gravity * seconds;
  else if (world_->GroundWithin(kNear) != WalkerGround::Other)
    verticalSpeed = -10 * gravity * seconds;
}

void PlayerController::TryJump(double now) {
  // A press stays valid for `jumpTimeout`, so one made just before landing still jumps.
  bool isAsked = now < lastJumpButtonTime + jumpTimeout, isRested = now >= lastJumpTime + jumpRepeatTime;
  if (!isAsked || !isRested || !canJump || !IsGrounded()) return;
  // The speed that gravity uses up over `jumpHeight`: the root of 2 * 0.5 * 20 is about 4.47 units
  // a second.
  verticalSpeed = std::sqrt(2 * jumpHeight * gravity);
  DidJump(now);
  world_->SendMessage("DidJump");
}

void PlayerController::DidJump(double now) {
  jumping = true;
  lastJumpTime = now;
  // Uses up the press, which could otherwise cause a second jump within its time.
  lastJumpButtonTime = -10;
  _characterState = CharacterState::Jumping;
}

void PlayerController::Face(Vec3 way, float seconds) {
  if (!IsGrounded()) {
    constexpr float kNoticed = 0.001f;
    if (Dot(way.Flat(), way.Flat()) > kNoticed) world_->LookAlong(way.Flat());
    return;
  }
  Vec3 from = world_->Forward().Unit();
  float most = rotateSpeed * std::numbers::pi_v<float> / 180 * seconds;
  // Rounding can push the product just past 1, where acos gives no number.
  float angle = std::acos(std::clamp(Dot(from, moveDirection), -1.f, 1.f));
  Vec3 facing = moveDirection;
  if (angle > most) {  // part of the turn, in the plane of both
    // What is left of the target without its share along `from` stands at right angles to it, so
    // the cosine and sine below turn by just `most`.
    Vec3 side = (moveDirection - from * Dot(from, moveDirection)).Unit();
    if (side == Vec3()) side = world_->Right();  // right behind it
    facing = from * std::cos(most) + side * std::sin(most);
  }
  if (facing != Vec3()) world_->LookAlong(facing.Unit());
}

void PlayerController::Land(double now) {
  lastGroundedTime = now;
  inAirVelocity = {};
  // `Land` runs in each grounded frame, but the exchange sends the message once a jump. Walking
  // off an edge sends none.
  if (std::exchange(jumping, false)) world_->SendMessage("DidLand");
}

bool PlayerController::IsMoving() const {
  return std::abs(world_->AxisRaw("Vertical")) + std::abs(world_->AxisRaw("Horizontal")) > 0.5f;
}

}  // namespace game
