// Describes the player's plan for the server, which checks the results by it.
public partial class BuildersFollyGame
{
    public BuildersFollyPlan DescribePlan()
    {
        var plan = new BuildersFollyPlan();
        foreach (var station in tileManager.stationTiles)
        {
            plan.Stations.Add(new(Array.FindIndex(buildersFollyData.StationData, data => data.stationType == station.stationType),
                (int)station.resourceOption, (int)station.resourceDyeColor_output, [.. station.gridSpots.Select(CellOf)]));
        }
        foreach (var way in pathManager.paths)
        {
            for (int i = 0; i < way.pathParts.Count && i + 1 < way.stations.Count; i++)
            {
                List<BuildersFollyCell> cells = [.. way.pathParts[i].pathGridSpots.Select(CellOf)];
                // Ways that meet at a station have the same path from there on.
                if (!plan.Paths.Exists(path => path[1] == cells[0]))
                    plan.Paths.Add([Beside(way.stations[i], cells[0]), .. cells, Beside(way.stations[i + 1], cells[^1])]);
            }
        }
        return plan;
    }

    private static BuildersFollyCell CellOf(BuildersFollyGridSpot spot) => new(spot.gridXspot, spot.gridZspot);

    private static BuildersFollyCell Beside(BuildersFollyData.Station place, BuildersFollyCell cell) =>
        place.buildersFollyTile!.gridSpots.Select(CellOf).FirstOrDefault(cell.IsBeside);
}
