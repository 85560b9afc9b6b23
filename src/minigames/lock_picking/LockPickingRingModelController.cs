/// <summary>The turning picture of a ring.</summary>
public class LockPickingRingModelController : BehaviourBase
{
    private const float UnlockSeconds = 0.25f;

    /// <summary>One picture for each width of the opening.</summary>
    public List<RingInfo> ringVariatons = [];

    private RingInfo? _currentRing;

    /// <summary>A picture of the ring, and the angles at which the pick fits through its opening.</summary>
    [Authored]
    public class RingInfo
    {
        public Picture? ringImage;
        public float minAngle;
        public float maxAngle;
    }

    public bool IsRingBetweenAngles
    {
        get
        {
            float angle = Transform.LocalAngles.Z % 360;
            angle = angle > 180 ? angle - 360 : angle <= -180 ? angle + 360 : angle;
            return _currentRing is { } ring && ring.minAngle <= angle && angle <= ring.maxAngle;
        }
    }

    public void Setup(int ringIndex, int ringVariant, LockPickingController game)
    {
        foreach (var variant in ringVariatons)
            variant.ringImage.OrNull()?.SceneObject.SetActive(false);
        _currentRing = ringVariatons.ElementAtOrDefault(ringVariant);
        if (_currentRing?.ringImage.OrNull() is { } image)
            game.StartRoutine(game.SetRingAssetsCoroutine(image, ringVariant, ringIndex));
    }

    public void Rotate(float amount) => Transform.LocalAngles += new Vector3(0, 0, amount * Clock.DeltaTime);

    /// <summary>Dims the ring, because the pick has passed it or because it takes no part.</summary>
    public void UnlockFade(bool immediate)
    {
        if (_currentRing?.ringImage.OrNull() is not { } image)
            return;
        var dim = (image.Color * 0.8f).WithAlpha(image.Color.A * 0.9f);
        if (immediate)
            image.Color = dim;
        else
            image.TweenColor(dim, UnlockSeconds).Eased(Ease.Linear);
    }

    public IEnumerator FadeOut(float seconds)
    {
        if (_currentRing?.ringImage.OrNull() is not { } image)
            yield break;
        Tweens.Kill(image);
        image.TweenAlpha(0, seconds).Eased(Ease.Linear);
        yield return Wait.Seconds(seconds);
    }
}
