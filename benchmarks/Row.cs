namespace Tamsel.Benchmarks;

/// <summary>
/// One line of the result table. To add one, write a class: a <see cref="Ratio"/> compares a time with
/// a reference time, and <see cref="Allocations"/> counts the bytes that a frame allocates.
/// </summary>
internal abstract class Row
{
    internal abstract string What { get; }
    internal virtual string Against => "–";

    /// <summary>The largest result that passes.</summary>
    internal abstract double Aim { get; }

    /// <summary>False if the measurement draws, and so needs a graphics device.</summary>
    internal virtual bool Headless => true;

    /// <summary>Measures. The engine has just been started for this row.</summary>
    internal abstract (double Result, string Details) Measure();
}
