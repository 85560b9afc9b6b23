/// <summary>Shows one of several sprites, chosen at random.</summary>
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
