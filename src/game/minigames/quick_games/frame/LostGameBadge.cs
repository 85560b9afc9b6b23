/// <summary>Hides the star on the panel at the end of a game as long as the words for a lost game are shown.</summary>
public class LostGameBadge : BehaviourBase
{
    [Authored] private Graphic _badge;
    [Authored] private Picture _icon;

    protected override void OnEnable() => _badge.Enabled = _icon.Enabled = false;

    protected override void OnDisable() => _badge.Enabled = _icon.Enabled = true;
}
