public enum EInteractableType { NONE = 0, DIG = 1, DIVE = 2, CUT = 3, NET = 4, BASH = 5 }

/// <summary>
/// Something in the world that the player can use. It checks whether the player is near enough. <see cref="InteractionManager"/>
/// chooses between several, and <see cref="UI_InteractionPrompt"/> measures how long the player holds the key.
/// </summary>
public partial class Interactable : ManagedBehaviour
{
    /// <summary>The steps of an interaction.</summary>
    public enum EInteractableMessage { Start = 0, Cancel = 1, Finish = 2 }

    /// <summary>The kind of thing that players find at an interactable.</summary>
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

    /// <summary>Moves the interactable down to the terrain when it starts.</summary>
    [Authored] private bool _forceToTerrain;

    /// <summary>Players collect it by flying through it.</summary>
    public bool isGlideCollectable;

    /// <summary>Players shoot at it, so it never shows a prompt.</summary>
    [Authored] private bool _isTarget;

    /// <summary>Never shows a prompt.</summary>
    public bool hideInteractableMessage;
    public Vector3 interactImageOffsetModifier;
    public Vector3 interactImageOffsetModifierFirstPerson;

    /// <summary>Replaces the range of the definition. -1 for no replacement.</summary>
    public float interactRangeOverride = -1;
    public EInteractableType interactableType;

    /// <summary>Starts again while the player holds the key.</summary>
    [Authored] private bool _continuousHarvest = true;
    [Authored] private bool _allowInteraction = true;

    /// <summary>Who stands for this interactable, so that a click on them uses it. Empty for the character on this object.</summary>
    [Authored] private ActorNPCSpawner? _character;

    private string _interactableDefIdOverride = "";
    private InteractableDefComponent? _interactableDef;
    private Vector3? _interactImageOffset, _interactImageOffsetFirstPerson, _characterImageOffset;
    private float? _interactRange, _interactTimer;
    private string _interactImageDefId = "", _interactTooltipDefId = "";

    public bool isTarget => _isTarget;

    public bool ForceToTerrain
    {
        get => _forceToTerrain;
        set => _forceToTerrain = value;
    }

    public string InteractableDefId
    {
        get
        {
            if (_interactableDefIdOverride.Length == 0)
            {
                _interactableDefIdOverride = interactableDefId;
                AskCharacter();
            }
            return _interactableDefIdOverride;
        }
    }

    /// <summary>The definition of a character can replace what players do with it, and move the prompt to where it fits the character.</summary>
    private void AskCharacter()
    {
        if (!_character.Exists())
            _character = GetInChildren<ActorNPCSpawner>(inactive: true).OrNull() ?? GetInParents<ActorNPCSpawner>(inactive: true);
        // The builder reads levels without any definitions.
        if (!_character.Exists() || !ActorNPCChartData.instance.Exists()
            || ActorNPCChartData.GetDefComponentWithDefID<ActorNPCDefComponent>(_character.actorNPCDefID) is not { } character)
            return;
        if (BaseDef.isValidDefID(character.interactableDefIDOverride))
            _interactableDefIdOverride = character.interactableDefIDOverride;
        if (character.interactableIconOffset != Vector3.Zero)
            _characterImageOffset = character.interactableIconOffset;
    }

    public InteractableDefComponent? interactableDef => _interactableDef ??= BaseDef.isValidDefID(InteractableDefId)
        ? InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(InteractableDefId)
        : null;

    /// <summary>The position of the prompt, relative to the interactable.</summary>
    public Vector3 interactImageOffset =>
        _interactImageOffset ??= (interactableDef?.interactImageOffset ?? default) + (_characterImageOffset ?? interactImageOffsetModifier);

    public Vector3 interactImageOffsetFirstPerson =>
        _interactImageOffsetFirstPerson ??= (interactableDef?.interactImageOffsetFirstPerson ?? default) + interactImageOffsetModifierFirstPerson;

    /// <summary>The square of the distance in metres.</summary>
    public float interactRange =>
        _interactRange ??= MathF.Pow(interactRangeOverride >= 0 ? interactRangeOverride : interactableDef?.interactRange ?? 0, 2);

    /// <summary>How long the player must hold the key, in seconds.</summary>
    public float interactTimer => _interactTimer ??= interactableDef?.interactTimer ?? 0;

    public string interactImageDefId =>
        _interactImageDefId.Length > 0 ? _interactImageDefId : _interactImageDefId = interactableDef?.interactImageRef ?? "";

    public string InteractTooltipDefId =>
        _interactTooltipDefId.Length > 0 ? _interactTooltipDefId : _interactTooltipDefId = interactableDef?.localizedTooltipID ?? "";

    /// <summary>Whether players can use it at all.</summary>
    [Callable]
    public virtual void SetAllowInteraction(bool inAllow)
    {
        if (_allowInteraction == inAllow)
            return;
        _allowInteraction = inAllow;
        ShowPrompt(_wasInRange);
    }

    public virtual bool ContinuousHarvest() => _continuousHarvest;

    [NotYetUsed("Content says which things can be harvested without a pause.")]
    public void SetContinuousHarvest(bool inContinuous) => _continuousHarvest = inContinuous;

    /// <summary>Called when an interaction is finished.</summary>
    public virtual void Interact() { }

    public List<string> ActionIconDefIds() => [interactImageDefId];

    public List<Action> InteractActions() => [Interact];
}
