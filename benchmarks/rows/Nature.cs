namespace Tamsel.Benchmarks;

/// <summary>Small animals, wind and bad weather in all lands, against the same views without them. The greatest difference counts.</summary>
internal sealed class Nature : Row
{
    private const int Rounds = 3;
    private static readonly string[] _lands = ["island", "port", "fernhollow", "embercoast"];

    internal override string What => "a frame with animals and bad weather";
    internal override string Against => "the same view without them";
    internal override double Aim => 1.25;
    internal override bool Headless => false;

    internal override (double Result, string Details) Measure()
    {
        var results = _lands.Select(static land => (Land: land, Ratio: Measure(land))).ToArray();
        return (results.Max(static it => it.Ratio), string.Join(", ", results.Select(static it => $"{it.Land} {it.Ratio:0.00}")));
    }

    private static double Measure(string land)
    {
        Island.Load(land);
        SceneObject[] nature = [.. new[] { "SmallAnimals", "Air", "Weather" }.Select(static name => Objects.Find(name)!)];
        var falling = nature[^1].GetAllInChildren<ParticleEffect>();
        double with = double.MaxValue, without = double.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            Show(nature, true);
            falling.ForEach(static effect => effect.Play());
            for (int frame = 0; frame < 60; frame++)
                GameLoop.Frame(0.02f);
            if (falling.Sum(static effect => effect.Count) < 100)
                throw new InvalidOperationException($"Nothing falls from the sky in \"{land}\".");
            with = Math.Min(with, Island.Time());
            Show(nature, false);
            without = Math.Min(without, Island.Time());
        }
        return with / without;
    }

    private static void Show(SceneObject[] nature, bool isShown)
    {
        foreach (var it in nature)
            it.SetActive(isShown);
    }
}
