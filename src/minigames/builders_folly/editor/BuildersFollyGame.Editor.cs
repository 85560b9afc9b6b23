using static BuildersFollyData;
using static BuildersFollyLevel_Scriptable;

// Writes the present board into its level. Developers build levels in the running game.
public partial class BuildersFollyGame
{
    /// <summary>True while the level editor is shown.</summary>
    public bool showDevTools { get; private set; }

    /// <summary>Asks the server for the level editor. It listens only to developers.</summary>
    public void RequestLevelEditor() => SendGameCommand(new CasualGameCommand(BuildersFollyCommands.EditLevels));

    /// <summary>The server allows this developer to change levels.</summary>
    [CasualGameCommand(BuildersFollyCommands.EditLevels)]
    public void HandleGameCommandEditLevels() => showDevTools = !showDevTools;

    public void SaveData()
    {
        var level = currentLevelData!;
        level.resourceInfos = [.. tileManager.resourceTiles.Select(static tile => new ResourceInfo
        {
            resource = tile.resource!, startAmount = tile.startAmount, gridXspot = tile.gridXspot, gridZspot = tile.gridZspot,
        })];
        level.fixedTileInfos = [.. tileManager.resourceTiles.Concat(tileManager.deliveryTiles).Select(static tile => new FixedTileInfo
        {
            gridXspot = tile.gridXspot, gridZspot = tile.gridZspot, turnOffTopMat = tile.turnOffTopMat, turnOffBottomMat = tile.turnOffBottomMat,
            turnOffLeftMat = tile.turnOffLeftMat, turnOffRightMat = tile.turnOffRightMat,
        })];
        level.ClearData(gridManager.gridSpots_center.GetLength(1), gridManager.gridSpots_center.GetLength(0));
        for (int i = tileManager.allTiles.Count - 1; i >= 0; i--)
        {
            var tile = tileManager.allTiles[i];
            SetData(tile.tileGridPlacement switch
            {
                ETileGridPlacement.Corner => level.RowsInfo_CornerGrid,
                ETileGridPlacement.Side => tile.tileRotation % 2 == 0 ? level.RowsInfo_hSideGrid : level.RowsInfo_vSideGrid,
                _ => level.RowsInfo_CenterGrid,
            }, tile);
        }
    }

    private static void SetData(RowInfo[] rows, BuildersFollyTile tile)
    {
        if (tile.gridZspot < 0 || tile.gridXspot < 0)
            return;
        rows[tile.gridZspot].columnsInfo[tile.gridXspot] = (int)tile.tileType;
        if (tile is not BuildersFollyFixedTile)
            rows[tile.gridZspot].rotationInfo[tile.gridXspot] = tile.tileRotation;
    }

    /// <summary>Builds the level's own tiles again. The player's paths and stations stay.</summary>
    public void ReloadLevel()
    {
        for (int i = tileManager.allTiles.Count - 1; i >= 0; i--)
        {
            if (tileManager.allTiles[i].tileType.IsLevelPiece())
                tileManager.RemoveTile(tileManager.allTiles[i], 0);
        }
        gridManager.SetupGrid();
        UpdateGoalListStars();
        LevelStarted?.Invoke(currentLevelData!.levelIndex);
    }

    /// <summary>Called when a tile has been put down. A new pile gets the first material of the list.</summary>
    public void LevelPieceDropped(BuildersFollyTile tile)
    {
        if (!showDevTools || tile is not BuildersFollyResourceTile { gridXspot: >= 0 } material)
            return;
        if (!material.resource.Exists())
            material.resource = Materials[0];
        SaveData();
        ReloadLevel();
    }

    /// <summary>All raw materials.</summary>
    public BuildersFollyResource[] Materials =>
        Array.Find(buildersFollyData.StationData, static data => data.stationType == EStationType.Resource)!.resources;
}
