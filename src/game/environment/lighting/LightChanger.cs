/// <summary>Changes the colours of the lights on two characters. Cutscenes call it from their events and animations.</summary>
public class LightChanger : Behaviour
{
    [Authored] private Light dovudiLight;
    [Authored] private Light dazuzodLight;
    [Authored] private List<Color> colors = [];
    private Color dovudiStartColor;
    private Color dazuzodStartColor;

    /// <summary>
    /// Keeps the colours that the lights have at the start, because the two resets return to them.
    /// A reset called earlier would set the fields' default colour instead.
    /// </summary>
    protected override void OnStart()
    {
        dovudiStartColor = dovudiLight.Color;
        dazuzodStartColor = dazuzodLight.Color;
    }

    /// <summary>
    /// The number is an index into the colours, which both lights share: 0 is the first, and one
    /// outside the list throws before the light changes.
    /// </summary>
    [Callable]
    public void ChangeDovudiLight(int color) => ChangeLight(dovudiLight, colors[color]);

    [Callable]
    public void ChangeDazuzodLight(int color) => ChangeLight(dazuzodLight, colors[color]);

    [Callable]
    public void ResetDovudiLight() => ChangeLight(dovudiLight, dovudiStartColor);

    [Callable]
    public void ResetDazuzodLight() => ChangeLight(dazuzodLight, dazuzodStartColor);

    public static void ChangeLight(Light light, Color color) => light.Color = color;
}
