namespace Ardmoth;

/// <summary>Base of components of which there is only one in all loaded scenes.</summary>
public abstract class SceneSingleton<T> : BehaviourBase where T : SceneSingleton<T>
{
    private static T? _instance;

    public static T? Instance
    {
        get
        {
            if (!_instance.Exists())
                _instance = Objects.First<T>();
            return _instance;
        }
    }

    /// <summary>Destroys this component if there is another one already. Derived classes must call this first.</summary>
    protected override void OnCreate()
    {
        if (_instance.Exists() && !ReferenceEquals(_instance, this))
        {
            Log.Warning($"{Name} is being destroyed because a singelton reference was already set!", this);
            Destroy();
            return;
        }
        _instance = (T)this;
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
