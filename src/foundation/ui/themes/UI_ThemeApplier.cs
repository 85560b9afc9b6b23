/// <summary>
/// Base of components that apply a style of the current theme to an element, when it appears and when the theme changes.
/// </summary>
public abstract class UI_ThemeApplier : BehaviourBase
{
    /// <summary>The value of <see cref="_dataId"/> for no style.</summary>
    public const string NoData = "none";

    /// <summary>The id or name of the style.</summary>
    [Authored] protected string _dataId = NoData;

    /// <summary>If true, the theme doesn't change the element. For authors who are working on its look.</summary>
    [Authored] protected bool _editMode;

    /// <summary>The ids and names of all styles for such elements.</summary>
    [NotYetUsed("For tools that edit themes.")]
    public abstract List<StringTuple> GetDataOptions();

    /// <summary>Creates a new style from the element's current look.</summary>
    [NotYetUsed("For tools that edit themes.")]
    public abstract bool AddThemeDataFromTarget(string inName);

    /// <summary>Replaces a style by the element's current look.</summary>
    [NotYetUsed("For tools that edit themes.")]
    public abstract bool UpdateThemeDataFromTarget(string inId, string inName);

    public abstract void ApplyTheme();

    /// <summary>Exchanges the styles of two elements.</summary>
    public void SwapStyle(UI_ThemeApplier other)
    {
        (_dataId, other._dataId) = (other._dataId, _dataId);
        ApplyTheme();
        other.ApplyTheme();
    }

    /// <summary>Drops the references to the style's assets, so that they can be unloaded.</summary>
    [NotYetUsed("For tools that edit themes.")]
    public abstract void DereferenceAssets();

    protected UI_Themer? Themer => _dataId == NoData || _editMode ? null : UI_Themer.instance;

    protected override void OnEnable()
    {
        ApplyTheme();
        // Listeners added before the message manager exists would never be removed.
        if (CoreMessageManager.coreInstance.Exists())
            CoreMessageManager.AddListener<ThemeChangedMessage>(OnThemeChanged);
    }

    protected override void OnDisable() => CoreMessageManager.RemoveListener<ThemeChangedMessage>(OnThemeChanged);

    public void OnThemeChanged(ThemeChangedMessage inMessage) => ApplyTheme();

    /// <summary>The authored element or, if there is none, the one on the same object.</summary>
    protected T? Target<T>(ref T? stored) where T : Component
    {
        if (!stored.Exists())
            stored = Get<T>();
        return stored;
    }
}
