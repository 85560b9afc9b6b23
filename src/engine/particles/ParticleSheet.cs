using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// The flat pictures and trails of all particles in one picture. All effects share it, so that it is sent to the graphics device only once.
/// Each of its squares has four corners of its own. So the list of corners for the triangles is always the same.
/// </summary>
internal sealed class ParticleSheet
{
    private SurfaceVertex[] _vertices = [];
    private int _count, _uploadedSquares;
    private GpuMesh? _gpu;

    internal GpuMesh Mesh
    {
        get
        {
            if (_gpu is not { IsAlive: true })
                (_gpu, _uploadedSquares) = (new GpuMesh(changing: true), 0);
            return _gpu;
        }
    }

    /// <summary>The number of squares so far.</summary>
    internal int Count => _count / 4;

    internal void Begin() => _count = 0;

    /// <summary>Adds some squares.</summary>
    /// <returns>Their corners, to be filled. Only valid until the next call.</returns>
    internal Span<SurfaceVertex> Add(int squares)
    {
        int first = _count;
        _count += squares * 4;
        if (_count > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(_count * 2, 1024));
        return _vertices.AsSpan(first, squares * 4);
    }

    /// <summary>Fills the corners of a flat picture.</summary>
    /// <param name="right">From the middle of the picture to its right side.</param>
    /// <param name="up">From the middle of the picture to its upper side.</param>
    internal static void Set(Span<SurfaceVertex> corners, Vector3 middle, Vector3 right, Vector3 up, uint normal, uint color)
    {
        Set(out corners[3], middle + right - up, normal, Vector2.UnitX, color);
        Set(out corners[2], middle + right + up, normal, Vector2.One, color);
        Set(out corners[1], middle - right + up, normal, Vector2.UnitY, color);
        Set(out corners[0], middle - right - up, normal, Vector2.Zero, color);
    }

    /// <summary>Fills a corner in its place. Copying a finished one there would take several times as long.</summary>
    /// <param name="normal">A result of <see cref="SurfaceVertex.Pack"/>.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static void Set(out SurfaceVertex corner, Vector3 place, uint normal, Vector2 uv, uint color)
    {
        Unsafe.SkipInit(out corner);
        corner.Place = place;
        corner.Normal = normal;
        corner.Uv = uv;
        corner.Color = BinaryPrimitives.ReverseEndianness(color);
    }

    /// <summary>All squares from a number on.</summary>
    internal MeshPart PartFrom(int first) => new(first * 6, (Count - first) * 6);

    /// <summary>Sends the squares to the graphics device.</summary>
    internal void Upload()
    {
        if (_count == 0)
            return;
        var mesh = Mesh;
        if (Count <= _uploadedSquares)
        {
            mesh.Write(_vertices.AsSpan(0, _count));
            return;
        }
        _uploadedSquares = _vertices.Length / 4;
        int[] corners = new int[_uploadedSquares * 6];
        ReadOnlySpan<int> triangles = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = i / 6 * 4 + triangles[i % 6];
        mesh.Write(_vertices.AsSpan(0, _count), corners);
    }
}
