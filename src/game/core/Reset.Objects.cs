// What a reset destroys, and what it spares.
public partial class Reset
{
    /// <summary>Parts of names. The first is for everything that has a reason to stay.</summary>
    private static readonly string[] _sparedNames = ["(DO NOT DELETE)", "KeyboardSkin", "TamselEmoji-Regular", "Default Font", "DebugConsoleWindow"];

    /// <summary>
    /// Destroys the creatures first, then all other objects of the loaded scenes and those that outlive scenes, then what
    /// is left of their components. Assets need no pass of their own: they end once nothing refers to them.
    /// </summary>
    private IEnumerator ClearObjects()
    {
        Delete(Objects.Everywhere<ActorBase>());
        yield return Pause();
        Delete(Objects.Everywhere<Transform>());
        yield return Pause();
        Delete(Objects.Everywhere<Behaviour>());
        yield return Pause();
    }

    /// <summary>What is destroyed in one frame may still be needed by what goes next.</summary>
    private static IEnumerator Pause()
    {
        for (int frame = 0; frame < 3; frame++)
            yield return null;
    }

    /// <summary>Those that may be destroyed, each once.</summary>
    public List<T> GetDeleteList<T>(List<T> objects) where T : Component => [.. objects.Where(MayDelete).Distinct()];

    private bool MayDelete(Component component) => component.Exists()
        && component.Name != _name
        && !component.SceneObject.IsHidden
        && component is not ChartDataObject
        && !Array.Exists(_sparedNames, component.Name.Contains);

    /// <summary>Destroys from the last to the first: a transform with its object, other components alone.</summary>
    public void Delete<T>(List<T> objects) where T : Component
    {
        var doomed = GetDeleteList(objects);
        for (int i = doomed.Count - 1; i >= 0; i--)
        {
            if (!doomed[i].Exists())
                continue;
            if (doomed[i] is Transform transform)
                transform.SceneObject.Destroy();
            else
                doomed[i].Destroy();
        }
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
    }
}
