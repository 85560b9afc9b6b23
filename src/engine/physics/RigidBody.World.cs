using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

// The counterpart of this component in the physics library. The library positions bodies by their centre of mass.
public sealed partial class RigidBody
{
    /// <summary>If code moves a kinematic body further than this in one step, that is a teleport: the body pushes nothing aside.</summary>
    private const float MaxPushDistance = 1;

    // All poses are those of the physics library.
    // The poses before the last step, after the last step, and now, with changes made by code since that step.
    private Pose _before, _stepped, _now;

    // The pose that was last given to the object. If the object has another one, code has moved it.
    private Pose _shown;
    private Pose? _target;
    private Vector3 _velocity, _spin, _force, _torque;
    private bool _isPlacedByCode = true;

    internal JitterBody? Body { get; private set; }

    internal PhysicsWorld World => Physics.WorldOf(SceneObject);

    /// <summary>Centre of mass in the body's own axes, without scale.</summary>
    internal Vector3 CenterOfMass { get; private set; }

    internal readonly List<Collider> Carried = [];

    private protected override void SwitchedOn()
    {
        Transform.Watch(MoveChannels.Physics);
        World.Add(this);
    }

    private protected override void SwitchedOff() => World.Remove(this);

    internal void Enter(JitterBody body)
    {
        Body = body;
        CenterOfMass = default;
        _target = null;
        Teleport(World.ToLibrary(Transform.Pose));
        Configure();
        if (!_isKinematic)
            (body.Velocity, body.AngularVelocity) = (World.ToLibrary(_velocity), _spin);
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
        Body.AffectedByGravity = _useGravity && _gravityScale == 1;
        Body.Friction = MathF.Max(0, _friction);
        Body.Restitution = Maths.Clamp01(_bounce);
        Body.EnableCcd = _isFast;
        Body.AllowedMotion = (World.IsFlat ? MotionAxes.PlaneXY : MotionAxes.All) & (MotionAxes)~(int)_frozen;
    }

    internal void Wake() => Body?.SetActivationState(true);

    /// <summary>Computes the centre of mass and the inertia. Call after a change of the mass or the colliders.</summary>
    internal void UpdateMass()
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
            ShiftCenterOfMass(middle * (1 / whole));
        var inertia = JSymmetricMatrix.Zero;
        foreach (var collider in Carried)
        {
            if (Weigh(collider, out var own, out var part, out float weight))
                inertia += own + (JSymmetricMatrix.Identity * part.LengthSquared() - JSymmetricMatrix.Outer(part)) * weight;
        }
        // A body without solid colliders turns like a ball of diameter 1. Very thin bodies get a little extra inertia.
        inertia = whole > 0 ? inertia * (mass / whole) + JSymmetricMatrix.Identity * (1e-5f * mass) : JSymmetricMatrix.Identity * (0.1f * mass);
        Body.SetMassInertia(inertia, mass);
    }

    /// <summary>Returns false for colliders without a mass: triggers, meshes, and colliders scaled to zero.</summary>
    private static bool Weigh(Collider collider, out JSymmetricMatrix inertia, out JVector middle, out float weight)
    {
        (inertia, middle, weight) = (default, default, 0);
        if (collider.IsTrigger || collider.Form is null or MeshForm)
            return false;
        collider.Form.CalculateMassInertia(out inertia, out middle, out weight);
        return weight > 1e-9f && float.IsFinite(inertia.Trace());
    }

    private void ShiftCenterOfMass(Vector3 by)
    {
        if (by.LengthSquared() < 1e-8f)
            return;
        CenterOfMass += by;
        foreach (var collider in Carried)
        {
            var place = collider.FormPlace;
            place.Translation -= CenterOfMass;
            collider.MakeForm(collider.Form, place);
        }
        Place(_now);
        foreach (var collider in Carried)
            World.ShapeChanged(collider.Form!);
    }

    /// <summary>Moves the body to its object, after code has moved the object or one of its parents.</summary>
    internal void Follow()
    {
        var pose = World.ToLibrary(Transform.Pose);
        if (pose == _shown || !_isKinematic && IsRounding(pose, _shown))
            return;
        _isPlacedByCode = true;
        _target = null;
        if (_isKinematic)
        {
            // Searches find the body at its new place at once. The next step moves it there from the old place, to push others.
            _now = _shown = pose;
            Slide(pose);
        }
        else
            Teleport(pose);
    }

    /// <summary>True if two poses differ only by rounding, as after a change of parent or far away from the world's origin.</summary>
    private static bool IsRounding(Pose a, Pose b) =>
        Vector3.DistanceSquared(a.Position, b.Position) < 1e-8f * MathF.Max(1, a.Position.LengthSquared() * 1e-4f)
        && MathF.Abs(Quaternion.Dot(a.Rotation, b.Rotation)) > 0.9999999f;

    private void Teleport(Pose pose)
    {
        _before = _stepped = _now = _shown = pose;
        Place(pose);
    }

    private void Place(Pose pose)
    {
        Body!.Position = pose.Apply(CenterOfMass);
        Body.Orientation = pose.Rotation;
    }

    /// <summary>Moves a kinematic body, and keeps its contacts with the bodies that lean on it.</summary>
    private void Slide(Pose pose)
    {
        Body!.Data.Position = pose.Apply(CenterOfMass);
        Body.Data.Orientation = pose.Rotation;
        foreach (var collider in Carried)
            World.UpdateBounds(collider.Form!);
    }

    internal void BeforeStep(float seconds)
    {
        Body!.Damping = (Maths.Clamp01(_drag * seconds), Maths.Clamp01(_spinDrag * seconds));
        if (_force != Vector3.Zero || _torque != Vector3.Zero)
            Wake();
        if (_force != Vector3.Zero)
            Kick(_force * seconds);
        if (_torque != Vector3.Zero)
            KickSpin(_torque * seconds);
        _force = _torque = Vector3.Zero;
        if (_useGravity && _gravityScale != 1 && !_isKinematic)
            Body.AddForce(World.Gravity * (_gravityScale * Body.Mass), wakeup: false);
        if (_target is { } target)
        {
            _target = null;
            _isPlacedByCode = false;
            _now = target;
            if (!_isKinematic)
                Place(target);
        }
        if (!_isKinematic || _now == _stepped)
            return;
        float distance = Vector3.Distance(_now.Position, _stepped.Position);
        var turn = _now.Rotation * Quaternion.Conjugate(_stepped.Rotation);
        if (distance > MaxPushDistance || MathF.Abs(turn.W) < 0.7f)
        {
            Place(_now);
            return;
        }
        Slide(_stepped);
        var axis = new Vector3(turn.X, turn.Y, turn.Z) * MathF.CopySign(1, turn.W);
        float sine = axis.Length();
        Body.Velocity = (_now.Apply(CenterOfMass) - _stepped.Apply(CenterOfMass)) / seconds;
        Body.AngularVelocity = sine < 1e-6f ? Vector3.Zero : axis / sine * (2 * MathF.Asin(MathF.Min(1, sine)) / seconds);
    }

    /// <returns>True if the body has moved.</returns>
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
                World.StopAtMeshes(this, _stepped.Apply(CenterOfMass));
            _now = new Pose((Vector3)Body.Position - Vector3.Transform(CenterOfMass, rotation), rotation);
            _isPlacedByCode = false;
        }
        _stepped = _now;
        return true;
    }

    /// <summary>Shows the object between the last two poses of the body, unless code has placed it since.</summary>
    internal void Show(float share)
    {
        if (_isPlacedByCode)
            return;
        var pose = share >= 1
            ? _now
            : new Pose(Vector3.Lerp(_before.Position, _now.Position, share), Rotations.Slerp(_before.Rotation, _now.Rotation, share));
        if (pose == _shown)
            return;
        Transform.Pose = World.ToScene(pose, Transform.Position.Z);
        _shown = World.ToLibrary(Transform.Pose);
    }
}
