namespace Tamsel.Engine;

public enum WidgetState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>How a control shows its state by itself.</summary>
public enum Transition
{
    None,

    /// <summary>Its graphic is tinted.</summary>
    Tint,

    /// <summary>Its picture shows another sprite.</summary>
    Sprites,

    /// <summary>Its animator gets a trigger named after the state.</summary>
    Animation,
}

/// <summary>Tints for the states of a control; they multiply the graphic's own colour.</summary>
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

/// <summary>Sprites for the states of a control; none for its usual one.</summary>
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
    /// <summary>Keys never reach it, and a press does not select it.</summary>
    None,

    /// <summary>The nearest control in each direction.</summary>
    Automatic,

    /// <summary>Only where <see cref="Navigation"/> names somebody.</summary>
    Explicit,
}

/// <summary>Where arrow keys lead from a control.</summary>
[Authored]
public record struct Navigation()
{
    public NavigationMode Mode = NavigationMode.Automatic;
    public Widget? Left;
    public Widget? Right;
    public Widget? Up;
    public Widget? Down;
}
