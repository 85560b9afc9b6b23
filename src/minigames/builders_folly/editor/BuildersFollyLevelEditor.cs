/// <summary>
/// The buttons with which developers build levels. The F9 key asks the server for them. Tiles are dragged onto the board and off it; a
/// material must be held for a moment to move it.
/// </summary>
public class BuildersFollyLevelEditor : BehaviourBase
{
    public BuildersFollyGame game;
    public BuildersFollyInputManager inputManager;
    public SceneObject panel;

    protected override void OnUpdate()
    {
        if (Keyboard.WasPressed(Key.F9))
            game.RequestLevelEditor();
        panel.SetActive(game.showDevTools && game.IsPlanning);
    }

    /// <summary>Saves the level as a file that can replace the one it was made from.</summary>
    [Callable]
    public void BtnClicked_Save()
    {
        inputManager.MouseUp();
        game.SaveData();
        BuildersFollyLevelText.Save($"{game.currentLevelData!.levelName}.xml", BuildersFollyLevelText.Write(game.currentLevelData));
    }

    [Callable]
    public void BtnClicked_ResetGrid()
    {
        inputManager.MouseUp();
        game.tileManager.ClearTiles(true);
        game.vazozorManager.ClearVazozors();
        game.gridManager.ResetGrid(game.currentLevelData!);
    }

    /// <summary>Writes down what is wrong with the levels of the present mode.</summary>
    [Callable]
    public void BtnClicked_Report() => BuildersFollyLevelText.Save("Report.txt", game.GetLevelGoals(game.Levels));

    [Callable]
    public void BtnClicked_Turn()
    {
        if (inputManager.PressedTile.OrNull() is { } tile)
            game.tileManager.RotateTile(tile, 1);
    }

    [Callable]
    public void BtnClicked_Material() =>
        Change(tile => tile.resource = game.Materials[(Array.IndexOf(game.Materials, tile.resource) + 1) % game.Materials.Length]);

    [Callable]
    public void BtnClicked_More() => Change(static tile => tile.startAmount++);

    [Callable]
    public void BtnClicked_Less() => Change(static tile => tile.startAmount = Math.Max(1, tile.startAmount - 1));

    /// <summary>Changes the material that was pressed last.</summary>
    private void Change(Action<BuildersFollyResourceTile> change)
    {
        if (inputManager.PressedTile.OrNull() is not BuildersFollyResourceTile tile)
            return;
        change(tile);
        var (column, row) = (tile.gridXspot, tile.gridZspot);
        game.SaveData();
        game.ReloadLevel();
        inputManager.PressedTile = game.tileManager.resourceTiles.Find(made => (made.gridXspot, made.gridZspot) == (column, row));
    }
}
