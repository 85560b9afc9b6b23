using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Visuals that are shown while the group is at least this high in the picture; below that the next level takes over.</summary>
[Authored]
public sealed class DetailLevel
{
    /// <summary>Share of the picture's height.</summary>
    public float Height = 0.02f;

    public List<Visual> Visuals = [];
}

/// <summary>Shows simpler forms of something, or nothing, as it becomes small in the picture. Each camera decides for itself.</summary>
public sealed class DetailGroup : Component
{
    [Authored] private List<DetailLevel> _levels = [];

    private Bounds _bounds;

    /// <summary>From the finest to the plainest.</summary>
    public IReadOnlyList<DetailLevel> Levels => _levels;

    public void SetLevels(IReadOnlyList<DetailLevel> levels)
    {
        Release();
        _levels = [.. levels];
        if (IsOn)
            Take();
    }

    /// <summary>Measures the visuals again: after they have moved within the group or changed their shape.</summary>
    public void Measure()
    {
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
        foreach (var level in _levels)
        {
            foreach (var visual in level.Visuals)
            {
                if (visual.Exists())
                    visual.Detail = group;
            }
        }
    }

    /// <param name="halfView">Half the height that a camera sees at distance 1; 0 for one that sees all distances alike.</param>
    internal bool Shows(Visual visual, Vector3 eye, float halfView)
    {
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
