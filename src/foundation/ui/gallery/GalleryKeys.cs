/*
 * Each update looks for Tab or, while nothing is selected, for an arrow key or pad movement, then
 * hands one usable widget among its children to Focus.SelectByKeys.
 */
using Tamsel.Engine;

/// <summary>For the gallery: Tab goes through all controls, and the first arrow or stick selects one where none is.</summary>
public sealed class GalleryKeys : Behaviour
{
    protected override void OnUpdate()
    {
        bool tab = Keyboard.WasPressed(Key.Tab);
        if (!tab && (Focus.Selected.Exists() || !WantsToMove()))
            return;
        var widgets = GetAllInChildren<Widget>();
        widgets.RemoveAll(widget => !widget.CanBeUsed || widget.Navigation.Mode == NavigationMode.None);
        if (widgets.Count == 0)
            return;
        int at = widgets.FindIndex(widget => widget.SceneObject == Focus.Selected);
        int step = (Keyboard.Modifiers & KeyModifiers.Shift) != 0 ? -1 : 1;
        // If the selection isn't in the list, at is -1 and the first widget is taken, even with
        // Shift. Otherwise adding Count keeps the remainder from going negative: with 4 widgets,
        // Shift at index 0 gives (0 - 1 + 4) % 4 = 3.
        Focus.SelectByKeys(widgets[at < 0 ? 0 : (at + step + widgets.Count) % widgets.Count].SceneObject);
    }

    private static bool WantsToMove()
    {
        if (Keyboard.WasPressed(Key.LeftArrow) || Keyboard.WasPressed(Key.RightArrow) || Keyboard.WasPressed(Key.UpArrow) || Keyboard.WasPressed(Key.DownArrow))
            return true;
        foreach (var pad in Gamepads.All)
        {
            if (pad.LeftStick.Length() > 0.6f || pad.IsHeld(PadButton.Left) || pad.IsHeld(PadButton.Right) || pad.IsHeld(PadButton.Up) || pad.IsHeld(PadButton.Down))
                return true;
        }
        return false;
    }
}
