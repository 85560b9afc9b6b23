using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>The shape of a collider in the physics library, in the axes of the body that carries it. The object's scale is applied.</summary>
internal abstract class ColliderForm(Collider owner) : RigidBodyShape
{
    internal readonly Collider Owner = owner;

    /// <summary>The triangle that the last ray or moving shape hit here. -1 for shapes without triangles.</summary>
    internal virtual int LastTriangle => -1;

    /// <summary>True if a convex shape overlaps this one.</summary>
    internal virtual bool Touches<T>(in T support, in JQuaternion orientation, in JVector position) where T : ISupportMappable =>
        NarrowPhase.Overlap(support, this, orientation, RigidBody!.Orientation, position, RigidBody.Position);

    internal bool Touches(ColliderForm other) => other is MeshForm
        ? this is not MeshForm && other.Touches(this, RigidBody!.Orientation, RigidBody.Position)
        : Touches(other, other.RigidBody!.Orientation, other.RigidBody.Position);

    /// <summary>The distance to another form. 0 if they overlap, and always 0 between two meshes.</summary>
    internal float Gap(ColliderForm other)
    {
        if (this is MeshForm)
            return other is MeshForm ? 0 : other.Gap(this);
        bool apart = ((IDistanceTestable)other).Distance(this, RigidBody!.Orientation, RigidBody.Position, out _, out _, out _, out float gap);
        return apart ? gap : 0;
    }

    /// <summary>The nearest point on the surface. Points inside the form are returned unchanged.</summary>
    internal Vector3 Nearest(Vector3 point) =>
        ((IDistanceTestable)this).Distance(SupportPrimitives.CreatePoint(), JQuaternion.Identity, point, out _, out var nearest, out _, out _)
            ? nearest
            : point;

    /// <summary>Converts from the world to the axes of the body.</summary>
    internal Vector3 WorldToFrame(Vector3 point) =>
        Vector3.Transform(point - (Vector3)RigidBody!.Position, Quaternion.Conjugate(RigidBody.Orientation));
}
