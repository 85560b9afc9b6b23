public enum SurfaceFXNodeState { Planted = 0, Lifted = 1 }

/// <summary>Belongs on a foot of the player's creature. Shows the effect of the ground each time the foot comes down.</summary>
public class SurfaceFXTerrainNode : ManagedBehaviour
{
    private const float LeastMove = 0.1f;
    private const string Water = "water";
    private readonly SurfaceProbe _probe = new();
    private SurfaceFXNodeState _state;
    private Vector3 _lastRaycastPosition;
    private Vector3 _lastPosition;
    private ActorBase? _actor;

    public SurfaceFXNodeState State
    {
        get => _state;
        set => _state = value;
    }

    private bool IsWading => _actor.OrNull()?.MoverWading == true;

    protected override void MStart()
    {
        base.MStart();
        _actor = SceneObject.GetInParents<ActorBase>();
        _lastPosition = _lastRaycastPosition = Transform.Position;
        SceneObject.StartQRoutine(UpdateRoutine());
    }

    private IEnumerator UpdateRoutine()
    {
        yield return LoadEffects();
        while (true)
        {
            if (Vector3.DistanceSquared(Transform.Position, _lastPosition) >= 1e-10f)
            {
                RaycastCurrentGroundID();
                if (_probe.CurrentGroundID is null)
                    State = SurfaceFXNodeState.Lifted;
                else if (State == SurfaceFXNodeState.Lifted)
                {
                    State = SurfaceFXNodeState.Planted;
                    if (FindSurface()?.bundle.bundlePath is { Length: > 0 } bundle)
                        InstantiateFXBundle(bundle);
                }
                _lastPosition = Transform.Position;
            }
            yield return null;
        }
    }

    private void RaycastCurrentGroundID()
    {
        if (Vector3.Distance(Transform.Position, _lastRaycastPosition) <= LeastMove)
            return;
        _lastRaycastPosition = Transform.Position;
        _probe.RaycastCurrentGroundID(_lastRaycastPosition, above: 0.1f, length: 0.2f, LayerMask.All);
    }

    private WorldSurfaceDefComponent? FindSurface()
    {
        SurfaceFXFootstep.MixedLevels = null;
        var chart = WorldSurfaceChartData.instance;
        if (!chart.Exists())
        {
            Dbg.LogError("WorldSurfaceChartData.instance is NULL");
            return null;
        }
        var surface = chart.GetMatchingSurfaceDef(IsWading ? Water : _probe.CurrentGroundID, WorldSurfaceType.Normal);
        if (surface is not null)
            SurfaceFXFootstep.MixedLevels = _probe.CurrentGroundMix;
        return surface;
    }

    /// <summary>
    /// Loads the effects of all kinds of ground. If the feet waited for an effect when they reach new ground, their first steps would all be heard
    /// together.
    /// </summary>
    private IEnumerator LoadEffects()
    {
        foreach (var def in WorldSurfaceChartData.AllDefs)
        {
            if (def.GetComponent<WorldSurfaceDefComponent>() is { surfaceType: WorldSurfaceType.Normal, bundle.bundlePath: { Length: > 0 } bundle }
                && !SimpleSceneObjectPool.GetPool(bundle, SceneObject).Exists())
                yield return SimpleSceneObjectPool.CreatePoolWithBundle(bundle, SceneObject, 4, 5, 30);
        }
    }

    private void InstantiateFXBundle(string bundleId)
    {
        if (SimpleSceneObjectPool.GetPool(bundleId, SceneObject).OrNull() is not { IsReady: true } pool)
            return;
        // The foot is on the ground, but the drops fly from the surface, on which the creature stands.
        pool.Instantiate(IsWading ? Transform.Position with { Y = _actor!.Transform.Position.Y } : Transform.Position, Quaternion.Identity);
    }
}
