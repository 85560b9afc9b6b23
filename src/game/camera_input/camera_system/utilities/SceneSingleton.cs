namespace Ardmoth;

/// <summary>A component of which there is one in the loaded scenes.</summary>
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

    /// <summary>The first one stays. Classes below run this before anything of their own.</summary>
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
