using static BuildersFollyData;
using static BuildersFollyData.Station;

/// <summary>Gives each part of each way a worker, and starts stations when everything they need is there.</summary>
public class BuildersFollyVazozorManager : BehaviourBase
{
    private const float SecondsBetweenWorkers = 0.15f;

    /// <summary>The number of workers that are made at the beginning. They come one after another, so that no frame takes long.</summary>
    public int cachedVazozorCount = 20;
    public BuildersFollyVazozor vazozorPrefab;

    private readonly List<BuildersFollyVazozor> _cachedVazozors = [];

    /// <summary>The ways on the board, as the path manager found them.</summary>
    public List<BuildersFollyPath> paths { get; private set; } = [];
    public List<BuildersFollyVazozor> activeVazozors { get; } = [];
    public bool levelEnded { get; private set; }

    protected override void OnStart() => StartRoutine(FillPool());

    private IEnumerator FillPool()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenWorkers);
            int made = _cachedVazozors.Count + activeVazozors.Count;
            // Each path needs a worker. They are ready when the player has drawn the last one.
            if (made < cachedVazozorCount || made < BuildersFollyGame.instance!.tileManager.PathCount)
                SpawnVazozor();
        }
    }

    public void SpawnVazozor()
    {
        var copy = vazozorPrefab.SceneObject.Copy(new Vector3(0, 100, 0), Quaternion.Identity, SceneObject, active: true);
        var made = copy.Get<BuildersFollyVazozor>()!;
        made.vazozorManager = this;
        made.InstantiateActor();
        _cachedVazozors.Add(made);
        made.SceneObject.Name = $"vazozor: {_cachedVazozors.Count + activeVazozors.Count}";
    }

    public void SetupVazozorManager(List<BuildersFollyPath> inPaths) => paths = inPaths;

    /// <summary>Begins a run. Ways that share a Build station share the worker that leaves it.</summary>
    public void ActivateVazozors()
    {
        levelEnded = false;
        for (int route = paths.Count - 1; route >= 0; route--)
        {
            for (int part = paths[route].pathParts.Count - 1; part >= 0; part--)
                Activate(paths[route], part);
        }
    }

    private void Activate(BuildersFollyPath path, int part)
    {
        var from = path.stations[part];
        var to = path.stations.ElementAtOrDefault(part + 1);
        if (from.outputVazozor.Exists())
            return;
        if (_cachedVazozors.Count == 0)
            SpawnVazozor();
        var worker = _cachedVazozors[0];
        _cachedVazozors.RemoveAt(0);
        activeVazozors.Add(worker);
        (worker.pathPart, worker.inputStation, worker.outputStation) = (path.pathParts[part], from, to);
        worker.Transform.Position = worker.pathPart.pathGridSpots[0].position;
        worker.SceneObject.SetActive(true);
        worker.SetInitialDirection();
        (from.outputVazozor, from.outputState) = (worker, EPortState.VazozorWaiting);
        if (to is not null)
            Bring(worker, to);
        worker.StartRoutine(worker.Spawn());
        if (activeVazozors.Count == 1)
            BuildersFollyAudio.PlayVazozorSpawn();
    }

    private static void Bring(BuildersFollyVazozor worker, Station to)
    {
        if (to.inputVazozor.Length == 0)
        {
            int entrances = to.stationType == EStationType.Build ? 2 : 1;
            (to.inputVazozor, to.inputState) = (new BuildersFollyVazozor?[entrances], new EPortState[entrances]);
        }
        to.inputVazozor[to.inputVazozor.Length > 1 && to.inputVazozor[0].Exists() ? 1 : 0] = worker;
    }

    /// <summary>Starts a station if all workers wait at its doors.</summary>
    public void StationPortChq(Station station)
    {
        if (station.outputState != EPortState.VazozorWaiting || Array.Exists(station.inputState, static state => state != EPortState.VazozorWaiting)
            || station.outputVazozor.OrNull() is not { } worker)
            return;
        foreach (var input in station.inputVazozor)
            input!.state = BuildersFollyVazozor.EState.InputBuilding;
        if (station.buildersFollyTile.OrNull() is BuildersFollyStationTile tile)
        {
            (worker.resource, worker.resourceColor) = (tile.outPutResource, tile.resourceDyeColor_output);
            worker.resourceOption = tile.tileType == ETileTypes.StationDye ? station.inputVazozor[0]!.resourceOption : tile.resourceOption;
        }
        worker.UseStation();
    }

    public void StationBuildComplete(Station station)
    {
        for (int i = 0; i < station.inputVazozor.Length; i++)
        {
            var input = station.inputVazozor[i]!;
            (input.resource, input.state) = (null, BuildersFollyVazozor.EState.WaitAfterBuild);
            station.inputState[i] = EPortState.Empty;
        }
    }

    /// <summary>A delivery is celebrated by all workers who had a part in it.</summary>
    public void Celebrate(BuildersFollyVazozor worker, BuildersFollyVazozor.ECelebrateType type)
    {
        worker.Celebrate(type);
        if (worker.inputStation!.stationType == EStationType.Resource)
            return;
        foreach (var input in worker.inputStation.inputVazozor)
        {
            if (input.Exists())
                Celebrate(input, type);
        }
    }

    /// <summary>Whether the run is over: nobody walks or builds any more.</summary>
    public bool EndLevelChq() => levelEnded = !activeVazozors.Exists(static worker => worker.state is BuildersFollyVazozor.EState.GotoPathPartEnd
        or BuildersFollyVazozor.EState.InputBuilding or BuildersFollyVazozor.EState.OutputBuilding);

    public void ClearVazozors()
    {
        foreach (var worker in activeVazozors)
        {
            worker.Despawn();
            _cachedVazozors.Add(worker);
        }
        activeVazozors.Clear();
    }

    /// <param name="left">The share of the step that is left.</param>
    public void UpdateVazozorsMove(float left)
    {
        for (int i = activeVazozors.Count - 1; i >= 0; i--)
            activeVazozors[i].UpdateMove(left);
    }

    public void UpdateVazozorUnitMove()
    {
        for (int i = activeVazozors.Count - 1; i >= 0; i--)
            activeVazozors[i].UpdateUnitMove();
    }
}
