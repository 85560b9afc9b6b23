namespace Tamsel.Engine;

public enum AnimatorParameterKind { Float, Int, Bool, Trigger }

/// <summary>A value that code sets. Transitions and blends depend on it.</summary>
[Authored]
public sealed class AnimatorParameter
{
    public string Name = "";
    public AnimatorParameterKind Kind;
    public float Default;
}

/// <summary>A clip in a blend. Where the blend's parameters are at X and Y, this clip plays alone.</summary>
[Authored]
public sealed class BlendClip
{
    public AnimationClip Clip;
    public float X;
    public float Y;
    public float Speed = 1;
}

/// <summary>A state of a layer. Plays one clip, or a blend of several clips that depends on one or two parameters.</summary>
[Authored]
public sealed class AnimatorState
{
    /// <summary>The part before a slash is a group, as in "Swimming/Idle". Behaviours are told when a group is entered and left.</summary>
    public string Name = "";
    public string Tag = "";
    public AnimationClip? Clip;
    public List<BlendClip> Blend = [];
    public string BlendX = "";
    public string BlendY = "";
    public float Speed = 1;

    /// <summary>
    /// For walking. X of each clip in the blend is its walking speed, in units per second. The steps then follow each other so
    /// fast that the feet don't slide at the speed in the parameter. At negative speeds the clips play backwards.
    /// </summary>
    public bool Travels;

    /// <summary>Name of a parameter that multiplies the speed. Can be empty.</summary>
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

/// <summary>A change from one state to another. It happens when all conditions are true.</summary>
[Authored]
public sealed class AnimatorTransition
{
    /// <summary>Name of a state or group. Empty for a transition from any state.</summary>
    public string From = "";
    public string To = "";
    public List<AnimatorCondition> When = [];

    /// <summary>The state must have played this many times first. 1 means once to its end; negative values mean no minimum.</summary>
    public float After = -1;

    /// <summary>Length of the cross-fade in seconds.</summary>
    public float Fade = 0.15f;

    /// <summary>Lets a transition from any state restart its target if that is already playing.</summary>
    public bool ToSelf;
}

[Authored]
public sealed class AnimatorLayer
{
    public string Name = "";
    public float Weight = 1;

    /// <summary>Adds the layer's motion to the layers below. Otherwise the layer replaces them.</summary>
    public bool Additive;

    /// <summary>The joints that this layer moves, together with all joints below them. Empty means all joints.</summary>
    public List<string> Mask = [];

    /// <summary>The layer starts in the first state.</summary>
    public List<AnimatorState> States = [];
    public List<AnimatorTransition> Transitions = [];
}

/// <summary>Scales joints by a parameter between 0 and 1. At 0.5 they have their normal size.</summary>
[Authored]
public sealed class JointScale
{
    public string Parameter = "";
    public List<string> Joints = [];
    public float Smallest = 0.5f;
    public float Largest = 1.5f;
}

/// <summary>The parameters, states and transitions of an animation. Many animators can share one controller.</summary>
public sealed class AnimatorController : Asset
{
    public List<AnimatorParameter> Parameters = [];
    public List<AnimatorLayer> Layers = [];
    public List<JointScale> JointScales = [];

    private LayerPlan[]? _plans;

    /// <summary>The layers as animators use them. Changes to the lists above have no effect after the first use.</summary>
    internal LayerPlan[] Plans => _plans ??= [.. Layers.Select(layer => new LayerPlan(this, layer))];
}
