/// <summary>Gives the element beside it a look of the current theme, when it is switched on and at each change of theme.</summary>
public abstract class UI_ThemeApplier : BehaviourBase
{
    /// <summary>Stands for no look.</summary>
    public const string NoData = "none";

    /// <summary>Id or name of a look.</summary>
    [Authored] protected string _dataId = NoData;

    /// <summary>Leaves the element alone while somebody works on it.</summary>
    [Authored] protected bool _editMode;

    public abstract List<StringTuple> GetDataOptions();

    /// <summary>Makes a new look of how the element looks now.</summary>
    public abstract bool AddThemeDataFromTarget(string inName);

    /// <summary>Changes a look to how the element looks now.</summary>
    public abstract bool UpdateThemeDataFromTarget(string inId, string inName);

    public abstract void ApplyTheme();

    /// <summary>Lets go of what the look has brought, so that it can be unloaded.</summary>
    public abstract void DereferenceAssets();

    protected UI_Themer? Themer => _dataId == NoData || _editMode ? null : UI_Themer.instance;

    protected override void OnEnable()
    {
        ApplyTheme();
        // What is registered without a bus would stay for good.
        if (CoreMessageManager.coreInstance.Exists())
            CoreMessageManager.AddListener<ThemeChangedMessage>(OnThemeChanged);
    }

    protected override void OnDisable() => CoreMessageManager.RemoveListener<ThemeChangedMessage>(OnThemeChanged);

    public void OnThemeChanged(ThemeChangedMessage inMessage) => ApplyTheme();

    /// <summary>The element that was set, else the one on the same object.</summary>
    protected T? Target<T>(ref T? stored) where T : Component
    {
        if (!stored.Exists())
            stored = Get<T>();
        return stored;
    }
}
