/// <summary>A button of the wheel, for one gesture.</summary>
public class UI_AvatarActionWheelItem : BehaviourBase
{
    [Authored] private TamselButton _button;
    [Authored] private Picture _iconImage;
    [Authored] private UI_Tooltip _tooltip;
    /// <summary>
    /// Stays null until Setup gets a definition, and until then a click on the button does nothing.
    /// </summary>
    private AvatarActionDefComponent? _avatarAction;

    /// <summary>
    /// The wheel calls this for its first items each time it opens. With null, the item keeps the
    /// gesture and visibility it had before.
    /// </summary>
    public void Setup(AvatarActionDefComponent? inAvatarAction)
    {
        if (inAvatarAction is null)
        {
            Dbg.LogError("An item of the gesture wheel has no definition of a gesture. Check the components of the item's definition.");
            return;
        }
        _avatarAction = inAvatarAction;
        SceneObject.SetActive(true);
        _button.Interactable = true;
        _tooltip.Enabled = true;
        _tooltip.SetLocalizationDefId(inAvatarAction.localizedChatCommandDefId);
        // Without its picture, the icon would be a white square.
        _iconImage.Enabled = false;
        // Without an image id the icon stays off. The callback may come after the item was
        // destroyed, so it checks the icon again before it turns it on.
        if (inAvatarAction.GetComponent<Icon2DDefComponent>()?.imageDefID is { Length: > 0 } image)
            CoreSharedUtils.SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(image),
                _iconImage, CoreSharedUtils.EImageQuality.HQ, sprite => _iconImage.OrNull()?.Enabled = sprite.Exists());
    }

    [Callable]
    public void BtnClicked_Emote()
    {
        if (_avatarAction is null)
            return;
        // The wheel closes first, so it also closes when the creature glides, falls after a glide
        // or swims and no gesture is requested.
        UI_Window_AvatarActionWheel.CloseWindow();
        if (Avatar_Local.instance is var player && player.Exists() && player.GlideState == ActorBase.EGlideState.None && !player.AnimationInSwimming)
            AvatarXtHandler.RequestAvatarAction(_avatarAction);
    }
}
