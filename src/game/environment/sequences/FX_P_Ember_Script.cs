/// <summary>A glowing ember. The larger it is, the more its glow and its flame can be seen.</summary>
public class FX_P_Ember_Script : Behaviour
{
    private const float Least = 1, Most = 20;
    private const string Glow = "FX_P_EmberGlow (1)", Flame = "FX_P_EmberFlameBase_Particles";

    /// <summary>How much the ember grows in a second.</summary>
    [Authored] private float _growth;

    private float _emberSize;
    private Visual? _glow, _flame;

    /// <summary>Raised with the new size.</summary>
    public event Action<float>? OnVariableChange;

    /// <summary>From 1 to 20.</summary>
    public float EmberSize
    {
        get => _emberSize;
        set
        {
            if (_emberSize == value)
                return;
            _emberSize = value;
            OnVariableChange?.Invoke(value);
        }
    }

    protected override void OnStart()
    {
        _glow = Transform.FindChildByName(Glow, exactName: true, caseSensitive: true).OrNull()?.SceneObject.Get<Visual>();
        _flame = Transform.FindChildByName(Flame, exactName: true, caseSensitive: true).OrNull()?.SceneObject.Get<Visual>();
        EmberSize = Least;
    }

    protected override void OnUpdate()
    {
        Transform.LocalScale = new Vector3(EmberSize / 10 + 0.9f);
        EmberSize = Math.Clamp(EmberSize + _growth * Clock.DeltaTime, Least, Most);
        Fade(_glow, EmberSize / 50);
        Fade(_flame, (EmberSize - 10) / 10);
    }

    private static void Fade(Visual? visual, float opacity)
    {
        if (visual.OrNull() is ParticleEffect effect)
            effect.Color = effect.Color with { A = Maths.Clamp01(opacity) };
    }
}
