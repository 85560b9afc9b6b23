/// <summary>Belongs on the root of the player's creature. Shows the effect of the water while the creature swims.</summary>
public class SurfaceFXWaterNode : ManagedBehaviour
{
    public enum FXState { Unbuilt = 0, Building = 1, Built = 2 }

    private const string FoamColor = "_EdgeFoamColor", SparkleColor = "_SparkleColor";
    private const float SurfaceOffset = 0.11f;
    private readonly SurfaceProbe _probe = new();
    private ActorBase? _parentActorBase;
    /// <summary>
    /// Goes from Unbuilt to Building in MUpdate, to Built at the end of BuildFXRoutine, and back to
    /// Unbuilt in DestroyBuiltFX.
    /// </summary>
    private FXState _fxState;
    private WorldSurfaceDefComponent? _currentBuiltFXSurfaceDef;
    private SurfaceFXPrefab? _currentBuiltFXBundle;
    private Vector3 _lastHitPosition;
    private Color? _color;

    /// <summary>Counts the effects that were started or removed. If it changed while an effect loads, the loaded effect is discarded.</summary>
    private int _buildNumber;

    public ActorBase? ParentActorBase => _parentActorBase.Exists() ? _parentActorBase : _parentActorBase = SceneObject.GetInParents<ActorBase>();

    protected override void MUpdate()
    {
        base.MUpdate();
        // Nothing is checked during a build. If the creature leaves the water meanwhile, the
        // effect is removed in the first update after the build.
        if (_fxState == FXState.Building)
            return;
        if (ParentActorBase.OrNull()?.MoverSwimming != true)
        {
            if (_fxState == FXState.Built)
                DestroyBuiltFX();
            return;
        }
        RaycastCurrentGroundID();
        var chart = WorldSurfaceChartData.instance;
        if (!chart.Exists())
            Dbg.LogError("WorldSurfaceChartData.instance is NULL");
        var surface = chart.OrNull()?.GetMatchingSurfaceDef(_probe.CurrentGroundID, WorldSurfaceType.Water);
        if (_fxState == FXState.Built)
        {
            // On a different surface the old effect goes in this update, and the build for the new
            // one starts in a later update, when the state is Unbuilt.
            if (surface is not null && surface == _currentBuiltFXSurfaceDef)
                UpdateFXPosition();
            else
                DestroyBuiltFX();
        }
        else if (surface is not null)
        {
            // Must be set before the routine starts. Otherwise a routine that ran to its end at
            // once would have its Built overwritten, and MUpdate would then wait forever.
            _fxState = FXState.Building;
            SceneObject.StartQRoutine(BuildFXRoutine(surface));
        }
    }

    private void RaycastCurrentGroundID()
    {
        // The ray starts 1 above the creature and is 1.5 long, so it reaches 0.5 below it. The
        // mask leaves out the actor layer, so that the creature does not hit itself.
        _probe.RaycastCurrentGroundID(Transform.Position, above: 1, length: 1.5f, ~GetLayer.Actor(returnMask: true));
        // After a miss, the last height and colour are kept.
        if (_probe.Hit is not { } hit)
            return;
        _lastHitPosition = hit.Point;
        _color = GetColor(hit);
    }

    /// <summary>The colour of the water's foam. Null if the surface has none.</summary>
    private static Color? GetColor(CastHit hit)
    {
        var material = hit.Collider.SceneObject.Get<Visual>().OrNull()?.Material;
        if (!material.Exists())
            return null;
        // The foam colour comes first, and the sparkle colour counts only if the material has no
        // foam colour.
        return material.Has(FoamColor) ? material.GetColor(FoamColor) : material.Has(SparkleColor) ? material.GetColor(SparkleColor) : null;
    }

    private IEnumerator BuildFXRoutine(WorldSurfaceDefComponent surface)
    {
        // Each run keeps its own number and compares it after the wait, to see whether
        // DestroyBuiltFX was called in between.
        int build = ++_buildNumber;
        _currentBuiltFXSurfaceDef = surface;
        if (surface.bundle.bundlePath.Length > 0)
        {
            yield return SceneObject.InstantiateBundledAssetAndWait<SceneObject>(surface.bundle.bundlePath, Transform, true, made =>
            {
                if (!made.Exists())
                    return;
                if (build != _buildNumber)
                {
                    made.Destroy();
                    return;
                }
                made.Name = surface.bundle.bundlePath;
                _currentBuiltFXBundle = made.Get<SurfaceFXPrefab>();
                if (!_currentBuiltFXBundle.Exists())
                    return;
                // The object then removes itself when its last particle has ended, so
                // DestroyBuiltFX only has to stop it.
                _currentBuiltFXBundle.destroyWhenFinished = true;
                SetHeight(_lastHitPosition.Y);
            }, AssetQualityLevel.None, BundlePriority.Normal);
        }
        // Also reached with an empty path or after a failed load. Built without an effect prevents
        // a new attempt in each update. An outdated run must not touch the state, which may belong
        // to a newer build.
        if (build == _buildNumber)
            _fxState = FXState.Built;
    }

    private void UpdateFXPosition()
    {
        if (!_currentBuiltFXBundle.Exists())
            return;
        // Puts the effect back at the creature, which also resets its height, so SetHeight has to
        // come after it.
        _currentBuiltFXBundle.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        // The effect floats 0.16 above the point that was hit: 0.11 + 0.05, so water at 10 gives
        // 10.16.
        SetHeight(_lastHitPosition.Y + SurfaceOffset + 0.05f);
    }

    private void SetHeight(float height)
    {
        var place = _currentBuiltFXBundle!.Transform;
        place.Position = place.Position with { Y = height };
        _currentBuiltFXBundle.ColorizeParticles(_color);
    }

    /// <summary>Stops the effect. A new one is made when the creature swims again.</summary>
    public void DestroyBuiltFX()
    {
        // Makes a build that is still loading outdated: its callback destroys the loaded object,
        // and its end leaves the state alone.
        _buildNumber++;
        _fxState = FXState.Unbuilt;
        _currentBuiltFXSurfaceDef = null;
        _currentBuiltFXBundle.OrNull()?.Stop();
        // Only the reference is dropped. The object lives on until its visible particles have
        // ended.
        _currentBuiltFXBundle = null;
    }
}
