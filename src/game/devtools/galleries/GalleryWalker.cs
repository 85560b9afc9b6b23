/*
 * Moves one creature over the ground and feeds its animator. Each update takes a wanted velocity
 * from Lead (keys) or Stroll (random goals), eases the real velocity towards it, works out the
 * fall or jump and moves the body once with both. OnCreate must have run before, as it sets the
 * home for strolling and adds the leg and spring helpers to the model's joints. The camera follows
 * in OnLateUpdate, after the creature has moved.
 */
using System.Numerics;

/// <summary>A creature of the motion gallery: led by the keyboard, or strolling about by itself.</summary>
public sealed class GalleryWalker : Behaviour
{
    public bool Strolls;
    public float WalkSpeed = 1.5f, RunSpeed = 4.2f, JumpSpeed = 5.2f;

    /// <summary>Strollers stay this near to where they began.</summary>
    public float Room = 9;
    public SceneObject? LandingDust;
    public Camera? Follower;

    [Authored] private CharacterController _body;
    [Authored] private Animator _animator;
    private Vector3 _home, _goal, _velocity;
    private float _fall, _rest, _airTime;

    protected override void OnCreate()
    {
        _home = _goal = Transform.Position;
        PlantFeet();
        // The three tail joints share one spring, while each ear gets its own and so swings by
        // itself.
        Swing(120, 9, 40, "tail1", "tail2", "tail3");
        Swing(300, 14, 18, "ear_l");
        Swing(300, 14, 18, "ear_r");
    }

    /// <summary>The joints come with the creature's model, so its helpers are added to it here.</summary>
    private void PlantFeet()
    {
        var planter = _animator.SceneObject.Add<GroundPlanter>(it => it.Body = Joint("hips"));
        planter.Ground = FindGround;
        foreach (string side in (string[])["_l", "_r"])
        {
            // Front legs are solved like hind legs, with the hand as the foot: "shoulder_l",
            // "elbow_l" and "hand_l" make one leg, four in all.
            foreach (var (upper, lower, foot) in ((string, string, string)[])[("shoulder", "elbow", "hand"), ("thigh", "knee", "foot")])
            {
                planter.Legs.Add(_animator.SceneObject.Add<LegSolver>(leg =>
                    (leg.Upper, leg.Lower, leg.Foot) = (Joint(upper + side), Joint(lower + side), Joint(foot + side))));
            }
        }
    }

    private void Swing(float stiffness, float damping, float limit, params string[] joints) => _animator.SceneObject.Add<SpringJoint>(spring =>
    {
        (spring.Stiffness, spring.Damping, spring.Limit) = (stiffness, damping, limit);
        spring.Joints.AddRange(joints.Select(name => Joint(name)!));
    });

    /// <summary>
    /// Null if the model has no joint of that name.
    /// </summary>
    private Transform? Joint(string name) => _animator.SceneObject.FindBelow(name)?.Transform;

    private static bool FindGround(Vector3 from, float length, out Vector3 point, out Vector3 normal)
    {
        // Creatures do not stand on each other.
        bool found = Physics.Cast(new Ray(from, -Vector3.UnitY), out var hit, length, LayerMask.All & ~Layers.Mask("Actor"), TriggerRule.Ignore);
        (point, normal) = found ? (hit.Point, hit.Normal) : default;
        return found;
    }

    protected override void OnUpdate()
    {
        var wanted = Strolls ? Stroll() : Lead();
        // The exponent makes the easing independent of the frame rate: at 60 frames a second about
        // an eighth of the gap closes in each frame.
        _velocity = Vector3.Lerp(_velocity, wanted, 1 - MathF.Exp(-8 * Clock.DeltaTime));
        // Below a speed of 0.1 the creature keeps its facing, because so short a velocity gives no
        // steady direction.
        if (_velocity.LengthSquared() > 0.01f)
            Transform.Rotation = Rotations.RotateTowards(Transform.Rotation, Rotations.Look(_velocity), 480 * Clock.DeltaTime);

        if (_body.IsGrounded)
        {
            if (_airTime > 0.3f)
                Land();
            _airTime = 0;
            // On the ground a steady -4 presses the body down, so that it stays grounded on slopes
            // and steps.
            _fall = !Strolls && Keyboard.WasPressed(Key.Space) ? JumpSpeed : -4;
            if (_fall > 0)
                AudioSystem.PlayOneShot("event:/Creature/Jump", Transform.Position);
        }
        else
        {
            _airTime += Clock.DeltaTime;
            // A fall of -4 means that the creature has walked off an edge, so falling starts from
            // 0 and not with that push. After a jump, gravity wears down JumpSpeed instead. The
            // fall never gets faster than 20.
            _fall = MathF.Max(_fall == -4 ? 0 : _fall + Physics.Gravity.Y * Clock.DeltaTime, -20);
        }
        _body.Move((_velocity + new Vector3(0, _fall, 0)) * Clock.DeltaTime);

        _animator.SetFloat("Pace", new Vector2(_velocity.X, _velocity.Z).Length());
        // Short gaps of up to 0.12 seconds, as on bumps, still count as ground, so the animation
        // doesn't flicker.
        _animator.SetBool("OnGround", _airTime <= 0.12f);
    }

    private Vector3 Lead()
    {
        float x = (Held(Key.D, Key.RightArrow) ? 1 : 0) - (Held(Key.A, Key.LeftArrow) ? 1 : 0);
        float z = (Held(Key.W, Key.UpArrow) ? 1 : 0) - (Held(Key.S, Key.DownArrow) ? 1 : 0);
        // Normalizing keeps diagonal steps from being faster: (1, 0, 1) would have a length of
        // 1.41.
        var way = new Vector3(x, 0, z).Normalized() * ((Keyboard.Modifiers & KeyModifiers.Shift) != 0 ? WalkSpeed : RunSpeed);
        // Only the camera's turn about the upright axis is used, so a camera that looks down
        // doesn't steer the creature into the ground.
        return Follower.Exists() ? Vector3.Transform(way, Rotations.FromAngles(0, Follower.Transform.Angles.Y, 0)) : way;

        static bool Held(Key a, Key b) => Keyboard.IsHeld(a) || Keyboard.IsHeld(b);
    }

    /// <summary>
    /// On arrival a rest and the next goal are drawn together. The goal is then far away, but the
    /// creature stands until the rest has run down to 0. As the goal starts out at home, the first
    /// call already draws one.
    /// </summary>
    private Vector3 Stroll()
    {
        var way = (_goal - Transform.Position) with { Y = 0 };
        if (way.Length() > 0.4f && _rest <= 0)
            return way.Normalized() * WalkSpeed;
        _rest -= Clock.DeltaTime;
        if (way.Length() <= 0.4f && _rest <= 0)
        {
            _rest = Rng.Range(0.5f, 4f);
            var turn = Rng.InUnitCircle() * Room;
            _goal = _home + new Vector3(turn.X, 0, turn.Y);
        }
        return Vector3.Zero;
    }

    private void Land()
    {
        AudioSystem.PlayOneShot("event:/Creature/Land", Transform.Position);
        if (LandingDust.Exists())
            LandingDust.Copy(Transform.Position, Quaternion.Identity, active: true).Destroy(1.5f);
    }

    protected override void OnLateUpdate()
    {
        if (!Follower.Exists())
            return;
        var camera = Follower.Transform;
        // The place lies behind the creature along the camera's own view, so the camera keeps its
        // angle and only glides.
        var place = Transform.Position + new Vector3(0, 1.1f, 0) - camera.Forward * 6.5f;
        camera.Position = Vector3.Lerp(camera.Position, place, 1 - MathF.Exp(-6 * Clock.DeltaTime));
    }
}
