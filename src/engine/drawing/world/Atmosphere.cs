using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Sky, fog and the light that comes from everywhere, for one scene. The active scene's one is shown.</summary>
public sealed class Atmosphere : Component
{
    /// <summary>Light on what faces up, sideways and down.</summary>
    public Color SkyLight = new(0.62f, 0.72f, 0.86f), SideLight = new(0.55f, 0.58f, 0.66f), GroundLight = new(0.42f, 0.38f, 0.36f);

    /// <summary>Far things fade into the fog's colour.</summary>
    public bool HasFog = true;

    public Color FogColor = new(0.72f, 0.86f, 0.96f);

    /// <summary>Where the fog begins, and where nothing else is seen any more.</summary>
    public float FogStart = 40, FogEnd = 400;

    /// <summary>Drawn by cameras that clear to the sky.</summary>
    public Material? Sky;

    /// <summary>What cameras show now; never none. It can be changed in place.</summary>
    public static Atmosphere Current => throw new NotImplementedException();
}
