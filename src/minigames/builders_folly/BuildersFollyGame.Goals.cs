using static BuildersFollyData;
using static BuildersFollyResource;

// Finds out which goals the present board fulfils.
public partial class BuildersFollyGame
{
    /// <summary>The points that the present board earns.</summary>
    public int levelPoints { get; private set; }

    /// <summary>Raised when paths or stations have changed.</summary>
    public event Action? BoardChanged;

    /// <summary>Follows all paths from the delivery tiles back to where they begin, and counts what arrives.</summary>
    public void UpdateGoalListStars()
    {
        if (!currentLevelData.Exists())
            return;
        var delivered = new List<(BuildersFollyResource, EResourceColor)?>();
        foreach (var delivery in tileManager.deliveryTiles)
        {
            foreach (var path in tileManager.allTiles.Where(static tile => tile.tileType.IsPath()))
            {
                var (first, last, place) = (path.paths[0].First, path.paths[0].Last, delivery.Transform.Position);
                if (!path.trappedVazozor && BuildersFollyTileManager.PointChq(place, first, 2))
                    delivered.Add(Delivered(tileManager.FindPreviousStationTile(path, last)));
                else if (!path.trappedVazozor && BuildersFollyTileManager.PointChq(place, last, 2))
                    delivered.Add(Delivered(tileManager.FindPreviousStationTile(path, first)));
            }
        }
        levelPoints = CountGoals(currentLevelData.goals, delivered);
        BoardChanged?.Invoke();
    }

    private static (BuildersFollyResource, EResourceColor)? Delivered(BuildersFollyTile? source) => source.OrNull() switch
    {
        BuildersFollyResourceTile { resource: var raw } when raw.Exists() => (raw, EResourceColor.White),
        BuildersFollyStationTile { outPutResource: var product } station when product.Exists() => (product, DyeStationColorSet(station)),
        _ => null,
    };

    /// <summary>Carries colours from the dyers down to a station.</summary>
    public static EResourceColor DyeStationColorSet(BuildersFollyStationTile station)
    {
        if (station.tileType == ETileTypes.StationDye)
            return station.resourceDyeColor_output;
        int made = BuildersFollyRules.ColorOf(ColorFrom(station, 0) ?? 0, ColorFrom(station, 1));
        return station.resourceDyeColor_output = (EResourceColor)made;
    }

    /// <returns>Null if the entrance gets its goods from a pile, or nothing.</returns>
    private static int? ColorFrom(BuildersFollyStationTile station, int entrance) =>
        station.inputTile.ElementAtOrDefault(entrance).OrNull() is BuildersFollyStationTile other ? (int)DyeStationColorSet(other) : null;
}
