public enum WeatherState { Clear = 0, Rain = 1, Snow = 2, Windy = 3, Blizzard = 4, Blood = 5, Mountain = 6 }

/// <summary>The effects, objects, sounds and colours of one kind of weather.</summary>
[Authored]
public class WeatherData
{
    public ParticleEffect? weatherFx;

    /// <summary>Objects that are visible only in this weather.</summary>
    public List<SceneObject> gameObjectRefs = [];

    /// <summary>The sound of the weather. Needs two preset parameters, "play" and "stop".</summary>
    public TamselAudioInfo? audio;
    public SkyboxColorInfo skyboxColors = new();
    public SceneObject? objectVisible;
    public SceneObject? objectInvisible;
}

/// <summary>The colours of sky, light and fog in one kind of weather.</summary>
[Authored]
public class SkyboxColorInfo
{
    /// <summary>Length of the change to these colours, in seconds.</summary>
    public float transitionDuration = 1;

    public Color skyboxTint = Color.White;
    public Color skyboxColor1 = new(0.2901961f, 0.5568628f, 0.8980393f);
    public Color skyboxColor2 = new(0.3987629f, 0.691533f, 0.9716981f);
    public Color skyboxColor3 = new(0.7122642f, 0.9317237f, 1);
    public Color cloudLayer1Tint = Color.White;
    public Color cloudLayer2Tint = Color.White;
    public Color skyboxBottomTint = Color.White;
    public Color skyboxBottomColor1 = new(0.2901961f, 0.5568628f, 0.8980393f);
    public Color skyboxBottomColor2 = new(0.3987629f, 0.691533f, 0.9716981f);
    public Color skyboxBottomColor3 = new(0.7122642f, 0.9317237f, 1);
    public Color lightColor = new(0.9811321f, 0.8908864f, 0.6618013f);
    public float lightIntensity = 1.35f;
    public Color fogColor = new(0.5284354f, 0.6983802f, 0.8962264f);
    public float fogStart = 220;
    public float fogEnd = 350;
    public float backgroundAlphaEnd = 1;
}
