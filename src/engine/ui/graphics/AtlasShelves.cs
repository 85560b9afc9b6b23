/*
 * Pages are cut into horizontal shelves stacked from y = 0, and each shelf lists its free
 * stretches as gaps. A request tries shelves of about the right height first, then opens a new
 * shelf, and last reuses an empty one that is too high. Shelves are never moved or resized, so Y
 * alone identifies one when a place is freed. Gaps stay sorted by X, and freeing merges those that
 * touch.
 */
namespace Tamsel.Engine;

/// <summary>
/// Finds room for pictures on an atlas page. Pictures of similar height are placed side by side on shelves. Removed pictures leave
/// gaps that are used again.
/// </summary>
internal sealed class AtlasShelves(int width, int height)
{
    private const int HeightStep = 8;

    private sealed class Shelf(int y, int height)
    {
        internal readonly int Y = y;
        internal readonly int Height = height;
        internal readonly List<(int X, int Width)> Gaps = [];
        internal bool IsEmpty(int width) => Gaps.Count == 1 && Gaps[0].Width == width;
    }

    private readonly List<Shelf> _shelves = [];
    private int _top;

    internal bool Take(int itemWidth, int itemHeight, out int x, out int y)
    {
        // Rounds up to a multiple of 8: a height of 33 needs 40, and shelves up to 50 are
        // accepted, so 40 or 48.
        int needed = (itemHeight + HeightStep - 1) / HeightStep * HeightStep;
        // A slightly higher shelf is fine. A much higher one would waste room that larger pictures need.
        foreach (var shelf in _shelves)
        {
            if (shelf.Height >= itemHeight && shelf.Height <= needed + needed / 4 && TakeFrom(shelf, itemWidth, out x))
            {
                y = shelf.Y;
                return true;
            }
        }
        if (_top + needed <= height)
        {
            var shelf = new Shelf(_top, needed);
            shelf.Gaps.Add((0, width));
            _shelves.Add(shelf);
            _top += needed;
            y = shelf.Y;
            return TakeFrom(shelf, itemWidth, out x);
        }
        // The upper height limit is dropped here, but only for shelves without pictures, as a low
        // picture then occupies the whole height.
        foreach (var shelf in _shelves)
        {
            if (shelf.Height >= itemHeight && shelf.IsEmpty(width) && TakeFrom(shelf, itemWidth, out x))
            {
                y = shelf.Y;
                return true;
            }
        }
        x = y = 0;
        return false;
    }

    private static bool TakeFrom(Shelf shelf, int itemWidth, out int x)
    {
        for (int i = 0; i < shelf.Gaps.Count; i++)
        {
            var (start, room) = shelf.Gaps[i];
            if (room < itemWidth)
                continue;
            x = start;
            // An exact fit removes the gap, so none of zero width stays in the list.
            if (room == itemWidth)
                shelf.Gaps.RemoveAt(i);
            else
                shelf.Gaps[i] = (start + itemWidth, room - itemWidth);
            return true;
        }
        x = 0;
        return false;
    }

    internal void Free(int x, int y, int itemWidth)
    {
        var shelf = _shelves.Find(one => one.Y == y);
        if (shelf is null)
            return;
        int at = shelf.Gaps.FindIndex(gap => gap.X > x);
        if (at < 0)
            at = shelf.Gaps.Count;
        shelf.Gaps.Insert(at, (x, itemWidth));
        // The next gap goes first, because merging with the previous one shifts the indices.
        // Freeing 10 to 20 between gaps 0 to 10 and 20 to 30 leaves one gap, 0 to 30.
        MergeWithNext(shelf, at);
        MergeWithNext(shelf, at - 1);
    }

    /// <summary>Merges a gap with the next one if they touch.</summary>
    private static void MergeWithNext(Shelf shelf, int at)
    {
        if (at < 0 || at + 1 >= shelf.Gaps.Count)
            return;
        var (a, b) = (shelf.Gaps[at], shelf.Gaps[at + 1]);
        if (a.X + a.Width != b.X)
            return;
        shelf.Gaps[at] = (a.X, a.Width + b.Width);
        shelf.Gaps.RemoveAt(at + 1);
    }
}
