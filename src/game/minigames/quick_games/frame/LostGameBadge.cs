/// <summary>Changes the badge of the panel at the end of a game as soon as the words for a lost game appear.</summary>
public class LostGameBadge : BehaviourBase
{
    [Authored] private Graphic _badge;
    [Authored] private Picture _icon;
    [Authored] private Color _color = Color.White;
    [Authored] private Sprite _sprite;

    protected override void OnEnable() => (_badge.Color, _icon.Sprite) = (_color, _sprite);
}
