// Decides which objects a reset destroys.
public partial class Reset
{
    /// <summary>
    /// Objects stay, with all that is below them, if their name contains one of these texts. The first text can be given to any object.
    /// </summary>
    private static readonly string[] _sparedNames = ["(DO NOT DELETE)", "KeyboardSkin", "TamselEmoji-Regular", "Default Font", "DebugConsoleWindow"];

    /// <summary>
    /// Destroys the creatures first, then all other objects, even those kept across scenes, then any components left over.
    /// Assets need no step of their own: they are freed when nothing refers to them any more.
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

    /// <summary>Lets the destroyed objects finish their clean-up before the next step takes away what they may still need.</summary>
    private static IEnumerator Pause()
    {
        for (int frame = 0; frame < 3; frame++)
            yield return null;
    }

    /// <summary>The objects that may be destroyed, each of them once.</summary>
    public List<T> GetDeleteList<T>(List<T> objects) where T : Component => [.. objects.Where(MayDelete).Distinct()];

    private bool MayDelete(Component component) => component.Exists()
        && component.Name != _name
        && !component.SceneObject.IsHidden
        && component is not ChartDataObject
        && !IsSpared(component.SceneObject);

    private static bool IsSpared(SceneObject? thing)
    {
        for (; thing.Exists(); thing = thing.Parent)
        {
            if (Array.Exists(_sparedNames, thing.Name.Contains))
                return true;
        }
        return false;
    }

    /// <summary>Destroys the objects, the last one first. A transform takes its whole scene object with it.</summary>
    public void Delete<T>(List<T> objects) where T : Component
    {
        var deleteList = GetDeleteList(objects);
        for (int i = deleteList.Count - 1; i >= 0; i--)
        {
            if (!deleteList[i].Exists())
                continue;
            if (deleteList[i] is Transform transform)
                transform.SceneObject.Destroy();
            else
                deleteList[i].Destroy();
        }
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
    }
}
