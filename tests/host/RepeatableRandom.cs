namespace Tamsel.Tests;

/// <summary>Gives the same numbers for the same seed, also to several threads of the server at the same time.</summary>
internal sealed class RepeatableRandom(int seed) : Random(seed)
{
    private readonly Lock _gate = new();

    public override int Next()
    {
        lock (_gate)
            return base.Next();
    }

    public override int Next(int minValue, int maxValue)
    {
        lock (_gate)
            return base.Next(minValue, maxValue);
    }

    protected override double Sample()
    {
        lock (_gate)
            return base.Sample();
    }
}
