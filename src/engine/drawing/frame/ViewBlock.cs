using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>The data about a picture that all shaders get. Must match the block "View" in view.glsl, field by field.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewBlock
{
    internal const int MaxLights = 32;

    internal Matrix4x4 ViewProjection, ShadowPlace;

    /// <summary>The camera's position. W is the game time.</summary>
    internal Vector4 Eye;

    /// <summary>
    /// The directions of the picture. The ray through the point (x, y), each from -1 to 1, is ahead + x * right + y * up. W of Right is
    /// the near plane, W of Up the far plane.
    /// </summary>
    internal Vector4 Ahead, Right, Up;

    /// <summary>Points towards the sun. W: how far from surfaces the shadow map is read, so that they don't shade themselves.</summary>
    internal Vector4 SunDirection;

    internal Vector4 SunColor;

    internal Vector4 SkyLight, SideLight, GroundLight;

    /// <summary>W is 1 with fog and 0 without.</summary>
    internal Vector4 FogColor;

    /// <summary>X: where the fog begins. Y: 1 divided by its depth. Z: the number of lamps.</summary>
    internal Vector4 FogRange;

    internal Lights LightPlaces, LightColors, LightAxes;

    [InlineArray(MaxLights)]
    internal struct Lights
    {
        private Vector4 _first;
    }
}
