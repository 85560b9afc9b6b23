using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A shape made of triangles. Its data stays in memory, because rays, decals and colliders need it too.</summary>
public sealed class Mesh : Asset, IFieldHooks
{
    [Authored] private Media? _file;

    private MeshData _data = new();
    private GpuMesh? _gpu;

    public Mesh() { }

    public Mesh(MeshData data) => Set(data);

    /// <summary>The data of the mesh. To change it, pass it to <see cref="Set"/> again.</summary>
    public MeshData Data => _data;

    /// <summary>The bounding box in the mesh's own axes.</summary>
    public Bounds Bounds { get; private set; }

    /// <summary>For each joint, the bounding box of the vertices that follow it, in the axes of the joint.</summary>
    internal Bounds[] JointBounds => _jointBounds ??= MeasureJoints();

    private Bounds[]? _jointBounds;

    private Bounds[] MeasureJoints()
    {
        var bounds = new Bounds[_data.BindPoses.Length];
        Array.Fill(bounds, Bounds.Empty);
        for (int i = 0; i < _data.Weights.Length; i++)
        {
            var (a, b, c, d, weights) = _data.Weights[i];
            Add(a, weights.X);
            Add(b, weights.Y);
            Add(c, weights.Z);
            Add(d, weights.W);

            void Add(int joint, float weight)
            {
                if (weight > 0.1f)
                    bounds[joint].Add(Vector3.Transform(_data.Positions[i], _data.BindPoses[joint]));
            }
        }
        return bounds;
    }

    /// <summary>Counts up with each <see cref="Set"/>. Tells code that has derived something from the mesh when to do so again.</summary>
    public int Version { get; private set; }

    public int PartCount => _data.PartCount;

    /// <exception cref="InvalidDataException">The lists of the data don't match.</exception>
    public void Set(MeshData data)
    {
        data.Check();
        _data = data;
        Bounds = data.Positions.Length == 0 ? default : data.MeasureBounds();
        Version++;
        _jointBounds = null;
        _gpu?.Dispose();
        _gpu = null;
    }

    /// <summary>A cube with sides of 1 around the origin.</summary>
    public static Mesh Cube => Shapes.Cube;

    /// <summary>A ball with diameter 1 around the origin.</summary>
    public static Mesh Sphere => Shapes.Sphere;

    /// <summary>A square with sides of 1. It faces backwards, so a camera that looks along z sees it.</summary>
    public static Mesh Quad => Shapes.Quad;

    /// <summary>Joins meshes into one with a single part. Each mesh is transformed by its matrix. Joint weights are lost.</summary>
    public static MeshData Combine(IReadOnlyList<(Mesh Mesh, Matrix4x4 Place)> meshes) => MeshJoin.Combine(meshes);

    internal static Mesh Authored(Media file) => new() { _file = file };

    /// <summary>Creates the file of a mesh that an importer has made from data.</summary>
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

    /// <summary>The mesh in graphics memory.</summary>
    internal GpuMesh Uploaded => _gpu is { IsAlive: true } ? _gpu : _gpu = new GpuMesh(_data);

    protected internal override void Free()
    {
        _gpu?.Dispose();
        _gpu = null;
    }
}
