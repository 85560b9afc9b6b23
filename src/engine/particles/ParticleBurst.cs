namespace Tamsel.Engine;

/// <summary>Many particles at once, at a time of the effect's run.</summary>
[Authored]
public sealed class ParticleBurst
{
    /// <summary>Seconds after the effect's start.</summary>
    public float Time;

    public int Least = 10, Most = 10;

    /// <summary>How often it comes; 0: until the run ends.</summary>
    public int Cycles = 1;

    /// <summary>Seconds from one to the next.</summary>
    public float Interval = 1;

    /// <summary>How often it falls into a stretch of time, the end not included.</summary>
    internal int CountBetween(float from, float to)
    {
        int most = Cycles > 0 ? Cycles : int.MaxValue;
        return Before(to) - Before(from);

        int Before(float time) => time <= Time ? 0 : Interval <= 0 ? Math.Min(Math.Max(Cycles, 1), most)
            : (int)Math.Min(most, Math.Ceiling((time - Time) / (double)Interval));
    }
}
