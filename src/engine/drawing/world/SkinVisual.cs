using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Shows a mesh that is moved by joints. Joints are transforms anywhere in the world. They can be renamed, replaced or get
/// other parents at any time.
/// </summary>
public sealed class SkinVisual : Visual
{
    [Authored] private Mesh? _mesh;
    [Authored] private List<Transform?> _joints = [];

    private Bounds? _bounds;

    public Mesh? Mesh
    {
        get => _mesh.Exists() ? _mesh : null;
        set
        {
            _mesh = value;
            BoundsChanged();
        }
    }

    /// <summary>The joints in the order of the mesh's bind poses. Vertices of a missing joint stay at the object's position.</summary>
    public IReadOnlyList<Transform?> Joints => _joints;

    public void SetJoints(IReadOnlyList<Transform?> joints)
    {
        _joints.Clear();
        for (int i = 0; i < joints.Count; i++)
            _joints.Add(joints[i]);
    }

    /// <summary>The bounding box in the current pose, or the fixed box from <see cref="SetLocalBounds"/>.</summary>
    public override Bounds Bounds
    {
        get
        {
            if (_bounds is { } fixedBounds)
                return fixedBounds.Transform(Transform.LocalToWorld);
            if (Mesh is not { } mesh)
                return default(Bounds).Transform(Transform.LocalToWorld);
            var all = Bounds.Empty;
            var jointBounds = mesh.JointBounds;
            for (int i = 0; i < jointBounds.Length; i++)
            {
                if (i < _joints.Count && _joints[i] is { } joint && joint.Exists())
                    all.Add(jointBounds[i].Transform(joint.LocalToWorld));
            }
            return all.IsEmpty ? mesh.Bounds.Transform(Transform.LocalToWorld) : all;
        }
    }

    public override Bounds LocalBounds => _bounds ?? Bounds.Transform(Transform.WorldToLocal);

    /// <summary>Sets a fixed bounding box in the object's own axes. Null lets the box follow the pose again.</summary>
    public void SetLocalBounds(Bounds? bounds)
    {
        _bounds = bounds;
        BoundsChanged();
    }

    // A pose changes its box little from one frame to the next.
    internal override int BoundsPeriod => _bounds is null ? 4 : 0;

    internal override void Collect(DrawList list)
    {
        if (Mesh is not { } mesh)
            return;
        int row = list.JointCount;
        var poses = mesh.Data.BindPoses;
        ref readonly var own = ref Transform.LocalToWorld;
        for (int i = 0; i < poses.Length; i++)
        {
            // Vertices of a missing joint move with the object.
            if (i < _joints.Count && _joints[i] is { } joint && joint.Exists())
                list.AddJoint(poses[i] * joint.LocalToWorld);
            else
                list.AddJoint(own);
        }
        list.Add(mesh, this, new Instance(own), row);
    }

    /// <summary>Creates a mesh without joints from the current pose, in the object's own axes. For colliders and decals.</summary>
    public MeshData Bake()
    {
        if (Mesh is not { Data: var data })
            return new MeshData();
        var toOwn = Transform.WorldToLocal;
        var joints = new Matrix4x4[data.BindPoses.Length];
        for (int i = 0; i < joints.Length; i++)
        {
            joints[i] = i < _joints.Count && _joints[i] is { } joint && joint.Exists()
                ? data.BindPoses[i] * joint.LocalToWorld * toOwn
                : Matrix4x4.Identity;
        }

        var baked = new MeshData
        {
            Positions = [.. data.Positions], Normals = [.. data.Normals],
            Uv = data.Uv, Uv2 = data.Uv2, Colors = data.Colors, Indices = data.Indices, Parts = data.Parts,
        };
        for (int i = 0; i < data.Weights.Length; i++)
        {
            var (a, b, c, d, shares) = data.Weights[i];
            var move = joints[a] * shares.X + joints[b] * shares.Y + joints[c] * shares.Z + joints[d] * shares.W;
            baked.Positions[i] = Vector3.Transform(data.Positions[i], move);
            if (baked.Normals.Length > 0)
                baked.Normals[i] = Vector3.TransformNormal(data.Normals[i], move).Normalized();
        }
        return baked;
    }
}
