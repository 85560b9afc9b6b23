using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// All visuals that are switched on. Their bounding boxes are in one array, so that cameras find the visible ones quickly.
/// </summary>
internal static class VisualWorld
{
    private static readonly List<Transform> _moved = [];
    private static Visual[] _visuals = new Visual[256];
    private static Box[] _boxes = new Box[256];
    private static int _count;

    private struct Box
    {
        internal Vector3 Center, Extents;

        /// <summary>See <see cref="Visual.BoundsPeriod"/>.</summary>
        internal int Period;
    }

    /// <summary>Counts the drawn frames.</summary>
    internal static int FrameNumber { get; private set; }

    /// <summary>
    /// Counts the frames in which a camera has looked at the world. In other frames, such as while a land is loading, nobody asks what has
    /// moved. So the frames since an object was added don't tell whether a move belongs to its first placement.
    /// </summary>
    private static int _seenFrames;
    private static int _lastSeenFrame = -1;

    /// <summary>How often an object has come to rest. It tells that one has moved and come to rest again between two checks.</summary>
    private static int _settled;

    internal static void Add(Visual visual)
    {
        if (_count == _visuals.Length)
        {
            Array.Resize(ref _visuals, _count * 2);
            Array.Resize(ref _boxes, _count * 2);
        }
        visual.Index = _count;
        _visuals[_count] = visual;
        _count++;
        visual.Transform.Watch(MoveChannels.Drawing);
        visual.Stands = visual is MeshVisual;
        visual.AddedAt = _seenFrames;
        if (visual.Stands)
            StandingShadows.StandingChanged();
        Measure(visual);
    }

    internal static void Remove(Visual visual)
    {
        int index = visual.Index;
        if (index < 0)
            return;
        _count--;
        _visuals[index] = _visuals[_count];
        _boxes[index] = _boxes[_count];
        _visuals[index].Index = index;
        _visuals[_count] = null!;
        visual.Index = -1;
        if (visual.Stands)
            StandingShadows.StandingChanged();
    }

    /// <summary>See <see cref="Visual.Settle"/>.</summary>
    internal static void Settle(Visual visual)
    {
        if (visual.Index < 0 || visual is not MeshVisual)
            return;
        // "Stands" is updated later in the frame, so it may still be true for an object that has just moved.
        if (visual.Stands && !IsNew(visual) && !visual.Transform.HasReported(MoveChannels.Drawing))
            return;
        (visual.Stands, visual.AddedAt) = (true, _seenFrames);
        _settled++;
        StandingShadows.StandingChanged();
    }

    /// <summary>The visuals that cast shadows and have not moved since they were switched on or settled.</summary>
    internal static IEnumerable<Visual> Standing
    {
        get
        {
            for (int i = 0; i < _count; i++)
            {
                if (_visuals[i] is { Stands: true, CastsShadow: true } visual)
                    yield return visual;
            }
        }
    }

    /// <summary>A number that changes when a standing object appears, disappears, leaves its place or settles.</summary>
    internal static int MarkOfStanding()
    {
        int mark = _settled;
        foreach (var visual in Standing)
            mark += RuntimeHelpers.GetHashCode(visual);
        return mark;
    }

    /// <summary>Updates the bounding box of a visual.</summary>
    internal static void Measure(Visual visual)
    {
        if (visual.Index < 0)
            return;
        var bounds = visual.Bounds;
        ref var box = ref _boxes[visual.Index];
        box.Center = bounds.Center;
        box.Extents = bounds.Extents;
        box.Period = visual.BoundsPeriod;
    }

    internal static void BeginFrame() => FrameNumber++;

    /// <summary>Whether an object is in its first frame. It is still being put into its place then, so moves don't count.</summary>
    private static bool IsNew(Visual visual) => _seenFrames <= visual.AddedAt + 1;

    /// <summary>Updates the boxes of all visuals that have moved or changed.</summary>
    internal static void Refresh()
    {
        if (_lastSeenFrame != FrameNumber)
            (_lastSeenFrame, _seenFrames) = (FrameNumber, _seenFrames + 1);
        MoveReports.Drain(MoveChannels.Drawing, _moved);
        foreach (var moved in _moved)
        {
            var components = moved.SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is not Visual visual)
                    continue;
                Measure(visual);
                if (visual.Stands && !IsNew(visual))
                {
                    visual.Stands = false;
                    StandingShadows.StandingChanged();
                }
            }
        }
        _moved.Clear();
        for (int i = 0; i < _count; i++)
        {
            // Adding the index lets each frame measure another part of the boxes.
            int period = _boxes[i].Period;
            if (period > 0 && (i + FrameNumber) % period == 0)
                Measure(_visuals[i]);
        }
    }

    /// <summary>The distance from a point to a visual's bounding box. 0 inside the box.</summary>
    internal static float DistanceTo(Visual visual, Vector3 point)
    {
        ref var box = ref _boxes[visual.Index];
        return Vector3.Max(Vector3.Abs(point - box.Center) - box.Extents, Vector3.Zero).Length();
    }

    /// <summary>Half the diagonal of a visual's bounding box.</summary>
    internal static float SizeOf(Visual visual) => _boxes[visual.Index].Extents.Length();

    /// <summary>The bounding box of several visuals.</summary>
    internal static Bounds Around(List<Visual> visuals)
    {
        var all = Bounds.Empty;
        foreach (var visual in visuals)
        {
            ref var box = ref _boxes[visual.Index];
            all.Add(new Bounds(box.Center - box.Extents, box.Center + box.Extents));
        }
        return all;
    }

    /// <summary>Adds the visuals that are inside a frustum and on one of the layers to a list.</summary>
    internal static void Find(in Frustum frustum, LayerMask layers, List<Visual> into)
    {
        for (int i = 0; i < _count; i++)
        {
            ref var box = ref _boxes[i];
            if (frustum.Sees(box.Center, box.Extents) && layers.Has(_visuals[i].SceneObject.Layer))
                into.Add(_visuals[i]);
        }
    }

    internal static void Clear()
    {
        for (int i = 0; i < _count; i++)
            _visuals[i].Index = -1;
        Array.Clear(_visuals);
        _count = 0;
    }
}
