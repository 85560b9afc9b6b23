/// <summary>Tints everything in the colour of the current room's light. Many materials are not lit by real lights.</summary>
public class FakeSanctuaryLights : BehaviourBase
{
    private static readonly int _ambient = Names.Id("_Vk_Global_Ambient_Mult_Color");
    private static FakeSanctuaryLights? _instance;

    private Color? _initialColor;
    private Color _currentcolor = new(1, 1, 1);
    private bool? _isInterior;

    public static FakeSanctuaryLights instance =>
        _instance.Exists() ? _instance : _instance = new SceneObject("FakeSanctuaryLights").Add<FakeSanctuaryLights>();

    /// <summary>Makes sure that the object exists.</summary>
    public void Initialize() { }

    protected override void OnUpdate()
    {
        Show();
        if (SanctuaryController.instance.OrNull() is not { hasInitialized: true } home || _isInterior == home.isInterior)
            return;
        _isInterior = home.isInterior;
        // Inside, the changes of the rooms' lights set the colour.
        if (!home.isInterior && home.GetLights()?.Find(SanctuaryController.IsSun).OrNull() is { } sun)
            ChangeLightsInRoom(sun.Color);
    }

    /// <param name="inColor">The colour, with the brightness as its alpha. Null for the light of the current room.</param>
    public void ChangeLightsInRoom(Color? inColor = null)
    {
        SetInitialColor();
        var color = inColor ?? (SanctuaryController.instance.OrNull() is { } home && home.GetLightColor() is { } light
            ? light.color with { A = home.GetLightIntensity() } : new Color(1, 1, 1));
        if (color == _currentcolor)
            return;
        _currentcolor = color;
        Show();
    }

    /// <summary>Stages show things in their true colours, whatever light the room has.</summary>
    private void Show()
    {
        SetInitialColor();
        Shader.SetGlobal(_ambient, UI_Stage.IsAnyOpen ? new Color(1, 1, 1) : _currentcolor);
    }

    public void SetInitialColor() => _initialColor ??= (Color)Shader.GetGlobal(_ambient);

    public void ResetVars()
    {
        SetInitialColor();
        Shader.SetGlobal(_ambient, _initialColor!.Value);
    }

    protected override void OnDestroy() => ResetVars();
}
