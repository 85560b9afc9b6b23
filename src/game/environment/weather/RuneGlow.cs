/// <summary>Makes glowing runes pulse, by changing the bloom of their camera.</summary>
public class RuneGlow : Behaviour
{
    /// <summary>The progress of the pulse, from 0 to 1. All runes share it, so they pulse together.</summary>
    private static float t;

    public PictureFinish? runeGlow;
    public float bloomValueMin = 10;
    public float bloomValueMax = 40;

    /// <summary>Pulses per second, where one pulse goes from dark to bright or back.</summary>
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
