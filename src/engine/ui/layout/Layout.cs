namespace Tamsel.Engine;

/// <summary>
/// Updates the sizes and positions of interface elements before each frame is drawn. Widths are measured and set first, then
/// heights. Only elements marked as changed, and those that depend on them, are updated.
/// </summary>
public static class Layout
{
    private const int MaxRounds = 20;

    private static readonly List<Rect> _roots = [];
    private static readonly List<Rect> _round = [];
    private static readonly List<Rect> _resized = [];
    private static readonly List<Rect> _resizedRound = [];
    private static Rect? _lastCulprit; // the element that the last warning was about

    /// <summary>True while elements are being measured and placed.</summary>
    public static bool IsRunning { get; private set; }

    /// <summary>
    /// Call when the element needs another size than before, or has other children. The element and everything that depends on
    /// its size are laid out before the next frame is drawn.
    /// </summary>
    public static void Mark(Rect element)
    {
        var at = element;
        while (!at.LayoutStale)
        {
            at.LayoutStale = true;
            at.KnownSizes = 0;
            if (at.ParentRect is not { } parent || !parent.Arranges)
            {
                _roots.Add(at);
                return;
            }
            at = parent;
        }
    }

    /// <summary>Updates the element and everything below it at once, instead of before the next frame.</summary>
    public static void RebuildNow(Rect element)
    {
        if (IsRunning)
            return;
        Mark(element);
        Run(element);
    }

    /// <summary>The size that an element's components request together; never negative.</summary>
    public static LayoutSize SizeOf(Rect element, int axis)
    {
        // New children don't have their width yet. Their heights would be wrong, and kept.
        if (element.LayoutStale && !IsRunning)
            Run(element);
        int known = 1 << axis;
        if ((element.KnownSizes & known) == 0)
        {
            element.RequestedSizes[axis] = Measure(element, axis);
            element.KnownSizes |= known;
        }
        return element.RequestedSizes[axis];
    }

    private static LayoutSize Measure(Rect element, int axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        var (minRank, preferredRank, flexibleRank) = (int.MinValue, int.MinValue, int.MinValue);
        var components = element.SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not IMeasured measured || !components[i].IsOn)
                continue;
            var size = measured.Measure(axis);
            int rank = measured.LayoutPriority;
            Take(size.Min, rank, ref min, ref minRank);
            Take(size.Preferred, rank, ref preferred, ref preferredRank);
            Take(size.Flexible, rank, ref flexible, ref flexibleRank);
        }
        return new LayoutSize(min, MathF.Max(min, preferred), flexible);

        static void Take(float value, int rank, ref float best, ref int bestRank)
        {
            if (value < 0 || rank < bestRank)
                return;
            best = rank == bestRank ? MathF.Max(best, value) : value;
            bestRank = rank;
        }
    }

    internal static void Resized(Rect element) => _resized.Add(element);

    internal static void Run() => Run(null);

    /// <param name="below">Updates only this element and what is below it; the rest waits for the next frame.</param>
    private static void Run(Rect? below)
    {
        IsRunning = true;
        try
        {
            int rounds = 0;
            while (TakeRound(_resized, _resizedRound, null) | TakeRound(_roots, _round, below))
            {
                if (++rounds > MaxRounds)
                {
                    GiveUp(_round.Count > 0 ? _round[0] : _resizedRound[0]);
                    break;
                }
                // Resized elements come first, because a new width can change the size that an element requests.
                foreach (var element in _resizedRound)
                    NotifyResized(element);
                foreach (var root in _round)
                    Settle(root);
                _round.Clear();
                _resizedRound.Clear();
            }
        }
        finally
        {
            _round.Clear();
            _resizedRound.Clear();
            IsRunning = false;
        }
    }

    /// <summary>Postpones the rest to the next frame, so that elements that never settle don't freeze the game.</summary>
    private static void GiveUp(Rect culprit)
    {
        _resized.AddRange(_resizedRound);
        _roots.AddRange(_round);
        if (_lastCulprit == culprit)
            return;
        _lastCulprit = culprit;
        Log.Warning($"The layout does not settle: {culprit.Path} changes with every pass. Probably two components set its size.", culprit);
    }

    private static bool TakeRound(List<Rect> waiting, List<Rect> round, Rect? below)
    {
        if (waiting.Count == 0)
            return false;
        if (below is null)
        {
            round.AddRange(waiting);
            waiting.Clear();
            return true;
        }
        int kept = 0;
        for (int i = 0; i < waiting.Count; i++)
        {
            var element = waiting[i];
            if (element.SceneObject.IsBelowOrSame(below.SceneObject) || below.SceneObject.IsBelowOrSame(element.SceneObject))
                round.Add(element);
            else
                waiting[kept++] = element;
        }
        waiting.RemoveRange(kept, waiting.Count - kept);
        return round.Count > 0;
    }

    private static void NotifyResized(Rect element)
    {
        if (!element.TakeResize(out bool widthChanged) || !element.SceneObject.IsLive)
            return;
        element.Graphic.OrNull()?.MarkMesh();
        var components = element.SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (component is IResizeHandler handler && component.IsOn)
            {
                try
                {
                    handler.OnResized();
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, component);
                }
            }
        }
        // If the layout itself has just set this size, there is nothing more to do.
        if (element.Size != element.SettledSize && (widthChanged || element.Arranges) && element.TakesPartInLayout)
            Mark(element);
    }

    private static void Settle(Rect root)
    {
        if (!root.LayoutStale)
            return;
        if (!root.SceneObject.IsLive)
        {
            root.LayoutStale = false;
            return;
        }
        Settle(root, 0);
        Settle(root, 1);
    }

    /// <summary>Updates one axis of an element and everything below it.</summary>
    /// <returns>True if any size has changed.</returns>
    private static bool Settle(Rect element, int axis)
    {
        ForEach<IFitter>(element, axis, static (part, axis) => part.Fit(axis));
        ForEach<IArranger>(element, axis, static (part, axis) => part.Arrange(axis));
        float size = element.Size[axis];
        bool changed = size != element.SettledSize[axis];
        element.SettledSize[axis] = size;
        if (axis == 1)
            element.LayoutStale = false;
        bool arranges = element.Arranges;
        var children = element.SceneObject.ChildList;
        for (int i = 0; i < children.Count; i++)
        {
            if (!children[i].ActiveSelf || children[i].Transform is not Rect child)
                continue;
            if (child.LayoutStale || arranges && child.Size[axis] != child.SettledSize[axis])
                changed |= Settle(child, axis);
        }
        if (changed && axis == 0)
        {
            // Heights can depend on widths. Even if this element's own width is the same, its heights have to be updated.
            element.KnownSizes &= ~2;
            element.LayoutStale = true;
        }
        return changed;
    }

    private static void ForEach<T>(Rect element, int axis, Action<T, int> call) where T : class
    {
        var components = element.SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (component is not T part || !component.IsOn)
                continue;
            try
            {
                call(part, axis);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    internal static void Clear()
    {
        _roots.Clear();
        _resized.Clear();
        _lastCulprit = null;
    }
}
