// Adds and changes styles, using the current look of elements. For authoring tools: the running game doesn't call these.
public partial class UI_Themer
{
    public bool AddImageThemeDataFromSrc(string inName, KxImage inSrc) =>
        Add("image", inName, _imgManifest, static theme => theme.ImageThemeData, id => new(id, inName, inSrc));

    public bool AddTextThemeDataFromSrc(string inName, KxTextLabel inSrc) =>
        Add("text", inName, _txtManifest, static theme => theme.TextThemeData, id => new(id, inName, inSrc));

    public bool AddButtonThemeDataFromSrc(string inName, KxButton inSrc) =>
        Add("button", inName, _btnManifest, static theme => theme.ButtonThemeData, id => new(id, inName, inSrc));

    /// <summary>
    /// Puts one new id into the manifest and into all themes, so that a lookup by this id works
    /// whichever theme is current. Returns false, with nothing changed, if the name is refused.
    /// </summary>
    private bool Add<T>(string kind, string name, List<StringTuple> manifest, Func<UI_Theme, List<T>> stylesOf, Func<string, T> make)
        where T : ThemeData
    {
        if (name is null or "" or UI_ThemeApplier.NoData)
        {
            Dbg.LogError("invalid name");
            return false;
        }
        // The first theme stands for all of them here, since a sync gives every theme the names
        // from the manifest.
        if (_themes.Count > 0 && stylesOf(_themes[0]).Exists(style => style.Name == name))
        {
            Dbg.LogError($"Themer {kind} manifest already includes the name {name}");
            return false;
        }
        // Must run before the manifest gets the new entry. Otherwise the sync would itself create
        // a style for the new id, and the loop below would add a second one.
        SyncThemeContentsWithManifests();
        string id = Guid.NewGuid().ToString();
        manifest.Add(new StringTuple(id, name));
        // make runs once per theme, so the themes don't share a style object and a later update of
        // one leaves the others alone.
        foreach (var theme in _themes)
            stylesOf(theme).Add(make(id));
        return true;
    }

    /// <summary>
    /// The name changes in all themes, but the look only in the current one. Rename comes first
    /// because its sync makes sure that the current theme has a style with this id.
    /// </summary>
    public bool UpdateImageThemeDataFromSrc(string inId, string inName, KxImage inSrc)
    {
        if (!Rename("image", inId, inName, _imgManifest))
            return false;
        GetImageThemeData(inId)?.SetDataFromSrc(inSrc);
        return true;
    }

    public bool UpdateTextThemeDataFromSrc(string inId, string inName, KxTextLabel inSrc, bool inIgnoreSizeSettings)
    {
        if (!Rename("text", inId, inName, _txtManifest))
            return false;
        GetTextThemeData(inId)?.SetDataFromSrc(inSrc, inIgnoreSizeSettings);
        return true;
    }

    public bool UpdateButtonThemeDataFromSrc(string inId, string inName, KxButton inSrc)
    {
        if (!Rename("button", inId, inName, _btnManifest))
            return false;
        GetButtonThemeData(inId)?.SetDataFromSrc(inSrc, false);
        return true;
    }

    private bool Rename(string kind, string id, string name, List<StringTuple> manifest)
    {
        if (manifest.Find(entry => entry.first == id) is not { } entry)
        {
            Dbg.LogError($"Themer {kind} manifest does not include the id {id}");
            return false;
        }
        // Both checks come before the new name is stored, so a refused call leaves the manifest as
        // it was.
        if (!CurrentTheme.Exists())
        {
            Dbg.LogError("Current Theme is null, can't update data");
            return false;
        }
        entry.second = name;
        // Carries the new name from the manifest to the style with the same id in every theme.
        SyncThemeContentsWithManifests();
        return true;
    }
}
