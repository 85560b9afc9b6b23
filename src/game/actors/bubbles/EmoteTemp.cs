using Kx.Waiters;

/// <summary>Shows a picture over a creature's head for a while.</summary>
[NotYetUsed("For templates of creatures that show their mood.")]
public class EmoteTemp : BehaviourBase
{
    private const float SecondsUntilHead = 1;

    [Authored] private Picture emoteIcon;

    /// <summary>The object that grows and shrinks.</summary>
    [Authored] private Transform tween;
    [Authored] private float _tweenTime = 0.3f;
    private float _cachedTweenDefaultScale = 1;
    private Waiter? _end;

    public void Setup(ActorBase inActorBase)
    {
        _cachedTweenDefaultScale = tween.LocalScale.X;
        tween.SceneObject.SetActive(false);
        // The creature's body is there only after a moment.
        WaitController.DoAfterWait(SecondsUntilHead, () => AttachTo(inActorBase)).SetID(this);
    }

    private void AttachTo(ActorBase actor)
    {
        if (!actor.Exists())
            return;
        if (actor.Transform.FindChildByName("Head").OrNull() is not { } head)
        {
            Dbg.LogError("TEMP EMOTE: can't find head transform on spawned model");
            return;
        }
        SceneObject.SetParent(head.SceneObject);
        Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    /// <param name="inImageDefID">The definition of the picture.</param>
    /// <param name="inTime">The picture disappears after this many seconds. With -1, it stays until <see cref="UnEmote"/>.</param>
    public void SetEmote(string inImageDefID, float inTime)
    {
        _end?.Cancel();
        tween.SceneObject.SetActive(true);
        tween.TweenScale(_cachedTweenDefaultScale, _tweenTime).Eased(Ease.OutCubic);
        CoreSharedUtils.SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(inImageDefID), emoteIcon,
            CoreSharedUtils.EImageQuality.HQ);
        _end = inTime < 0 ? null : WaitController.DoAfterWait(inTime, UnEmote);
    }

    public void UnEmote()
    {
        if (tween.Exists())
            tween.TweenScale(0, _tweenTime).Eased(Ease.OutCubic).OnComplete(() => tween.OrNull()?.SceneObject.SetActive(false));
    }
}
