/// <summary>A place with a name. The player's creature knows in which places it is.</summary>
public class LocationVolume : BehaviourBase
{
    [ChartDef("CraftableItem")] public string locationVolumeDefId = "";

    protected override void OnTriggerEnter(Collider other) => Tell(other, true);

    protected override void OnTriggerExit(Collider other) => Tell(other, false);

    private void Tell(Collider other, bool entered)
    {
        if (other.SceneObject.Tag == "Player" && BaseDef.GetDefComponent<LocationDefComponent>(locationVolumeDefId) is { } location)
            CoreMessageManager.SendMessage(new LocationVolumeMessage(entered, location));
    }
}
