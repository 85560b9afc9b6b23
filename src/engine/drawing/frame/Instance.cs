using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>What a shader knows of one object in a draw call; four rows of the table "Instances".</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Instance
{
    /// <summary>Each gives one coordinate in the world of a point (x, y, z, 1).</summary>
    internal Vector4 X, Y, Z;

    /// <summary>Row of the material, first row of the joints, alpha (negative: no shadow falls on it), and colour as one whole number.</summary>
    internal Vector4 About;

    internal Instance(in Matrix4x4 place)
    {
        X = new Vector4(place.M11, place.M21, place.M31, place.M41);
        Y = new Vector4(place.M12, place.M22, place.M32, place.M42);
        Z = new Vector4(place.M13, place.M23, place.M33, place.M43);
        About = new Vector4(0, 0, 1, 0xFFFFFF);
    }

    internal Instance(in Matrix4x4 place, Color tint) : this(place) => (About.Z, About.W) = (tint.A, tint.Packed >> 8);
}
