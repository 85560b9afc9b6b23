namespace Tamsel.Engine;

/// <summary>The objects to destroy at the end of this frame or after a delay.</summary>
internal static class Destructions
{
    private static readonly List<EngineObject> _due = [];
    private static readonly List<(EngineObject What, double When)> _later = [];
    private static readonly List<SceneObject> _dead = [];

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
            _later.Add((what, Clock.Time + seconds));
    }

    /// <summary>Takes a destroyed tree apart at the end of the frame: until then, a loop may still go through its lists.</summary>
    internal static void TakeApartLater(SceneObject tree) => _dead.Add(tree);

    internal static void Run()
    {
        for (int i = _later.Count - 1; i >= 0; i--)
        {
            if (Clock.Time < _later[i].When)
                continue;
            AtEndOfFrame(_later[i].What);
            _later.RemoveAt(i);
        }
        // OnDestroy callbacks may destroy more objects. Those are added to the list and destroyed in this frame too.
        for (int i = 0; i < _due.Count; i++)
            _due[i].DestroyNow();
        _due.Clear();
        TakeApart();
    }

    private static void TakeApart()
    {
        foreach (var tree in _dead)
            tree.TakeApart();
        _dead.Clear();
    }

    internal static void Clear()
    {
        _due.Clear();
        _later.Clear();
        TakeApart();
    }
}
