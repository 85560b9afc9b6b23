using static BuildersFollyData;
using static BuildersFollyResource;
using static BuildersFollyGame;

/// <summary>Describes a station or a material. Players also choose here what a station makes, and how it stands.</summary>
public class BuildersFollyUI_Info : BehaviourBase
{
    public BuildersFollyUIManager screens;
    public Label infoWindow_name;

    /// <summary>Shown for stations: what comes in, and what goes out.</summary>
    public SceneObject infoWindow_stationInfo;

    // The second one is for stations with two entrances.
    public BuildersFollyUI_Good[] inputs = [];
    public BuildersFollyUI_Good output;

    /// <summary>Covers the picture of the product for a dyer, who changes only the colour.</summary>
    public Graphic outputColor;

    // The arrows that lead through the products of a station.
    public SceneObject[] infoWindow_stationOptions = [];

    /// <summary>The choice of colours for the dyer.</summary>
    public SceneObject infoWindow_colorOptions;

    /// <summary>Marks the chosen colour. Hidden as long as the dyer leaves everything as it is.</summary>
    public Graphic infoWindow_colorIndicator;

    /// <summary>One for each colour, in the order of <see cref="EResourceColor"/>.</summary>
    public Transform[] infoWindow_colors = [];

    /// <summary>Shown for materials.</summary>
    public SceneObject infoWindow_resourceInfo;
    public Picture infoWindow_resourceImage;
    public Label infoWindow_resourceDescription;

    /// <summary>All buttons that change the station.</summary>
    public SceneObject tools;
    public SceneObject tileEditButtons;
    public SceneObject infoWindowDeleteStation;

    /// <summary>The tile that is shown, or was shown last.</summary>
    private BuildersFollyTile? _tile;

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private BuildersFollyStationTile? Station => _tile.OrNull() as BuildersFollyStationTile;

    /// <summary>Opens the window for a station or a material. Paths and carts leave it as it is, and anything else closes it.</summary>
    public void Show(BuildersFollyTile? tile)
    {
        if (tile.Exists() && (tile.tileType.IsPath() || tile.tileType == ETileTypes.FixedDeliver))
            return;
        bool followsOther = _tile.Exists() && !ReferenceEquals(tile, _tile);
        _tile.OrNull()?.selectedIndicator.OrNull()?.SetActive(false);
        SceneObject.SetActive(tile is BuildersFollyStationTile or BuildersFollyResourceTile);
        if (!SceneObject.ActiveSelf)
            return;
        _tile = tile!;
        _tile.selectedIndicator.OrNull()?.SetActive(true);
        Refresh();
        if (followsOther)
            screens.PopUpInfoWindow(_tile.Transform.Position);
    }

    /// <summary>Shows what has changed on the board.</summary>
    public void Refresh()
    {
        if (!SceneObject.ActiveSelf)
            return;
        // A tile that has just been removed from the board still exists until the end of the frame.
        if (!_tile.Exists() || !Game.tileManager.allTiles.Contains(_tile))
        {
            Show(null);
            return;
        }
        infoWindow_stationInfo.SetActive(Station.Exists());
        infoWindow_resourceInfo.SetActive(!Station.Exists());
        if (Station.OrNull() is { } station)
            ShowStation(station);
        else if (_tile is BuildersFollyResourceTile { resource: var material } && material.Exists())
        {
            infoWindow_name.Text = material.ResourceName;
            infoWindow_resourceImage.Sprite = material.resourceImage;
            infoWindow_resourceDescription.Text = LocalizationChartData.GetString(material.Resource_Description);
            tools.SetActive(false);
            infoWindow_colorOptions.SetActive(false);
        }
    }

    private void ShowStation(BuildersFollyStationTile station)
    {
        infoWindow_name.Text = station.StationName.Length > 0 ? LocalizationChartData.GetString(station.StationName) : "Missing Name";
        Game.tileManager.UpdateStationInfo(station);
        for (int i = 0; i < inputs.Length; i++)
        {
            inputs[i].SceneObject.SetActive(i < station.inputTile.Length);
            var (supply, color) = SupplyOf(station.inputTile.ElementAtOrDefault(i));
            inputs[i].Show(supply, color);
        }
        bool isDyer = station.tileType == ETileTypes.StationDye, mayChange = Game.IsPlanning && !Game.IsInWalkthrough;
        var outputDye = DyeStationColorSet(station);
        output.Show(station.outPutResource, outputDye);
        outputColor.SceneObject.SetActive(isDyer && station.outPutResource.Exists());
        outputColor.Color = Game.dyeColors[(int)outputDye];
        foreach (var arrow in infoWindow_stationOptions)
        {
            arrow.SetActive(station.outPutResource.Exists() && !isDyer && station.tileType != ETileTypes.StationBuild
                && (mayChange || Game.WalkthrougState is >= EWalkthroughState.showOptionArrows and <= EWalkthroughState.changeOption));
        }
        infoWindow_colorOptions.SetActive(isDyer && mayChange);
        if (isDyer)
        {
            screens.ShowDye(infoWindow_colorIndicator, station.resourceDyeColor_output);
            infoWindow_colorIndicator.Transform.LocalPosition = infoWindow_colors[(int)station.resourceDyeColor_output].LocalPosition;
        }
        tileEditButtons.SetActive(mayChange || Game.WalkthrougState is EWalkthroughState.showRotate or EWalkthroughState.showFlip);
        infoWindowDeleteStation.SetActive(mayChange);
        tools.SetActive(tileEditButtons.ActiveSelf);
    }

    private static (BuildersFollyResource?, EResourceColor) SupplyOf(BuildersFollyTile? tile) => tile.OrNull() switch
    {
        BuildersFollyResourceTile material => (material.resource, EResourceColor.White),
        BuildersFollyStationTile station => (station.outPutResource, DyeStationColorSet(station)),
        _ => (null, EResourceColor.White),
    };

    [Callable]
    public void BtnClicked_InfoOption(bool inLeft)
    {
        if (Station.OrNull() is not { } station || !Game.Allows(EWalkthroughState.changeOption))
            return;
        BuildersFollyAudio.PlayButtonNext();
        Game.ChangeOption(station, inLeft);
        Game.UpdateGoalListStars();
        if (Game.IsInWalkthrough && station.resourceOption == EResourceOption._2)
            Game.Advance(EWalkthroughState.dragPathFromStationToDeliver);
    }

    [Callable]
    public void BtnClicked_ColorSelect(int inIndex)
    {
        if (Station.OrNull() is not { } station || !Game.IsPlanning)
            return;
        BuildersFollyAudio.PlayButtonNext();
        station.resourceDyeColor_output = (EResourceColor)inIndex;
        Game.UpdateGoalListStars();
    }

    [Callable]
    public void BtnClicked_TileRotate()
    {
        if (Station.OrNull() is not { } station || !Game.Allows(EWalkthroughState.showRotate))
            return;
        Game.tileManager.RotateTile(station, 1);
        Edited(EWalkthroughState.showFlip);
    }

    [Callable]
    public void BtnClicked_TileFlip(bool inHorizontal)
    {
        if (Station.OrNull() is not { } station || !Game.Allows(EWalkthroughState.showFlip) || Game.IsInWalkthrough && !inHorizontal)
            return;
        Game.tileManager.FlipTile(station, inHorizontal);
        Edited(EWalkthroughState.clickToDragResourcePath);
    }

    private static void Edited(EWalkthroughState next)
    {
        if (Game.IsInWalkthrough)
            Game.Advance(next);
        Game.UpdateGoalListStars();
    }

    [Callable]
    public void BtnClicked_InfoWindowDeleteStation()
    {
        if (!Station.Exists() || !Game.IsPlanning || Game.IsInWalkthrough)
            return;
        Game.tileManager.RemoveTile(Station, 0);
        Show(null);
        Game.tileManager.CheckTilesPlacement();
        Game.UpdateGoalListStars();
    }
}
