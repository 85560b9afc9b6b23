using System.Numerics;

namespace Tamsel.Engine;

// Each move has three parts: up, ahead and down. In each part the capsule moves along straight lines, and its direction
// changes when it hits an obstacle.
public sealed partial class CharacterController
{
    private const int MaxSlides = 8;

    /// <summary>Shorter moves are rounding errors. They are left out, so that a standing controller does not creep.</summary>
    private const float MinMove = 2e-5f;

    /// <summary>
    /// The round bottom of the capsule may rest on an edge. If the contact normal there has a smaller Y than this (more than
    /// 60 degrees off upright), the capsule slides off the edge, unless it is walking up onto it.
    /// </summary>
    private const float MinEdgeNormalY = 0.5f;

    private readonly List<ControllerContact> _contacts = [];
    private bool _isMoving;

    /// <summary>
    /// Moves the controller, as far as obstacles allow. Behaviours on its object get their contact callbacks before this returns.
    /// </summary>
    public void Move(Vector3 by)
    {
        if (!IsOn)
            return;
        if (!float.IsFinite(by.LengthSquared()))
        {
            Log.Error($"CharacterController.Move got {by}: a step must be finite numbers", this);
            return;
        }
        if (_isMoving)
        {
            Log.Error("CharacterController.Move was called from a contact callback of the same move. Call it after the move.", this);
            return;
        }
        var world = Physics.World;
        world.Sync();
        var obstacles = world.Obstacles;
        var (center, half, radius) = Measure(Transform.LocalToWorld);
        bool isPressed = by.Y <= 0;
        bool wasGrounded = IsGrounded && isPressed;
        float step = wasGrounded ? MathF.Max(0, _stepHeight) : 0;
        obstacles.Gather(this, center, half, radius, by, step);

        var pushed = obstacles.PushOut(Vector3.Zero);
        // What is around the new place, such as its ground, may not be among them yet.
        if (pushed != Vector3.Zero)
            obstacles.Gather(this, center + pushed, half, radius, by, step);
        var at = Vector3.Zero;
        IsGrounded = false;
        GroundNormal = Vector3.UnitY;
        var ahead = new Vector3(by.X, 0, by.Z);
        if (!isPressed)
            at = Rise(obstacles, at, by.Y);
        at = Advance(obstacles, at, ahead, step);
        if (isPressed)
            at = Sink(obstacles, at, -by.Y, ahead, step);
        at += pushed;

        if (at.LengthSquared() > MinMove * MinMove)
        {
            Transform.Position += at;
            TrackMotion(at);
        }
        else
            TrackMotion(Vector3.Zero);
        ReportContacts();
    }

    private Vector3 Rise(NearbyObstacles obstacles, Vector3 at, float height)
    {
        var motion = new Vector3(0, height, 0);
        float share = obstacles.Sweep(at, motion, out var contact);
        if (share < 1)
            AddContact(obstacles, contact, motion);
        return at + motion * share;
    }

    private Vector3 Advance(NearbyObstacles obstacles, Vector3 at, Vector3 ahead, float step)
    {
        var rest = ahead;
        var wall = Vector3.Zero;
        float left = 1;
        for (int slide = 0; slide < MaxSlides; slide++)
        {
            float share = obstacles.Sweep(at, rest, out var contact);
            at += rest * share;
            if (share >= 1)
                break;
            AddContact(obstacles, contact, ahead);
            left *= 1 - share;
            var flat = new Vector3(rest.X, 0, rest.Z) * (1 - share);
            var normal = contact.Normal;
            if (IsWalkable(normal))
            {
                rest = flat with { Y = -Vector3.Dot(flat, normal) / normal.Y };
                continue;
            }
            if (step > 0 && Climb(obstacles, ref at, ref flat, step))
            {
                rest = flat;
                continue;
            }
            // Every slope that is too steep counts as an upright wall: the controller must not slide up on it, or down along a
            // slanting ceiling. The direction along the wall is derived from the original direction, not from the one along the
            // last wall. Otherwise the controller would jitter between the two walls of a corner.
            var side = new Vector3(normal.X, 0, normal.Z).Normalized();
            rest = ahead * left;
            rest -= side * MathF.Min(0, Vector3.Dot(rest, side));
            if (side == Vector3.Zero || Vector3.Dot(rest, wall) < -1e-6f)
                break;
            wall = side;
        }
        return at;
    }

    /// <summary>Tries to climb a step: up, ahead and down again. Fails if there is no ground up there within the step height.</summary>
    private bool Climb(NearbyObstacles obstacles, ref Vector3 at, ref Vector3 flat, float step)
    {
        var up = new Vector3(0, step, 0);
        up *= obstacles.Sweep(at, up, out _);
        if (up.Y < 0.01f)
            return false;
        float share = obstacles.Sweep(at + up, flat, out _);
        if (share * flat.Length() < 1e-4f)
            return false;
        var above = at + up + flat * share;
        float drop = obstacles.Sweep(above, -up, out var landing);
        if (drop < 1 && (!obstacles.Supports(landing, MinGroundNormalY) || landing.Point.Y > obstacles.Bottom(at) + step + 0.01f))
            return false;
        at = above - up * drop;
        flat *= 1 - share;
        return true;
    }

    private Vector3 Sink(NearbyObstacles obstacles, Vector3 at, float depth, Vector3 ahead, float step)
    {
        at = Drop(obstacles, at, depth, ahead);
        if (IsGrounded || step <= 0)
            return at;
        // The ground may be up to one step lower, as on stairs, at the foot of a slope or behind a bump. Stay on it then.
        int contactsBefore = _contacts.Count;
        var lower = Drop(obstacles, at, step, ahead);
        if (IsGrounded)
            return lower;
        _contacts.RemoveRange(contactsBefore, _contacts.Count - contactsBefore);
        return at;
    }

    /// <summary>Moves down to the ground, and slides along surfaces that are too steep to stand on.</summary>
    private Vector3 Drop(NearbyObstacles obstacles, Vector3 at, float depth, Vector3 ahead)
    {
        var motion = new Vector3(0, -depth, 0);
        var steep = Vector3.Zero;
        for (int slide = 0; slide < MaxSlides; slide++)
        {
            float share = obstacles.Sweep(at, motion, out var contact);
            at += motion * share;
            if (share >= 1)
                break;
            AddContact(obstacles, contact, motion);
            var normal = contact.Normal;
            if (obstacles.Supports(contact, MinGroundNormalY))
            {
                StandOn(normal);
                if (normal.Y >= MinEdgeNormalY || Vector3.Dot(ahead, normal) < 0)
                    break;
            }
            motion *= 1 - share;
            motion -= normal * Vector3.Dot(motion, normal);
            if (Vector3.Dot(motion, steep) < 0)
            {
                // Between two steep surfaces the controller slides along the line where they meet. If that line is level, it stands.
                var fold = Vector3.Cross(steep, normal).Normalized();
                motion = fold * Vector3.Dot(motion, fold);
                if (motion.Y > -1e-5f)
                {
                    StandOn(Vector3.UnitY);
                    break;
                }
            }
            steep = normal;
        }
        return at;
    }

    private void StandOn(Vector3 normal) => (IsGrounded, GroundNormal) = (true, normal);

    /// <summary>Ground can carry the controller if its normal has at least this Y.</summary>
    private float MinGroundNormalY => MathF.Cos(_slopeLimit * Maths.ToRadians) - 0.001f;

    private bool IsWalkable(Vector3 normal) => normal.Y >= MinGroundNormalY;

    private void AddContact(NearbyObstacles obstacles, in SurfaceContact contact, Vector3 motion)
    {
        foreach (var known in _contacts)
        {
            if (ReferenceEquals(known.Collider, contact.Form.Owner))
                return;
        }
        _contacts.Add(new ControllerContact(this, contact.Form.Owner, obstacles.ToWorld(contact.Point), contact.Normal, motion));
    }

    private void ReportContacts()
    {
        _isMoving = true;
        foreach (var contact in _contacts)
        {
            if (!contact.Collider.Exists())
                continue;
            if (_pushForce > 0)
                PushAway(contact);
            new ContactEvent(this, contact.Collider, contact.Point, contact.Normal, contact.Motion).Send<ControllerContactCall>();
        }
        _contacts.Clear();
        _isMoving = false;
    }

    /// <summary>
    /// Pushes a body in the walking direction until it is as fast as the controller. The push force limits how quickly that happens.
    /// </summary>
    private void PushAway(in ControllerContact contact)
    {
        if (contact.Collider.Carrier is not { IsKinematic: false } body || Clock.DeltaTime <= 0)
            return;
        var direction = new Vector3(-contact.Normal.X, 0, -contact.Normal.Z).Normalized();
        float missingSpeed = Vector3.Dot(contact.Motion / Clock.DeltaTime - body.VelocityAt(contact.Point), direction);
        if (missingSpeed > 0)
            body.KickAt(direction * MathF.Min(missingSpeed * MathF.Max(body.Mass, 0.01f), _pushForce * Clock.DeltaTime), contact.Point);
    }
}
