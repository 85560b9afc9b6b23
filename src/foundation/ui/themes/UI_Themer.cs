/// <summary>
/// Holds all themes, and lists the styles that each theme must have. To change a colour, a corner or a font everywhere in the
/// interface, change the style in the theme.
/// </summary>
public partial class UI_Themer : Asset
{
    private const string ResourcePath = "ui/theme/UIThemer";

    private static UI_Themer? _instance;

    /// <summary>
    /// An index into _themes. It can be out of range, for example after a theme was removed, until
    /// CurrentTheme is read.
    /// </summary>
    [Authored] private int _currentThemeIndex;
    [Authored] private List<UI_Theme> _themes = [];
    // The styles that every theme must have: their ids and names.
    [Authored] private List<StringTuple> _imgManifest = [];
    [Authored] private List<StringTuple> _txtManifest = [];
    [Authored] private List<StringTuple> _btnManifest = [];

    /// <summary>
    /// Loads the asset at the first use and syncs it before anyone gets it. A failed load isn't
    /// remembered: the next access tries again and logs the error again. Callers must expect null.
    /// </summary>
    public static UI_Themer? instance
    {
        get
        {
            if (_instance.Exists())
                return _instance;
            _instance = Assets.Load<UI_Themer>(ResourcePath).OrNull();
            if (_instance.Exists())
                _instance.Init();
            else
                Dbg.LogError("could not find scriptable object named UIThemer of type UI_Themer in the Resources folder!!!");
            return _instance;
        }
    }

    public void Init() => SyncThemeContentsWithManifests();

    /// <summary>
    /// Null only if the list has no themes or the chosen entry is empty. Reading it can also repair
    /// the index: with 2 themes, an index of 3 becomes 0 and stays 0.
    /// </summary>
    public UI_Theme? CurrentTheme
    {
        get
        {
            if (_themes.Count == 0)
                return null;
            if (_currentThemeIndex < 0 || _currentThemeIndex >= _themes.Count)
                _currentThemeIndex = 0;
            return _themes[_currentThemeIndex];
        }
    }

    [NotYetUsed("For a choice of themes. The gallery of controls has one.")]
    public void SetTheme(int inThemeIndex)
    {
        // The current index, or one past the end, changes nothing and sends no message.
        if (inThemeIndex == _currentThemeIndex || inThemeIndex >= _themes.Count)
            return;
        _currentThemeIndex = inThemeIndex;
        // Must follow the assignment, because the message carries CurrentTheme, which is read from
        // the new index.
        ReportChangedTheme();
    }

    [NotYetUsed("For a choice of themes.")]
    public void ReportChangedTheme() => CoreMessageManager.SendMessage(new ThemeChangedMessage(CurrentTheme));

    /// <summary>
    /// These lookups search the current theme only and give null when there is none, so an element
    /// has to ask again after a change of theme.
    /// </summary>
    public UI_ImageThemeData? GetImageThemeData(string inId) => CurrentTheme.OrNull()?.GetImageThemeData(inId);
    public UI_TextThemeData? GetTextThemeData(string inId) => CurrentTheme.OrNull()?.GetTextThemeData(inId);
    public UI_ButtonThemeData? GetButtonThemeData(string inId) => CurrentTheme.OrNull()?.GetButtonThemeData(inId);

    /// <summary>
    /// Callers get a new list, so they can sort it or add entries without changing which styles the
    /// themes must have.
    /// </summary>
    public List<StringTuple> GetImageDataOptions() => [.. _imgManifest];
    public List<StringTuple> GetTextDataOptions() => [.. _txtManifest];
    public List<StringTuple> GetButtonDataOptions() => [.. _btnManifest];

    /// <summary>Makes all themes match the lists: adds missing styles, removes others and updates their names.</summary>
    public void SyncThemeContentsWithManifests()
    {
        foreach (var theme in _themes)
        {
            Sync(theme.ImageThemeData, _imgManifest, static (id, name) => new(id, name));
            Sync(theme.TextThemeData, _txtManifest, static (id, name) => new(id, name));
            Sync(theme.ButtonThemeData, _btnManifest, static (id, name) => new(id, name));
        }
    }

    /// <summary>
    /// Matches by id, not by name, so a renamed style keeps its look. With the manifest a "Red", b
    /// "Blue" and the styles b "Old", c "Grey", c is removed, a is added at the end and b is
    /// renamed. The result is b "Blue", a "Red": the order can differ from the manifest's.
    /// </summary>
    private static void Sync<T>(List<T> styles, List<StringTuple> manifest, Func<string, string, T> make) where T : ThemeData
    {
        // Taking an entry out of a manifest therefore discards that style's settings in every
        // theme at the next sync.
        styles.RemoveAll(style => !manifest.Exists(entry => entry.first == style.Id));
        foreach (var entry in manifest)
        {
            if (styles.Find(style => style.Id == entry.first) is { } found)
                found.Name = entry.second;
            else
                styles.Add(make(entry.first, entry.second));
        }
    }
}
