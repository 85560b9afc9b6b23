/// <summary>The component on the root of a level's scene.</summary>
public class CoreLevelBase : BehaviourBase
{
    private static CoreLevelBase? _instance;

    /// <summary>The root of the current level.</summary>
    public static CoreLevelBase? instance => _instance.OrNull();

    /// <summary>True if the server remembers what the player does here. Then a lost connection doesn't end it.</summary>
    public virtual bool GoesOnAfterLoss => false;

    protected override void OnEnable() => _instance = this;

    protected override void OnDisable()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <summary>Called when the level's scenes have loaded. The loading screen stays until this routine ends.</summary>
    public virtual IEnumerator InitFromManager() { yield break; }

    /// <summary>Called last, before the loading screen closes.</summary>
    public virtual IEnumerator WaitForThingsToFinish() { yield break; }
}
