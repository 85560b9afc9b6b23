/// <summary>Sets the ambient light on all creatures of a level, and the colour of their shadows.</summary>
public class FakeAmbientLight : Behaviour
{
    private static readonly int _ambientId = Names.Id("_Vk_Global_Ambient_Color"), _shadowId = Names.Id("_Vk_Global_Shadow_Color");

    public static FakeAmbientLight? instance { get; private set; }

    [Authored] private Color _ambientColor = new(0.95f, 0.95f, 0.95f);
    [Authored] private Color _shadowColor = new(0, 0, 0, 0.25f);
    private Light? _lightComponent;
    private Color _lastShadowColor;
    private Color _lastAmbientColor;

    /// <summary>A black light. It lights nothing and only makes creatures cast shadows.</summary>
    public Light LightComponent
    {
        get
        {
            if (_lightComponent.Exists())
                return _lightComponent;
            _lightComponent = SceneObject.GetOrAdd<Light>();
            _lightComponent.Kind = LightKind.Sun;
            _lightComponent.Color = Color.Black;
            _lightComponent.Intensity = 0.1f;
            _lightComponent.CastsShadows = true;
            _lightComponent.Layers = GetLayer.CombinedLayerMask(GetLayer.Actor(), GetLayer.PlayerAndCameraCollision());
            return _lightComponent;
        }
    }

    public Color GetFinalAmbientColor() => _ambientColor;

    protected override void OnCreate()
    {
        _ = LightComponent;
        Publish();
    }

    protected override void OnEnable() => instance = this;

    protected override void OnDisable()
    {
        // During a change of levels, the light of the next level may already have taken over.
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected override void OnUpdate() => Publish();

    private void Publish()
    {
        if (_ambientColor != _lastAmbientColor)
            Shader.SetGlobal(_ambientId, _lastAmbientColor = _ambientColor);
        if (_shadowColor != _lastShadowColor)
            Shader.SetGlobal(_shadowId, _lastShadowColor = _shadowColor);
    }
}
