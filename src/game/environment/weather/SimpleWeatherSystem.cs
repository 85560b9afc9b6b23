/// <summary>The weather of a level. Its object follows the player, so that it rains and snows everywhere.</summary>
public class SimpleWeatherSystem : ManagedBehaviour
{
    /// <summary>
    /// Null until a system has started. The newest one to start takes the place of the one before.
    /// </summary>
    public static SimpleWeatherSystem? instance { get; private set; }

    /// <summary>The sky. If this is not set, the sky of the level's atmosphere changes its colours.</summary>
    public Visual? skybox;
    public Visual? skyboxBottom;
    public Visual? cloudLayer1;
    public Visual? cloudLayer2;
    public Visual? backgroundObj;
    public Light? mainSceneLight;

    /// <summary>One entry for each <see cref="WeatherState"/>.</summary>
    [EnumList(typeof(WeatherState))] public List<WeatherData> weatherData = [];

    /// <summary>
    /// These materials stay null for visuals that are not set, and Blend skips them. Without a
    /// skybox, BlendFog later puts the atmosphere's sky material into _skyboxMaterial.
    /// </summary>
    private Material? _skyboxMaterial;
    private Material? _skyboxBottomMaterial;
    private Material? _cloudLayer1Material;
    private Material? _cloudLayer2Material;
    private Material? _backgroundObjMaterial;
    /// <summary>
    /// Becomes true in the first BlendFog, so that the scene is made active, and a frame waited
    /// for, only once.
    /// </summary>
    private bool _activeSceneSet;
    private Routine? _fogBlend;

    /// <summary>
    /// Setting this directly changes only the value. Effects, objects, sound and colours follow
    /// only through SetWeatherState, which also compares with this value to decide whether to
    /// switch them.
    /// </summary>
    [field: Authored] public WeatherState currentWeather { get; set; }

    protected override void MStart()
    {
        base.MStart();
        instance = this;
        _skyboxMaterial = OwnOf(skybox);
        _skyboxBottomMaterial = OwnOf(skyboxBottom);
        _cloudLayer1Material = OwnOf(cloudLayer1);
        _cloudLayer2Material = OwnOf(cloudLayer2);
        _backgroundObjMaterial = OwnOf(backgroundObj);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance is var player && player.Exists())
            Transform.Position = player.Transform.Position;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // Another system may have started before this one is destroyed. Its entry must stay, so
        // only this system's own is cleared.
        if (instance == this)
            instance = null;
    }

    private static Material? OwnOf(Visual? visual) => visual.Exists() ? visual.OwnMaterial() : null;

    [Callable]
    public void SetWeatherState(WeatherState inState)
    {
        // A state without an entry in weatherData leaves here before anything is stopped, so the
        // current weather goes on unchanged.
        if (DataOf(inState) is not { } data)
        {
            Dbg.LogError($"{SceneObject.Path} has no weather \"{inState}\"");
            return;
        }
        if (inState != currentWeather)
        {
            // Must come before the new state is stored, because it finds what to stop through
            // currentWeather. Stopping before starting also matters for an object that both kinds
            // of weather use: the new kind has the last word on whether it shows.
            StopCurrentWeather();
            currentWeather = inState;
            data.weatherFx.OrNull()?.Play();
            CoreSharedUtils.SetActive(data.objectVisible, true);
            CoreSharedUtils.SetActive(data.objectInvisible, false);
            data.audio?.Play(SceneObject, "play");
            UpdateWeatherObjects(data, true);
        }
        // Runs even if the state stays the same. Asking for the current weather again starts only
        // the change of colours anew, not the effects or the sound.
        BlendTo(data.skyboxColors);
    }

    [Callable]
    public void ChangeWeatherNow() => PickNextWeatherState();

    /// <summary>Goes to the next weather: clear, rain, snow, and clear again.</summary>
    [Callable]
    public void PickNextWeatherState() => SetWeatherState(currentWeather switch
    {
        WeatherState.Clear => WeatherState.Rain,
        WeatherState.Rain => WeatherState.Snow,
        _ => WeatherState.Clear,
    });

    /// <summary>Clears the weather before a teleport, so that the player does not take it along.</summary>
    public void ClearWeatherForTeleport()
    {
        if (!LevelLightSwitch.IsLightSwitched)
            SetWeatherState(WeatherState.Clear);
    }

    /// <summary>
    /// Finds the entry by the position of the state in its enum. Null if that position is negative
    /// or the list is too short, for example index 4 in a list of 4 entries.
    /// </summary>
    private WeatherData? DataOf(WeatherState state) =>
        EnumListAttribute.EnumValueToIndex(state) is >= 0 and var index && index < weatherData.Count ? weatherData[index] : null;

    private void StopCurrentWeather()
    {
        if (DataOf(currentWeather) is not { } data)
            return;
        data.weatherFx.OrNull()?.Stop();
        CoreSharedUtils.SetActive(data.objectVisible, false);
        CoreSharedUtils.SetActive(data.objectInvisible, true);
        // The sound is not cut off here. It is played with its other preset, "stop".
        data.audio?.Play(SceneObject, "stop");
        UpdateWeatherObjects(data, false);
    }

    private void UpdateWeatherObjects(WeatherData data, bool enabled)
    {
        // Hides the objects of all kinds first and shows those of the wanted kind afterwards. An
        // object listed under both Rain and Snow is thus visible in either, whatever the order of
        // the list.
        foreach (var one in weatherData)
        {
            foreach (var shown in one.gameObjectRefs)
                CoreSharedUtils.SetActive(shown, false);
        }
        if (!enabled)
            return;
        foreach (var shown in data.gameObjectRefs)
            CoreSharedUtils.SetActive(shown, true);
    }

    /// <summary>Starts to change all colours. This replaces a change that is still running.</summary>
    private void BlendTo(SkyboxColorInfo colors)
    {
        // Every change of colour, light and fog below carries this system as its id, so one call
        // ends them all. It has to come before the new ones start, or it would end those too. A
        // new tween here needs the same id.
        Tweens.Kill(this);
        float seconds = colors.transitionDuration;
        BlendSky(colors);
        Blend(_cloudLayer1Material, "_Color", colors.cloudLayer1Tint, seconds);
        Blend(_cloudLayer2Material, "_Color", colors.cloudLayer2Tint, seconds);
        BlendSky(_skyboxBottomMaterial, colors.skyboxBottomTint, colors.skyboxBottomColor1, colors.skyboxBottomColor2,
            colors.skyboxBottomColor3, seconds);
        if (_backgroundObjMaterial.Exists())
            _backgroundObjMaterial.TweenAlpha(colors.backgroundAlphaEnd, seconds).WithId(this);
        if (mainSceneLight.Exists())
        {
            mainSceneLight.TweenColor(colors.lightColor, seconds).WithId(this);
            mainSceneLight.TweenIntensity(colors.lightIntensity, seconds).WithId(this);
        }
        // The last routine may still be waiting for its frame. If it went on, it would start a
        // blend to the old colours after the others were ended.
        if (_fogBlend is not null)
            StopRoutine(_fogBlend);
        _fogBlend = StartRoutine(BlendFog(colors));
    }

    private void BlendSky(SkyboxColorInfo colors)
    {
        float seconds = colors.transitionDuration;
        BlendSky(_skyboxMaterial, colors.skyboxTint, colors.skyboxColor1, colors.skyboxColor2, colors.skyboxColor3, seconds);
        // The clouds that are painted on the sky look like those in front of it.
        Blend(_skyboxMaterial, "_CloudTint", colors.cloudLayer1Tint, seconds);
    }

    private void BlendSky(Material? sky, Color tint, Color first, Color second, Color third, float seconds)
    {
        Blend(sky, "_Tint", tint, seconds);
        Blend(sky, "_Color1", first, seconds);
        Blend(sky, "_Color2", second, seconds);
        Blend(sky, "_Color3", third, seconds);
    }

    private void Blend(Material? material, string property, Color to, float seconds)
    {
        // Visuals are optional, so a missing material is simply left out.
        if (material.Exists())
            material.TweenColor(to, seconds, property).WithId(this);
    }

    private IEnumerator BlendFog(SkyboxColorInfo colors)
    {
        if (!_activeSceneSet)
        {
            // The level's own scene becomes the active one before its atmosphere is fetched, and a
            // frame passes in between. Later calls skip both and start the fog in the same step.
            if (SceneObject.Scene is { } own && Scenes.Active != own)
                Scenes.SetActive(own);
            _activeSceneSet = true;
            yield return null;
        }
        var air = Atmosphere.OfScene;
        if (!skybox.Exists())
        {
            // Without a sky visual, the first BlendTo finds no sky material, so the sky's colours
            // start here, once it is known. OwnSky copies the sky the first time. As long as the
            // atmosphere still holds that copy, later calls use it again instead of making more.
            _skyboxMaterial = OwnSky(air);
            BlendSky(colors);
        }
        air.TweenFogColor(colors.fogColor, colors.transitionDuration).WithId(this);
        air.TweenFogStart(colors.fogStart, colors.transitionDuration).WithId(this);
        air.TweenFogEnd(colors.fogEnd, colors.transitionDuration).WithId(this);
    }

    /// <summary>Gives the atmosphere a copy of its sky material, so that other scenes with the same sky keep their colours.</summary>
    private Material? OwnSky(Atmosphere air) => air.Sky.Exists() && air.Sky != _skyboxMaterial ? air.Sky = air.Sky.Copy() : air.Sky;
}
