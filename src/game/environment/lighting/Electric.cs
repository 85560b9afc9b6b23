/// <summary>A small lightning between two objects. It takes another way several times a second.</summary>
public class Electric : BehaviourBase
{
    private const int Points = 9;

    public Transform transformPointA;
    public Transform transformPointB;
    [Authored] private LineVisual _line;

    /// <summary>How far it leaves the straight way, as a share of its length.</summary>
    [Authored] private float _spread = 0.14f;
    [Authored] private float _secondsPerWay = 0.06f;

    private double _nextWay;

    protected override void OnUpdate()
    {
        if (Clock.Time < _nextWay)
            return;
        _nextWay = Clock.Time + _secondsPerWay;
        Vector3 from = transformPointA.Position, to = transformPointB.Position;
        float spread = Vector3.Distance(from, to) * _spread;
        Span<Vector3> points = stackalloc Vector3[Points];
        for (int i = 0; i < Points; i++)
        {
            float share = i / (Points - 1f);
            // It is tied to its ends and widest in the middle.
            points[i] = Vector3.Lerp(from, to, share) + Rng.InUnitSphere() * spread * MathF.Sin(share * MathF.PI);
        }
        _line.SetPoints(points);
    }
}
