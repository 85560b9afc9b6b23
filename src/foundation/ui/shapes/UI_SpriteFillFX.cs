/// <summary>Shows progress with a row of images. Each image plays the same animation, one after the other.</summary>
[NotYetUsed("For progress that a row of animated images shows. The bars of the game are plain.")]
public class UI_SpriteFillFX : BehaviourBase
{
    /// <summary>How many frames before the end of one image's animation the next one starts.</summary>
    [Authored] private int _frameOverlap;

    /// <summary>How many frames the last image leaves out at the end.</summary>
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
