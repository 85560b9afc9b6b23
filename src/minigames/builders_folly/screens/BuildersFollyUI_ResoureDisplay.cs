/// <summary>Counts how much of a material no path uses yet.</summary>
public class BuildersFollyUI_ResoureDisplay : BehaviourBase
{
    public Picture resourceImage;
    public Label resourceAmount;
    public UI_Tooltip uiTooltip;
    public Color enoughColor;
    public Color emptyColor;
    [Runtime] public BuildersFollyResource? resource;

    private BuildersFollyUIManager _screens = null!;
    private BuildersFollyResourceTile _tile = null!;
    /// <summary>
    /// Below zero until the first update. That way even an amount of 0 is written and coloured the
    /// first time, and the number doesn't pulse before there was one to change.
    /// </summary>
    private int _amount = -1;

    public void Init(BuildersFollyResourceTile tile, BuildersFollyUIManager screens)
    {
        (_tile, resource, _screens) = (tile, tile.resource, screens);
        resourceImage.Sprite = resource.OrNull()?.resourceImage;
        uiTooltip.SetLocalizationDefId(resource.OrNull()?.Resource_Name ?? "");
    }

    public void UpdateAmount()
    {
        // A tile that is gone counts as 0, so the display turns to emptyColor instead of failing.
        int amount = _tile.Exists() ? BuildersFollyGame.instance!.tileManager.UnitsLeft(_tile) : 0;
        if (amount == _amount)
            return;
        // Only a change from an amount already shown pulses, and that needs the screens from Init.
        if (_amount >= 0)
            Pulse();
        _amount = amount;
        resourceAmount.Text = $"{amount}";
        resourceAmount.Color = amount > 0 ? enoughColor : emptyColor;
    }

    public void Pulse() => _screens.PulseTransform(resourceAmount.Transform);
}
