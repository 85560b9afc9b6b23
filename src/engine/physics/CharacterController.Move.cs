using System.Numerics;

namespace Tamsel.Engine;

// A move has three parts: up, ahead, down. Each is a row of straight ways that end where something is met.
public sealed partial class CharacterController
{
    private const int MostTurns = 8;

    /// <summary>Ways shorter than this are rounding; leaving them out keeps who stands still exactly where it is.</summary>
    private const float Stillness = 2e-5f;

    /// <summary>An edge this far down its round sole no longer holds it, unless it walks up on it: cosine of 60 degrees.</summary>
    private const float EdgeGrip = 0.5f;

    private readonly List<ControllerContact> _contacts = [];
    private bool _isMoving;

    /// <summary>Moves it by this much as far as the world lets it. Behaviours of its object hear of contacts before this returns.</summary>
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
            Log.Error("CharacterController.Move was called by a contact of the same move; move it after that", this);
            return;
        }
        var world = Physics.World;
        world.Sync();
        var around = world.Surroundings;
        var (center, half, radius) = Measure(Transform.LocalToWorld);
        bool isPressed = by.Y <= 0;
        bool wasGrounded = IsGrounded && isPressed;
        float step = wasGrounded ? MathF.Max(0, _stepHeight) : 0;
        around.Gather(this, center, half, radius, by, step);

        var at = around.Free(Vector3.Zero);
        IsGrounded = false;
        GroundNormal = Vector3.UnitY;
        var ahead = new Vector3(by.X, 0, by.Z);
        if (!isPressed)
            at = Rise(around, at, by.Y);
        at = Advance(around, at, ahead, step);
        if (isPressed)
            at = Sink(around, at, -by.Y, ahead, step);

        if (at.LengthSquared() > Stillness * Stillness)
        {
            Transform.Position += at;
            CountWay(at);
        }
        else
            CountWay(Vector3.Zero);
        TellContacts();
    }

    private Vector3 Rise(Surroundings around, Vector3 at, float height)
    {
        var way = new Vector3(0, height, 0);
        float share = around.Sweep(at, way, out var contact);
        if (share < 1)
            Note(around, contact, way);
        return at + way * share;
    }

    private Vector3 Advance(Surroundings around, Vector3 at, Vector3 ahead, float step)
    {
        var rest = ahead;
        var wall = Vector3.Zero;
        float left = 1;
        for (int turn = 0; turn < MostTurns; turn++)
        {
            float share = around.Sweep(at, rest, out var contact);
            at += rest * share;
            if (share >= 1)
                break;
            Note(around, contact, ahead);
            left *= 1 - share;
            var flat = new Vector3(rest.X, 0, rest.Z) * (1 - share);
            var normal = contact.Normal;
            if (IsWalkable(normal))
            {
                rest = flat with { Y = -Vector3.Dot(flat, normal) / normal.Y };
                continue;
            }
            if (step > 0 && Climb(around, ref at, ref flat, step))
            {
                rest = flat;
                continue;
            }
            // Whatever is too steep is a wall, upright or not: nobody slides up it, or down along a slanting ceiling.
            // The way along it is found from where it wants to go, not from the way along the last wall: in a corner that
            // would lead off the one and, in the next move, back again.
            var side = new Vector3(normal.X, 0, normal.Z).Normalized();
            rest = ahead * left;
            rest -= side * MathF.Min(0, Vector3.Dot(rest, side));
            if (side == Vector3.Zero || Vector3.Dot(rest, wall) < -1e-6f)
                break;
            wall = side;
        }
        return at;
    }

    /// <summary>Up, ahead and down again, if that ends on something to stand on that is no higher than a step.</summary>
    private bool Climb(Surroundings around, ref Vector3 at, ref Vector3 flat, float step)
    {
        var up = new Vector3(0, step, 0);
        up *= around.Sweep(at, up, out _);
        if (up.Y < 0.01f)
            return false;
        float share = around.Sweep(at + up, flat, out _);
        if (share * flat.Length() < 1e-4f)
            return false;
        var above = at + up + flat * share;
        float drop = around.Sweep(above, -up, out var landing);
        if (drop < 1 && (!around.Supports(landing, LeastRise) || landing.Point.Y > around.Sole(at) + step + 0.01f))
            return false;
        at = above - up * drop;
        flat *= 1 - share;
        return true;
    }

    private Vector3 Sink(Surroundings around, Vector3 at, float depth, Vector3 ahead, float step)
    {
        at = Drop(around, at, depth, ahead);
        if (IsGrounded || step <= 0)
            return at;
        // The ground may have dropped by no more than a step: stairs down, the foot of a slope, a bump.
        int met = _contacts.Count;
        var lower = Drop(around, at, step, ahead);
        if (IsGrounded)
            return lower;
        _contacts.RemoveRange(met, _contacts.Count - met);
        return at;
    }

    /// <summary>Down to what it can stand on; along what is too steep.</summary>
    private Vector3 Drop(Surroundings around, Vector3 at, float depth, Vector3 ahead)
    {
        var way = new Vector3(0, -depth, 0);
        var steep = Vector3.Zero;
        for (int turn = 0; turn < MostTurns; turn++)
        {
            float share = around.Sweep(at, way, out var contact);
            at += way * share;
            if (share >= 1)
                break;
            Note(around, contact, way);
            var normal = contact.Normal;
            if (around.Supports(contact, LeastRise))
            {
                Ground(normal);
                if (normal.Y >= EdgeGrip || Vector3.Dot(ahead, normal) < 0)
                    break;
            }
            way *= 1 - share;
            way -= normal * Vector3.Dot(way, normal);
            if (Vector3.Dot(way, steep) < 0)
            {
                // Between two steep sides it slides along their fold, or is held by both.
                var fold = Vector3.Cross(steep, normal).Normalized();
                way = fold * Vector3.Dot(way, fold);
                if (way.Y > -1e-5f)
                {
                    Ground(Vector3.UnitY);
                    break;
                }
            }
            steep = normal;
        }
        return at;
    }

    private void Ground(Vector3 normal) => (IsGrounded, GroundNormal) = (true, normal);

    /// <summary>Surfaces whose normals rise less than this are too steep.</summary>
    private float LeastRise => MathF.Cos(_slopeLimit * Maths.ToRadians) - 0.001f;

    private bool IsWalkable(Vector3 normal) => normal.Y >= LeastRise;

    // --- Contacts -----------------------------------------------------------------------------------------------

    private void Note(Surroundings around, in SurfaceContact contact, Vector3 motion)
    {
        foreach (var known in _contacts)
        {
            if (ReferenceEquals(known.Collider, contact.Form.Owner))
                return;
        }
        _contacts.Add(new ControllerContact(this, contact.Form.Owner, around.ToWorld(contact.Point), contact.Normal, motion));
    }

    private void TellContacts()
    {
        _isMoving = true;
        foreach (var contact in _contacts)
        {
            if (!contact.Collider.Exists())
                continue;
            if (_pushForce > 0)
                PushAway(contact);
            new MeetingNews(this, contact.Collider, contact.Point, contact.Normal, contact.Motion).Tell<ControllerContactCall>();
        }
        _contacts.Clear();
        _isMoving = false;
    }

    /// <summary>Drives a body up to its own speed, as fast as the force allows.</summary>
    private void PushAway(in ControllerContact contact)
    {
        if (contact.Collider.Carrier is not { IsKinematic: false } body || Clock.DeltaTime <= 0)
            return;
        var way = new Vector3(-contact.Normal.X, 0, -contact.Normal.Z).Normalized();
        float lacking = Vector3.Dot(contact.Motion / Clock.DeltaTime - body.VelocityAt(contact.Point), way);
        if (lacking > 0)
            body.KickAt(way * MathF.Min(lacking * MathF.Max(body.Mass, 0.01f), _pushForce * Clock.DeltaTime), contact.Point);
    }
}
