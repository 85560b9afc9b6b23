using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>Turns a line of points into a strip that faces the camera. Built again for each camera.</summary>
internal sealed class Ribbon
{
    private readonly List<SurfaceVertex> _vertices = [];
    private readonly List<int> _indices = [];
    private GpuMesh? _gpu;

    internal MeshPart Part => new(0, _indices.Count);

    internal void Begin()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    /// <summary>Adds the next point.</summary>
    /// <param name="along">The direction of the line at this point.</param>
    /// <param name="share">Position along the line, from 0 at its start to 1 at its end. Also the x of the texture.</param>
    internal void Add(Vector3 point, Vector3 along, Vector3 eye, float width, float share, Color color)
    {
        var towards = (eye - point).Normalized();
        var side = Vector3.Cross(towards, along).Normalized() * (width / 2);
        int next = _vertices.Count;
        _vertices.Add(new SurfaceVertex(point + side, towards, new Vector2(share, 0), color.Packed));
        _vertices.Add(new SurfaceVertex(point - side, towards, new Vector2(share, 1), color.Packed));
        if (next == 0)
            return;
        _indices.Add(next - 2);
        _indices.Add(next - 1);
        _indices.Add(next + 1);
        _indices.Add(next - 2);
        _indices.Add(next + 1);
        _indices.Add(next);
    }

    internal GpuMesh Finish()
    {
        if (_gpu is not { IsAlive: true })
            _gpu = new GpuMesh(changing: true);
        _gpu.Write(CollectionsMarshal.AsSpan(_vertices), CollectionsMarshal.AsSpan(_indices));
        return _gpu;
    }
}
