// Fixed tiles have a rim. It is hidden where they touch the edge of the board or another tile.
public partial class BuildersFollyGridManager
{
    public void AdjustMats(List<BuildersFollyFixedTile> tiles)
    {
        foreach (var tile in tiles)
            EdgeChq(tile);
    }

    public void EdgeChq(BuildersFollyFixedTile tile)
    {
        if (tile.gridXspot == 0)
            tile.leftMat.OrNull()?.SetActive(false);
        else if (tile.gridXspot >= _currentLevelData.gridXsize)
            tile.rightMat.OrNull()?.SetActive(false);
        if (tile.gridZspot == 0)
            tile.topMat.OrNull()?.SetActive(false);
        else if (tile.gridZspot >= _currentLevelData.gridZsize)
            tile.bottomMat.OrNull()?.SetActive(false);
        foreach (var other in Tiles.allTiles)
        {
            if (ReferenceEquals(other, tile))
                continue;
            foreach (var marker in other.gridSpots)
            {
                var rim = GetDir(tile.gridSpots[0], marker) switch
                {
                    EDir.Left => tile.rightMat,
                    EDir.Right => tile.leftMat,
                    EDir.Above => tile.bottomMat,
                    EDir.Below => tile.topMat,
                    _ => null,
                };
                rim.OrNull()?.SetActive(false);
            }
        }
    }

    /// <summary>Where the first cell lies, as seen from the second one. None if they don't touch.</summary>
    public static EDir GetDir(BuildersFollyGridSpot first, BuildersFollyGridSpot second) =>
        (first.gridXspot - second.gridXspot, first.gridZspot - second.gridZspot) switch
        {
            (0, -1) => EDir.Above,
            (0, 1) => EDir.Below,
            (-1, 0) => EDir.Left,
            (1, 0) => EDir.Right,
            _ => EDir.None,
        };
}
