using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The triangles of an effect's flat pictures or trails. Written again for each camera, and drawn with one call.</summary>
internal sealed class ParticleSheet
{
    private SurfaceVertex[] _vertices = [];
    private int[] _indices = [];
    private int _vertexCount, _indexCount;
    private GpuMesh? _gpu;

    internal MeshPart Part => new(0, _indexCount);

    internal void Begin() => _vertexCount = _indexCount = 0;

    /// <param name="right">From the middle of the picture to its right side.</param>
    /// <param name="up">From the middle of the picture to its upper side.</param>
    internal void AddPicture(Vector3 middle, Vector3 right, Vector3 up, Vector3 towards, uint color)
    {
        Reserve();
        AddVertex(middle - right - up, towards, Vector2.Zero, color);
        AddVertex(middle - right + up, towards, Vector2.UnitY, color);
        AddVertex(middle + right + up, towards, Vector2.One, color);
        AddVertex(middle + right - up, towards, Vector2.UnitX, color);
        AddSquare(_vertexCount - 4, _vertexCount - 3, _vertexCount - 2, _vertexCount - 1);
    }

    /// <summary>Adds the next cross-section of a trail, and joins it to the one before.</summary>
    /// <param name="share">Position along the trail, from 0 at its start to 1 at its end.</param>
    internal void AddCut(Vector3 point, Vector3 side, Vector3 towards, float share, uint color, bool isFirst)
    {
        Reserve();
        AddVertex(point - side, towards, new Vector2(share, 0), color);
        AddVertex(point + side, towards, new Vector2(share, 1), color);
        if (!isFirst)
            AddSquare(_vertexCount - 4, _vertexCount - 3, _vertexCount - 1, _vertexCount - 2);
    }

    private void AddVertex(Vector3 place, Vector3 normal, Vector2 uv, uint color) =>
        _vertices[_vertexCount++] = new SurfaceVertex(place, normal, uv, color);

    private void AddSquare(int a, int b, int c, int d)
    {
        ReadOnlySpan<int> corners = [a, b, c, a, c, d];
        corners.CopyTo(_indices.AsSpan(_indexCount));
        _indexCount += 6;
    }

    private void Reserve()
    {
        if (_vertexCount + 4 > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(64, _vertices.Length * 2));
        if (_indexCount + 6 > _indices.Length)
            Array.Resize(ref _indices, Math.Max(96, _indices.Length * 2));
    }

    internal GpuMesh Finish()
    {
        if (_gpu is not { IsAlive: true })
            _gpu = new GpuMesh(changing: true);
        _gpu.Write(_vertices.AsSpan(0, _vertexCount), _indices.AsSpan(0, _indexCount));
        return _gpu;
    }
}
