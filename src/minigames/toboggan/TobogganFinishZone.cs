/// <summary>Ends the run when the rider gets here.</summary>
public class TobogganFinishZone : BehaviourBase
{
    protected override void OnTriggerEnter(Collider other)
    {
        if (other.SceneObject.Layer == GetLayer.Actor())
            TobogganGameManager.instance.OrFail().OnFinishZoneEntered();
    }
}
