/// <summary>Gives the icon of a body part the colours of a look, also when these change.</summary>
public class UI_3DIcon_BodyPart : BehaviourBase
{
    /// <summary>
    /// The same id reads the eyes from the creature's face and writes them to the icon, so both
    /// materials must use this texture name.
    /// </summary>
    private static readonly int _eyesTex = Names.Id("_Decal2Tex");

    private ActorInfo? _actorInfo;
    private ActorBodyPartDefComponent? _bodyPartDef;
    private List<Visual> _instanceRenderers = [];
    private Action? _onRecolored;

    /// <param name="inOnRecolored">Called when the colours change, so that the icon can be rendered again.</param>
    public void Setup(ActorInfo? inActorInfo, ActorBodyPartDefComponent? inBodyPartDef, Action? inOnRecolored = null)
    {
        // Must run before the fields change, because it unsubscribes from the look held in
        // _actorInfo. Afterwards the old look could no longer be reached and would go on
        // recolouring this icon.
        RemoveListener();
        (_actorInfo, _bodyPartDef, _onRecolored) = (inActorInfo, inBodyPartDef, inOnRecolored);
        // Inactive children count too. The list must be filled before CopyEyes and AddListener:
        // the first writes to these visuals, the second returns at once when there are none.
        _instanceRenderers = SceneObject.GetAllInChildren<Visual>(inactive: true);
        foreach (var visual in _instanceRenderers)
        {
            // The model has no animation, so its bounds are those of its mesh.
            if (visual is SkinVisual skin && skin.Mesh.OrNull() is { } mesh)
                skin.SetLocalBounds(mesh.Bounds);
        }
        if (inBodyPartDef?.bodyPartNodeDefID == ActorBodyPartNodeDefDefines.HEAD)
            CopyEyes();
        // Comes last because it also colours the icon at once and so calls _onRecolored. By then
        // the eyes are in place and belong to what the callback renders.
        AddListener();
    }

    /// <summary>Copies the eyes from a creature with this look. The head's own texture has none.</summary>
    private void CopyEyes()
    {
        // Takes the first registered object that still exists and is an ActorBase. If there is
        // none, or its head has no such texture, the method returns and the icon's materials stay
        // as they are.
        var creature = _actorInfo?.RegisteredWorldObjects.Find(static one => one.Exists() && one is ActorBase) as ActorBase;
        var face = creature.OrNull()?.HeadBodyPart?.instanceMaterials.Find(static material => material.Exists());
        if (face.OrNull()?.GetTexture(_eyesTex).OrNull() is not { } eyes)
            return;
        foreach (var material in _instanceRenderers.Select(static visual => visual.OwnMaterial()))
        {
            material.OrNull()?.SetTexture(_eyesTex, eyes);
            material.OrNull()?.SetKeyword("USEDECAL2", true);
        }
    }

    /// <summary>
    /// The look can outlive this icon, and its events would otherwise keep calling a destroyed
    /// object.
    /// </summary>
    protected override void OnDestroy() => RemoveListener();

    public void AddListener()
    {
        // Without a look or visuals there is nothing to colour, so no event is subscribed and
        // _onRecolored is not called.
        if (_actorInfo is null || _instanceRenderers.Count == 0)
            return;
        // Each place of the body follows one of three colour sets and subscribes to that event
        // alone. A wing part, for example, ignores changes of the horn colours. A missing part or
        // another place gets neither a subscription nor colours.
        switch (_bodyPartDef?.bodyPartNodeDefID)
        {
            case ActorBodyPartNodeDefDefines.BODY or ActorBodyPartNodeDefDefines.EARS or ActorBodyPartNodeDefDefines.HEAD
                or ActorBodyPartNodeDefDefines.LEGS or ActorBodyPartNodeDefDefines.TAIL:
                _actorInfo.OnBodyColorChanged += OnBodyColorChanged;
                // The event reports later changes only, so the present colours are applied by
                // hand.
                OnBodyColorChanged();
                break;
            case ActorBodyPartNodeDefDefines.HORNS:
                _actorInfo.OnHornColorChanged += OnHornColorChanged;
                OnHornColorChanged();
                break;
            case ActorBodyPartNodeDefDefines.WINGS:
                _actorInfo.OnWingColorChanged += OnWingColorChanged;
                OnWingColorChanged();
                break;
        }
    }

    public void RemoveListener()
    {
        // Removing a handler that was not added does nothing, so all three can go without knowing
        // which one AddListener chose. This also makes repeated calls harmless.
        _actorInfo?.OnBodyColorChanged -= OnBodyColorChanged;
        _actorInfo?.OnHornColorChanged -= OnHornColorChanged;
        _actorInfo?.OnWingColorChanged -= OnWingColorChanged;
    }

    /// <summary>
    /// Relies on _actorInfo being set, which holds for calls from the event and from AddListener. A
    /// direct call needs a Setup with a look first, or it throws.
    /// </summary>
    public void OnBodyColorChanged() =>
        SetColors([_actorInfo!.BodyColor1HSV, _actorInfo.BodyColor2HSV, _actorInfo.BodyColor3HSV, _actorInfo.BodyColor4HSV]);
    public void OnHornColorChanged() =>
        SetColors([_actorInfo!.HornColor1HSV, _actorInfo.HornColor2HSV, _actorInfo.HornColor3HSV, _actorInfo.HornColor4HSV]);
    public void OnWingColorChanged() => SetColors(_actorInfo!.GetWingColors(_bodyPartDef));

    public void SetColors(ReadOnlySpan<HSVColor> inColors)
    {
        foreach (var visual in _instanceRenderers)
        {
            if (visual.OrNull()?.OwnMaterial() is not { } material)
                continue;
            material.SetKeyword("USECOLORID", true);
            material.SetColors(inColors);
        }
        // Called once after the whole loop, so the icon is rendered with all its visuals
        // recoloured and not once for each.
        _onRecolored?.Invoke();
    }
}
