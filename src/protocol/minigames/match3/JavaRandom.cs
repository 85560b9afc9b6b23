namespace MimicJava;

/// <summary>Draws the same numbers from a seed as Java's generator, so that client and server build the same boards.</summary>
public sealed class JavaRandom
{
    private const long Multiplier = 0x5DEECE66D, Addend = 0xB, Mask = (1L << 48) - 1;

    private long _seed;
    private double _nextNextGaussian;
    private bool _haveNextNextGaussian;

    public JavaRandom(long seed) => SetSeed(seed, true);

    /// <summary>The state. To restore it later, pass it to <see cref="SetSeed"/> without hashing.</summary>
    public long Seed => _seed;

    public void SetSeed(long seed, bool seedNeedsHashing)
    {
        _seed = seedNeedsHashing ? (seed ^ Multiplier) & Mask : seed;
        _haveNextNextGaussian = false;
    }

    public int Next(int bits)
    {
        _seed = (_seed * Multiplier + Addend) & Mask;
        return (int)(_seed >> (48 - bits));
    }

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public int NextInt() => Next(32);

    /// <summary>Draws a number from 0 to below the bound.</summary>
    public int NextInt(int bound)
    {
        if (bound < 1)
            throw new ArgumentException("n must be positive");
        if ((bound & -bound) == bound)
            return (int)((bound * (long)Next(31)) >> 31);
        int bits, value;
        do
        {
            bits = Next(31);
            value = bits % bound;
        }
        // The sum overflows for the last numbers, which would make the first results likelier than the others.
        while (unchecked(bits - value + (bound - 1)) < 0);
        return value;
    }

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public long NextLong() => ((long)Next(32) << 32) + Next(32);

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public bool NextBool() => Next(1) != 0;

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public float NextFloat() => Next(24) / (float)(1 << 24);

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public double NextDouble() => (((long)Next(26) << 27) + Next(27)) * (1.0 / (1L << 53));

    [NotYetUsed("The game's rules draw only numbers below a bound.")]
    public double NextGaussian()
    {
        if (_haveNextNextGaussian)
        {
            _haveNextNextGaussian = false;
            return _nextNextGaussian;
        }
        double p, q, s;
        do
        {
            p = 2 * NextDouble() - 1;
            q = 2 * NextDouble() - 1;
            s = p * p + q * q;
        }
        while (s is >= 1 or 0);
        double m = Math.Sqrt(-2 * Math.Log(s) / s);
        (_nextNextGaussian, _haveNextNextGaussian) = (q * m, true);
        return p * m;
    }
}
