namespace Tamsel.Engine;

/// <summary>Sky, fog and the light that comes from everywhere, for one scene. Cameras show the active scene's.</summary>
public sealed class Atmosphere : Component
{
    private static readonly List<Atmosphere> _on = [];
    private static Atmosphere _plain = new();

    /// <summary>Light on what faces up, sideways and down.</summary>
    public Color SkyLight = new(0.60f, 0.68f, 0.82f), SideLight = new(0.57f, 0.60f, 0.71f), GroundLight = new(0.55f, 0.49f, 0.46f);

    /// <summary>Far things fade into the fog's colour.</summary>
    public bool HasFog = true;

    public Color FogColor = new(0.78f, 0.92f, 0.98f);

    /// <summary>Where the fog begins, and where nothing else is seen any more.</summary>
    public float FogStart = 40, FogEnd = 300;

    /// <summary>Drawn by cameras that clear to the sky; without one it is a fair day.</summary>
    public Material? Sky;

    internal static readonly Material FairSky = new("Tamsel/Sky");

    /// <summary>What cameras show now; never none. It can be changed in place.</summary>
    public static Atmosphere Current
    {
        get
        {
            foreach (var one in _on)
            {
                if (one.SceneObject.Scene == Scenes.Active)
                    return one;
            }
            return _on.Count > 0 ? _on[0] : _plain;
        }
    }

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    internal static void Reset()
    {
        _on.Clear();
        _plain = new Atmosphere();
    }
}
