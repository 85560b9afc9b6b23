/// <summary>Something that was dropped in <see cref="GatherDroppedItems"/>. It lies there for a while.</summary>
public class GatherDroppedItemsItem : BehaviourBase
{
    public enum EItemType { ITEM = 0, EMBER = 1, RARE = 2 }

    private const float GatheredScale = 2;

    [Authored] private Picture _rawImage;
    [Authored] private Sprite _emberSprite, _rareSprite;

    private float _lifeSpan, _fadeOutTime, _currentLifeSpan, _currentFade;

    /// <summary>Raised when the thing is gone.</summary>
    public event Action? Ended;

    public EItemType itemType { get; private set; }
    public bool gathered { get; set; }

    /// <summary>Things of the trail only show where the runner has been.</summary>
    public bool CanBeGathered => itemType != EItemType.ITEM && !gathered;

    internal void Init(Vector3 place, EItemType type, float lifeSpan, float fadeOutTime)
    {
        (Transform.LocalPosition, itemType, _fadeOutTime) = (place, type, fadeOutTime);
        Transform.LocalAngles = new Vector3(0, 0, Rng.Range(0f, 360f));
        _lifeSpan = lifeSpan;
        if (type == EItemType.ITEM)
            return;
        _lifeSpan *= 2;
        _rawImage.Sprite = type == EItemType.RARE ? _rareSprite : _emberSprite;
        (Transform.LocalAngles, ((Rect)Transform).Size) = (Vector3.Zero, ((Rect)Transform).Size * 2);
    }

    /// <summary>Lets the thing shrink away now, because nobody can gather it any more. Things of the trail stay until their time is over.</summary>
    internal void EndSoon() => _lifeSpan = itemType == EItemType.ITEM ? _lifeSpan : MathF.Min(_lifeSpan, _currentLifeSpan + _fadeOutTime);

    /// <summary>Moves the thing with the world, and lets it fade at the end of its time.</summary>
    /// <param name="drift">How far the world passes in a second.</param>
    internal void ItemUpdate(float seconds, Vector2 drift)
    {
        _currentLifeSpan += seconds;
        Transform.LocalPosition += new Vector3(drift * seconds, 0);
        if (itemType != EItemType.ITEM && (gathered || _currentLifeSpan > _lifeSpan - _fadeOutTime))
            _currentFade += seconds;
        float done = Maths.Clamp01(_currentFade / _fadeOutTime);
        _rawImage.Color = new Color(1, 1, 1, 1 - done);
        Transform.LocalScale = new Vector3(float.Lerp(1, gathered ? GatheredScale : 0, done));
        if (done < 1 && _currentLifeSpan < _lifeSpan)
            return;
        Ended?.Invoke();
        SceneObject.Destroy();
    }
}
