namespace Tamsel.Engine;

/// <summary>Replaces some of a controller's clips, for all animators that use this asset.</summary>
public sealed class AnimatorOverride : Asset
{
    public AnimatorController Controller;
    public List<ClipReplacement> Replacements = [];

    /// <summary>Each of these clips replaces the controller's clip with the same name.</summary>
    public List<AnimationClip> Clips = [];

    /// <summary>Replaces the clips for which this asset has none.</summary>
    public AnimatorOverride? Others;

    private Dictionary<AnimationClip, AnimationClip>? _resolved;

    internal AnimationClip Resolve(AnimationClip clip)
    {
        _resolved ??= Originals.ToDictionary(static original => original, Find);
        return _resolved.TryGetValue(clip, out var other) && other.Exists() ? other : clip;
    }

    private AnimationClip Find(AnimationClip original) =>
        Replacements.Find(pair => ReferenceEquals(pair.Original, original) && pair.Replacement.Exists())?.Replacement
        ?? Clips.Find(clip => clip.Exists() && clip.Name == original.Name)
        ?? (Others.Exists() ? Others.Resolve(original) : original);

    /// <summary>The controller's own clips, each once.</summary>
    public IEnumerable<AnimationClip> Originals => Animator.ClipsOf(Controller);

    /// <summary>Replaces the clips with this name. Null restores the original.</summary>
    public void Set(string original, AnimationClip? replacement)
    {
        foreach (var clip in Originals)
        {
            if (clip.Name != original)
                continue;
            Replacements.RemoveAll(pair => ReferenceEquals(pair.Original, clip));
            if (replacement.Exists())
                Replacements.Add(new ClipReplacement { Original = clip, Replacement = replacement });
        }
        _resolved = null;
    }
}

[Authored]
public sealed class ClipReplacement
{
    public AnimationClip Original;
    public AnimationClip? Replacement;
}
