namespace Tamsel.Engine;

/// <summary>A level of a <see cref="DetailGroup"/>. It is shown while the group is at least this large in the picture.</summary>
[Authored]
public sealed class DetailLevel
{
    /// <summary>Height of the group as a fraction of the picture's height.</summary>
    public float Height = 0.02f;

    public List<Visual> Visuals = [];

    /// <summary>
    /// For simpler levels: true if they have nearly the same surface as the first one. Only then can they receive shadows, because the first
    /// one's shadow would leave dark spots on others.
    /// </summary>
    public bool ReceivesShadow;
}
