using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// The records that the shader reads: five vectors each, for graphics, carriers and clips.
/// </summary>
internal sealed partial class Sheet
{
    private const int RecordSize = 5;

    private Vector4[] _records = new Vector4[64 * RecordSize];
    private int _recordCount;
    private readonly Stack<int> _freeRecords = [];

    internal ReadOnlySpan<Vector4> Records => _records.AsSpan(0, _recordCount * RecordSize);

    /// <summary>Vectors that were written since the last picture, for the drawer.</summary>
    internal Changes ChangedRecords;

    private int TakeRecord()
    {
        if (_freeRecords.TryPop(out int free))
            return free;
        if ((_recordCount + 1) * RecordSize > _records.Length)
            Array.Resize(ref _records, _records.Length * 2);
        return _recordCount++;
    }

    private void ReleaseRegions()
    {
        foreach (ref readonly var carrier in CollectionsMarshal.AsSpan(_carriers))
            _freeRecords.Push(carrier.Record);
        foreach (ref readonly var clip in CollectionsMarshal.AsSpan(_clips))
            _freeRecords.Push(clip.Record);
        _carriers.Clear();
        _clips.Clear();
    }

    private Span<Vector4> Record(int record)
    {
        ChangedRecords.Add(record * RecordSize, RecordSize);
        return _records.AsSpan(record * RecordSize, RecordSize);
    }

    // --- Graphics -----------------------------------------------------------------------------------------------

    /// <summary>Writes where a graphic stands, and its colour.</summary>
    private void Write(int at)
    {
        ref readonly var node = ref _nodes[at];
        if (node.Graphic is not { } graphic)
            return;
        ref readonly var matrix = ref node.Matrix;
        var region = _regions[node.Region];
        var record = Record(graphic.Slot.Record);
        record[0] = new Vector4(matrix.M11, matrix.M12, matrix.M13, matrix.M41);
        record[1] = new Vector4(matrix.M21, matrix.M22, matrix.M23, matrix.M42);
        float carrier = _carriers[region.Carrier].Record;
        record[2] = new Vector4(matrix.M43, graphic.SnapsToPixels ? -1 - carrier : carrier, _clips[region.Clip].Record, 0); // w: see WriteColor
        WriteColor(record, graphic, node.Alpha);
        ListIfSeen(at);
    }

    private static void WriteColor(Span<Vector4> record, Graphic graphic, float alpha)
    {
        record[2].W = graphic.OwnAlpha * alpha;
        record[3] = graphic.ShownColor * new Vector4(1, 1, 1, alpha);
        if (graphic.Effect is { } effect)
            record[4] = effect.Values;
    }

    private void ApplyColors()
    {
        foreach (var graphic in _recolored)
        {
            var slot = graphic.Slot;
            slot.ColorQueued = false;
            if (slot.Sheet != this || graphic.Rect.Sheet != this || graphic.Rect.Graphic != graphic)
                continue;
            int at = graphic.Rect.Node;
            WriteColor(Record(slot.Record), graphic, _nodes[at].Alpha);
            ListIfSeen(at);
        }
        _recolored.Clear();
    }

    private void ApplyGroups()
    {
        foreach (var changed in _regrouped)
        {
            if (changed.Sheet != this)
                continue;
            for (int i = changed.Node, end = _nodes[changed.Node].End; i < end; i++)
            {
                ref var node = ref _nodes[i];
                node.Alpha = node.Parent < 0 ? _outerAlpha : _nodes[node.Parent].Alpha;
                node.TakesPointer = node.Parent < 0 ? _outerTakesPointer : _nodes[node.Parent].TakesPointer;
                if (node.Nested is { } nested)
                {
                    nested.Sheet!.SetOuter(node.Alpha, node.TakesPointer);
                    continue;
                }
                if (node.Rect.Group is { } group)
                {
                    node.Alpha *= group.Alpha;
                    node.TakesPointer &= group.BlocksPointer;
                }
                if (node.Graphic is { } graphic)
                {
                    WriteColor(Record(graphic.Slot.Record), graphic, node.Alpha);
                    ListIfSeen(i);
                }
            }
        }
        _regrouped.Clear();
    }

    // --- Carriers, clips and what can be seen -------------------------------------------------------------------

    private void RenewRegions()
    {
        _regionsStale = false;
        var carriers = CollectionsMarshal.AsSpan(_carriers);
        for (int i = 0; i < carriers.Length; i++)
        {
            ref var carrier = ref carriers[i];
            if (i > 0)
            {
                carrier.ToCanvas = _nodes[carrier.Node].Matrix * carriers[carrier.Parent].ToCanvas;
                Matrix4x4.Invert(carrier.ToCanvas, out carrier.FromCanvas);
            }
            var matrix = carrier.ToCanvas;
            var record = Record(carrier.Record);
            record[0] = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
            record[1] = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
            record[2] = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        }
        var clips = CollectionsMarshal.AsSpan(_clips);
        for (int i = 0; i < clips.Length; i++)
        {
            ref var clip = ref clips[i];
            if (i > 0)
                RenewClip(ref clip, clips[clip.Outer], carriers[clip.Carrier].ToCanvas);
            var from = clip.FromCanvas;
            var record = Record(clip.Record);
            record[0] = new Vector4(from.M11, from.M21, from.M41, clip.Radius);
            record[1] = new Vector4(from.M12, from.M22, from.M42, 0);
            record[2] = Finite(clip.Box);
            record[3] = Finite(clip.Round);
        }
        foreach (ref var region in CollectionsMarshal.AsSpan(_regions))
        {
            var bounds = clips[region.Clip].Bounds;
            region.Visible = float.IsFinite(bounds.Min.X) ? Cover(bounds, carriers[region.Carrier].FromCanvas) : bounds;
            _listStale |= region.Listed.Intersect(region.Visible) != region.Visible;
        }
    }

    private void RenewClip(ref ClipState clip, in ClipState outer, in Matrix4x4 carrier)
    {
        var rect = _nodes[clip.Node].Rect;
        var settings = rect.Clip!;
        clip.ToCanvas = _nodes[clip.Node].Matrix * carrier;
        Matrix4x4.Invert(clip.ToCanvas, out clip.FromCanvas);
        clip.Box = rect.Area.Grow(settings.Margin);
        clip.Round = clip.Box;
        clip.Radius = MathF.Min(settings.Radius, MathF.Min(clip.Box.Width, clip.Box.Height) / 2);
        clip.Bounds = Cover(clip.Box, clip.ToCanvas);
        if (!float.IsFinite(outer.Box.Min.X))
            return;
        // Areas of elements that are turned against each other meet in no rectangle; the inner one is cut at the outer one's bounds.
        var between = outer.ToCanvas * clip.FromCanvas;
        clip.Box = clip.Box.Intersect(Cover(outer.Box, between));
        clip.Bounds = clip.Bounds.Intersect(outer.Bounds);
        if (clip.Radius <= 0 && outer.Radius > 0)
        {
            clip.Radius = outer.Radius * new Vector2(between.M11, between.M12).Length();
            clip.Round = Cover(outer.Round, between);
        }
    }

    /// <summary>A canvas inside of a clipped element is clipped with it.</summary>
    private void PassClip(in Node nested) =>
        nested.Nested!.Sheet!.SetOuterClip(_clips[_regions[nested.Region].Clip], Canvas.Rect);

    private void SetOuterClip(ClipState clip, Rect outerCanvas)
    {
        if (float.IsFinite(clip.Box.Min.X))
        {
            var between = Canvas.Rect.LocalToWorld * outerCanvas.WorldToLocal; // from this canvas to the outer one
            clip.FromCanvas = between * clip.FromCanvas;
            Matrix4x4.Invert(clip.FromCanvas, out clip.ToCanvas);
            clip.Bounds = Cover(clip.Box, clip.ToCanvas);
        }
        clip.Node = clip.Outer = -1;
        if (clip.Box == _outerClip.Box && clip.FromCanvas == _outerClip.FromCanvas && clip.Radius == _outerClip.Radius)
            return;
        _outerClip = clip;
        if (_clips.Count > 0)
            _clips[0] = clip with { Record = _clips[0].Record };
        _regionsStale = true;
    }

    private static Vector4 Finite(Area area)
    {
        const float far = 1e9f;
        return new Vector4(Math.Clamp(area.Min.X, -far, far), Math.Clamp(area.Min.Y, -far, far), Math.Clamp(area.Max.X, -far, far), Math.Clamp(area.Max.Y, -far, far));
    }
}
