/// <summary>Glowing runes: the picture's bright parts pulse.</summary>
public class RuneGlow : Behaviour
{
    /// <summary>All runes pulse together.</summary>
    private static float t;

    public PictureFinish? runeGlow;
    public float bloomValueMin = 10;
    public float bloomValueMax = 40;

    /// <summary>One way takes 1 / this seconds.</summary>
    public float glowTime = 0.5f;
    private BloomStep? bloomLayer;

    protected override void OnStart() => bloomLayer = runeGlow.OrNull()?.Bloom;

    protected override void OnUpdate()
    {
        if (bloomLayer is not null)
            bloomLayer.Intensity = Maths.Lerp(bloomValueMin, bloomValueMax, Maths.Clamp01(t));
        t += glowTime * Clock.DeltaTime;
        if (t <= 1)
            return;
        (bloomValueMin, bloomValueMax) = (bloomValueMax, bloomValueMin);
        t = 0;
    }
}
