/// <summary>Lets creatures use an object of the home, such as a lamp. Each use shows the object's next state.</summary>
public class SanctuaryObject_Interactable : Interactable
{
    /// <summary>
    /// May be left empty in the editor: the property below then searches the parents and keeps what
    /// it finds here.
    /// </summary>
    [Authored] protected SanctuaryObjectBase? _sanctuaryObjectBase;
    [Authored] protected Animator? _animatorComponent;
    [Authored] protected AnimatorController? _runtimeAnimatorController;

    /// <summary>
    /// An authored reference wins over the search. The search includes inactive parents, and a
    /// result of null isn't kept, so the next read searches again.
    /// </summary>
    public SanctuaryObjectBase? sanctuaryObjectBase =>
        _sanctuaryObjectBase.OrNull() ?? (_sanctuaryObjectBase = GetInParents<SanctuaryObjectBase>(inactive: true));

    public Animator? animatorComponent => _animatorComponent.OrNull() ?? (_animatorComponent = GetInParents<Animator>(inactive: true));

    protected override void MOnEnable()
    {
        base.MOnEnable();
        SetAnimatorController();
    }

    protected override void MStart()
    {
        base.MStart();
        // The result is stored in Enabled and doesn't follow later changes of mySanctuary. Whoever
        // needs that must call SetValidInteract again.
        SetValidInteract();
    }

    /// <summary>Switches the component off if the player may not use the object.</summary>
    public void SetValidInteract() => Enabled = sanctuaryObjectBase.OrNull()?.sanctuaryItemDefComponent?.stateInteractType switch
    {
        ESanctuaryStateInteract.OWNER => SanctuaryManager.mySanctuary,
        ESanctuaryStateInteract.VISITOR => !SanctuaryManager.mySanctuary,
        ESanctuaryStateInteract.OWNERORVISITOR => true,
        _ => false,
    };

    public void SetAnimatorController()
    {
        // Without an authored controller, the animator keeps the one it has. This runs at each
        // enabling, so a controller that is already set isn't assigned again.
        if (_runtimeAnimatorController.Exists() && animatorComponent.OrNull() is { } animator
            && !ReferenceEquals(animator.Controller, _runtimeAnimatorController))
            animator.Controller = _runtimeAnimatorController;
    }

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        base.RequestInteraction(inMessage);
        // Other messages reach only the base class, so the state changes when a use is finished,
        // not while it is going on.
        if (inMessage == EInteractableMessage.Finish)
            sanctuaryObjectBase.OrNull()?.UIChangeState();
    }
}

/// <summary>Also plays an animation whenever its state is shown.</summary>
public class SanctuaryObject_Animation : SanctuaryObject_Interactable
{
    [Authored] private AnimationClip _animationClip;

    /// <summary>
    /// Empty until MStart has filled it. Before that, MOnEnable finds nothing to play.
    /// </summary>
    private List<ClipAnimation> _clipPlayers = [];

    protected override void MOnEnable()
    {
        base.MOnEnable();
        foreach (var player in _clipPlayers)
            player.Play(_animationClip.Name);
    }

    protected override void MStart()
    {
        base.MStart();
        if (sanctuaryObjectBase.OrNull() is not { } owner)
            return;
        // Only reports: one error for each Animator anywhere below the owner. The clip players
        // below still get their clip.
        foreach (var _ in owner.GetAllInChildren<Animator>(inactive: true))
            Dbg.LogError("Unable to add AnimationClip to Animator - Needs to have a ClipPlayer component");
        // Searches below this component, not below the whole owner as the loop above does.
        _clipPlayers = GetAllInChildren<ClipAnimation>(inactive: true);
        foreach (var player in _clipPlayers)
            player.AddClip(_animationClip);
    }
}

/// <summary>Also plays a sound whenever its state is shown.</summary>
public class SanctuaryObject_Audio : SanctuaryObject_Interactable
{
    [Authored] private TamselAudioInfo _audioInfo = new();

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _audioInfo.Play(SceneObject);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        // Must name the same SceneObject as Play did, since that ties the sound to its source.
        _audioInfo.Stop(SceneObject);
    }
}
