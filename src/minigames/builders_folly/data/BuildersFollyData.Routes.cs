// The ways of the workers. They are built anew for each run.
public static partial class BuildersFollyData
{
    /// <summary>A place where a way begins, ends or is interrupted: a resource, a station or the delivery tile.</summary>
    public class Station
    {
        public enum EPortState { Empty = 0, VazozorWaiting = 1 }

        /// <summary>Whether the worker that leaves this place is ready.</summary>
        public EPortState outputState;

        /// <summary>For each entrance, whether a worker waits there with an ingredient.</summary>
        public EPortState[] inputState = [];
        public EStationType stationType;
        public Station[] inputStations = [];
        public Station? outputStation;
        public BuildersFollyVazozor? outputVazozor;
        public BuildersFollyVazozor?[] inputVazozor = [];
        public BuildersFollyTile? buildersFollyTile;

        public Station() { }

        public Station(BuildersFollyTile tile) => (buildersFollyTile, stationType) = (tile, StationTypeOf(tile.tileType));

        /// <summary>All stations that a product needs, as a tree.</summary>
        public Station(BuildersFollyResource product, Station? output)
        {
            (outputStation, stationType) = (output, product.requiredStation);
            inputStations = [.. product.input.Select(ingredient => new Station(ingredient, this))];
        }
    }

    /// <summary>A way from a resource to the delivery tile, or to a dead end.</summary>
    public class BuildersFollyPath
    {
        /// <summary>The cells between two stations, in the order in which a worker walks over them.</summary>
        public class PathPart
        {
            public List<BuildersFollyGridSpot> pathGridSpots = [];
        }

        public List<Vector3> path = [];
        public List<BuildersFollyGridSpot?> gridSpots = [];

        /// <summary>Part i leads from station i to station i + 1. If there is no such station, it is a dead end.</summary>
        public List<Station> stations = [];
        public List<PathPart> pathParts = [];
    }
}
