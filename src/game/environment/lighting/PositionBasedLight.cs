/// <summary>
/// For places with their own light, such as a dark hollow in a forest. Light, sky, fog and bloom change smoothly when the player
/// enters or leaves. Fields that end in "Top" describe the outside, those in "Bottom" or "Bot" the inside.
/// </summary>
public class PositionBasedLight : ManagedBehaviour
{
    public Light keyLight;
    public Color topColor;
    public Color bottomColor;
    public float topLightIntensity;
    public float bottomLightIntensity;
    public Light waterLight;
    public float waterLightIntensityTop;
    public float waterLightIntensityBot;
    public Material skyBoxMaterial;
    public Color skyBoxColorTop;
    public Color skyBoxColorBottom;
    public float fogEndDistTop;
    public float fogEndDistBot;
    public Color fogColorTop;
    public Color fogColorBottom;
    public float bloomIntesityTop;
    public float bloomIntesityBot;
    public float bloomThresholdTop;
    public float bloomThresholdBot;

    /// <summary>Length of the change, in seconds.</summary>
    public float duration = 1;

    /// <summary>An object that is visible only while the player is inside.</summary>
    public SceneObject? swampObj;

    /// <summary>The camera whose bloom and focus change. If empty, the player's camera.</summary>
    public Camera? playerCam;
    private PictureFinish? _screenEffects;
    private Atmosphere? _air;

    protected override void MStart()
    {
        base.MStart();
        _screenEffects = (playerCam.OrNull() ?? PlayerCamera.instance.OrNull()?.CachedCamera).OrNull()?.Get<PictureFinish>();
        // A home has several: one for each room, for the garden and for the night.
        _air = GetInParents<Atmosphere>().OrNull() ?? Atmosphere.OfScene;
        ShowOutside();
        if (_screenEffects.OrNull()?.Focus is { } focus)
            StartRoutine(FocusOnPlayer(focus));
    }

    /// <summary>Players can also leave from the inside, for example to another level. The camera and the sky go on without this object.</summary>
    protected override void MOnDisable()
    {
        base.MOnDisable();
        Tweens.Kill(this);
        ShowOutside();
    }

    private void ShowOutside()
    {
        if (_screenEffects.OrNull()?.Bloom is { } bloom)
            (bloom.Intensity, bloom.Threshold) = (bloomIntesityTop, bloomThresholdTop);
        _screenEffects.OrNull()?.Focus?.IsOn = false;
        (keyLight.Intensity, keyLight.Color) = (topLightIntensity, topColor);
        waterLight.Intensity = waterLightIntensityTop;
        skyBoxMaterial.Color = skyBoxColorTop;
        if (_air.Exists())
            (_air.FogEnd, _air.FogColor) = (fogEndDistTop, fogColorTop);
        CoreSharedUtils.SetActive(swampObj, false);
    }

    private static IEnumerator FocusOnPlayer(FocusStep focus)
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        focus.Target = Avatar_Local.instance.Transform;
        Dbg.Log("depthOfFieldTargetFocus Set");
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.SceneObject.Tag == "Player")
            Blend(bottomLightIntensity, waterLightIntensityBot, bottomColor, skyBoxColorBottom, bloomIntesityBot,
                bloomThresholdBot, fogColorBottom, fogEndDistBot, inside: true);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.SceneObject.Tag == "Player")
            Blend(topLightIntensity, waterLightIntensityTop, topColor, skyBoxColorTop, bloomIntesityTop,
                bloomThresholdTop, fogColorTop, fogEndDistTop, inside: false);
    }

    /// <summary>Starts a change. It replaces one that is still running, when the player turns back at once.</summary>
    private void Blend(float keyIntensity, float waterIntensity, Color keyColor, Color skyColor, float bloomIntensity,
        float bloomThreshold, Color fogColor, float fogEnd, bool inside)
    {
        Tweens.Kill(this);
        keyLight.TweenIntensity(keyIntensity, duration).Eased(Ease.Linear).WithId(this);
        waterLight.TweenIntensity(waterIntensity, duration).Eased(Ease.Linear).WithId(this);
        keyLight.TweenColor(keyColor, duration).Eased(Ease.Linear).WithId(this);
        skyBoxMaterial.TweenColor(skyColor, duration).WithId(this);
        if (_screenEffects.OrNull()?.Bloom is { } bloom)
        {
            Tweens.To(bloom, static step => step.Intensity, static (step, value) => step.Intensity = value, bloomIntensity, duration).WithId(this);
            Tweens.To(bloom, static step => step.Threshold, static (step, value) => step.Threshold = value, bloomThreshold, duration).WithId(this);
        }
        // Blurring takes time in each frame, so it is off outside.
        _screenEffects.OrNull()?.Focus?.IsOn = inside;
        _air!.TweenFogColor(fogColor, duration).WithId(this);
        _air!.TweenFogEnd(fogEnd, duration).WithId(this);
        CoreSharedUtils.SetActive(swampObj, inside);
    }
}
