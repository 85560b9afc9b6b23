/// <summary>The root of a level's scene.</summary>
public class CoreLevelBase : BehaviourBase
{
    private static CoreLevelBase? _instance;

    /// <summary>The root of the current level.</summary>
    public static CoreLevelBase? instance => _instance.OrNull();

    protected override void OnEnable() => _instance = this;

    protected override void OnDisable()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    /// <summary>Once the level's scenes stand; the loading screen waits for it.</summary>
    public virtual IEnumerator InitFromManager() { yield break; }

    /// <summary>Last before the loading screen goes.</summary>
    public virtual IEnumerator WaitForThingsToFinish() { yield break; }
}
