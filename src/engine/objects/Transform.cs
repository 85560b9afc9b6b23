using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// Place, rotation and scale of a scene object, relative to its parent's. Left-handed: x right, y up, z forward;
/// angles in degrees, applied roll (z), pitch (x), yaw (y).
/// </summary>
public class Transform : Component, IFieldHooks
{
    [Authored] private Vector3 _position;
    [Authored] private Quaternion _rotation = Quaternion.Identity;
    [Authored] private Vector3 _scale = Vector3.One;
    private Matrix4x4 _world;
    private bool _stale = true; // then everything below is stale too
    private bool _hasChanged = true;
    private MoveChannels _watched;
    private MoveChannels _reported;

    private Transform? ParentTransform
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => SceneObject.Parent?.Transform;
    }

    // --- Relative to the parent ---------------------------------------------------------------------------------

    public virtual Vector3 LocalPosition
    {
        get => _position;
        set
        {
            if (_position == value)
                return;
            _position = value;
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _rotation;
        set
        {
            if (_rotation == value)
                return;
            _rotation = value;
            Moved();
        }
    }

    public Vector3 LocalScale
    {
        get => _scale;
        set
        {
            if (_scale == value)
                return;
            _scale = value;
            Moved();
        }
    }

    /// <summary>Degrees, read back as 0 to 360.</summary>
    public Vector3 LocalAngles
    {
        get => Rotations.ToAngles(_rotation);
        set => LocalRotation = Rotations.FromAngles(value);
    }

    /// <summary>Sets all three with one change. For animators and networked poses.</summary>
    public virtual void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        _position = position;
        _rotation = rotation;
        _scale = scale;
        Moved();
    }

    public void ResetLocal() => SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);

    // --- In the world -------------------------------------------------------------------------------------------

    /// <summary>From this transform's axes to the world's. Vectors are rows: <c>Vector3.Transform(point, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_stale)
                Renew();
            return ref _world;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : default;

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = ParentTransform is { } parent ? parent.ToLocal(value) : value;
    }

    public Quaternion Rotation
    {
        get => ParentTransform is { } parent ? parent.Rotation * _rotation : _rotation;
        set => LocalRotation = ParentTransform is { } parent ? Quaternion.Normalize(Quaternion.Conjugate(parent.Rotation) * value) : value;
    }

    public Vector3 Angles
    {
        get => Rotations.ToAngles(Rotation);
        set => Rotation = Rotations.FromAngles(value);
    }

    /// <summary>The lengths of the axes in the world; exact while no turned child has a parent of uneven scale.</summary>
    public Vector3 WorldScale
    {
        get => ParentTransform is { } parent ? parent.WorldScale * _scale : _scale;
        set => LocalScale = ParentTransform is { } parent ? Maths.SafeDivide(value, parent.WorldScale) : value;
    }

    public Pose Pose
    {
        get => new(Position, Rotation);
        set => (Position, Rotation) = value;
    }

    internal void SetWorld(Pose pose, Vector3 scale)
    {
        Pose = pose;
        WorldScale = scale;
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Rotations.Look(value);
    }

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, LocalToWorld);
    public Vector3 ToLocal(Vector3 worldPoint) => Vector3.Transform(worldPoint, WorldToLocal);

    /// <summary>Turns a direction only; its length stays.</summary>
    public Vector3 DirectionToWorld(Vector3 direction) => Vector3.Transform(direction, Rotation);
    public Vector3 DirectionToLocal(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Rotation));

    // --- Movement -----------------------------------------------------------------------------------------------

    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);
    public void LookAt(Vector3 point, Vector3 up) => Rotation = Rotations.Look(point - Position, up);

    /// <summary>Turns by angles in its own axes, or in the world's.</summary>
    public void Turn(Vector3 angles, bool inWorld = false)
    {
        var turn = Rotations.FromAngles(angles);
        if (inWorld)
            Rotation = turn * Rotation;
        else
            LocalRotation = _rotation * turn;
    }

    public void TurnAround(Vector3 point, Vector3 axis, float degrees)
    {
        var turn = Rotations.Around(axis, degrees);
        Pose = new Pose(point + Vector3.Transform(Position - point, turn), turn * Rotation);
    }

    /// <summary>Moves along its own axes, or the world's.</summary>
    public void Move(Vector3 by, bool inWorld = false) => Position += inWorld ? by : DirectionToWorld(by);

    // --- Change tracking ----------------------------------------------------------------------------------------

    /// <summary>Set by every change of this transform or a parent's; stays set until code clears it.</summary>
    public bool HasChanged
    {
        get => _hasChanged;
        set
        {
            // A renewed transform passes its next move on to everybody below, who may have cleared their mark too.
            if (!value && _stale)
                Renew();
            _hasChanged = value;
        }
    }

    /// <summary>From now on its moves are reported on these channels, once until the channel is drained.</summary>
    internal void Watch(MoveChannels channels)
    {
        _watched |= channels;
        Report();
    }

    internal void Unwatch(MoveChannels channels) => _watched &= ~channels;

    internal void Drained(MoveChannels channel)
    {
        _reported &= ~channel;
        if (_stale)
            Renew();
    }

    internal bool Watches(MoveChannels channel) => (_watched & channel) != 0;

    private protected void Moved()
    {
        LocalChanged();
        if (_stale)
            Report();
        else
            Spread();
    }

    /// <summary>Its own place has changed, not only a parent's.</summary>
    private protected virtual void LocalChanged() { }

    private void Spread()
    {
        _stale = true;
        _hasChanged = true;
        Report();
        foreach (var child in SceneObject.ChildList)
        {
            var below = child.Transform;
            if (!below._stale)
                below.Spread();
        }
    }

    private void Report()
    {
        var news = _watched & ~_reported;
        if (news == 0)
            return;
        _reported |= news;
        MoveReports.Add(this, news);
    }

    void IFieldHooks.AfterRead() => Moved();

    /// <summary>From its own axes to its parent's.</summary>
    internal Matrix4x4 LocalMatrix
    {
        get
        {
            var matrix = Matrix4x4.CreateScale(_scale);
            if (!_rotation.IsIdentity)
                matrix *= Matrix4x4.CreateFromQuaternion(_rotation);
            matrix.Translation = LocalPosition;
            return matrix;
        }
    }

    private void Renew()
    {
        _world = LocalMatrix;
        if (ParentTransform is { } parent)
            _world *= parent.LocalToWorld;
        _stale = false;
    }

    internal virtual void ParentChanged() => Moved();
    internal virtual void OrderChanged() { }

    // Every object has one; the index would only repeat the list of all objects.
    private protected override void Joined() { }
    private protected override void Left() { }
}
