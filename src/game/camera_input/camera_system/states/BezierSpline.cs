namespace Ardmoth;

/// <summary>A smooth path of one or more curves. Every third point lies on the path. The points between shape the curves.</summary>
public class BezierSpline : BehaviourBase
{
    public enum BezierControlPointMode { Free = 0, Aligned = 1, Mirrored = 2 }

    /// <summary>The points, relative to this object.</summary>
    [Authored] private Vector3[] _points = [new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(4, 0, 0)];

    /// <summary>How the two shaping points beside each point of the path depend on each other.</summary>
    [Authored] private BezierControlPointMode[] _modes = [BezierControlPointMode.Free, BezierControlPointMode.Free];
    [Authored] private bool _loop;

    /// <summary>The number of straight pieces per curve for measuring the length.</summary>
    [Authored] private int _interpolationAccuracy = 5;

    private float? _length;

    public int CurveCount => (_points.Length - 1) / 3;

    /// <summary>The length in the world. It is measured once.</summary>
    public float Length => _length ??= Measure();

    protected override void OnCreate() => _length = Measure();

    private float Measure()
    {
        float step = 1f / Math.Max(1, _interpolationAccuracy), length = 0;
        var last = GetPosition(0);
        for (int i = 1; i <= Math.Max(1, _interpolationAccuracy); i++)
        {
            var next = GetPosition(i * step);
            length += Vector3.Distance(last, next);
            last = next;
        }
        return length;
    }

    // The following methods take a position on the path, from 0 to 1.

    public Vector3 GetPosition(float t)
    {
        var (first, local) = FindCurve(t);
        return Transform.ToWorld(Bezier.GetPoint(_points[first], _points[first + 1], _points[first + 2], _points[first + 3], local));
    }

    public Vector3 GetVelocity(float t)
    {
        var (first, local) = FindCurve(t);
        var derivative = Bezier.GetFirstDerivative(_points[first], _points[first + 1], _points[first + 2], _points[first + 3], local);
        return Transform.ToWorld(derivative) - Transform.Position;
    }

    public Vector3 GetDirection(float t) => GetVelocity(t).Normalized();

    private (int First, float Local) FindCurve(float t)
    {
        if (t >= 1)
            return (_points.Length - 4, 1);
        t = Maths.Clamp01(t) * CurveCount;
        return ((int)t * 3, t - (int)t);
    }

    /// <summary>Finds the position on the path that is closest to a point. Each iteration is ten times more precise.</summary>
    public float GetClosestPointParam(Vector3 position, int iterations, float scanStart, float scanEnd, float scanStep)
    {
        float best = Scan(position, scanStart, scanEnd, scanStep);
        float reach = 0.01f;
        for (int i = Math.Clamp(iterations, 0, 5); i > 0; i--, reach *= 0.1f)
            best = Scan(position, Maths.Clamp01(best - reach), Maths.Clamp01(best + reach), reach * 0.1f);
        return best;
    }

    private float Scan(Vector3 position, float from, float to, float step)
    {
        float best = 0, nearest = float.MaxValue;
        // Multiply instead of adding up, because adding very small steps to numbers near 1 has no effect.
        for (int i = 0; from + i * step <= to; i++)
        {
            float t = from + i * step;
            float distance = Vector3.DistanceSquared(GetPosition(t), position);
            if (distance < nearest)
                (nearest, best) = (distance, t);
        }
        return best;
    }

    public int ControlPointCount => _points.Length;

    public Vector3 GetControlPoint(int index) => _points[index];

    public BezierControlPointMode GetControlPointMode(int index) => _modes[(index + 1) / 3];

    public bool Loop
    {
        get => _loop;
        set
        {
            _loop = value;
            if (!value)
                return;
            _modes[^1] = _modes[0];
            SetControlPoint(0, _points[0]);
        }
    }

    /// <summary>Moves a point. If it lies on the path, the shaping points beside it move along.</summary>
    public void SetControlPoint(int index, Vector3 point)
    {
        if (index % 3 == 0)
        {
            var by = point - _points[index];
            int last = _points.Length - 1;
            if (_loop && index == 0)
            {
                _points[1] += by;
                _points[last - 1] += by;
                _points[last] = point;
            }
            else if (_loop && index == last)
            {
                _points[0] = point;
                _points[1] += by;
                _points[index - 1] += by;
            }
            else
            {
                if (index > 0)
                    _points[index - 1] += by;
                if (index < last)
                    _points[index + 1] += by;
            }
        }
        _points[index] = point;
        EnforceMode(index);
    }

    public void SetControlPointMode(int index, BezierControlPointMode mode)
    {
        int joint = (index + 1) / 3;
        _modes[joint] = mode;
        if (_loop && joint == 0)
            _modes[^1] = mode;
        else if (_loop && joint == _modes.Length - 1)
            _modes[0] = mode;
        EnforceMode(index);
    }

    /// <summary>Adds a curve at the end.</summary>
    public void AddCurve()
    {
        var end = _points[^1];
        _points = [.. _points, end + Vector3.UnitX, end + 2 * Vector3.UnitX, end + 3 * Vector3.UnitX];
        _modes = [.. _modes, _modes[^1]];
        EnforceMode(_points.Length - 4);
        if (!_loop)
            return;
        _points[^1] = _points[0];
        _modes[^1] = _modes[0];
        EnforceMode(0);
    }

    /// <summary>Moves the shaping point on the other side of a joint, as its mode demands.</summary>
    private void EnforceMode(int index)
    {
        int joint = (index + 1) / 3;
        var mode = _modes[joint];
        if (mode == BezierControlPointMode.Free || !_loop && (joint == 0 || joint == _modes.Length - 1))
            return;
        int middle = joint * 3;
        int before = middle > 0 ? middle - 1 : _points.Length - 2;
        int after = middle + 1 < _points.Length ? middle + 1 : 1;
        var (stays, follows) = index <= middle ? (before, after) : (after, before);
        var way = _points[middle] - _points[stays];
        if (mode == BezierControlPointMode.Aligned)
            way = way.Normalized() * Vector3.Distance(_points[middle], _points[follows]);
        _points[follows] = _points[middle] + way;
    }
}
