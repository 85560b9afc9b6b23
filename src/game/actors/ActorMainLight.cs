/// <summary>
/// The light for creatures, also for their reflections. If there are several, only the one that was enabled last shines. No scene
/// uses it yet.
/// </summary>
public class ActorMainLight : Behaviour
{
    private static readonly int _brdfLightPos = Names.Id("_BRDFLightPos");
    private static readonly List<ActorMainLight> _lights = [];

    private Light? _light;
    private bool _checkedForLight;

    public Light? Light
    {
        get
        {
            if (!_checkedForLight)
                (_light, _checkedForLight) = (SceneObject.Get<Light>(), true);
            return _light.OrNull();
        }
    }

    protected override void OnCreate() => SetGlobals();
    protected override void OnEnable() => _lights.AddIfAbsent(this);
    protected override void OnDisable() => _lights.Remove(this);
    protected override void OnUpdate() => SetGlobals();

    private void SetGlobals()
    {
        if (Light.OrNull() is { } light)
        {
            bool shines = _lights.Count > 0 && ReferenceEquals(_lights[^1], this);
            light.Enabled = shines;
            if (!shines)
                return;
        }
        Shader.SetGlobal(_brdfLightPos, new Vector4(Transform.Forward * -100, 0));
    }
}
