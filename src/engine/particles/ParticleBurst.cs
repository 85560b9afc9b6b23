namespace Tamsel.Engine;

/// <summary>Emits many particles at once at certain times of an effect's run.</summary>
[Authored]
public sealed class ParticleBurst
{
    /// <summary>When the first burst happens, in seconds after the start of the run.</summary>
    public float Time;

    public int Least = 10, Most = 10;

    /// <summary>The number of bursts. 0 repeats them until the run ends.</summary>
    public int Cycles = 1;

    /// <summary>Seconds between two bursts.</summary>
    public float Interval = 1;

    /// <summary>The number of bursts in a period of the run. The end of the period is not included.</summary>
    internal int CountBetween(float from, float to)
    {
        int most = Cycles > 0 ? Cycles : int.MaxValue;
        return Before(to) - Before(from);

        int Before(float time) => time <= Time ? 0 : Interval <= 0 ? Math.Min(Math.Max(Cycles, 1), most)
            : (int)Math.Min(most, Math.Ceiling((time - Time) / (double)Interval));
    }
}
