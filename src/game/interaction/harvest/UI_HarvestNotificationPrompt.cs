/// <summary>Shows how many items the player has harvested, above the place in the world.</summary>
public class UI_HarvestNotificationPrompt : BehaviourBase
{
    private const float Rise = 60;
    private const float Short = 0.25f;

    [Authored] private Transform _scaleGroup;
    [Authored] private KxTextLabel _numberText;

    private Vector3 _targetWorldPosition;
    private float _total, _stretch;

    protected override void OnStart()
    {
        this.Listen<InteractableHarvestedMessage>(OnInteractableHarvested);
        // The listener must keep receiving messages while the object is inactive, because only
        // then does a harvest show the prompt.
        SceneObject.SetActive(false);
    }

    public void OnInteractableHarvested(InteractableHarvestedMessage message)
    {
        // A harvest during a running display is dropped, neither queued nor added to the number,
        // so messages can't start a second sequence over the first.
        if (!SceneObject.ActiveSelf)
            Show(message.WorldPosition, message.Quantity);
    }

    public void Show(Vector3 inWorldPosition, int inQuantity)
    {
        _targetWorldPosition = inWorldPosition;
        _numberText.Text = $"{inQuantity}";
        _scaleGroup.LocalPosition = Vector3.Zero;
        // Sets the fields for the tweens and shrinks the group to nothing before the object
        // becomes active.
        DoStretchSquash(_total = 0, _stretch = 2);
        SceneObject.SetActive(true);
        Place();
        // The first two tweens each write one of _total and _stretch and read the other's latest
        // value, so they can overlap without undoing each other.
        Tweens.Sequence(this)
            .Append(Tweens.Run(0, 1, Short, total => DoStretchSquash(_total = total, _stretch), this))
            .Insert(0, Tweens.Run(2, 1, 1, stretch => DoStretchSquash(_total, _stretch = stretch), this).Eased(Ease.OutQuad))
            .Insert(0, _scaleGroup.TweenLocalY(Rise, 1).Eased(Ease.OutQuad))
            .Wait(Short)
            .Append(_scaleGroup.TweenScale(0, Short))
            .OnComplete(() => SceneObject.SetActive(false));
    }

    /// <summary>
    /// Width loses what height gains. At full size a stretch of 1.5 gives 0.5 wide and 1.5 high, 2
    /// gives no width, and 1 gives the normal shape.
    /// </summary>
    public void DoStretchSquash(float inTotalScale, float inYScale) =>
        _scaleGroup.LocalScale = new Vector3((1 - (inYScale - 1)) * inTotalScale, inTotalScale * inYScale, inTotalScale);

    protected override void OnUpdate() => Place();

    /// <summary>
    /// Repeated each frame so that the number stays at its world position while the camera moves.
    /// The rise belongs to _scaleGroup and is not overwritten here.
    /// </summary>
    private void Place()
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera && SceneObject.Parent.OrNull()?.Transform is Rect parent)
            Transform.LocalPosition = new Vector3(CoreSharedUtils.WorldToCanvasPosition(parent, camera, _targetWorldPosition), 0);
    }
}
