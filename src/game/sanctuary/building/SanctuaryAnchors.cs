/// <summary>The objects of the scene that hold the parts of a home. They are found by their names, and created if they are missing.</summary>
internal sealed class SanctuaryAnchors
{
    private readonly Dictionary<string, SceneObject> _known = [];

    /// <param name="name">The name of the object.</param>
    /// <param name="parent">The object below which a new one is created.</param>
    /// <param name="setUp">Puts a new one into its place.</param>
    public SceneObject Get(string name, SceneObject? parent = null, Action<Transform>? setUp = null)
    {
        if (Find(name).OrNull() is { } known)
            return known;
        var made = new SceneObject(name, parent);
        setUp?.Invoke(made.Transform);
        return _known[name] = made;
    }

    /// <summary>Null if the scene doesn't have the object yet.</summary>
    public SceneObject? Find(string name)
    {
        if (_known.GetValueOrDefault(name).OrNull() is { } known)
            return known;
        if (Objects.Find(name, inactive: true).OrNull() is not { } found)
            return null;
        return _known[name] = found;
    }

    /// <summary>Destroys an object with everything below it. The next use creates a new one.</summary>
    public void Clear(string name) => Find(name).OrNull()?.DestroyNow();
}
