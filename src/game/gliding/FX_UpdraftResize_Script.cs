/// <summary>Adapts the particle effects of an updraft to its size.</summary>
public class FX_UpdraftResize_Script : BehaviourBase
{
    /// <summary>The object with the <see cref="WindUpdraft"/>.</summary>
    public SceneObject? CollisionVolumeObject;
    public ParticleEffect? Hoops;
    public ParticleEffect? Streaks;
    public ParticleEffect? Puffs;
    public ParticleEffect? Diamonds;
    public ParticleEffect? DiamondsGlow;
    /// <summary>
    /// Effects that are not set are skipped, each on its own.
    /// </summary>
    public ParticleEffect? BaseCurve;

    // Each value of an effect is slope * scale + offset. The scale is the updraft's height, for names with "_w_" and from Diamonds on its radius.
    public float HoopsSlope_Life = 0.8f, HoopsOffset_Life = 0.1f;
    public float HoopsSlope_Length = 12, HoopsOffset_Length = -1;
    public float StreaksSlope_Life = 0.8666667f, StreaksOffset_Life = 0.76666665f;
    public float StreaksSlope_Length = 9.333333f, StreaksOffset_Length = -3.6666667f;
    public float PuffsSlope_Life = 2.2f, PuffsOffset_Life = 0.6f;
    /// <summary>
    /// The two sizes are the width and the second dimension of a hoop. OnStart turns the second
    /// into a share of the first.
    /// </summary>
    public float HoopsSlope_w_Size = 2.6666667f, HoopsOffset_w_Size = 0.6666667f;
    public float HoopsSlope_w_Size2 = 0.6666667f, HoopsOffset_w_Size2 = 0.16666667f;
    public float HoopsSlope_w_Radius = 0.4667f, HoopsOffset_w_Radius = -0.1333f;
    public float DiamondsSlope = 2.6266668f, DiamondsOffset = 1.2466667f;
    public float BaseCurveSlope = 3, BaseCurveOffset = 3;

    /// <summary>
    /// The size is read only once, so an updraft that is scaled later keeps these values. Without a
    /// WindUpdraft the effects stay as they were authored.
    /// </summary>
    protected override void OnStart()
    {
        if (CollisionVolumeObject.OrNull()?.Get<WindUpdraft>() is not { } updraft)
            return;
        float height = updraft.HeightScale, radius = updraft.RadiusScale;
        if (Hoops.Exists())
        {
            // With the default values, a height of 1 gives 0.8 + 0.1 = 0.9, and a height of 2
            // gives 1.7.
            Hoops.Lifetime = CalculateValue(height, HoopsSlope_Life, HoopsOffset_Life);
            Hoops.Shape.Length = CalculateValue(height, HoopsSlope_Length, HoopsOffset_Length);
            Hoops.Shape.Radius = CalculateValue(radius, HoopsSlope_w_Radius, HoopsOffset_w_Radius);
            // Stretch holds the ratio of the two sizes, so wide must not be 0. At radius 1 the
            // defaults give 3.3333 and 0.8333, a ratio of 0.25. Both defaults have this ratio in
            // slope and offset, so it is the same for other radii.
            float wide = CalculateValue(radius, HoopsSlope_w_Size, HoopsOffset_w_Size);
            (Hoops.Size, Hoops.Stretch) = (wide, new Vector3(1, CalculateValue(radius, HoopsSlope_w_Size2, HoopsOffset_w_Size2) / wide, 1));
        }
        if (Streaks.Exists())
        {
            Streaks.Lifetime = CalculateValue(height, StreaksSlope_Life, StreaksOffset_Life);
            // The negative offset makes the length grow faster than the height: 5.6667 at height
            // 1, but 15 at height 2.
            Streaks.Shape.Length = CalculateValue(height, StreaksSlope_Length, StreaksOffset_Length);
        }
        Puffs.OrNull()?.Lifetime = CalculateValue(height, PuffsSlope_Life, PuffsOffset_Life);
        Diamonds.OrNull()?.Shape.Radius = CalculateValue(radius, DiamondsSlope, DiamondsOffset);
        // Shares slope and offset with the diamonds, so that the glow has the same radius as they
        // do, 3.8733 at radius 1.
        DiamondsGlow.OrNull()?.Shape.Radius = CalculateValue(radius, DiamondsSlope, DiamondsOffset);
        BaseCurve.OrNull()?.Shape.Radius = CalculateValue(radius, BaseCurveSlope, BaseCurveOffset);
    }

    private static float CalculateValue(float scale, float slope, float offset) => scale * slope + offset;
}
