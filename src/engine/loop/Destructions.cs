namespace Tamsel.Engine;

/// <summary>What dies at the end of a frame, now or later.</summary>
internal static class Destructions
{
    private static readonly List<EngineObject> _due = [];
    private static readonly List<(EngineObject What, double When)> _later = [];

    internal static void AtEndOfFrame(EngineObject what)
    {
        if (!what.IsDead)
            _due.Add(what);
    }

    internal static void After(EngineObject what, float seconds)
    {
        if (seconds <= 0)
            AtEndOfFrame(what);
        else if (!what.IsDead)
            _later.Add((what, Clock.ExactTime + seconds));
    }

    internal static void Run()
    {
        for (int i = _later.Count - 1; i >= 0; i--)
        {
            if (Clock.ExactTime < _later[i].When)
                continue;
            AtEndOfFrame(_later[i].What);
            _later.RemoveAt(i);
        }
        // Destroy callbacks may destroy more: those die in this frame too.
        for (int i = 0; i < _due.Count; i++)
            _due[i].DestroyNow();
        _due.Clear();
    }

    internal static void Clear()
    {
        _due.Clear();
        _later.Clear();
    }
}
