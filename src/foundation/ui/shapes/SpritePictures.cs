/// <summary>Fills a row of pictures one after the other, each by the same frames.</summary>
public class UI_SpriteFillFX : BehaviourBase
{
    /// <summary>So many frames before one is full, the next one begins.</summary>
    [Authored] private int _frameOverlap;

    /// <summary>The last one leaves out so many.</summary>
    [Authored] private int _framesToClip;
    [Authored] private List<KxImage> _images = [];
    [Authored] private List<Sprite?> _frames = [];

    [Callable]
    public void OnProgressUpdated(float inNormalizedValue)
    {
        if (_images.Count == 0)
            return;
        int step = _frames.Count - _frameOverlap;
        int now = (int)(((_images.Count - 1) * step + _frames.Count - _framesToClip) * inNormalizedValue);
        for (int i = 0; i < _images.Count; i++)
        {
            int frame = now - i * step;
            var sprite = frame < 0 || _frames.Count == 0 ? null : _frames[Math.Min(frame, _frames.Count - 1)].OrNull();
            _images[i].Enabled = sprite.Exists();
            if (sprite.Exists())
                _images[i].Sprite = sprite;
        }
    }
}

/// <summary>Shows one of several pictures, by chance.</summary>
public class UI_RandomSprite : BehaviourBase
{
    [Authored] private KxImage? _image;
    [Authored] private List<Sprite> _sprites = [];

    protected override void OnEnable()
    {
        if (_image.Exists() && _sprites.Count > 0)
            _image.Sprite = _sprites[Rng.Range(0, _sprites.Count)];
    }
}
