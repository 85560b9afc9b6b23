/// <summary>Animator layers that body parts can switch on. The names are those of the layers.</summary>
public enum ActorBodyPartAdditiveAnimationParameter
{
    Body_Add = 0,
    Head_Add = 1,
    Ear_Add = 2,
    Horn_Add = 3,
    Leg_Add = 4,
    Tail_Add = 5,
    Wing_Add = 6,
    Horn_Shrink_Add = 7,
    Ear_Shrink_Add = 8,

    /// <summary>This value stands for no layer. It chooses another animator controller.</summary>
    Stance = 100,
}

/// <summary>A change that a body part makes to its creature's animation.</summary>
[Authored]
public class ActorBodyPartAdditiveAnimationEntry
{
    public ActorBodyPartAdditiveAnimationParameter parameter;
    public int parameterValue = -1;

    private string? _parameterName;
    private string? _parameterNumName;

    public string ParameterName => _parameterName ??= parameter.ToString();
    public string ParameterNumName => _parameterNumName ??= ParameterName + "_Num";
}
