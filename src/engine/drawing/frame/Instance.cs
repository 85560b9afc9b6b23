using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>The data of one object in a draw call. Shaders read it as four rows of the table "Instances".</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct Instance
{
    /// <summary>The rows of the matrix from the mesh to the world. The product of X and a point (x, y, z, 1) is the point's x in the world.</summary>
    internal Vector4 X, Y, Z;

    /// <summary>
    /// X: the row of the material. Y: the first row of the joints. Z: the alpha, negative if the object gets no shadows. W: the colour
    /// as a whole number.
    /// </summary>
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
