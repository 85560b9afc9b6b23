/*
 * Holds the root objects of one scene, which Scenes fills when it loads the scene and empties
 * through DestroyAll when it removes it.
 */
namespace Tamsel.Engine;

/// <summary>A loaded scene: a name and its root objects in order.</summary>
public sealed class Scene
{
    private readonly List<SceneObject> _roots = [];

    internal Scene(string name) => Name = name;

    public string Name { get; }
    public bool IsLoaded { get; internal set; }
    public IReadOnlyList<SceneObject> Roots => _roots;

    internal List<SceneObject> RootList => _roots;
    internal void AddRoot(SceneObject root) => _roots.Add(root);
    internal void RemoveRoot(SceneObject root) => _roots.Remove(root);

    internal void DestroyAll()
    {
        // Nothing here shortens the list, so the loop ends only if destroying a root also takes it
        // out. Roots added meanwhile are destroyed too.
        while (_roots.Count > 0)
            _roots[^1].DestroyNow();
        IsLoaded = false;
    }

    public override string ToString() => $"Scene \"{Name}\"";
}
