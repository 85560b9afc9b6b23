namespace Tamsel.Engine;

/// <summary>The one selected object: it gets the keys and the gamepad.</summary>
public static class Focus
{
    private static SceneObject? _selected;

    public static SceneObject? Selected => _selected.OrNull();

    /// <summary>True while objects are being told of a change; a further change is refused then.</summary>
    public static bool IsChanging { get; private set; }

    /// <summary>The person moves with keys or a gamepad, and has to see what is selected. A press of the pointer ends it.</summary>
    public static bool IsMarked { get; internal set; }

    /// <summary>Off: what keys and gamepads do reaches nobody.</summary>
    public static bool TakesKeys { get; set; } = true;

    /// <summary>Selects an object, or none: the old one is told first, then the new one.</summary>
    public static void Select(SceneObject? target)
    {
        if (ReferenceEquals(target.OrNull(), Selected))
            return;
        if (IsChanging)
        {
            Log.Error($"{target.OrNull()?.Path ?? "Nothing"} cannot be selected while another selection is under way", target);
            return;
        }
        IsChanging = true;
        try
        {
            var old = Selected;
            _selected = target;
            Tell(old, isNew: false);
            Tell(target, isNew: true);
        }
        finally
        {
            IsChanging = false;
        }
    }

    /// <summary>Selects it as arrow keys do: it is marked for the eye.</summary>
    public static void SelectByKeys(SceneObject target)
    {
        IsMarked = true;
        Select(target);
    }

    /// <summary>Reaches inactive objects too: a field that is switched off has to end its edit.</summary>
    private static void Tell(SceneObject? target, bool isNew)
    {
        if (!target.Exists())
            return;
        using var lease = ListPool<Component>.Take(out var components);
        target.GetAll(components);
        foreach (var component in components)
        {
            try
            {
                if (isNew)
                    (component as ISelect)?.OnSelect();
                else
                    (component as IDeselect)?.OnDeselect();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    internal static void Clear()
    {
        _selected = null;
        IsChanging = IsMarked = false;
        TakesKeys = true;
    }
}
