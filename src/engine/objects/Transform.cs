using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// Position, rotation and scale of a scene object, relative to its parent. Left-handed: x right, y up, z forward.
/// Angles are in degrees and applied in the order roll (z), pitch (x), yaw (y).
/// </summary>
public partial class Transform : Component, IFieldHooks
{
    [Authored] private Vector3 _position;
    [Authored] private Quaternion _rotation = Quaternion.Identity;
    [Authored] private Vector3 _scale = Vector3.One;
    private Matrix4x4 _world;
    private bool _stale = true; // the world matrix is out of date, here and in everything below
    private bool _hasChanged = true;
    private MoveChannels _watched;
    private MoveChannels _reported;

    private Transform? ParentTransform
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => SceneObject.Parent?.Transform;
    }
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

    /// <summary>In degrees; values read are between 0 and 360.</summary>
    public Vector3 LocalAngles
    {
        get => Rotations.ToAngles(_rotation);
        set => LocalRotation = Rotations.FromAngles(value);
    }

    /// <summary>Sets all three as a single change. For animators and positions from the network.</summary>
    public virtual void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (_position == position && _rotation == rotation && _scale == scale)
            return;
        _position = position;
        _rotation = rotation;
        _scale = scale;
        Moved();
    }

    public void ResetLocal() => SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
    /// <summary>Converts from local to world space. Vectors are rows: <c>Vector3.Transform(point, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_stale)
                UpdateWorld();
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

    /// <summary>The scale in world space. Not exact below a parent with uneven scale if this object is rotated.</summary>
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

    /// <summary>Rotates a direction to world space without changing its length.</summary>
    public Vector3 DirectionToWorld(Vector3 direction) => Vector3.Transform(direction, Rotation);
    public Vector3 DirectionToLocal(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Rotation));
    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);
    public void LookAt(Vector3 point, Vector3 up) => Rotation = Rotations.Look(point - Position, up);

    /// <summary>Rotates by these angles, around the object's own axes or those of the world.</summary>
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

    /// <summary>Moves along the object's own axes or those of the world.</summary>
    public void Move(Vector3 by, bool inWorld = false) => Position += inWorld ? by : DirectionToWorld(by);
}
