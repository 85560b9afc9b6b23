/// <summary>
/// Whatever the server and the rules of games leave to chance. Tests repeat the same numbers. Secrets need numbers that nobody can guess, and
/// come from elsewhere.
/// </summary>
public static class RandomNumbers
{
    public static Random Shared { get; private set; } = Random.Shared;

    /// <summary>Gives the same numbers after each call with the same seed.</summary>
    public static void Seed(int seed) => Shared = new RepeatableRandom(seed);

    /// <summary>Several threads of the server may ask at the same time.</summary>
    private sealed class RepeatableRandom(int seed) : Random(seed)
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
}
