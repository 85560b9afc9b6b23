using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A shape made of triangles. Its numbers stay readable: rays, decals and colliders use them too.</summary>
public sealed class Mesh : Asset, IFieldHooks
{
    [Authored] private Media? _file;

    private MeshData _data = new();
    private GpuMesh? _gpu;

    public Mesh() { }

    public Mesh(MeshData data) => Set(data);

    /// <summary>The numbers it was made of. To change them, hand them to <see cref="Set"/> again.</summary>
    public MeshData Data => _data;

    /// <summary>The box around it in its own axes.</summary>
    public Bounds Bounds { get; private set; }

    /// <summary>For each joint the box, in its own axes, of the vertices that follow it.</summary>
    internal Bounds[] JointReaches => _jointReaches ??= MeasureJoints();

    private Bounds[]? _jointReaches;

    private Bounds[] MeasureJoints()
    {
        var reaches = new Bounds[_data.BindPoses.Length];
        Array.Fill(reaches, Bounds.Empty);
        for (int i = 0; i < _data.Weights.Length; i++)
        {
            var (a, b, c, d, shares) = _data.Weights[i];
            Reach(a, shares.X);
            Reach(b, shares.Y);
            Reach(c, shares.Z);
            Reach(d, shares.W);

            void Reach(int joint, float share)
            {
                if (share > 0.1f)
                    reaches[joint].Add(Vector3.Transform(_data.Positions[i], _data.BindPoses[joint]));
            }
        }
        return reaches;
    }

    /// <summary>Counts up with each <see cref="Set"/>, for those who keep something made of it.</summary>
    public int Version { get; private set; }

    public int PartCount => _data.PartCount;

    /// <exception cref="InvalidDataException">Lists do not fit together.</exception>
    public void Set(MeshData data)
    {
        data.Check();
        _data = data;
        Bounds = data.Positions.Length == 0 ? default : data.MeasureBounds();
        Version++;
        _jointReaches = null;
        _gpu?.Dispose();
        _gpu = null;
    }

    // --- Simple shapes ------------------------------------------------------------------------------------------

    /// <summary>A box of side 1 around the origin.</summary>
    public static Mesh Cube => Shapes.Cube;

    /// <summary>A ball of diameter 1.</summary>
    public static Mesh Sphere => Shapes.Sphere;

    /// <summary>A square of side 1 that faces backward (towards a viewer who looks along z).</summary>
    public static Mesh Quad => Shapes.Quad;

    /// <summary>Joins meshes into one, each moved by its matrix. Skins are left out; all triangles form one part.</summary>
    public static MeshData Combine(IReadOnlyList<(Mesh Mesh, Matrix4x4 Place)> meshes) => MeshJoin.Combine(meshes);

    // --- Loading and graphics memory ----------------------------------------------------------------------------

    internal static Mesh Authored(Media file) => new() { _file = file };

    /// <summary>A mesh that an importer made of numbers takes them into its file.</summary>
    void IFieldHooks.BeforeWrite() => _file ??= new Media(MeshFile.Write(_data), ".mesh");

    protected internal override void Decode()
    {
        if (_file is not null)
            Set(MeshFile.Read(_file.Read()));
    }

    protected internal override void OnLoaded()
    {
        if (Gpu.IsReady)
            _ = Uploaded;
    }

    internal GpuMesh Uploaded => _gpu is { IsAlive: true } ? _gpu : _gpu = new GpuMesh(_data);

    protected internal override void Free()
    {
        _gpu?.Dispose();
        _gpu = null;
    }
}
