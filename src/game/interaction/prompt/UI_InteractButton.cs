/// <summary>
/// A button of the HUD with a picture of the action that the interact key would do now. Shows interactables only on touch screens,
/// because other players see <see cref="UI_InteractionPrompt"/>.
/// </summary>
public class UI_InteractButton : BehaviourBase
{
    private const float Fade = 0.25f;

    [Authored] private KxImage _iconImage;

    /// <summary>The picture of the button for actions that have none of their own.</summary>
    [Authored] private Sprite? _unknownInteractionSprite;

    /// <summary>Fades the whole button.</summary>
    [Authored] private AlphaGroup _canvasGroup;

    /// <summary>Hidden on touch screens.</summary>
    [Authored] private SceneObject? _keyHint;

    /// <summary>
    /// The picture that the button should show now. Refresh sets it before it starts a load, and a
    /// load that ends later compares itself with it. It is empty for a fallback without a picture.
    /// </summary>
    private string _iconDefId = "";

    protected override void OnCreate()
    {
        _canvasGroup.SceneObject.SetActive(false);
        this.Listen<PrimaryInteractableUpdatedMessage>(OnPrimaryInteractableUpdated);
        this.Listen<FallbackInteractionChangedMessage>(OnFallbackInteractableUpdated);
        // The two messages report changes, so the state that is already there has to be read once
        // here.
        if (InteractionManager.instance.OrNull() is { } manager)
            Refresh(manager.PrimaryInteractable, manager.FallbackInteraction);
    }

    /// <summary>
    /// The message carries just one half of what Refresh needs. The other half comes from the
    /// manager, here the fallback and in the next method the primary interactable.
    /// </summary>
    public void OnPrimaryInteractableUpdated(PrimaryInteractableUpdatedMessage message) =>
        Refresh(message.CurrentInteractable, InteractionManager.instance.OrNull()?.FallbackInteraction);

    public void OnFallbackInteractableUpdated(FallbackInteractionChangedMessage message) =>
        Refresh(InteractionManager.instance.OrNull()?.PrimaryInteractable, message.FallbackInteraction);

    public void Refresh(Interactable? inPrimary, FallbackInteraction? inFallback)
    {
        // While this component is disabled, the HUD shows something else on the button.
        if (!Enabled)
            return;
        var primary = inPrimary.OrNull();
        bool hasPrompt = !CorePlatformManager.IsMobilePlatform();
        // A primary interactable decides alone, even if there is a fallback. For example, on a
        // desktop the button for throwing disappears beside a chest, because the prompt takes
        // over, and returns when the player walks away. Without a primary interactable, the button
        // shows on every platform as long as there is a fallback.
        if (primary.Exists() ? hasPrompt || primary.isGlideCollectable || primary.hideInteractableMessage : inFallback is null)
        {
            HideButton();
            return;
        }
        _keyHint.OrNull()?.SetActive(hasPrompt);
        var button = _canvasGroup.SceneObject;
        // A fade-out that is still running would work against the values set below, and its end
        // switches the button off.
        StopTweens();
        // A button that is still active may have been caught halfway through a fade, so it jumps
        // to its full size. One that was off grows from nothing.
        if (button.ActiveSelf)
            (_canvasGroup.Alpha, button.Transform.LocalScale) = (1, Vector3.One);
        else
        {
            button.SetActive(true);
            (_canvasGroup.Alpha, button.Transform.LocalScale) = (0, Vector3.Zero);
            _canvasGroup.TweenAlpha(1, Fade);
            button.Transform.TweenScale(1, Fade);
        }
        // The first icon of the primary interactable wins over the picture of the fallback, so its
        // list must not be empty.
        _iconDefId = primary.Exists() ? primary.ActionIconDefIds()[0] : inFallback?.imageDefId ?? "";
        if (_iconDefId.Length > 0)
            DownloadAndAssign(_iconDefId);
        else
            ShowIcon(_unknownInteractionSprite);
    }

    public void DownloadAndAssign(string inImageDefId)
    {
        // The old picture goes at once. Otherwise it would stand for the new action while the new
        // one loads.
        ShowIcon(null);
        var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(inImageDefId, true);
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, _iconImage, CoreSharedUtils.EImageQuality.HQ, sprite =>
        {
            // The sprite may come after the button has gone or has changed its action. If A is
            // requested and then B, a late A finds B in _iconDefId and is dropped.
            if (this.Exists() && _iconDefId == inImageDefId)
                ShowIcon(sprite);
        }, setSprite: false);
    }

    private void ShowIcon(Sprite? sprite) => (_iconImage.Sprite, _iconImage.Enabled) = (sprite, sprite.Exists());

    /// <summary>
    /// The button stays active until it has shrunk, and Refresh takes that as the sign that it
    /// needs no new fade-in.
    /// </summary>
    public void HideButton()
    {
        StopTweens();
        _canvasGroup.TweenAlpha(0, Fade);
        _canvasGroup.Transform.TweenScale(0, Fade).OnComplete(() => _canvasGroup.SceneObject.SetActive(false));
    }

    /// <summary>
    /// Alpha tweens belong to the group and scale tweens to its transform, so both have to be
    /// killed.
    /// </summary>
    private void StopTweens()
    {
        Tweens.Kill(_canvasGroup);
        Tweens.Kill(_canvasGroup.Transform);
    }
}
