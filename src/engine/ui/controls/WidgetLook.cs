namespace Tamsel.Engine;

public enum WidgetState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>How a control shows its state.</summary>
public enum Transition
{
    None,

    /// <summary>Tints its graphic.</summary>
    Tint,

    /// <summary>Shows another sprite in its picture.</summary>
    Sprites,

    /// <summary>Sets a trigger of its animator that is named after the state.</summary>
    Animation,
}

/// <summary>The tints for the states of a control. They are multiplied with the graphic's own colour.</summary>
[Authored]
public record struct StateColors()
{
    public Color Normal = Color.White;
    public Color Highlighted = new(0.92f, 0.92f, 0.92f);
    public Color Pressed = new(0.8f, 0.8f, 0.8f);
    public Color Selected = new(0.92f, 0.92f, 0.92f);
    public Color Disabled = new(0.8f, 0.8f, 0.8f, 0.45f);
    public float Multiplier = 1;
    public float FadeSeconds = 0.1f;

    public readonly Color Of(WidgetState state)
    {
        var color = state switch
        {
            WidgetState.Highlighted => Highlighted,
            WidgetState.Pressed => Pressed,
            WidgetState.Selected => Selected,
            WidgetState.Disabled => Disabled,
            _ => Normal,
        };
        return color * Multiplier;
    }
}

/// <summary>The sprites for the states of a control. Null shows the normal sprite.</summary>
[Authored]
public record struct StateSprites
{
    public Sprite? Highlighted;
    public Sprite? Pressed;
    public Sprite? Selected;
    public Sprite? Disabled;

    public readonly Sprite? Of(WidgetState state) => state switch
    {
        WidgetState.Highlighted => Highlighted,
        WidgetState.Pressed => Pressed,
        WidgetState.Selected => Selected,
        WidgetState.Disabled => Disabled,
        _ => null,
    };
}

public enum NavigationMode
{
    /// <summary>Arrow keys never select the control, and neither does pressing it.</summary>
    None,

    /// <summary>Arrow keys select the nearest control in their direction, or the one that <see cref="Navigation"/> names.</summary>
    Automatic,

    /// <summary>Arrow keys select only the controls that <see cref="Navigation"/> names.</summary>
    Explicit,

    /// <summary>Like Automatic, but pressing the control with the pointer doesn't select it.</summary>
    KeysOnly,
}

/// <summary>The controls that arrow keys select from here.</summary>
[Authored]
public record struct Navigation()
{
    public NavigationMode Mode = NavigationMode.Automatic;
    public Widget? Left;
    public Widget? Right;
    public Widget? Up;
    public Widget? Down;

    /// <summary>Whether arrow keys select this control only if no other one lies in their direction.</summary>
    public bool ComesLast;
}
