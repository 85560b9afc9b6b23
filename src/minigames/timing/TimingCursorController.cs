/// <summary>A cursor of <see cref="Timing"/>. It runs from one end of its bar to the other and back.</summary>
public class TimingCursorController : BehaviourBase
{
    /// <summary>How often it runs along the bar in a second.</summary>
    public float velocity = 1;

    /// <summary>The bar. The cursor stays inside.</summary>
    [Authored] private Rect _bounds;

    /// <summary>Parts of the bar, the best one first. The best one brings as many points as there are parts, the next one less.</summary>
    [Authored] private List<Rect> _regions = [];

    public bool moving { get; private set; } = true;

    /// <summary>One step. The place depends on the time alone.</summary>
    public void QuickGameUpdate()
    {
        if (!moving)
            return;
        float way = (_bounds.Width - ((Rect)Transform).Width) / 2;
        double turn = Clock.Time * velocity % 2;
        Transform.LocalPosition = Transform.LocalPosition with { X = Maths.Lerp(-way, way, (float)(turn > 1 ? 2 - turn : turn)) };
    }

    public void Stop()
    {
        moving = false;
        Transform.PunchScale(new Vector3(0.25f), 0.3f);
    }

    public bool IsStoppedInRegion(Rect region) => !moving && MathF.Abs(Transform.Position.X - region.Position.X) <= region.Width / 2;

    public int CountPoints()
    {
        int best = _regions.FindIndex(IsStoppedInRegion);
        return best < 0 ? 0 : _regions.Count - best;
    }
}
