using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>What all shaders know of a picture: the block "View" of view.glsl, field for field.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewBlock
{
    internal const int MaxLights = 8;

    internal Matrix4x4 ViewProjection, ShadowPlace;

    /// <summary>The camera's place, and the game's time.</summary>
    internal Vector4 Eye;

    /// <summary>Axes of the picture: the ray through (x, y) from -1 to 1 is ahead + x * right + y * up. Their last numbers are the near and the far plane.</summary>
    internal Vector4 Ahead, Right, Up;

    /// <summary>Towards the sun; w is how dark shadows are.</summary>
    internal Vector4 SunDirection;

    /// <summary>w is 1 over the shadow map's side.</summary>
    internal Vector4 SunColor;

    internal Vector4 SkyLight, SideLight, GroundLight;

    /// <summary>w is 0 without fog.</summary>
    internal Vector4 FogColor;

    /// <summary>Where fog begins, 1 over its depth, lights that shine.</summary>
    internal Vector4 FogRange;

    internal Lights LightPlaces, LightColors, LightAxes;

    [InlineArray(MaxLights)]
    internal struct Lights
    {
        private Vector4 _first;
    }
}
