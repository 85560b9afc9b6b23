namespace Tamsel.Engine;

public enum AnimatorParameterKind { Float, Int, Bool, Trigger }

/// <summary>A value that code sets and that transitions and blends read.</summary>
[Authored]
public sealed class AnimatorParameter
{
    public string Name = "";
    public AnimatorParameterKind Kind;
    public float Default;
}

/// <summary>A clip inside a blend, with the value or the two values at which it stands alone.</summary>
[Authored]
public sealed class BlendClip
{
    public AnimationClip Clip;
    public float X;
    public float Y;
    public float Speed = 1;
}

/// <summary>What a layer does at a time: one clip, or several blended by one or two parameters.</summary>
[Authored]
public sealed class AnimatorState
{
    /// <summary>May stand in a group: "Swimming/Idle". Behaviours hear when a group is entered and left.</summary>
    public string Name = "";
    public string Tag = "";
    public AnimationClip? Clip;
    public List<BlendClip> Blend = [];
    public string BlendX = "";
    public string BlendY = "";
    public float Speed = 1;

    /// <summary>
    /// Walking: the blend is one of speeds, in units a second, and each clip covers ground at its own. The steps follow each
    /// other as fast as the parameter says, so that feet stay where they are set down. Backwards they go backwards.
    /// </summary>
    public bool Travels;

    /// <summary>A parameter that multiplies the speed.</summary>
    public string SpeedParameter = "";
    public List<StateBehaviour> Behaviours = [];
}

public enum AnimatorTest { True, False, Greater, Less, Equal, NotEqual }

[Authored]
public sealed class AnimatorCondition
{
    public string Parameter = "";
    public AnimatorTest Test;
    public float Value;
}

/// <summary>A way from one state to another. It is taken when all its conditions hold.</summary>
[Authored]
public sealed class AnimatorTransition
{
    /// <summary>Empty: from any state.</summary>
    public string From = "";
    public string To = "";
    public List<AnimatorCondition> When = [];

    /// <summary>Plays of the state that must be over, 1 for one whole; below 0 it does not matter.</summary>
    public float After = -1;

    /// <summary>Seconds of cross-fade.</summary>
    public float Fade = 0.15f;

    /// <summary>From any state also into the state that plays already.</summary>
    public bool ToSelf;
}

[Authored]
public sealed class AnimatorLayer
{
    public string Name = "";
    public float Weight = 1;

    /// <summary>Adds to what lies below instead of covering it.</summary>
    public bool Additive;

    /// <summary>Joints that it moves, with all below them; none means all.</summary>
    public List<string> Mask = [];

    /// <summary>The first one is where the layer begins.</summary>
    public List<AnimatorState> States = [];
    public List<AnimatorTransition> Transitions = [];
}

/// <summary>Scales joints by a parameter: 0.5 is their normal size.</summary>
[Authored]
public sealed class JointScale
{
    public string Parameter = "";
    public List<string> Joints = [];
    public float Smallest = 0.5f;
    public float Largest = 1.5f;
}

/// <summary>The states of an animated thing, shared by all that move alike.</summary>
public sealed class AnimatorController : Asset
{
    public List<AnimatorParameter> Parameters = [];
    public List<AnimatorLayer> Layers = [];
    public List<JointScale> JointScales = [];
}

/// <summary>Other clips for some of a controller's; shared by all who use it.</summary>
public sealed class AnimatorOverride : Asset
{
    public AnimatorController Controller;
    public List<ClipReplacement> Replacements = [];

    /// <summary>Each takes the place of the controller's clip of the same name.</summary>
    public List<AnimationClip> Clips = [];

    private Dictionary<AnimationClip, AnimationClip>? _resolved;

    internal AnimationClip Resolve(AnimationClip clip)
    {
        _resolved ??= Originals.ToDictionary(static original => original, Find);
        return _resolved.TryGetValue(clip, out var other) && other.Exists() ? other : clip;
    }

    private AnimationClip Find(AnimationClip original) =>
        Replacements.Find(pair => ReferenceEquals(pair.Original, original) && pair.Replacement.Exists())?.Replacement
        ?? Clips.Find(clip => clip.Exists() && clip.Name == original.Name)
        ?? original;

    /// <summary>The controller's own clips, each once.</summary>
    public IEnumerable<AnimationClip> Originals => Animator.ClipsOf(Controller);

    /// <summary>Replaces a clip by its name; nothing gives the original back.</summary>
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
