using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Finds what is under the pointers, and sends pointer events to objects.</summary>
public static class Pointers
{
    private static readonly List<PointerHit> _hits = [];

    /// <summary>The mouse button or finger with this id; null if it isn't pressed.</summary>
    public static PointerEvent? Find(int id) => Modules.Interface.Pointers.Find(id);

    /// <summary>True if an interface element or another pointer target is under the mouse or a finger.</summary>
    public static bool IsOverAnything => Modules.Interface.Pointers.IsOverAnything;

    /// <summary>True if the mouse or a finger is over an object or something below it.</summary>
    public static bool IsOver(SceneObject part) => Modules.Interface.Pointers.IsOver(part);

    /// <summary>True if a mouse button was pressed on the interface in this frame, even if the click has closed that window already.</summary>
    public static bool WasInterfacePressed => Modules.Interface.Pointers.WasInterfacePressed;

    /// <summary>Appends everything under a point of the window, front to back, including objects that handle no events.</summary>
    public static void GetHits(Vector2 point, List<PointerHit> into)
    {
        // The layers are sorted back to front with those on the screen last. Cameras are in drawing order.
        var layers = Canvases.Layers;
        for (int i = layers.Count - 1; i >= 0; i--)
        {
            if (layers[i].Kind == CanvasKind.Screen)
                layers[i].Sheet!.AddHits(new Ray(new Vector3(point, -100_000), Vector3.UnitZ), null, into);
        }
        var cameras = Camera.All;
        for (int c = cameras.Count - 1; c >= 0; c--)
        {
            var camera = cameras[c];
            if (camera.Target.Exists())
                continue;
            var ray = camera.ScreenToRay(point);
            int start = into.Count;
            for (int i = layers.Count - 1; i >= 0; i--)
            {
                if (CanvasPainter.IsShownBy(layers[i], camera))
                    layers[i].Sheet!.AddHits(ray, camera, into);
            }
            if (camera.Get<ColliderTargets>() is { IsOn: true } targets)
                Merge(targets, camera, ray, start, into);
        }
    }

    /// <summary>Inserts the colliders that a camera shows between its interface elements, by distance.</summary>
    private static void Merge(ColliderTargets targets, Camera camera, Ray ray, int start, List<PointerHit> into)
    {
        using var lease = ListPool<PointerHit>.Take(out var colliders);
        targets.AddHits(camera, ray, colliders);
        int at = start;
        foreach (var hit in colliders)
        {
            while (at < into.Count && into[at].Distance <= hit.Distance)
                at++;
            into.Insert(at++, hit);
        }
    }

    internal static PointerHit FirstHit(Vector2 point)
    {
        _hits.Clear();
        GetHits(point, _hits);
        var first = _hits.Count > 0 ? _hits[0] : default;
        _hits.Clear();
        return first;
    }

    /// <summary>The nearest object with a handler of this kind, starting with the object itself and going up its parents.</summary>
    public static SceneObject? HandlerOf<T>(SceneObject? from) where T : class, IComponent
    {
        for (var at = from.OrNull(); at is not null; at = at.Parent)
        {
            if (at.Active && at.Get<T>() is not null)
                return at;
        }
        return null;
    }

    /// <summary>
    /// Calls all handlers of a kind on one object:
    /// <c>Pointers.Send&lt;IPointerClick&gt;(row, click, (to, e) => to.OnPointerClick(e))</c>.
    /// </summary>
    /// <returns>True if there was a handler.</returns>
    public static bool Send<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call) where T : class, IComponent
    {
        if (!target.Exists() || !target.Active)
            return false;
        using var lease = ListPool<T>.Take(out var handlers);
        target.GetAll(handlers);
        foreach (var handler in handlers)
        {
            if (!handler.Exists())
                continue;
            try
            {
                call(handler, pointer);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler as Component);
            }
        }
        return handlers.Count > 0;
    }

    /// <summary>Calls the handlers of the nearest object that has any, starting with this object and going up its parents.</summary>
    /// <returns>The object whose handlers were called.</returns>
    public static SceneObject? SendUp<T>(SceneObject? from, PointerEvent pointer, Action<T, PointerEvent> call) where T : class, IComponent
    {
        var target = HandlerOf<T>(from);
        Send(target, pointer, call);
        return target;
    }
}
