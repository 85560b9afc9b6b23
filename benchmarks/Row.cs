namespace Tamsel.Benchmarks;

/// <summary>
/// One line of the table. A new one is a class that says what it measures: <see cref="Ratio"/> for a time against
/// another's, <see cref="Allocations"/> for bytes a frame.
/// </summary>
internal abstract class Row
{
    internal abstract string What { get; }
    internal virtual string Against => "–";

    /// <summary>The result may be at most this.</summary>
    internal abstract double Aim { get; }

    /// <summary>False for rows that draw.</summary>
    internal virtual bool Headless => true;

    /// <summary>Called in a fresh engine.</summary>
    internal abstract (double Result, string Details) Measure();
}
