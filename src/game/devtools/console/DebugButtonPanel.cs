/*
 * Sorts the registered methods and fields of DebugConsole into a tree of groups and shows one page
 * of it at a time. SetupButtonGroups builds the tree anew when the console is shown, or in the
 * late update when _rebuildPanel is set, and DrawButtonGroups then replaces the boxes. Links and
 * the back button also go through DrawButtonGroups, which keeps _currentPath and _pathHistory in
 * step. Hiding the console destroys the boxes but not the path, so the same page returns.
 */
namespace Kx.Debug;

/// <summary>The tab with the debug buttons and fields of all features, one page for each group. Favourites are on the first page.</summary>
public class DebugButtonPanel : BehaviourBase
{
    private const string DEBUG_BUTTON_PANEL_FAVORITES_KEY = "DebugButtonPanel_Favorites";
    private const string Root = "root";

    [Authored] private DebugConsoleWindow _console;
    [Authored] private Rect _contentParent;
    [Authored] private DebugButtonGroup _groupTemplate;
    [Authored] private Toggle _editFavoritesToggle;

    private readonly List<DebugButtonGroup> _buttonGroups = [];
    private readonly DebugMethodGroup _favoriteGroup = new("favorites", "favorites");
    /// <summary>
    /// The pages that were shown, with the current one on top.
    /// </summary>
    private readonly Stack<string> _pathHistory = new();
    private DebugMethodGroup _root = new(Root, Root);
    private List<string> _favorites = [];
    /// <summary>
    /// Joins several changes within a frame into one rebuild.
    /// </summary>
    private bool _rebuildPanel;
    private string _currentPath = "";

    public event Action<bool>? OnEditFavoritesChanged;

    public bool EditFavorites => _editFavoritesToggle.Value;

    protected override void OnEnable()
    {
        base.OnEnable();
        _favorites = [.. Preferences.GetText(DEBUG_BUTTON_PANEL_FAVORITES_KEY).Split('|', StringSplitOptions.RemoveEmptyEntries)];
        _console.OnShown += SetupButtonGroups;
        _console.OnHidden += OnHidden;
        DebugConsole.OnDebugMethodsChanged += OnButtonMethodsChanged;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _console.OnShown -= SetupButtonGroups;
        _console.OnHidden -= OnHidden;
        DebugConsole.OnDebugMethodsChanged -= OnButtonMethodsChanged;
    }

    /// <summary>
    /// A waiting rebuild is dropped too, or the late update would draw boxes into the hidden
    /// window.
    /// </summary>
    private void OnHidden()
    {
        Clear();
        _rebuildPanel = false;
    }

    /// <summary>
    /// In popup mode nothing needs a rebuild, since OnShown builds the page anyway.
    /// </summary>
    public void OnButtonMethodsChanged() => _rebuildPanel = !_console.IsInPopupMode;

    protected override void OnLateUpdate()
    {
        if (_rebuildPanel)
            SetupButtonGroups();
    }

    /// <summary>Sorts all buttons and fields into groups, and shows the page that was open.</summary>
    public void SetupButtonGroups()
    {
        _rebuildPanel = false;
        _root = new DebugMethodGroup(Root, Root);
        // The tree is new each time, but the favourite group is the same object, so without
        // clearing its entries would appear twice.
        _favoriteGroup.methods.Clear();
        _favoriteGroup.fields.Clear();
        foreach (var method in DebugConsole.ButtonMethods.Values.SelectMany(static list => list))
        {
            // A row can supply one argument at most, and only of a type that can be parsed. A
            // method without parameters passes, because TrueForAll is true for an empty array.
            if (method.parameterTypes.Length > 1 || !Array.TrueForAll(method.parameterTypes, DebugConsole.CanParse))
                continue;
            GroupOf(method.group).methods.Add(method);
            if (IsFavorite(method))
                _favoriteGroup.methods.Add(method);
        }
        foreach (var field in DebugConsole.ButtonFields.Values.SelectMany(static list => list))
        {
            GroupOf(field.Group).fields.Add(field);
            if (IsFavorite(field))
                _favoriteGroup.fields.Add(field);
        }
        DrawButtonGroups(_currentPath);
    }

    /// <summary>
    /// Puts a single "root" in front, whether the path has one or not: "Console/Log" and
    /// "root/Console//Log" both become root, Console, Log, and an empty path becomes root alone.
    /// </summary>
    private DebugMethodGroup GroupOf(string path) =>
        _root.GetSubGroup([Root, .. path.Split('/', StringSplitOptions.RemoveEmptyEntries).SkipWhile(static name => name == Root)], 0, true)!;

    /// <summary>Shows the page of a group. If there is nothing on it any more, the page before it is shown.</summary>
    public void DrawButtonGroups(string inPath)
    {
        Clear();
        var group = Find(inPath);
        // Goes back through the history until a page has content. If root/A/B and root/A are both
        // gone, their entries are popped, then root is popped and pushed again below. With no
        // history left, the root is shown even if it is empty.
        while (group is null or { IsEmpty: true } && _pathHistory.TryPop(out string? before))
            group = Find(before);
        group ??= _root;
        Draw(group);
        if (group == _root)
            Draw(_favoriteGroup);
        _currentPath = group.Path;
        // Drawing the same page again, as a rebuild does, adds no second entry.
        if (!_pathHistory.TryPeek(out string? last) || last != _currentPath)
            _pathHistory.Push(_currentPath);
    }

    private DebugMethodGroup? Find(string path) => _root.GetSubGroup((path.Length == 0 ? Root : path).Split('/'), 0, false);

    private void Draw(DebugMethodGroup group)
    {
        var box = _groupTemplate.Copy(_contentParent.SceneObject);
        box.SceneObject.SetActive(true);
        box.Setup(group, this);
        _buttonGroups.Add(box);
    }

    private void Clear()
    {
        OnEditFavoritesChanged = null; // only the buttons listen
        foreach (var group in _buttonGroups)
            group.SceneObject.DestroyNow();
        _buttonGroups.Clear();
    }

    [Callable]
    public void BtnClicked_Back()
    {
        // The top entry is the current page, so going back needs two. From root, A, B the first
        // pop drops B and the second takes A, which DrawButtonGroups pushes again.
        if (_pathHistory.Count < 2)
            return;
        _pathHistory.Pop();
        DrawButtonGroups(_pathHistory.Pop());
    }

    [Callable] public void ValueChanged_EditFavorites() => OnEditFavoritesChanged?.Invoke(EditFavorites);

    /// <summary>
    /// This key is what the preferences store, so a method whose group or command is renamed stops
    /// being a favourite.
    /// </summary>
    private static string KeyOf(ConsoleMethodInfo method) => method.group + method.command;
    private static string KeyOf(ConsoleFieldInfo field) => field.Group + field.Name;

    public bool IsFavorite(ConsoleMethodInfo method) => _favorites.Contains(KeyOf(method));
    public bool IsFavorite(ConsoleFieldInfo field) => _favorites.Contains(KeyOf(field));

    public void SetFavorite(ConsoleMethodInfo method, bool isFavorite) => SetFavorite(KeyOf(method), method, _favoriteGroup.methods, isFavorite);
    public void SetFavorite(ConsoleFieldInfo field, bool isFavorite) => SetFavorite(KeyOf(field), field, _favoriteGroup.fields, isFavorite);

    private void SetFavorite<T>(string key, T entry, List<T> shown, bool isFavorite)
    {
        if (isFavorite == _favorites.Contains(key))
            return;
        if (isFavorite)
        {
            _favorites.Add(key);
            shown.Add(entry);
        }
        else
        {
            _favorites.Remove(key);
            shown.Remove(entry);
        }
        // Two keys are saved as "|a|b". OnEnable splits at the bars and drops the empty part
        // before the first.
        Preferences.Set(DEBUG_BUTTON_PANEL_FAVORITES_KEY, string.Concat(_favorites.Select(static favorite => "|" + favorite)));
        // Favourites are drawn on the root page only, so other pages need no rebuild. Waiting for
        // the late update keeps the clicked row alive until its handler is done.
        _rebuildPanel |= _currentPath == Root;
    }
}
