/// <summary>
/// The direction from which creatures get the shine on their fur. Belongs on or below the sun. If there are several, for example while a
/// stage is open, the one that was enabled last counts. The light on the same object, if there is one, is off while another one counts.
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
        bool counts = _lights.Count > 0 && ReferenceEquals(_lights[^1], this);
        Light.OrNull()?.Enabled = counts;
        if (counts)
            Shader.SetGlobal(_brdfLightPos, new Vector4(Transform.Forward * -100, 0));
    }
}
