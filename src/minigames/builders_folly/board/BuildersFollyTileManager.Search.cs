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
                || !ReferenceEquals(path.previousTile, station) && !ReferenceEquals(path.nextTile, station))
                continue;
            if (PointChq(door, path.paths[0].First, 1))
                found = FindPreviousStationTile(path, path.paths[0].Last, visited);
            else if (PointChq(door, path.paths[0].Last, 1))
                found = FindPreviousStationTile(path, path.paths[0].First, visited);
        }
        visited.Remove(station);
        return found;
    }

    /// <summary>Lets the ends of paths know the stations that stand there now. They may have taken the places of others.</summary>
    private void FindNeighbours()
    {
        foreach (var path in allTiles)
        {
            if (!path.tileType.IsPath())
                continue;
            if (BuildersFollyInputManager.IsLoose(path, path.previousTile))
                path.previousTile = StationAt(path, path.nextTile).OrNull() ?? path.previousTile;
            if (BuildersFollyInputManager.IsLoose(path, path.nextTile))
                path.nextTile = StationAt(path, path.previousTile).OrNull() ?? path.nextTile;
        }
    }

    /// <param name="other">The tile at the other end.</param>
    private BuildersFollyTile? StationAt(BuildersFollyTile path, BuildersFollyTile? other) => stationTiles.Find(station =>
        !ReferenceEquals(station, other) && (Touches(path, station.paths[0].Last) || Array.Exists(station.paths, way => Touches(path, way.First))));

    private static bool Touches(BuildersFollyTile path, Vector3 door) =>
        PointChq(door, path.paths[0].First, 1) || PointChq(door, path.paths[0].Last, 1);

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
