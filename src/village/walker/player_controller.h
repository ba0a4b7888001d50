// How a character runs and jumps through a scene in space, seen from above its shoulder. The engine is flat:
// whoever has such a scene gives it as a WalkerWorld and calls Step once a frame.
#pragma once

#include "village/walker/vec3.h"

namespace game {

// What the character touched in its latest move.
enum WalkerTouch { kTouchesNothing = 0, kTouchesSides = 1, kTouchesAbove = 2, kTouchesBelow = 4 };
enum class WalkerGround { None, Stairs, Other };

class WalkerWorld {
 public:
  virtual ~WalkerWorld() = default;
  // The player's hands.
  virtual float AxisRaw(const char* name) const = 0;  // "Horizontal", "Vertical"
  virtual bool ButtonWentDown(const char* name) const = 0;
  // The character.
  virtual Vec3 Position() const = 0;
  virtual Vec3 Forward() const = 0;
  virtual Vec3 Right() const = 0;
  virtual int Move(Vec3 way) = 0;                               // as far as it can; what it touched
  virtual WalkerGround GroundWithin(float distance) const = 0;  // below its own feet
  virtual void LookAlong(Vec3 direction) = 0;
  virtual void SetAnimation(const char* name, bool on) {}
  virtual void SendMessage(const char* name) {}  // to whatever else is on the character
  // The camera.
  virtual Vec3 CameraForward() const = 0;
  virtual Vec3 CameraRight() const = 0;
  virtual void PlaceCamera(Vec3 position, Vec3 lookAt) = 0;
};

class PlayerController {
 public:
  enum class CharacterState { Idle = 0, Running = 3, Jumping = 4 };

  // Units and seconds; rotateSpeed in degrees a second.
  float runSpeed = 6, startSpeed = 2, inAirControlAcceleration = 3, jumpHeight = 0.5f, gravity = 20,
        acceleration = 10, rotateSpeed = 1000;
  bool canJump = true;
  float jumpRepeatTime = 0.05f, jumpTimeout = 0.15f, groundedTimeout = 0.25f;

  void Begin(WalkerWorld& world);  // the world must outlive it
  void Step(double now, float seconds);

  float GetSpeed() const { return moveSpeed; }
  bool IsJumping() const { return jumping; }
  bool IsGrounded() const { return (collisionFlags & kTouchesBelow) != 0; }
  Vec3 GetDirection() const { return moveDirection; }
  bool IsMoving() const;  // the sticks are well away from their middle
  bool IsGroundedWithTimeout(double now) const { return now < lastGroundedTime + groundedTimeout; }
  CharacterState State() const { return _characterState; }
  float VerticalSpeed() const { return verticalSpeed; }

 private:
  void Steer(float seconds);
  void ApplyGravity(float seconds);
  void TryJump(double now);
  void DidJump(double now);
  void Face(Vec3 way, float seconds);
  void Land(double now);

  WalkerWorld* world_ = nullptr;
  CharacterState _characterState = CharacterState::Idle;
  Vec3 moveDirection, inAirVelocity;
  float verticalSpeed = 0, moveSpeed = 0;
  int collisionFlags = kTouchesNothing;
  bool jumping = false;
  double lastJumpButtonTime = -10, lastJumpTime = -1, lastGroundedTime = 0;
};

}  // namespace game
