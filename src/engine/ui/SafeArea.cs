namespace Tamsel.Engine;

/// <summary>Keeps its element in the part of the screen that no notch or rounded corner covers.</summary>
public sealed class SafeArea : Behaviour
{
    protected internal override void OnLateUpdate()
    {
        var safe = Screen.SafeArea;
        var size = Screen.Size;
        var place = Rect.Place with { AnchorMin = safe.Min / size, AnchorMax = safe.Max / size, AnchoredPosition = default, SizeOffset = default };
        if (Rect.Place != place)
            Rect.Place = place;
    }
}
