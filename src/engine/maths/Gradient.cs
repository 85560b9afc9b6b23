namespace Tamsel.Engine;

public record struct GradientKey(float Time, Color Color);

/// <summary>A colour over 0 to 1.</summary>
public sealed class Gradient
{
    public List<GradientKey> Keys = [];

    public Gradient() { }
    public Gradient(params IEnumerable<GradientKey> keys) => Keys = [.. keys];

    public Color Evaluate(float time)
    {
        if (Keys.Count == 0)
            return Color.White;
        for (int i = 0; i < Keys.Count; i++)
        {
            if (Keys[i].Time < time)
                continue;
            return i == 0 ? Keys[0].Color
                : Color.Lerp(Keys[i - 1].Color, Keys[i].Color, Maths.InverseLerp(Keys[i - 1].Time, Keys[i].Time, time));
        }
        return Keys[^1].Color;
    }
}
