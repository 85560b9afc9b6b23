using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Shows a mesh that joints move. The joints are transforms anywhere in the world: they may be renamed, moved below others
/// and replaced while it is shown.
/// </summary>
public sealed class SkinVisual : Visual
{
    [Authored] private Mesh? _mesh;
    [Authored] private List<Transform?> _joints = [];

    private Bounds? _bounds;

    public Mesh? Mesh
    {
        get => _mesh.OrNull();
        set => _mesh = value;
    }

    /// <summary>One for each bind pose of the mesh, in its order. A missing one leaves its vertices where the object stands.</summary>
    public IReadOnlyList<Transform?> Joints => _joints;

    public void SetJoint(int index, Transform? joint)
    {
        while (_joints.Count <= index)
            _joints.Add(null);
        _joints[index] = joint;
    }

    public void SetJoints(IReadOnlyList<Transform?> joints)
    {
        _joints.Clear();
        for (int i = 0; i < joints.Count; i++)
            _joints.Add(joints[i]);
    }

    /// <summary>Follows the pose, unless it was set.</summary>
    public override Bounds LocalBounds => _bounds ?? Mesh?.Bounds ?? default;

    /// <summary>A fixed box in the object's axes; none goes back to following the pose.</summary>
    public void SetLocalBounds(Bounds? bounds) => _bounds = bounds;

    internal override bool Lives => _bounds is null;

    internal override void Collect(DrawList list)
    {
        if (Mesh is not { } mesh)
            return;
        int row = list.JointCount;
        var poses = mesh.Data.BindPoses;
        ref readonly var own = ref Transform.LocalToWorld;
        for (int i = 0; i < poses.Length; i++)
        {
            // A joint that is gone leaves its vertices where they were bound.
            if (i < _joints.Count && _joints[i].OrNull() is { } joint)
                list.AddJoint(poses[i] * joint.LocalToWorld);
            else
                list.AddJoint(own);
        }
        list.Add(mesh, this, new Instance(own), row);
    }

    /// <summary>The mesh as it stands now, in the object's axes: for colliders and decals.</summary>
    public MeshData Bake() => throw new NotImplementedException();
}
