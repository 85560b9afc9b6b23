namespace Tamsel.Engine;

/// <summary>The sky, the fog and the general light of a scene. Cameras use the atmosphere of the active scene.</summary>
public sealed class Atmosphere : Component
{
    /// <summary>Shortened fog begins no nearer.</summary>
    private const float LeastStart = 30;

    private static readonly List<Atmosphere> _on = [];
    private static Atmosphere _default = new();

    /// <summary>The light on surfaces that face up, sideways and down.</summary>
    public Color SkyLight = new(0.60f, 0.68f, 0.82f), SideLight = new(0.57f, 0.60f, 0.71f), GroundLight = new(0.55f, 0.49f, 0.46f);

    /// <summary>If true, distant objects fade into the colour of the fog.</summary>
    public bool HasFog = true;

    /// <summary>Hides the fog of all scenes. The field above stays as it is.</summary>
    public static bool HidesFog;

    /// <summary>Whether the fog is drawn now.</summary>
    public bool ShowsFog => HasFog && !HidesFog;

    public Color FogColor = new(0.78f, 0.92f, 0.98f);

    /// <summary>The distance where the fog begins, and the one where it hides everything.</summary>
    public float FogStart = 40, FogEnd = 300;

    /// <summary>In no scene does the fog end farther away. The values above stay as they are.</summary>
    public static float FarthestFog = float.PositiveInfinity;

    /// <summary>Where the fog begins and ends in the picture.</summary>
    public (float Start, float End) DrawnFog => FogEnd <= FarthestFog
        ? (FogStart, FogEnd)
        : (MathF.Max(LeastStart, FogStart / FogEnd * FarthestFog), FarthestFog);

    /// <summary>
    /// The sun of a stage. While an atmosphere with such a sun exists, it replaces that of the active scene, and no other sun shines. So
    /// things on a stage look the same in every land.
    /// </summary>
    public Light? StageSun;

    /// <summary>The material of the sky. Without one, cameras draw a clear day.</summary>
    public Material? Sky;

    internal static readonly Material FairSky = new("Tamsel/Sky");

    /// <summary>The atmosphere that cameras use now. Its fields can be changed. There is always one.</summary>
    public static Atmosphere Current
    {
        get
        {
            foreach (var atmosphere in _on)
            {
                if (atmosphere.StageSun.Exists())
                    return atmosphere;
            }
            return OfScene;
        }
    }

    /// <summary>The atmosphere of the active scene, also while cameras show a stage. The weather changes this one.</summary>
    public static Atmosphere OfScene
    {
        get
        {
            Atmosphere? other = null;
            foreach (var atmosphere in _on)
            {
                if (atmosphere.StageSun.Exists())
                    continue;
                if (atmosphere.SceneObject.Scene == Scenes.Active)
                    return atmosphere;
                other ??= atmosphere;
            }
            return other ?? _default;
        }
    }

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    internal static void Reset()
    {
        _on.Clear();
        _default = new Atmosphere();
        FarthestFog = float.PositiveInfinity;
        HidesFog = false;
    }
}
