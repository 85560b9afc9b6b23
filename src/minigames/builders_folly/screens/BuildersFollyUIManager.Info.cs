using static BuildersFollyResource;

// Describes the station or material that the player has pressed, and how products are made.
public partial class BuildersFollyUIManager
{
    private static readonly string[] _inColor = ["", LocalizationDefDefines.YARD_INRED, LocalizationDefDefines.YARD_INBLUE,
        LocalizationDefDefines.YARD_INGREEN, LocalizationDefDefines.YARD_INYELLOW, LocalizationDefDefines.YARD_INMIXEDCOLORS];

    public BuildersFollyUI_Info infoWindow;
    public BuildersFollyUI_RecipeWindow recipeWindow;

    /// <summary>The seconds in which the window of a station grows out of its tile.</summary>
    public float infoPopUpTime = 2;

    /// <summary>Deletes the path that the player has pressed. It lies beside that place.</summary>
    public SceneObject pathDelete;

    private Routine? _infoPopUp;
    private Vector2? _infoPopUpEndPosition;

    private void OnTileChosen(BuildersFollyTile? tile)
    {
        if (!game.IsInWalkthrough || tile is BuildersFollyStationTile)
            infoWindow.Show(tile);
    }

    private void ShowPathDelete()
    {
        var path = game.IsPlanning && inputManager.PressedTile.OrNull() is { } tile && tile.tileType.IsPath() ? tile : null;
        pathDelete.SetActive(path.Exists());
        if (path.Exists())
            pathDelete.Transform.Position = OnScreen(path.Transform.Position);
    }

    [Callable]
    public void BtnClicked_DeletePath() => inputManager.ClearClicked();

    /// <summary>The place on the screen where a point of the yard is seen.</summary>
    public Vector3 OnScreen(Vector3 place)
    {
        var point = game.gameCamera!.WorldToScreen(place);
        ((Rect)Transform).PointAt(new Vector2(point.X, point.Y), null, out var local);
        return Transform.ToWorld(new Vector3(local, 0));
    }

    public void PopUpInfoWindow(Vector3 tile)
    {
        StopRoutine(_infoPopUp);
        _infoPopUp = StartRoutine(InfoWindowPopUp(tile));
    }

    /// <summary>The window grows at its tile and glides to its place, quickly at first.</summary>
    private IEnumerator InfoWindowPopUp(Vector3 tile)
    {
        var window = (Rect)infoWindow.Transform;
        var end = _infoPopUpEndPosition ??= window.AnchoredPosition;
        window.Position = OnScreen(tile);
        var start = window.AnchoredPosition;
        for (float left = infoPopUpTime; left > 0; left -= Clock.UnscaledDeltaTime)
        {
            float share = left / infoPopUpTime;
            window.AnchoredPosition = Vector2.Lerp(end, start, share * share);
            window.LocalScale = new Vector3(1 - share);
            yield return null;
        }
        (window.AnchoredPosition, window.LocalScale) = (end, Vector3.One);
    }

    public void ShowDye(Graphic spot, EResourceColor color)
    {
        spot.SceneObject.SetActive(color != EResourceColor.White);
        spot.Color = game.dyeColors[(int)color];
    }

    /// <summary>The name of a product, with its colour if it is dyed.</summary>
    public static string GetColorText(BuildersFollyResource product, EResourceColor color) => color == EResourceColor.White
        ? product.ResourceName
        : LocalizationChartData.Format(_inColor[(int)color], product.ResourceName);
}
