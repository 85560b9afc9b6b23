/// <summary>
/// Finds components near a point on the ground without testing them all. A component stays in the cell in which it stood
/// when it was added, so the tree only suits components that don't move.
/// </summary>
[NotYetUsed("For scenes with thousands of things that stand still. Harvest points and marks are few enough to test them all.")]
public class TamselQuadTree<T>(int maxBehavioursPerCell, Area outerBounds) where T : BehaviourBase
{
    /// <summary>
    /// After this many splits a cell takes any number of components. Without the limit, many components at one point would
    /// split their cell without end.
    /// </summary>
    private const int MaxSplits = 24;

    private readonly QuadTreeCell _head = new(outerBounds, maxBehavioursPerCell, MaxSplits);

    private static Vector2 PlaceOf(T behaviour) => OnGround(behaviour.Transform.Position);

    private static Vector2 OnGround(Vector3 position) => new(position.X, position.Z);

    /// <returns>The cell that now holds the component. Null if it stands outside the tree's bounds.</returns>
    public QuadTreeCell? Add(T behaviour)
    {
        var cell = _head.Add(behaviour, PlaceOf(behaviour));
        if (cell is null)
            Dbg.LogError($"Unable to add {behaviour.Name} to QuadTree, out of bounds?", behaviour);
        return cell;
    }

    public List<QuadTreeCell> GetCellsWithinDistance(Transform around, float distance)
    {
        var center = OnGround(around.Position);
        var cells = new List<QuadTreeCell>();
        _head.GetOverlappedCells(new Area(center - new Vector2(distance), center + new Vector2(distance)), cells);
        return cells;
    }

    public List<T> GetBehavioursWithinDistance(Transform around, float distance)
    {
        var center = OnGround(around.Position);
        var found = new List<T>();
        foreach (var cell in GetCellsWithinDistance(around, distance))
        {
            foreach (var behaviour in cell.Behaviours)
            {
                if (behaviour.Exists() && Vector2.DistanceSquared(PlaceOf(behaviour), center) <= distance * distance)
                    found.Add(behaviour);
            }
        }
        return found;
    }

    /// <summary>Draws all cells, and a small cube for each component in them.</summary>
    public void Draw(Color color)
    {
        var cells = new List<QuadTreeCell>();
        _head.GetOverlappedCells(Area.Everything, cells);
        foreach (var cell in cells)
            cell.Draw(color);
    }

    /// <summary>A rectangle on the ground. It holds either components or four smaller cells.</summary>
    public class QuadTreeCell(Area bounds, int maxBehaviours, int splitsLeft)
    {
        private readonly List<T> _behavioursInCell = new(maxBehaviours);
        private QuadTreeCell[]? _innerCells;

        public Area Bounds => bounds;
        public IReadOnlyList<T> Behaviours => _behavioursInCell;

        /// <summary>The lower edges belong to the cell, the upper ones to its neighbours.</summary>
        private bool Contains(Vector2 point) =>
            point.X >= bounds.Left && point.X < bounds.Right && point.Y >= bounds.Bottom && point.Y < bounds.Top;

        internal QuadTreeCell? Add(T behaviour, Vector2 point)
        {
            if (_innerCells is null)
            {
                if (!Contains(point))
                    return null;
                if (_behavioursInCell.Count < maxBehaviours || splitsLeft == 0)
                {
                    _behavioursInCell.Add(behaviour);
                    return this;
                }
                Split();
            }
            foreach (var cell in _innerCells!)
            {
                if (cell.Add(behaviour, point) is { } cellOfBehaviour)
                    return cellOfBehaviour;
            }
            return null;
        }

        private void Split()
        {
            float width = bounds.Width / 2, height = bounds.Height / 2;
            _innerCells = [Inner(1, 0), Inner(0, 0), Inner(0, 1), Inner(1, 1)];
            foreach (var behaviour in _behavioursInCell)
            {
                if (behaviour.Exists())
                    Add(behaviour, PlaceOf(behaviour));
            }
            _behavioursInCell.Clear();

            QuadTreeCell Inner(int x, int z) =>
                new(new Area(bounds.Left + x * width, bounds.Bottom + z * height, width, height), maxBehaviours, splitsLeft - 1);
        }

        internal void GetOverlappedCells(Area area, List<QuadTreeCell> into)
        {
            if (_innerCells is null)
            {
                if (bounds.Overlaps(area))
                    into.Add(this);
                return;
            }
            foreach (var cell in _innerCells)
                cell.GetOverlappedCells(area, into);
        }

        internal void Draw(Color color)
        {
            Sketch.Box(new Vector3(bounds.Center.X, 0, bounds.Center.Y), new Vector3(bounds.Width, 0, bounds.Height), color);
            foreach (var behaviour in _behavioursInCell)
            {
                if (behaviour.Exists())
                    Sketch.Box(behaviour.Transform.Position, new Vector3(0.1f), color);
            }
        }
    }
}
