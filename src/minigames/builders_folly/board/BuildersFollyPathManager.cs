using static BuildersFollyData;

/// <summary>Finds the ways of the workers: from each resource along the paths and through stations, to the delivery tile or a dead end.</summary>
public class BuildersFollyPathManager
{
    private BuildersFollyTileManager _tileManager = null!;

    public List<BuildersFollyPath> paths { get; } = [];

    public void SetupPaths(BuildersFollyTileManager inTileManager) => _tileManager = inTileManager;

    public static bool IsPointClose(Vector3 inPoint1, Vector3 inPoint2) =>
        Vector3.DistanceSquared(inPoint1, inPoint2) < BuildersFollyGame.HalfGridDist;

    /// <summary>Whether an end of a piece of path lies at a point.</summary>
    internal static bool Touches(BuildersFollyTile path, Vector3 point) =>
        Array.Exists(path.paths, way => IsPointClose(way.First, point) || IsPointClose(way.Last, point));

    /// <summary>Finds all ways on the present board.</summary>
    public void MakePaths()
    {
        paths.Clear();
        for (int i = _tileManager.resourceTiles.Count - 1; i >= 0; i--)
        {
            var resource = _tileManager.resourceTiles[i];
            // The neighbours are listed from the last tile to the first, and taken from the end of that list.
            foreach (var first in _tileManager.allTiles.Where(tile => tile.tileType.IsPath() && Touches(tile, resource.Transform.Position)))
                paths.Add(new Walk(_tileManager.allTiles, resource).From(first));
        }
        SynchPaths();
    }

    /// <summary>
    /// Lets ways that meet at a Build station share all stations from there on. So both workers know of each other, and one worker carries
    /// the product on.
    /// </summary>
    public void SynchPaths()
    {
        for (int i = 1; i < paths.Count; i++)
            Synch(paths[i].stations, paths.Take(i));
    }

    private static void Synch(List<Station> stations, IEnumerable<BuildersFollyPath> earlier)
    {
        for (int j = 1; j < stations.Count; j++)
        {
            if (stations[j].stationType != EStationType.Build)
                continue;
            foreach (var path in earlier)
            {
                int same = path.stations.FindIndex(1, other => ReferenceEquals(other.buildersFollyTile, stations[j].buildersFollyTile));
                if (same < 0)
                    continue;
                for (int k = 0; j + k < stations.Count && same + k < path.stations.Count; k++)
                    stations[j + k] = path.stations[same + k];
                return;
            }
        }
    }

    /// <summary>Follows one way over the board.</summary>
    private sealed class Walk
    {
        private readonly List<BuildersFollyTile> _tiles;
        private readonly BuildersFollyPath _path = new();
        private readonly HashSet<(BuildersFollyTile, BuildersFollyTile.Path)> _passed = [];
        private BuildersFollyPath.PathPart _part = new();
        private BuildersFollyTile _lastTile;

        internal Walk(List<BuildersFollyTile> tiles, BuildersFollyResourceTile resource)
        {
            (_tiles, _lastTile) = (tiles, resource);
            _path.path.Add(resource.Transform.Position);
            _path.stations.Add(new Station(resource));
            _path.gridSpots.Add(resource.gridSpots[0]);
        }

        internal BuildersFollyPath From(BuildersFollyTile first)
        {
            var way = first.paths[0];
            Pass(first, way, forward: IsPointClose(way.First, _path.path[^1]));
            while (Next())
            {
            }
            return _path;
        }

        /// <summary>Goes on to the next tile.</summary>
        /// <returns>False at the end of the way.</returns>
        private bool Next()
        {
            var at = _path.path[^1];
            for (int i = _tiles.Count - 1; i >= 0; i--)
            {
                var tile = _tiles[i];
                if (ReferenceEquals(tile, _lastTile))
                    continue;
                for (int w = tile.paths.Length - 1; w >= 0; w--)
                {
                    var way = tile.paths[w];
                    bool forward = IsPointClose(way.First, at);
                    if (!forward && !(tile.tileType.IsPath() && IsPointClose(way.Last, at)))
                        continue;
                    if (tile.tileType == ETileTypes.FixedDeliver)
                        return Deliver(tile);
                    // A ring of paths would never end.
                    return _passed.Contains((tile, way)) ? DeadEnd() : Pass(tile, way, forward);
                }
            }
            return DeadEnd();
        }

        private bool DeadEnd()
        {
            if (_part.pathGridSpots.Count > 0)
                _path.pathParts.Add(_part);
            return false;
        }

        private bool Deliver(BuildersFollyTile tile)
        {
            if (_part.pathGridSpots.Count == 0)
                return false;
            _path.path.Add(tile.paths[0].First);
            _path.gridSpots.Add(tile.gridSpots[0]);
            _path.stations.Add(new Station(tile));
            _path.pathParts.Add(_part);
            return false;
        }

        private bool Pass(BuildersFollyTile tile, BuildersFollyTile.Path way, bool forward)
        {
            _passed.Add((tile, way));
            _lastTile = tile;
            var points = way.pathPoints.Select(static point => point.Position);
            Vector3[] steps = [.. forward ? points : points.Reverse()];
            if (tile.tileType.IsPath())
            {
                var cell = tile.gridSpots[0];
                (cell.enterPoint, cell.exitPoint) = (steps[0], steps[^1]);
                _part.pathGridSpots.Add(cell);
                _path.gridSpots.Add(cell);
                _path.path.AddRange(steps[1..]);
                return true;
            }
            // Workers need a piece of path between two stations. Without it, nobody carries the product on.
            if (_part.pathGridSpots.Count == 0)
                return false;
            _path.pathParts.Add(_part);
            _part = new BuildersFollyPath.PathPart();
            _path.gridSpots.Add(AddGridSpot(steps[0], tile.gridSpots));
            foreach (var step in steps[1..])
            {
                _path.path.Add(step);
                if (tile.gridSpots.Length > 1 && AddGridSpot(step, tile.gridSpots).OrNull() is { } cell && !_path.gridSpots.Contains(cell))
                    _path.gridSpots.Add(cell);
            }
            _path.stations.Add(new Station(tile));
            return true;
        }
    }

    /// <summary>The last of the cells that lies at a point.</summary>
    public static BuildersFollyGridSpot? AddGridSpot(Vector3 inLastPathPoint, BuildersFollyGridSpot[] inGridSpots) =>
        Array.FindLast(inGridSpots, spot => IsPointClose(spot.Transform.Position, inLastPathPoint));
}
