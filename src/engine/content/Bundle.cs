namespace Tamsel.Engine;

/// <summary>An open bundle file: assets in order and scenes, loaded when asked for.</summary>
public sealed class Bundle
{
    private Bundle() { }

    /// <summary>None when the file is missing or damaged; the log says why.</summary>
    public static Bundle? Open(string file) => throw new NotImplementedException();

    public static Loading<Bundle> OpenAsync(string file) => throw new NotImplementedException();

    /// <summary>Such as "UI/Windows/UI_Window_Login".</summary>
    public string Id => throw new NotImplementedException();

    /// <summary>With folder and extension, the main asset first.</summary>
    public IReadOnlyList<string> AssetNames => throw new NotImplementedException();

    /// <summary>Scenes that <see cref="Scenes.Load"/> finds by name while the bundle is open.</summary>
    public IReadOnlyList<string> SceneNames => throw new NotImplementedException();

    /// <summary>
    /// An asset by its name, as a type that it can be: a template as <see cref="SceneObject"/> or as a component of its root.
    /// The same object each time while something refers to it.
    /// </summary>
    public T? Load<T>(string name) where T : class => throw new NotImplementedException();

    public Loading<T> LoadAsync<T>(string name) where T : class => throw new NotImplementedException();

    /// <summary>Closes the file. What was loaded from it lives on, or ends with it at once.</summary>
    public void Unload(bool withAssets) => throw new NotImplementedException();
}
