/// <summary>How the two shaping points beside a point of a <see cref="BezierSpline"/> depend on each other.</summary>
public enum BezierControlPointMode { Free = 0, Aligned = 1, Mirrored = 2 }

/// <summary>A smooth path of one or more curves. Every third point lies on the path. The points between shape the curves.</summary>
public class BezierSpline : BehaviourBase
{
    /// <summary>The points, relative to this object.</summary>
    public Vector3[] points = [new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(4, 0, 0)];

    /// <summary>One mode for each point that lies on the path. They matter only while the path is changed.</summary>
    public BezierControlPointMode[] modes = [BezierControlPointMode.Free, BezierControlPointMode.Free];
    public bool loop;

    public int CurveCount => (points.Length - 1) / 3;

    // The following methods take a position on the path, from 0 to 1, and return what is there in the world.

    public Vector3 GetPoint(float t)
    {
        var (first, local) = FindCurve(t);
        return Transform.ToWorld(Bezier.GetPoint(points[first], points[first + 1], points[first + 2], points[first + 3], local));
    }

    [NotYetUsed("For things that face the way along which they move.")]
    public Vector3 GetVelocity(float t)
    {
        var (first, local) = FindCurve(t);
        var derivative = Bezier.GetFirstDerivative(points[first], points[first + 1], points[first + 2], points[first + 3], local);
        return Transform.ToWorld(derivative) - Transform.Position;
    }

    [NotYetUsed("For things that face the way along which they move.")]
    public Vector3 GetDirection(float t) => GetVelocity(t).Normalized();

    private (int First, float Local) FindCurve(float t)
    {
        if (t >= 1)
            return (points.Length - 4, 1);
        t = Maths.Clamp01(t) * CurveCount;
        return ((int)t * 3, t - (int)t);
    }

    /// <summary>Finds the point of the path that is closest to a point in the world. The very end of the path is not tested.</summary>
    /// <param name="inCount">The number of points to test.</param>
    /// <param name="inThreshold">The search ends at the first point whose squared distance is smaller than this.</param>
    public Vector3 FindClosest(Vector3 inPoint, int inCount, float inThreshold) => Search(inPoint, inCount, inThreshold).Point;

    /// <summary>Finds the closest point, and further points of the path that lie in turn before and after it.</summary>
    /// <param name="inGap">The distance between neighbours, as a share of the path.</param>
    [NotYetUsed("For crowds beside a path. FindClosest gives a single point.")]
    public Vector3[] FindClosestGroup(Vector3 inPoint, int inCount, int inGroupCount, float inGap, float inThreshold)
    {
        var group = new Vector3[inGroupCount];
        FillClosestGroup(group, inPoint, inCount, inGap, inThreshold);
        return group;
    }

    /// <summary>Does the same as <see cref="FindClosestGroup"/>, but without a new array.</summary>
    public void FillClosestGroup(Span<Vector3> group, Vector3 point, int count, float gap, float threshold)
    {
        if (group.IsEmpty)
            return;
        (group[0], float best) = Search(point, count, threshold);
        for (int i = 1; i < group.Length; i++)
        {
            float away = (i + 1) / 2 * gap;
            group[i] = GetPoint((i % 2 == 1 ? best - away : best + away) % 1);
        }
    }

    private (Vector3 Point, float T) Search(Vector3 from, int count, float threshold)
    {
        var best = (Point: Vector3.Zero, T: 0f);
        float nearest = float.MaxValue;
        for (int i = 0; i < count; i++)
        {
            float t = (float)i / count;
            var point = GetPoint(t);
            float distance = Vector3.DistanceSquared(from, point);
            if (distance >= nearest)
                continue;
            (nearest, best) = (distance, (point, t));
            if (distance < threshold)
                break;
        }
        return best;
    }

    public int ControlPointCount => points.Length;

    [NotYetUsed("For editing tools.")]
    public Vector3 GetControlPoint(int index) => points[index];

    [NotYetUsed("For editing tools.")]
    public BezierControlPointMode GetControlPointMode(int index) => modes[(index + 1) / 3];

    public bool Loop
    {
        get => loop;
        set
        {
            loop = value;
            if (!value)
                return;
            modes[^1] = modes[0];
            SetControlPoint(0, points[0]);
        }
    }

    /// <summary>Moves a point. If it lies on the path, the shaping points beside it move along.</summary>
    public void SetControlPoint(int index, Vector3 point)
    {
        if (index % 3 == 0)
        {
            var by = point - points[index];
            int last = points.Length - 1;
            if (loop && index == 0)
            {
                points[1] += by;
                points[last - 1] += by;
                points[last] = point;
            }
            else if (loop && index == last)
            {
                points[0] = point;
                points[1] += by;
                points[index - 1] += by;
            }
            else
            {
                if (index > 0)
                    points[index - 1] += by;
                if (index < last)
                    points[index + 1] += by;
            }
        }
        points[index] = point;
        EnforceMode(index);
    }

    [NotYetUsed("For editing tools.")]
    public void SetControlPointMode(int index, BezierControlPointMode mode)
    {
        int joint = (index + 1) / 3;
        modes[joint] = mode;
        if (loop && joint == 0)
            modes[^1] = mode;
        else if (loop && joint == modes.Length - 1)
            modes[0] = mode;
        EnforceMode(index);
    }

    /// <summary>Adds a curve at the end.</summary>
    [NotYetUsed("For editing tools.")]
    public void AddCurve()
    {
        var end = points[^1];
        points = [.. points, end + Vector3.UnitX, end + 2 * Vector3.UnitX, end + 3 * Vector3.UnitX];
        modes = [.. modes, modes[^1]];
        EnforceMode(points.Length - 4);
        if (!loop)
            return;
        points[^1] = points[0];
        modes[^1] = modes[0];
        EnforceMode(0);
    }

    /// <summary>Makes one straight curve.</summary>
    [NotYetUsed("For editing tools.")]
    public void Reset()
    {
        points = [new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(4, 0, 0)];
        modes = [BezierControlPointMode.Free, BezierControlPointMode.Free];
    }

    /// <summary>Moves the shaping point on the other side of a joint, as its mode demands.</summary>
    private void EnforceMode(int index)
    {
        int joint = (index + 1) / 3;
        var mode = modes[joint];
        if (mode == BezierControlPointMode.Free || !loop && (joint == 0 || joint == modes.Length - 1))
            return;
        int middle = joint * 3;
        int before = middle > 0 ? middle - 1 : points.Length - 2;
        int after = middle + 1 < points.Length ? middle + 1 : 1;
        var (stays, follows) = index <= middle ? (before, after) : (after, before);
        var way = points[middle] - points[stays];
        if (mode == BezierControlPointMode.Aligned)
            way = way.Normalized() * Vector3.Distance(points[middle], points[follows]);
        points[follows] = points[middle] + way;
    }
}
