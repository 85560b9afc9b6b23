/// <summary>The greenhouse as one sees it from the island.</summary>
public class SanctuaryGreenHouseExterior : ManagedBehaviour
{
    [ChartDef("CraftableItem")] public string greenhouseDefId = "";

    /// <summary>Where players stand after they have left the greenhouse.</summary>
    public Transform spawn;
    /// <summary>
    /// Once both sides are loaded, SanctuaryGreenHouse puts a portal on each of these that leads to
    /// the spawn of the interior.
    /// </summary>
    public List<Transform> enterVolumes = [];
    public List<Transform> doors = [];

    protected override void MStart()
    {
        base.MStart();
        GreenhouseDoors.Load(this, greenhouseDefId, doors, flip: false);
        SceneObject.SetLayerBelow(GetLayer.PlayerAndCameraCollision());
    }

    [NotYetUsed("For a greenhouse whose door can be blocked.")]
    public void TeleportToSpawn() => GreenhouseDoors.Teleport(spawn);
}

internal static class GreenhouseDoors
{
    /// <summary>Puts a door into each doorway.</summary>
    internal static void Load(ManagedBehaviour owner, string greenhouseDefId, IEnumerable<Transform> doorways, bool flip)
    {
        // An unknown id, or a definition without both components, leaves the doorways empty
        // without a message.
        if (BaseDef.GetDef(greenhouseDefId) is not { } def || !def.HasComponent<SanctuaryGreenhouseDefComponent>()
            || def.GetComponent<SanctuaryGreenhouseExteriorDoorGetModelDefComponent>() is not { } loader)
            return;
        // The list is complete before the first model is requested: the interior passes a query
        // over its own children, and doors added below them must not disturb the loop.
        foreach (var doorway in doorways.ToList())
        {
            loader.GetModel(owner.SceneObject, doorway.SceneObject, model =>
            {
                // The loader can answer without a model; that doorway then stays empty.
                if (!model.Exists())
                    return;
                var door = model.Add<SanctuaryDoor>();
                if (flip)
                    door.FlipRotation();
                // A collider that the model already has is reused, so that no mesh gets a second
                // one.
                foreach (var visual in model.GetAllInChildren<MeshVisual>(inactive: true))
                    visual.SceneObject.GetOrAdd<MeshCollider>().IsConvex = true;
            }, def: def);
        }
    }

    [NotYetUsed("Belongs to TeleportToSpawn of both sides.")]
    internal static void Teleport(Transform to) => Avatar_Local.instance.OrNull()?.Teleport(to.Position, to.Rotation, null, null);
}
