/// <summary>A part of a level that has a name. It reports when the player comes and goes. Belongs on a trigger.</summary>
public class LocationVolume : BehaviourBase
{
    [ChartDef("CraftableItem")] public string locationVolumeDefId = "";

    protected override void OnTriggerEnter(Collider other) => Report(other, entered: true);

    protected override void OnTriggerExit(Collider other) => Report(other, entered: false);

    private void Report(Collider other, bool entered)
    {
        if (locationVolumeDefId.Length > 0 && other.SceneObject.Tag == "Player")
            CoreMessageManager.SendMessage(new LocationVolumeMessage(entered, locationVolumeDefId));
    }
}
