/// <summary>Finds out with a ray on what kind of ground a creature stands, such as grass or wood.</summary>
public class SurfaceProbe
{
    private readonly CastHit[] raycastGroundResults = new CastHit[1];
    private Transform? _lastRaycastTransform;
    private string? _lastRaycastTransformName;

    /// <summary>The name of the ground. Null if the ray hit nothing.</summary>
    public string? CurrentGroundID { get; private set; }

    /// <summary>On terrain: the materials at this point with their shares, such as 0.7 grass and 0.3 sand.</summary>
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
            FindName(hit.Collider);
        CurrentGroundID = _lastRaycastTransformName;
    }

    private void FindName(Collider ground)
    {
        _lastRaycastTransform = ground.Transform;
        var named = ground.SceneObject.Get<SurfaceOverride>();
        if (!named.Exists())
            _lastRaycastTransformName = NameOf(ground);
        else if (named.surfaceDefId is "" or "-1")
            Dbg.LogError($"Bad SurfaceOverride: {ground.SceneObject.Path}");
        else if (WorldSurfaceChartData.GetDefWithDefID(named.surfaceDefId, true) is { } def)
            _lastRaycastTransformName = def.defName;
    }

    /// <summary>The meshes of a model are called after their material. What they are is in the name of the model above them.</summary>
    internal static string NameOf(Collider ground)
    {
        var it = ground.SceneObject;
        return ground is MeshCollider && it.Parent.OrNull() is { } model ? $"{model.Name} {it.Name}" : it.Name;
    }

    public static Terrain? TerrainOf(Collider collider)
    {
        var land = collider.SceneObject.GetInParents<Terrain>();
        return land.Exists() ? land : collider.SceneObject.Tag == "Terrain" ? Terrain.Active : null;
    }

    /// <summary>Stores the shares of all terrain materials at a point, and returns the main one.</summary>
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
