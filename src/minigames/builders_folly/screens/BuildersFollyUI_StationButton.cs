/// <summary>A station in the palette. Players drag it onto the board.</summary>
public class BuildersFollyUI_StationButton : BehaviourBase, IPointerEnter, IPointerExit, IPointerDown
{
    public BuildersFollyInputManager? inputManager;
    public BuildersFollyData.ETileTypes tileType;
    public Graphic background;
    public Graphic? icon;

    /// <summary>Lies over a station that the level doesn't offer.</summary>
    public SceneObject? cover;

    /// <summary>The colours of the background. While the player holds the station, it is white.</summary>
    public Color buttonColorNormal, buttonColorHighlighted;

    /// <summary>The colour of the icon while the player holds the station.</summary>
    public Color UIBlue;

    private bool _isHovered;

    private bool IsCovered => cover.OrNull() is { ActiveSelf: true };

    protected override void OnDisable()
    {
        _isHovered = false;
        base.OnDisable();
    }

    protected override void OnUpdate()
    {
        bool isHeld = inputManager.OrNull() is { tileMode: BuildersFollyInputManager.ETileMode.Drag } input
            && input.selectedTile.OrNull()?.tileType == tileType;
        background.Color = isHeld ? Color.White : _isHovered && !IsCovered ? buttonColorHighlighted : buttonColorNormal;
        icon.OrNull()?.Color = isHeld ? UIBlue : Color.White;
    }

    public void OnPointerEnter(PointerEvent pointer) => _isHovered = true;

    public void OnPointerExit(PointerEvent pointer) => _isHovered = false;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!IsCovered)
            inputManager.OrNull()?.TakeStation(tileType);
    }
}
