using System.Numerics;

namespace Tamsel.Engine;

/// <summary>All visuals that are on, with their boxes side by side, so that choosing what a camera sees touches little memory.</summary>
internal static class VisualWorld
{
    private static readonly List<Transform> _moved = [];
    private static Visual[] _visuals = new Visual[256];
    private static Box[] _boxes = new Box[256];
    private static int _count;

    private struct Box
    {
        internal Vector3 Center, Extents;
        /// <summary>The box follows more than the transform and is measured before each drawing.</summary>
        internal bool Lives;
    }

    /// <summary>Counts the frames in which cameras looked.</summary>
    internal static int Looks { get; private set; }

    internal static void Add(Visual visual)
    {
        if (_count == _visuals.Length)
        {
            Array.Resize(ref _visuals, _count * 2);
            Array.Resize(ref _boxes, _count * 2);
        }
        visual.Place = _count;
        _visuals[_count] = visual;
        _count++;
        visual.Transform.Watch(MoveChannels.Drawing);
        Measure(visual);
    }

    internal static void Remove(Visual visual)
    {
        int place = visual.Place;
        if (place < 0)
            return;
        _count--;
        _visuals[place] = _visuals[_count];
        _boxes[place] = _boxes[_count];
        _visuals[place].Place = place;
        _visuals[_count] = null!;
        visual.Place = -1;
    }

    internal static void Measure(Visual visual)
    {
        if (visual.Place < 0)
            return;
        var bounds = visual.Bounds;
        ref var box = ref _boxes[visual.Place];
        box.Center = bounds.Center;
        box.Extents = bounds.Extents;
        box.Lives = visual.Lives;
    }

    internal static void BeginFrame() => Looks++;

    /// <summary>Brings the boxes in line with everything that has moved.</summary>
    internal static void Refresh()
    {
        MoveReports.Drain(MoveChannels.Drawing, _moved);
        foreach (var moved in _moved)
        {
            var components = moved.SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is Visual visual)
                    Measure(visual);
            }
        }
        _moved.Clear();
        for (int i = 0; i < _count; i++)
        {
            if (_boxes[i].Lives)
                Measure(_visuals[i]);
        }
    }

    /// <summary>From a point to the nearest side of a visual's box; 0 inside.</summary>
    internal static float DistanceTo(Visual visual, Vector3 point)
    {
        ref var box = ref _boxes[visual.Place];
        return Vector3.Max(Vector3.Abs(point - box.Center) - box.Extents, Vector3.Zero).Length();
    }

    /// <summary>Half the diagonal of a visual's box.</summary>
    internal static float SizeOf(Visual visual) => _boxes[visual.Place].Extents.Length();

    /// <summary>The box around all of these.</summary>
    internal static Bounds Around(List<Visual> visuals)
    {
        var all = Bounds.Empty;
        foreach (var visual in visuals)
        {
            ref var box = ref _boxes[visual.Place];
            all.Add(new Bounds(box.Center - box.Extents, box.Center + box.Extents));
        }
        return all;
    }

    /// <summary>Appends what lies in a space and on one of the layers.</summary>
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
            _visuals[i].Place = -1;
        Array.Clear(_visuals);
        _count = 0;
    }
}
