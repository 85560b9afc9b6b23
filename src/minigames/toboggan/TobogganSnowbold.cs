/// <summary>A snowbold beside the run. It falls apart when the rider touches it.</summary>
public class TobogganSnowbold : BehaviourBase
{
    [Authored] private SceneObject model;
    [Authored] private SceneObject fx;

    private bool _hasBeenDestroyed;

    protected override void OnTriggerEnter(Collider other)
    {
        if (_hasBeenDestroyed || other.SceneObject.Layer != GetLayer.Actor())
            return;
        _hasBeenDestroyed = true;
        model.SetActive(false);
        fx.SetActive(true);
        TobogganGameManager.instance.OrFail().OnKoboldDestroyed();
    }

    /// <summary>Builds the snowbold again, for another ride.</summary>
    public void Restore()
    {
        _hasBeenDestroyed = false;
        model.SetActive(true);
        fx.SetActive(false);
    }
}
