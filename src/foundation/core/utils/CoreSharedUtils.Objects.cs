using System.Globalization;
using System.Reflection;

// Helpers for scene objects, components and distances.
public static partial class CoreSharedUtils
{
    public static string CurrentSceneName => Scenes.Active.Name;

    public static void SetActive(SceneObject? target, bool active)
    {
        if (target.Exists() && target.ActiveSelf != active)
            target.SetActive(active);
    }

    public static void SetActive(Transform? target, bool active) => SetActive(target.OrNull()?.SceneObject, active);

    public static void SetActive(List<Transform> targets, bool active)
    {
        foreach (var target in targets)
            SetActive(target, active);
    }

    [NotYetUsed("The game switches its elements one by one.")]
    public static void SetActiveUIGroup(SceneObject?[] targets, bool active)
    {
        foreach (var target in targets)
            SetActive(target, active);
    }

    /// <summary>Destroys all children at the end of this frame. Until then they still exist.</summary>
    public static void DestroyChildren(Transform parent)
    {
        foreach (var child in parent.SceneObject.Children)
            child.Destroy();
    }

    public static void DestroyChildrenImmediate(Transform parent)
    {
        while (parent.SceneObject.ChildCount > 0)
            parent.SceneObject[parent.SceneObject.ChildCount - 1].DestroyNow();
    }

    /// <summary>Copies a template or a live object to a place in the world.</summary>
    public static SceneObject? Instance(SceneObject? original, Vector3 position = default, Quaternion? rotation = null)
    {
        if (original.Exists())
            return original.Copy(position, rotation ?? Identity);
        Dbg.LogError("********* Trying to spawn null object!");
        return null;
    }

    [NotYetUsed("The game uses Copy.")]
    public static T? Instantiate<T>(T? original, Vector3 position = default, Quaternion? rotation = null) where T : Component
    {
        if (original.Exists())
            return original.Copy(position, rotation ?? Identity);
        Dbg.LogError("********* Trying to spawn null object!");
        return null;
    }

    public static T? AddComponentCopy<T>(SceneObject target, T source) where T : Component, new() => CopyComponent(target.Add<T>(), source);

    /// <summary>
    /// Copies all fields and properties that the component's own class declares, even private ones. Inherited ones are not
    /// copied.
    /// </summary>
    public static T? CopyComponent<T>(Component target, T source) where T : Component
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var type = source.GetType();
        if (target.GetType() != type)
            return null;
        foreach (var property in type.GetProperties(own))
        {
            if (!property.CanWrite || !property.CanRead || property.GetIndexParameters().Length > 0
                || property.Name is "minVolume" or "maxVolume" or "rolloffFactor")
                continue;
            try
            {
                property.SetValue(target, property.GetValue(source));
            }
            catch (TargetInvocationException)
            {
                // A property that refuses its value must not stop the others from being copied.
            }
        }
        foreach (var field in type.GetFields(own))
            field.SetValue(target, field.GetValue(source));
        return (T)target;
    }

    /// <summary>All components of a class in the loaded scenes, also those on inactive objects. Leaves out objects that tools hide.</summary>
    [NotYetUsed("The game uses Objects.")]
    public static T[] GetObjectsOfTypeInScene<T>() where T : Component =>
        [.. Objects.Everywhere<T>().Where(static component => !component.SceneObject.IsHidden)];

    [NotYetUsed("For code that asks whether a point is on the screen.")]
    public static bool IsVisible(List<Visual> renderers) => renderers.Exists(static renderer => renderer.Exists() && renderer.IsSeen);

    /// <summary>Sorts by name, in the alphabetical order of the current language.</summary>
    [NotYetUsed("The game uses LINQ.")]
    public static List<Transform> SortAlphabetically(List<Transform> transforms)
    {
        transforms.Sort(static (a, b) => string.Compare(a.Name, b.Name, CultureInfo.CurrentCulture, CompareOptions.None));
        return transforms;
    }

    public static bool WithinDistance(Transform? a, Transform? b, float distance) =>
        a.Exists() && b.Exists() && WithinDistance(a.Position, b.Position, distance);

    public static bool WithinDistance(Vector3 a, Vector3 b, float distance) => Vector3.DistanceSquared(a, b) < distance * distance;

    [NotYetUsed(Reason)]
    public static float GetDistance(Transform a, Transform b) => GetDistance(a.Position, b.Position);
    [NotYetUsed(Reason)]
    public static float GetDistance(Vector3 a, Vector3 b) => Vector3.Distance(a, b);

    public static bool IsInside(Vector3 point, BoxCollider box)
    {
        var local = Vector3.Abs(box.Transform.ToLocal(point) - box.Center);
        var half = box.Size / 2;
        return local.X < half.X && local.Y < half.Y && local.Z < half.Z;
    }

    /// <summary>Points on the surface count as inside.</summary>
    [NotYetUsed(Reason)]
    public static bool IsInside(Vector3 point, SphereCollider sphere) =>
        (sphere.Transform.ToLocal(point) - sphere.Center).LengthSquared() <= sphere.Radius * sphere.Radius;

    /// <summary>The position of a point of the world on a canvas, measured from the canvas's pivot.</summary>
    /// <param name="centredY">If true, the result stays at half the canvas's height.</param>
    public static Vector2 WorldToCanvasPosition(Rect canvas, Camera camera, Vector3 point, bool centredY = false)
    {
        var view = camera.WorldToViewport(point);
        return (new Vector2(view.X, centredY ? 0.5f : view.Y) - canvas.Pivot) * canvas.Area.Size;
    }

    /// <summary>The position of a point of the world in the space of any element, which may be smaller than its canvas.</summary>
    /// <param name="uiCamera">The camera of the element's canvas. Null if the canvas lies over everything.</param>
    public static Vector2 WorldToElementPosition(Rect element, Camera camera, Vector3 point, Camera? uiCamera)
    {
        var seen = camera.WorldToScreen(point);
        return element.PointAt(new Vector2(seen.X, seen.Y), uiCamera, out var place) ? place : Vector2.Zero;
    }
}
