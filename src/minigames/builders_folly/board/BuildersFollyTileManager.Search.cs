using static BuildersFollyData;

// Finds out what supplies a station, by following the paths backwards.
public partial class BuildersFollyTileManager
{
    /// <summary>Finds out what a station gets from its paths, and what it makes of that.</summary>
    public void UpdateStationInfo(BuildersFollyStationTile station)
    {
        for (int i = 0; i < station.inputTile.Length; i++)
            Link(station, i, FindPreviousStation(station, i));
        station.outPutResource = Game.UpdateInfoOutput(station, true);
    }

    /// <summary>Finds the resource or station that supplies an entrance. Null if there is none.</summary>
    public BuildersFollyTile? FindPreviousStation(BuildersFollyStationTile inSelectedStationTile, int inIndex) =>
        FindPreviousStation(inSelectedStationTile, inIndex, []);

    /// <param name="visited">The stations on the way here. One that is met again supplies itself, and so gets nothing.</param>
    private BuildersFollyTile? FindPreviousStation(BuildersFollyStationTile station, int entrance, HashSet<BuildersFollyTile> visited)
    {
        if (!visited.Add(station))
            return null;
        var door = station.paths[entrance].First;
        BuildersFollyTile? found = null;
        for (int i = allTiles.Count - 1; i >= 0 && !found.Exists(); i--)
        {
            var path = allTiles[i];
            if (!path.tileType.IsPath() || path.trappedVazozor
                || !IsFreeFor(path, path.previousTile, station) && !IsFreeFor(path, path.nextTile, station))
                continue;
            if (PointChq(door, path.paths[0].First, 1))
                found = FindPreviousStationTile(path, path.paths[0].Last, visited);
            else if (PointChq(door, path.paths[0].Last, 1))
                found = FindPreviousStationTile(path, path.paths[0].First, visited);
            if (!found.Exists())
                continue;
            if (!path.previousTile.Exists())
                path.previousTile = station;
            else if (!path.nextTile.Exists())
                path.nextTile = station;
        }
        visited.Remove(station);
        return found;
    }

    /// <summary>A path still knows a station that was moved away, but has room for another one then.</summary>
    private static bool IsFreeFor(BuildersFollyTile path, BuildersFollyTile? neighbour, BuildersFollyTile station) =>
        BuildersFollyInputManager.IsLoose(path, neighbour) || ReferenceEquals(neighbour, station);

    /// <summary>Follows a path backwards from a point.</summary>
    public BuildersFollyTile? FindPreviousStationTile(BuildersFollyTile inTile, Vector3 inPos) => FindPreviousStationTile(inTile, inPos, []);

    private BuildersFollyTile? FindPreviousStationTile(BuildersFollyTile tile, Vector3 place, HashSet<BuildersFollyTile> visited)
    {
        // A ring of paths ends the search when it has been followed once.
        for (int left = allTiles.Count; left >= 0; left--)
        {
            BuildersFollyTile? next = null;
            for (int i = allTiles.Count - 1; i >= 0 && !next.Exists(); i--)
            {
                var other = allTiles[i];
                if (ReferenceEquals(other, tile))
                    continue;
                if (other is BuildersFollyResourceTile && PointChq(other.Transform.Position, place, 2))
                    return other;
                if (other is BuildersFollyStationTile station && PointChq(station.paths[0].Last, place, 1) && Supply(station, visited))
                    return station;
                if (!other.tileType.IsPath())
                    continue;
                bool forward = PointChq(place, other.paths[0].First, 1);
                if (!forward && !PointChq(place, other.paths[0].Last, 1))
                    continue;
                if (other.trappedVazozor)
                    return null;
                (next, place) = (other, forward ? other.paths[0].Last : other.paths[0].First);
            }
            if (!next.Exists())
                return null;
            tile = next;
        }
        return null;
    }

    /// <summary>Finds out what a station gets, and what it makes of that.</summary>
    /// <returns>False if its first entrance gets nothing.</returns>
    private bool Supply(BuildersFollyStationTile station, HashSet<BuildersFollyTile> visited)
    {
        if (FindPreviousStation(station, 0, visited).OrNull() is not { } first)
            return false;
        Link(station, 0, first);
        if (station.tileType == ETileTypes.StationBuild)
            Link(station, 1, FindPreviousStation(station, 1, visited));
        station.outPutResource = Game.UpdateInfoOutput(station, true);
        return true;
    }

    private static void Link(BuildersFollyStationTile station, int entrance, BuildersFollyTile? supplier)
    {
        station.inputTile[entrance] = supplier;
        if (supplier is BuildersFollyStationTile other)
            other.outputTile = station;
    }
}
