public enum EInteractableType { NONE = 0, DIG = 1, DIVE = 2, CUT = 3, NET = 4, BASH = 5 }

/// <summary>
/// Something in the world that the player's creature can act on. It says when the creature is near enough to be asked; which
/// one of several is meant, and how long it takes, others decide.
/// </summary>
public partial class Interactable : ManagedBehaviour
{
    /// <summary>How far an interaction has come.</summary>
    public enum EInteractableMessage { Start = 0, Cancel = 1, Finish = 2 }

    /// <summary>What is found there.</summary>
    public enum EItemType
    {
        None = 0,
        Enigma = 1,
        SocialExpanseLockpick = 2,
        SocialExpanseChest = 3,
        Inspiration = 4,
        RockFlip = 5,
        DigSpot = 6,
        SocialExpanseBronzeChest = 7,
        SocialExpanseSilverChest = 8,
        SocialExpanseGoldChest = 9,
        DailyQuest = 10,
    }

    [ChartDef("Interactable")] public string interactableDefId = InteractableDefDefines.INTERACT_DEFAULT;

    /// <summary>Stands on the land below it, wherever its place in the scene is.</summary>
    [Authored] private bool _forceToTerrain;

    /// <summary>Taken by flying through it.</summary>
    public bool isGlideCollectable;

    /// <summary>To be shot at, not to be asked about.</summary>
    [Authored] private bool _isTarget;

    /// <summary>Never asked about.</summary>
    public bool hideInteractableMessage;
    public Vector3 interactImageOffsetModifier;
    public Vector3 interactImageOffsetModifierFirstPerson;

    /// <summary>-1: as its definition says.</summary>
    public float interactRangeOverride = -1;
    public EInteractableType interactableType;

    /// <summary>Whoever holds the key goes on with it.</summary>
    [Authored] private bool _continuousHarvest = true;
    [Authored] private bool _allowInteraction = true;

    private string _interactableDefIdOverride = "";
    private InteractableDefComponent? _interactableDef;
    private Vector3? _interactImageOffset, _interactImageOffsetFirstPerson;
    private float? _interactRange, _interactTimer;
    private string _interactImageDefId = "", _interactTooltipDefId = "";

    public bool isTarget => _isTarget;

    public bool ForceToTerrain
    {
        get => _forceToTerrain;
        set => _forceToTerrain = value;
    }

    // --- What its definition says -------------------------------------------------------------------------------

    public string InteractableDefId
    {
        get
        {
            if (_interactableDefIdOverride.Length == 0)
                _interactableDefIdOverride = interactableDefId;
            return _interactableDefIdOverride;
        }
    }

    public InteractableDefComponent? interactableDef =>
        _interactableDef ??= BaseDef.isValidDefID(InteractableDefId) ? InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(InteractableDefId) : null;

    /// <summary>Where the picture of the action floats.</summary>
    public Vector3 interactImageOffset => _interactImageOffset ??= (interactableDef?.interactImageOffset ?? default) + interactImageOffsetModifier;

    public Vector3 interactImageOffsetFirstPerson =>
        _interactImageOffsetFirstPerson ??= (interactableDef?.interactImageOffsetFirstPerson ?? default) + interactImageOffsetModifierFirstPerson;

    /// <summary>Squared.</summary>
    public float interactRange => _interactRange ??= MathF.Pow(interactRangeOverride >= 0 ? interactRangeOverride : interactableDef?.interactRange ?? 0, 2);

    /// <summary>How long the player holds the key, in seconds.</summary>
    public float interactTimer => _interactTimer ??= interactableDef?.interactTimer ?? 0;

    public string interactImageDefId => _interactImageDefId.Length > 0 ? _interactImageDefId : _interactImageDefId = interactableDef?.interactImageRef ?? "";
    public string InteractTooltipDefId => _interactTooltipDefId.Length > 0 ? _interactTooltipDefId : _interactTooltipDefId = interactableDef?.localizedTooltipID ?? "";

    // --- What subclasses do otherwise ---------------------------------------------------------------------------

    public virtual bool ContinuousHarvest() => _continuousHarvest;

    public void SetContinuousHarvest(bool inContinuous) => _continuousHarvest = inContinuous;

    /// <summary>What comes of it.</summary>
    public virtual void Interact() { }

    public List<string> ActionIconDefIds() => [interactImageDefId];

    public List<Action> InteractActions() => [Interact];
}
