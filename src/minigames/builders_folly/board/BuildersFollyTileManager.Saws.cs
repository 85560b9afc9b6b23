// The saws and the workers that they catch.
public partial class BuildersFollyTileManager
{
    public void ResetTraps()
    {
        BuildersFollySawTrapTile.resourceCollectingDone = false;
        foreach (var saw in sawTrapTiles)
            saw.ResetTrap();
        foreach (var tile in allTiles)
            tile.trappedVazozor = false;
    }

    /// <param name="left">The share of the step that is left.</param>
    public void UpdateSawsMove(float left)
    {
        foreach (var saw in sawTrapTiles)
            saw.UpdateMove(left);
    }

    public void UpdateSawUnitMove()
    {
        foreach (var saw in sawTrapTiles)
            saw.UpdateGridPoint();
    }

    /// <summary>Marks the piece of path on which a worker was caught. Nothing gets past it.</summary>
    public void SetPathTrapped(int inGridXspot, int inGridZspot)
    {
        if (allTiles.FindLast(tile => tile.tileType.IsPath() && IsAt(tile, inGridXspot, inGridZspot)).OrNull() is { } path)
        {
            path.trappedVazozor = true;
            Game.UpdateGoalListStars();
        }
    }

    /// <summary>Whether a saw catches a worker in the step that begins now.</summary>
    public bool SawTrapChq(BuildersFollyVazozor inVazozor)
    {
        var cells = inVazozor.pathPart!.pathGridSpots;
        var (from, to) = (cells[inVazozor.currentPathIndex - 1], cells[inVazozor.currentPathIndex]);
        for (int i = sawTrapTiles.Count - 1; i >= 0; i--)
        {
            var saw = sawTrapTiles[i];
            if (to.IsAt(saw.Target))
                return true;
            if (!from.IsAt(saw.Target) || !to.IsAt(saw.Left))
                continue;
            // The saw moves to the place of the worker, and the worker to that of the saw. So they meet.
            inVazozor.CrossedSaw(saw.gridSpots);
            return true;
        }
        return false;
    }
}
