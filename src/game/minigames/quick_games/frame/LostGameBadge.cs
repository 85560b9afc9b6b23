/// <summary>Changes the badge of the panel at the end of a game as long as the words for a lost game are shown.</summary>
public class LostGameBadge : BehaviourBase
{
    [Authored] private Graphic _badge;
    [Authored] private Picture _icon;
    [Authored] private Color _color = Color.White;
    [Authored] private Sprite _sprite;

    private Color _usualColor;
    private Sprite? _usualSprite;

    protected override void OnEnable()
    {
        (_usualColor, _usualSprite) = (_badge.Color, _icon.Sprite);
        (_badge.Color, _icon.Sprite) = (_color, _sprite);
    }

    protected override void OnDisable() => (_badge.Color, _icon.Sprite) = (_usualColor, _usualSprite);
}
