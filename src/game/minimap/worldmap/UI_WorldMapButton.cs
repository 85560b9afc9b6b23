/// <summary>Something on the world map that players can select.</summary>
public class UI_WorldMapButton : BehaviourBase, IScroll
{
    private const float LeastDelay = 0.25f, MostDelay = 0.35f, HideSeconds = 0.25f, JumpSeconds = 1.2f;
    private const int Jumps = 6;
    private const float LookedForScale = 1.3f;

    /// <summary>Where the camera goes when this is selected.</summary>
    public Vector3 CameraPosition;

    /// <summary>The buttons that appear when this one is selected.</summary>
    public List<UI_WorldMapButton> SubButtons = [];

    /// <summary>Players have to select this before they can travel there.</summary>
    public bool ForceSelectionBeforeNavigation;

    [Authored] private Graphic? _clickGraphic;

    private Tween? _show;
    private bool _isHiding;

    /// <summary>Whether the player has opened the map to find this. It is larger then, and jumps a few times when it appears.</summary>
    internal bool IsLookedFor { get; set; }

    [Callable] public void BtnClicked() => UI_WorldMapStage.instance.OrFail().Press(this);

    /// <summary>Takes the player to the land or place of this button.</summary>
    public virtual void GoToLevel() { }

    public virtual void SetSelected(bool selected)
    {
        foreach (var button in SubButtons)
            button.OrNull()?.Show(selected);
        // Otherwise the selected land would cover the places in it.
        if (_clickGraphic.Exists() && (SubButtons.Count > 0 || ForceSelectionBeforeNavigation))
            _clickGraphic.TakesPointer = !selected;
    }

    public void Show(bool show)
    {
        if (show)
        {
            Tweens.Call(Rng.Range(LeastDelay, MostDelay), () =>
            {
                if (_isHiding)
                    return;
                float scale = IsLookedFor ? LookedForScale : 1;
                _show = Transform.TweenScale(scale, Rng.Range(LeastDelay, MostDelay)).Eased(Ease.OutBack).OnComplete(Jump);
            }, this);
            return;
        }
        Tweens.Kill(this);
        _show?.Kill();
        _isHiding = true;
        Transform.TweenScale(0, HideSeconds).OnComplete(() => _isHiding = false);
    }

    private void Jump()
    {
        if (IsLookedFor)
            _show = Transform.PunchScale(new Vector3(0.4f), JumpSeconds, 3, 0.4f).Looped(Jumps);
    }

    /// <summary>Turning the wheel towards the map selects a land, turning it back shows the world again. The wheel never travels.</summary>
    public void OnScroll(PointerEvent pointer)
    {
        var stage = UI_WorldMapStage.instance.OrFail();
        if (Mouse.WheelAxis < 0)
            stage.ShowWorld();
        else if (Mouse.WheelAxis > 0 && this is UI_WorldMapLevelButton && !stage.IsWayTo(this))
            BtnClicked();
    }
}
