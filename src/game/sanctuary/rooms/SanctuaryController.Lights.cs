// The lights of the garden and of each room.
public partial class SanctuaryController
{
    /// <summary>The values of a light, to restore them later.</summary>
    public record struct LightInfo(Light Light, float intensity, float bounceIntensity, Color color);

    /// <summary>
    /// The part of the room's brightness that goes to suns without shadows.
    /// </summary>
    private const float FillLightShare = 0.5f;
    private const float PreviewIntensity = 0.25f;

    /// <summary>These windows show houses. While one is open, the light is white.</summary>
    private static readonly string[] _windowsWithPreview = ["UI_Window_HouseCustomization", "UI_Window_Shop_SanctuaryExpansions"];

    private SceneObject? _interiorLights, _exteriorLights;
    /// <summary>
    /// Holds the values from before the white light. Null means that the lights have their normal
    /// values.
    /// </summary>
    private List<LightInfo>? _priorLightInfos;

    /// <summary>
    /// Reading this property can create the lights. They are made on first use, and again if they
    /// have been destroyed since.
    /// </summary>
    public SceneObject? interiorLights => MakeLights(ref _interiorLights, _layoutData.OrNull()?.indoorLightsTemplate);
    public SceneObject? exteriorLights => MakeLights(ref _exteriorLights, _layoutData.OrNull()?.exteriorLightsTemplate);

    /// <summary>
    /// Returns the lights if they exist. Otherwise it copies the template and stores the copy in
    /// the field passed by reference, or gives null if there is no template.
    /// </summary>
    private SceneObject? MakeLights(ref SceneObject? lights, SceneObject? template) =>
        lights.Exists() || !template.Exists() ? lights.OrNull() : lights = Instance(template, Transform);

    /// <summary>The lights of the garden or of the rooms, depending on where the player is. Null if there are none.</summary>
    public List<Light>? GetLights() => (isInterior ? interiorLights : exteriorLights).OrNull()?.GetAllInChildren<Light>(inactive: true);

    /// <summary>Takes over the lights and names of the rooms from the house.</summary>
    public void InitializeRoomDetails(List<RoomData> inRoomData)
    {
        // After a lost connection, the server describes the house once more. What the owner has changed meanwhile stays.
        Changes.LoadRooms(inRoomData, keepsChanges: hasInitialized && IsMine);
        // Runs as a routine because the data can arrive before the house exists.
        StartRoutine(UpdateLights());
    }

    /// <summary>Shows the light of the current room.</summary>
    public IEnumerator UpdateLights()
    {
        while (!activeSanctuaryObjectBaseHouse.Exists())
            yield return null;
        ChangeLightRotationFromRoom();
        ChangeLightColorFromRoom();
        ChangeLightIntensityFromRoom();
    }

    /// <summary>
    /// Looked up again at each use, so it follows the player from room to room. Setters below write
    /// straight into the object it returns.
    /// </summary>
    private RoomData CurrentRoomData => GetServerRoomData(GetCurrentRoomIndex());

    public void ChangeLightRotationFromRoom()
    {
        // Turns the common parent instead of single lights, so they keep their angles to each
        // other. Only Y changes.
        if (isInterior && (interiorLights.OrNull()?.Transform).OrNull() is { } lights)
            lights.LocalAngles = lights.LocalAngles with { Y = CurrentRoomData.rotation };
    }

    public void ChangeLightColorFromRoom()
    {
        if (!isInterior)
            return;
        // If no definition is found, even for the default colour, the lights keep the colour they
        // have.
        if (GetLightColor() is { } chosen)
        {
            foreach (var light in InteriorSuns)
                light.Color = chosen.color;
        }
        // Called even if there is no sun to change, because these lights are updated separately.
        FakeSanctuaryLights.instance.ChangeLightsInRoom();
    }

    public void ChangeLightIntensityFromRoom()
    {
        if (!isInterior)
            return;
        float brightness = CurrentRoomData.brightness;
        // With a brightness of 0.8, suns that cast shadows get 0.8 and the others get 0.4.
        foreach (var light in InteriorSuns)
            light.Intensity = light.CastsShadows ? brightness : brightness * FillLightShare;
        FakeSanctuaryLights.instance.ChangeLightsInRoom();
    }

    /// <summary>
    /// Lights of other kinds are left out, so the room's colour and brightness don't touch them.
    /// Without interior lights the sequence is empty, and callers need no null check.
    /// </summary>
    private IEnumerable<Light> InteriorSuns => interiorLights.OrNull()?.GetAllInChildren<Light>(inactive: true).Where(IsSun) ?? [];

    internal static bool IsSun(Light light) => light.Kind == LightKind.Sun;

    private static SanctuaryLightDefComponent? FindLight(string defId, bool isNeeded) =>
        CraftableItemChartData.GetDefComponentWithDefID<SanctuaryLightDefComponent>(defId, isNeeded);

    public float GetLightIntensity() => CurrentRoomData.brightness;
    public float GetLightRotation() => CurrentRoomData.rotation;

    /// <summary>
    /// Finds the light definition for where the player is. Outside this is the default of the
    /// garden. Inside, a colour that no longer exists is replaced by the default in the room's data
    /// as well, so this getter can change state.
    /// </summary>
    public SanctuaryLightDefComponent? GetLightColor()
    {
        if (!isInterior)
            return FindLight(SanctuaryLightDefComponent.DEFID_DEFAULT_EXTERIOR, true);
        var room = CurrentRoomData;
        if (FindLight(room.color, false) is { } chosen)
            return chosen;
        // Authors can remove the light that the owner has chosen.
        room.color = SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR;
        return FindLight(room.color, false);
    }

    public void ChangeLightIntensity(float inIntensity)
    {
        // An unchanged value ends here, which saves updating the lights again while a control
        // reports the same number repeatedly.
        if (!isInterior || CurrentRoomData.brightness == inIntensity)
            return;
        CurrentRoomData.brightness = inIntensity;
        ChangeLightIntensityFromRoom();
    }

    public void ChangeLightRotation(float inValue)
    {
        if (!isInterior || CurrentRoomData.rotation == inValue)
            return;
        CurrentRoomData.rotation = inValue;
        ChangeLightRotationFromRoom();
    }

    public void ChangeLightColor(SanctuaryLightDefComponent inValue)
    {
        // The colour has to be stored first, because ChangeLightColorFromRoom reads it back from
        // the room's data.
        CurrentRoomData.color = inValue.defID;
        ChangeLightColorFromRoom();
    }

    [NotYetUsed("For a list of all rooms with their lights.")]
    public float GetRoomLightRotation(int inRoomIndex) => GetServerRoomData(inRoomIndex).rotation;

    [NotYetUsed("For a list of all rooms with their lights.")]
    public string GetRoomLightColor(int inRoomIndex) => GetServerRoomData(inRoomIndex).color;

    [NotYetUsed("For a list of all rooms with their lights.")]
    public float GetRoomLightBrightness(int inRoomIndex) => GetServerRoomData(inRoomIndex).brightness;

    private void OnWindowOpened(WindowOpenCompleteMessage message) => SetCurrentLightsToWhite();
    private void OnWindowClosed(WindowClosedMessage message) => RevertCurrentLightColor();

    /// <summary>Makes all lights white while a window shows a house, so that its colours look true.</summary>
    public void SetCurrentLightsToWhite()
    {
        // While the lights are white, a second call must do nothing. It would save the white
        // values as the prior ones, and the real colours would be lost.
        if (_priorLightInfos is not null || GetLights() is not { } lights)
            return;
        _priorLightInfos = [];
        foreach (var light in lights)
        {
            _priorLightInfos.Add(new LightInfo(light, light.Intensity, light.Bounce, light.Color));
            light.Color = new Color(1, 1, 1);
            // Lights that cast shadows keep their intensity and only lose their colour. The others
            // get a fixed, even level.
            if (!light.CastsShadows)
                (light.Intensity, light.Bounce) = (PreviewIntensity, 1);
        }
    }

    public void RevertCurrentLightColor()
    {
        // Without a preceding call of SetCurrentLightsToWhite there is nothing to restore, and the
        // loop is skipped.
        foreach (var prior in _priorLightInfos ?? [])
        {
            // A light can have been destroyed while the window was open, for example when the
            // interior was rebuilt.
            if (prior.Light.Exists())
                (prior.Light.Intensity, prior.Light.Bounce, prior.Light.Color) = (prior.intensity, prior.bounceIntensity, prior.color);
        }
        // Allows the next call of SetCurrentLightsToWhite to save values again.
        _priorLightInfos = null;
    }
}
