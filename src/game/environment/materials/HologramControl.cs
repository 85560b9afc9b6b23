/// <summary>Shows its object as a hologram that glitches now and then.</summary>
public class HologramControl : ManagedBehaviour
{
    private const float SearchSeconds = 0.1f;
    private static readonly int _glowId = Names.Id("_GlowIntensity"), _glitchId = Names.Id("_GlitchIntensity");

    [Authored] private Shader? _hologramShader;

    /// <summary>Waits until the creature below the object is complete.</summary>
    [Authored] private bool _waitForActorBase;

    /// <summary>Leaves other objects with the same materials as they are.</summary>
    [Authored] private bool _splitMaterials;
    [Authored] private bool _autoRotate;
    [Authored] private bool _removeTexture;
    [Authored] private bool _castShadows;
    [Authored] private bool _receiveShadows;
    [Authored] private bool _setColor;
    [Authored] private float _rotateTorque = 25;

    /// <summary>The chance that a glitch begins at each check.</summary>
    [Authored] private float _glitchChance = 0.1f;
    [Authored] private float _glitchLoopWait = 0.1f;

    /// <summary>The length of a glitch, between these two.</summary>
    [Authored] private float _rndMin = 0.05f;
    [Authored] private float _rndMax = 0.1f;
    [Authored] private float _rndGlowIntensityMin = 0.14f;
    [Authored] private float _rndGlowIntensityMax = 0.44f;
    [Authored] private float _rndGlitchIntensityMin = 0.07f;
    [Authored] private float _rndGlitchIntensityMax = 0.1f;
    [Authored] private Color _hologramColor = new(0.3647059f, 0.87058824f, 0.9529412f, 0.14509805f);
    [Authored] private Texture? _alphaMask;

    private readonly List<Material> _hologramMaterials = [];

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(Init());
    }

    /// <summary>Goes on when the object is shown again. Hiding it has ended the routines.</summary>
    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (_hologramMaterials.Count > 0)
            Animate();
    }

    private void Animate()
    {
        if (_autoRotate)
            StartRoutine(Turn());
        foreach (var material in _hologramMaterials)
            StartRoutine(Glitch(material));
    }

    public IEnumerator Init()
    {
        while (!_hologramShader.Exists())
        {
            _hologramShader = Shader.Find("FX/Hologram");
            if (!_hologramShader.Exists())
                yield return Wait.Seconds(SearchSeconds);
        }
        while (_waitForActorBase && SceneObject.GetInChildren<ActorBase>().OrNull() is not { BuildState: ActorBuildState.Built })
            yield return Wait.Seconds(SearchSeconds);
        if (_splitMaterials)
        {
            Transform.SplitAllMaterials();
            yield return null;
        }
        foreach (var visual in Transform.GetAllComponentsOfType<Visual>())
        {
            visual.CastsShadow &= _castShadows;
            visual.ReceivesShadow &= _receiveShadows;
            for (int slot = 0; slot < visual.MaterialCount; slot++)
            {
                if (visual.GetMaterial(slot) is { } material)
                    Change(material);
            }
        }
        Animate();
    }

    private void Change(Material material)
    {
        material.Shader = _hologramShader!;
        if (_removeTexture)
            material.Texture = null;
        if (_setColor)
            material.Color = _hologramColor;
        if (_alphaMask.Exists())
            material.SetTexture("_AlphaTexture", _alphaMask);
        _hologramMaterials.Add(material);
    }

    /// <summary>Nothing slows a hologram down, so it turns at a steady speed.</summary>
    private IEnumerator Turn()
    {
        while (true)
        {
            Transform.Rotation = Rotations.FromAngles(0, _rotateTorque * Clock.DeltaTime, 0) * Transform.Rotation;
            yield return null;
        }
    }

    public IEnumerator Glitch(Material inMaterial)
    {
        while (true)
        {
            if (Rng.Value <= _glitchChance)
            {
                float glow = inMaterial.GetFloat(_glowId);
                try
                {
                    inMaterial.SetFloat(_glitchId, Rng.Range(_rndGlitchIntensityMin, _rndGlitchIntensityMax));
                    inMaterial.SetFloat(_glowId, glow * Rng.Range(_rndGlowIntensityMin, _rndGlowIntensityMax));
                    yield return Wait.Seconds(Rng.Range(_rndMin, _rndMax));
                }
                finally
                {
                    // Also if the object is hidden during the glitch. Otherwise it would stay dark.
                    inMaterial.SetFloat(_glitchId, 0);
                    inMaterial.SetFloat(_glowId, glow);
                }
            }
            yield return Wait.Seconds(_glitchLoopWait);
        }
    }
}
