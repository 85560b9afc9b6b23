namespace Tamsel.Engine;

/// <summary>The part of a buffer that has changed since it was last sent to the graphics device.</summary>
internal struct Changes
{
    internal int Start { get; private set; }
    internal int End { get; private set; }

    internal readonly bool Any => End > Start;

    internal void Add(int start, int count)
    {
        if (End == 0)
            (Start, End) = (start, start + count);
        else
            (Start, End) = (Math.Min(Start, start), Math.Max(End, start + count));
    }

    internal void Clear() => Start = End = 0;
}
