using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

// The body in the physics library's world, whose place is the middle of its mass.
public sealed partial class RigidBody
{
    /// <summary>Code that moves a kinematic body further than this in one step teleports it: it pushes nobody.</summary>
    private const float LongestPush = 1;

    // At the end of the step before the last, of the last, as the scene has it since, and as the object was last seen.
    private Pose _before, _stepped, _now, _shown;
    private Pose? _target;
    private Vector3 _velocity, _spin, _force, _torque;
    private bool _isShownByCode = true;

    internal JitterBody? Body { get; private set; }

    /// <summary>Middle of its mass in its own axes, without scale.</summary>
    internal Vector3 Middle { get; private set; }

    internal readonly List<Collider> Carried = [];

    private protected override void SwitchedOn()
    {
        Transform.Watch(MoveChannels.Physics);
        Physics.World.Add(this);
    }

    private protected override void SwitchedOff() => Physics.World.Remove(this);

    internal void Enter(JitterBody body)
    {
        Body = body;
        Middle = default;
        _target = null;
        Put(Transform.Pose);
        Configure();
        if (!_isKinematic)
            (body.Velocity, body.AngularVelocity) = (_velocity, _spin);
    }

    internal void Leave()
    {
        (_velocity, _spin) = (Vector3.Zero, Vector3.Zero);
        Body = null;
    }

    private void Configure()
    {
        if (Body is null)
            return;
        Body.MotionType = _isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Body.AffectedByGravity = _useGravity;
        Body.Friction = MathF.Max(0, _friction);
        Body.Restitution = Maths.Clamp01(_bounce);
        Body.EnableCcd = _isFast;
        Body.AllowedMotion = (MotionAxes)((int)MotionAxes.All & ~(int)_frozen);
    }

    internal void Wake() => Body?.SetActivationState(true);

    /// <summary>After a change of its colliders or mass: finds the middle of its mass and how hard it is to turn.</summary>
    internal void Balance()
    {
        if (Body is null)
            return;
        float mass = _mass > 0 ? _mass : 1, whole = 0;
        var middle = JVector.Zero;
        foreach (var collider in Carried)
        {
            if (!Weigh(collider, out _, out var part, out float weight))
                continue;
            middle += part * weight;
            whole += weight;
        }
        if (whole > 0)
            Shift(middle * (1 / whole));
        var inertia = JSymmetricMatrix.Zero;
        foreach (var collider in Carried)
        {
            if (Weigh(collider, out var own, out var part, out float weight))
                inertia += own + (JSymmetricMatrix.Identity * part.LengthSquared() - JSymmetricMatrix.Outer(part)) * weight;
        }
        // Without a solid collider it turns like a ball of diameter 1; the thinnest needle still resists a little.
        inertia = whole > 0 ? inertia * (mass / whole) + JSymmetricMatrix.Identity * (1e-5f * mass) : JSymmetricMatrix.Identity * (0.1f * mass);
        Body.SetMassInertia(inertia, mass);
    }

    /// <summary>Triggers, triangles and what has been scaled to nothing weigh nothing.</summary>
    private static bool Weigh(Collider collider, out JSymmetricMatrix inertia, out JVector middle, out float weight)
    {
        (inertia, middle, weight) = (default, default, 0);
        if (collider.IsTrigger || collider.Form is null or MeshForm)
            return false;
        collider.Form.CalculateMassInertia(out inertia, out middle, out weight);
        return weight > 1e-9f && float.IsFinite(inertia.Trace());
    }

    private void Shift(Vector3 by)
    {
        if (by.LengthSquared() < 1e-8f)
            return;
        Middle += by;
        foreach (var collider in Carried)
        {
            var place = collider.FormPlace;
            place.Translation -= Middle;
            collider.MakeForm(collider.Form, place);
        }
        Place(_now);
        foreach (var collider in Carried)
            Physics.World.Reshaped(collider.Form!);
    }

    // --- Places -------------------------------------------------------------------------------------------------

    /// <summary>Code has moved the object, or one above it.</summary>
    internal void Follow()
    {
        var pose = Transform.Pose;
        if (pose == _shown || !_isKinematic && IsRounding(pose, _shown))
            return;
        _isShownByCode = true;
        _target = null;
        if (_isKinematic)
        {
            // What is searched now finds it there; the next step leads it there once more, to push others.
            _now = _shown = pose;
            Slide(pose);
        }
        else
            Put(pose);
    }

    /// <summary>Taking over a new parent, or writing and reading a place far out, changes the last digits.</summary>
    private static bool IsRounding(Pose a, Pose b) =>
        Vector3.DistanceSquared(a.Position, b.Position) < 1e-8f * MathF.Max(1, a.Position.LengthSquared() * 1e-4f)
        && MathF.Abs(Quaternion.Dot(a.Rotation, b.Rotation)) > 0.9999999f;

    private void Put(Pose pose)
    {
        _before = _stepped = _now = _shown = pose;
        Place(pose);
    }

    private void Place(Pose pose)
    {
        Body!.Position = pose.Apply(Middle);
        Body.Orientation = pose.Rotation;
    }

    /// <summary>Moves a kinematic body without a break for what leans on it.</summary>
    private void Slide(Pose pose)
    {
        Body!.Data.Position = pose.Apply(Middle);
        Body.Data.Orientation = pose.Rotation;
        foreach (var collider in Carried)
            Physics.World.Reboxed(collider.Form!);
    }

    internal void BeforeStep(float seconds)
    {
        Body!.Damping = (Maths.Clamp01(_drag * seconds), Maths.Clamp01(_spinDrag * seconds));
        if (_force != Vector3.Zero)
            Kick(_force * seconds);
        if (_torque != Vector3.Zero)
            KickSpin(_torque * seconds);
        _force = _torque = Vector3.Zero;
        if (_target is { } target)
        {
            _target = null;
            _isShownByCode = false;
            _now = target;
            if (!_isKinematic)
                Place(target);
        }
        if (!_isKinematic || _now == _stepped)
            return;
        var way = _now.Position - _stepped.Position;
        var turn = _now.Rotation * Quaternion.Conjugate(_stepped.Rotation);
        if (way.Length() > LongestPush || MathF.Abs(turn.W) < 0.7f)
        {
            Place(_now);
            return;
        }
        Slide(_stepped);
        var axis = new Vector3(turn.X, turn.Y, turn.Z) * MathF.CopySign(1, turn.W);
        float sine = axis.Length();
        Body.Velocity = (_now.Apply(Middle) - _stepped.Apply(Middle)) / seconds;
        Body.AngularVelocity = sine < 1e-6f ? Vector3.Zero : axis / sine * (2 * MathF.Asin(MathF.Min(1, sine)) / seconds);
    }

    /// <returns>Whether it has moved.</returns>
    internal bool AfterStep()
    {
        _before = _stepped;
        if (_isKinematic)
        {
            if (_now == _stepped)
                return false;
            Body!.Velocity = Body.AngularVelocity = JVector.Zero;
            Slide(_now);
        }
        else
        {
            if (!Body!.IsActive)
                return false;
            Quaternion rotation = Body.Orientation;
            if (_isFast)
                Physics.World.StopAtMeshes(this, _stepped.Apply(Middle));
            _now = new Pose((Vector3)Body.Position - Vector3.Transform(Middle, rotation), rotation);
            _isShownByCode = false;
        }
        _stepped = _now;
        return true;
    }

    /// <summary>Shows the object between the last two places, unless code places it.</summary>
    internal void Show(float share)
    {
        if (_isShownByCode)
            return;
        var pose = share >= 1 ? _now : new Pose(Vector3.Lerp(_before.Position, _now.Position, share), Rotations.Slerp(_before.Rotation, _now.Rotation, share));
        if (pose == _shown)
            return;
        Transform.Pose = pose;
        _shown = Transform.Pose;
    }
}
