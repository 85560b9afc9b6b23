using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

// The contacts of a mesh with the bodies that the physics library moves.
internal sealed partial class MeshForm
{
    private ulong _firstContact;
    private int _contactCount;

    /// <summary>Finds the contacts with a convex shape and passes them to the library. Runs during a step, before forces are solved.</summary>
    internal void Collide(World world, ColliderForm other, ContactTracker contacts)
    {
        if (_contactCount < _tree.Count)
            (_firstContact, _contactCount) = (World.RequestId(_tree.Count).Item1, _tree.Count);
        var position = other.RigidBody!.Position;
        var toWorld = ToWorld(position);
        if (!Matrix4x4.Invert(toWorld, out var toMesh))
            return;
        var box = new Bounds(other.WorldBoundingBox.Min - position, other.WorldBoundingBox.Max - position).Transform(toMesh);
        var visitor = new ContactVisitor(this, world, other, contacts, toWorld);
        float limit = 0;
        _tree.Around(box, ref limit, ref visitor);
    }

    private readonly struct ContactVisitor(MeshForm form, World world, ColliderForm other, ContactTracker contacts, Matrix4x4 toWorld)
        : ITriangleVisitor
    {
        /// <summary>How far the search directions for further contact points lean away from the triangle's normal.</summary>
        private const float SideLean = 0.1f;

        private readonly JitterBody _mesh = form.RigidBody!, _body = other.RigidBody!;

        public void Visit(int triangle, ref float limit)
        {
            var placed = form.Place(triangle, toWorld);
            var face = placed.Normal;
            other.GetCenter(out var center);
            var middle = Vector3.Transform(center, _body.Orientation);
            float above = Vector3.Dot(middle - placed.A, face);
            if (above < 0)
            {
                // The body's centre is behind the triangle. Usually the body then comes from behind, and passes freely. But if it
                // is not yet far behind, other bodies have pressed it into the surface, and it must be pushed back out.
                var low = Deepest(-face);
                if (-above < Vector3.Dot(middle - low, face) * 0.8f && IsAboveOrBelow(placed, middle))
                    Register(triangle, low + face * Depth(placed, face, low), low, face);
                return;
            }
            if (!NarrowPhase.MprEpa(placed, other, JQuaternion.Identity, _body.Orientation, JVector.Zero, JVector.Zero,
                    out var onMesh, out var onOther, out var normal, out float depth))
                return;
            // Not the triangle's face but one of its edges or corners is nearest. It only counts if it is on a ridge.
            if (Depth(placed, face, Deepest(-face)) > depth * 1.3f + 0.01f)
            {
                if (LiesOnRidge(triangle, placed, onMesh))
                    Register(triangle, onMesh, onOther, normal);
                return;
            }
            if (!RegisterFace(triangle, placed, face) && HasRidge(triangle))
                Register(triangle, onMesh, onOther, face);
        }

        /// <summary>For a shape that lies on the triangle's face. Each of its lowest corners above the triangle becomes a contact.</summary>
        private bool RegisterFace(int triangle, in TriangleSupport placed, Vector3 face)
        {
            bool any = RegisterCorner(triangle, placed, face, Deepest(-face));
            if (other is RoundForm { IsBall: true })
                return any;
            var aside = (placed.B - placed.A).Normalized();
            var across = Vector3.Cross(face, aside);
            any |= RegisterCorner(triangle, placed, face, Deepest((aside + across) * SideLean - face));
            any |= RegisterCorner(triangle, placed, face, Deepest((aside - across) * SideLean - face));
            any |= RegisterCorner(triangle, placed, face, Deepest((-aside + across) * SideLean - face));
            any |= RegisterCorner(triangle, placed, face, Deepest((-aside - across) * SideLean - face));
            return any;
        }

        private bool RegisterCorner(int triangle, in TriangleSupport placed, Vector3 face, Vector3 corner)
        {
            float depth = Depth(placed, face, corner);
            if (depth < -0.005f || !IsAboveOrBelow(placed, corner))
                return false;
            Register(triangle, corner + face * depth, corner, face);
            return true;
        }

        private void Register(int triangle, Vector3 onMesh, Vector3 onOther, Vector3 normal)
        {
            Vector3 origin = _body.Position;
            normal = PhysicsWorld.WithoutTraces(normal);
            world.RegisterContact(form._firstContact + (ulong)triangle, other.ShapeId, _mesh, _body, onMesh + origin, onOther + origin, normal,
                ContactData.SolveMode.None);
            contacts.Record(form, other, onOther + origin, normal);
        }

        /// <summary>The point of the other shape that is furthest along a direction.</summary>
        private Vector3 Deepest(Vector3 direction)
        {
            other.SupportMap(Vector3.Transform(direction, Quaternion.Conjugate(_body.Orientation)), out var point);
            return Vector3.Transform(point, _body.Orientation);
        }

        /// <summary>True if a point lies straight above or below the triangle.</summary>
        private static bool IsAboveOrBelow(in TriangleSupport placed, Vector3 point)
        {
            var weights = TriangleTree.CornerWeights(placed.A, placed.B, placed.C, point);
            return MathF.Min(weights.X, MathF.Min(weights.Y, weights.Z)) >= -0.001f;
        }

        private static float Depth(in TriangleSupport placed, Vector3 face, Vector3 point) => Vector3.Dot(placed.A - point, face);

        private bool HasRidge(int triangle) => form._tree.IsRidge(triangle, 0) || form._tree.IsRidge(triangle, 1) || form._tree.IsRidge(triangle, 2);

        private bool LiesOnRidge(int triangle, in TriangleSupport placed, Vector3 point)
        {
            var weights = TriangleTree.CornerWeights(placed.A, placed.B, placed.C, point);
            if (form._isMirrored)
                (weights.Y, weights.Z) = (weights.Z, weights.Y);
            for (int corner = 0; corner < 3; corner++)
            {
                if (weights[corner] < 0.02f && form._tree.IsRidge(triangle, corner))
                    return true;
            }
            return false;
        }
    }
}
