/*
 * Manages an array of fixed-size slots and fills those of graphics. TakeRecord hands out a slot
 * number, ReleaseRegions takes back those of carriers and clips, and Record turns a number into a
 * writable span and notes the range for SheetBuffers. ApplyColors and ApplyGroups empty queues
 * that refer to nodes by index, so Update runs them once the order is current. After CollectAll no
 * groups are left to apply, because Collect has already computed the same values.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// The records that the shader reads. Each graphic, carrier and clip has one, with five vectors.
/// </summary>
internal sealed partial class Sheet
{
    private const int RecordSize = 5;

    private Vector4[] _records = new Vector4[64 * RecordSize];
    private int _recordCount;
    private readonly Stack<int> _freeRecords = [];

    /// <summary>
    /// Includes freed slots, because slot numbers are positions in this span and must not shift.
    /// </summary>
    internal ReadOnlySpan<Vector4> Records => _records.AsSpan(0, _recordCount * RecordSize);

    /// <summary>The vectors written since the records were last sent to the graphics device.</summary>
    internal Changes ChangedRecords;

    private int TakeRecord()
    {
        // A reused slot holds its former vectors until the new owner writes to it.
        if (_freeRecords.TryPop(out int free))
            return free;
        // 64 slots are 320 vectors. The 65th needs 325, so the array doubles to 640. A span
        // obtained from Record before this still points to the old array.
        if ((_recordCount + 1) * RecordSize > _records.Length)
            Array.Resize(ref _records, _records.Length * 2);
        return _recordCount++;
    }

    private void ReleaseRegions()
    {
        // The numbers must be pushed before the lists are cleared, or the slots would be lost.
        foreach (ref readonly var carrier in CollectionsMarshal.AsSpan(_carriers))
            _freeRecords.Push(carrier.Record);
        foreach (ref readonly var clip in CollectionsMarshal.AsSpan(_clips))
            _freeRecords.Push(clip.Record);
        _carriers.Clear();
        _clips.Clear();
    }

    private Span<Vector4> Record(int record)
    {
        // Marks all five vectors, even if the caller writes fewer.
        ChangedRecords.Add(record * RecordSize, RecordSize);
        return _records.AsSpan(record * RecordSize, RecordSize);
    }

    /// <summary>Writes the position and the colour of a graphic.</summary>
    private void Write(int at)
    {
        ref readonly var node = ref _nodes[at];
        if (node.Graphic is not { } graphic)
            return;
        ref readonly var matrix = ref node.Matrix;
        var region = _regions[node.Region];
        var record = Record(graphic.Slot.Record);
        // Two rows and the translation are enough for points with z = 0 in the element's space, so
        // the third row isn't sent.
        record[0] = new Vector4(matrix.M11, matrix.M12, matrix.M13, matrix.M41);
        record[1] = new Vector4(matrix.M21, matrix.M22, matrix.M23, matrix.M42);
        // With snapping, slot 0 becomes -1 and slot 3 becomes -4. Plain negation would leave slot
        // 0 ambiguous.
        float carrier = _carriers[region.Carrier].Record;
        // The shader gets the carrier's record as a negative number if the element snaps to pixels. WriteColor sets the last value.
        record[2] = new Vector4(matrix.M43, graphic.SnapsToPixels ? -1 - carrier : carrier, _clips[region.Clip].Record, 0);
        WriteColor(record, graphic, node.Alpha);
        RelistIfVisible(at);
    }

    private static void WriteColor(Span<Vector4> record, Graphic graphic, float alpha)
    {
        record[2].W = graphic.OwnAlpha * alpha;
        // The node's alpha scales the fourth component and leaves the other three as they are.
        record[3] = graphic.ShownColor * new Vector4(1, 1, 1, alpha);
        if (graphic.Effect is { } effect)
            record[4] = effect.Values;
    }

    private void ApplyColors()
    {
        foreach (var graphic in _recolored)
        {
            var slot = graphic.Slot;
            // Reset before the check below, so that a graphic skipped here can be queued again.
            slot.ColorQueued = false;
            // The graphic may have left this sheet or its element since it was queued. The node
            // index would then belong to something else.
            if (slot.Sheet != this || graphic.Rect.Sheet != this || graphic.Rect.Graphic != graphic)
                continue;
            int at = graphic.Rect.Node;
            WriteColor(Record(slot.Record), graphic, _nodes[at].Alpha);
            RelistIfVisible(at);
        }
        _recolored.Clear();
    }

    private void ApplyGroups()
    {
        foreach (var changed in _regrouped)
        {
            if (changed.Sheet != this)
                continue;
            // Descendants directly follow their ancestor up to End, so a parent is finished before
            // its children read it.
            for (int i = changed.Node, end = _nodes[changed.Node].End; i < end; i++)
            {
                ref var node = ref _nodes[i];
                // Starts from the parent's result instead of the old value, so an element queued
                // twice isn't multiplied twice. A group of 0.5 inside another of 0.5 gives 0.25.
                node.Alpha = node.Parent < 0 ? _outerAlpha : _nodes[node.Parent].Alpha;
                node.TakesPointer = node.Parent < 0 ? _outerTakesPointer : _nodes[node.Parent].TakesPointer;
                if (node.Nested is { } nested)
                {
                    // The nested sheet applies the group of its own canvas at its first node.
                    // Applying it here too would count it twice.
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
                    RelistIfVisible(i);
                }
            }
        }
        _regrouped.Clear();
    }
}
