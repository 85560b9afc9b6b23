using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Shows simpler versions of an object, or nothing, when it is small in the picture. Each camera decides for itself.</summary>
public sealed class DetailGroup : Component
{
    private const float LeastScale = 0.01f;

    [Authored] private List<DetailLevel> _levels = [];

    private Bounds _bounds;
    private bool _isMeasured;

    /// <summary>From the most detailed to the simplest level.</summary>
    public IReadOnlyList<DetailLevel> Levels => _levels;

    public void SetLevels(IReadOnlyList<DetailLevel> levels)
    {
        Release();
        _levels = [.. levels];
        if (IsOn)
            Take();
    }

    /// <summary>Computes the size again. Call it after the visuals have moved within the group or changed their shape.</summary>
    public void Measure()
    {
        // Things that grow out of nothing have no size at first.
        var scale = Vector3.Abs(Transform.WorldScale);
        _isMeasured = MathF.Min(scale.X, MathF.Min(scale.Y, scale.Z)) > LeastScale;
        _bounds = Bounds.Empty;
        foreach (var level in _levels)
        {
            foreach (var visual in level.Visuals)
            {
                if (visual.Exists())
                    _bounds.Add(visual.Bounds.Transform(Transform.WorldToLocal));
            }
        }
    }

    protected override void OnEnable() => Take();
    protected override void OnDisable() => Release();

    private void Take()
    {
        SetGroup(this);
        Measure();
    }

    private void Release() => SetGroup(null);

    private void SetGroup(DetailGroup? group)
    {
        for (int i = 0; i < _levels.Count; i++)
        {
            foreach (var visual in _levels[i].Visuals)
            {
                if (!visual.Exists())
                    continue;
                (visual.Detail, visual.IsPlainForm) = (group, group is not null && i > 0);
                visual.IgnoresShadow = visual.IsPlainForm && !_levels[i].ReceivesShadow;
            }
        }
    }

    /// <param name="halfView">Half the visible height at distance 1. 0 for orthographic cameras.</param>
    internal bool Shows(Visual visual, Vector3 eye, float halfView)
    {
        if (!_isMeasured)
            Measure();
        var bounds = _bounds.Transform(Transform.LocalToWorld);
        float distance = Vector3.Distance(bounds.Center, eye);
        float height = halfView <= 0 || distance <= 0 ? 1 : bounds.Size.Y / (2 * halfView * distance);
        foreach (var level in _levels)
        {
            if (height >= level.Height)
                return level.Visuals.Contains(visual);
        }
        return false;
    }
}
