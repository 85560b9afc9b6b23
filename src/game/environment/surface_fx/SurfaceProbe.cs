/// <summary>Finds out by a ray what a creature touches. The same object is not looked up twice.</summary>
public class SurfaceProbe
{
    private readonly CastHit[] raycastGroundResults = new CastHit[1];
    private Transform? _lastRaycastTransform;
    private string? _lastRaycastTransformName;

    /// <summary>What the ground is called; none in the air.</summary>
    public string? CurrentGroundID { get; private set; }

    /// <summary>The layers of the land at the place of the node, with their shares.</summary>
    public Dictionary<string, float> CurrentGroundMix { get; } = [];

    public CastHit? Hit { get; private set; }

    public void RaycastCurrentGroundID(Vector3 nodePosition, float above, float length, LayerMask layers)
    {
        var ray = new Ray(nodePosition + new Vector3(0, above, 0), -Vector3.UnitY);
        if (Physics.CastAll(ray, raycastGroundResults, length, layers, TriggerRule.Ignore) == 0)
        {
            (Hit, CurrentGroundID) = (null, null);
            CurrentGroundMix.Clear();
            return;
        }
        var hit = raycastGroundResults[0];
        Hit = hit;
        if (TerrainOf(hit.Collider) is var land && land.Exists())
        {
            CurrentGroundID = GetMainTexture(land, nodePosition);
            return;
        }
        if (hit.Collider.Transform != _lastRaycastTransform.OrNull())
            Name(hit.Collider);
        CurrentGroundID = _lastRaycastTransformName;
    }

    private void Name(Collider ground)
    {
        _lastRaycastTransform = ground.Transform;
        var named = ground.SceneObject.Get<SurfaceOverride>();
        if (!named.Exists())
            _lastRaycastTransformName = ground.SceneObject.Name;
        else if (named.surfaceDefId is "" or "-1")
            Dbg.LogError($"Bad SurfaceOverride: {ground.SceneObject.Path}");
        else if (WorldSurfaceChartData.GetDefWithDefID(named.surfaceDefId, true) is { } def)
            _lastRaycastTransformName = def.defName;
    }

    public static Terrain? TerrainOf(Collider collider) =>
        collider.SceneObject.GetInParents<Terrain>() is var land && land.Exists() ? land : collider.SceneObject.Tag == "Terrain" ? Terrain.Active : null;

    /// <summary>Notes all layers there and gives the one with the largest share.</summary>
    private string? GetMainTexture(Terrain land, Vector3 place)
    {
        CurrentGroundMix.Clear();
        for (int i = 0; i < land.Map.Layers.Count; i++)
        {
            if (land.Share(i, place) is > 0 and var share)
                CurrentGroundMix[land.Map.Layers[i]] = share;
        }
        return land.MainLayer(place);
    }
}
