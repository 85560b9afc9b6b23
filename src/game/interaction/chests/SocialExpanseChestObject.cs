/// <summary>A chest whose lid opens and closes.</summary>
public class SocialExpanseChestObject : BehaviourBase
{
    public Interactable.EItemType itemType;
    public NetworkedObjectInfo? chestNetworkObjectInfo;

    /// <summary>The interactable. Only active while the chest is closed.</summary>
    public SceneObject? interactionObject;
    public PropertyTweenAnimator? openTween;
    public PropertyTweenAnimator? closeTween;
    public TamselAudioInfo? openChestSfx;
    public TamselAudioInfo? closeChestSfx;

    [Callable]
    public void OpenChest()
    {
        // Sound needs the tween too: without openTween the chest opens silently, even if
        // openChestSfx is set.
        if (openTween.Exists())
        {
            openTween.PlayTweenForward();
            openChestSfx?.Play(openTween.SceneObject);
        }
        // Stands outside the check, so a chest without an animation still can't be used again
        // until it is closed.
        interactionObject.OrNull()?.SetActive(false);
    }

    [Callable] public void CloseChest() => Close(withSound: true);

    [Callable] public void SilentCloseChest() => Close(withSound: false);

    private void Close(bool withSound)
    {
        if (closeTween.Exists())
        {
            // closeTween runs from its end to its start, so its start has to be the closed lid.
            closeTween.PlayTweenBackward();
            if (withSound)
                closeChestSfx?.Play(closeTween.SceneObject);
        }
        // Both ways of closing make the chest usable at once, without waiting for the tween.
        interactionObject.OrNull()?.SetActive(true);
    }
}
