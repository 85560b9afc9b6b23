/// <summary>
/// Root of the particle effects for one kind of ground. The effects start when the object is activated. When they have ended, the
/// object is destroyed or deactivated.
/// </summary>
public class SurfaceFXPrefab : ManagedBehaviour
{
    private const float CheckInterval = 0.1f;

    /// <summary>Destroys the object when the effects have ended. Otherwise it is only deactivated, which returns it to its pool.</summary>
    public bool destroyWhenFinished;

    private List<ParticleEffect>? _particleSystems;
    private List<FX_ColorizePerSurface>? _colorizePerSurfaces;
    private Color? _color;

    private List<ParticleEffect> ParticleSystems => _particleSystems ??= Transform.GetAllComponentsOfType<ParticleEffect>();

    public bool IsPlaying => SceneObject.Active && IsAnyParticleSystemActive;

    public bool IsAnyParticleSystemActive => ParticleSystems.Exists(static effect => effect.Exists() && effect.IsAlive);

    public bool IsAnyParticleSystemEmitting => ParticleSystems.Exists(static effect => effect.Exists() && effect.IsAlive && effect.IsEmitting);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        StartRoutine(Watch());
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        ColorizeParticles(null);
    }

    private IEnumerator Watch()
    {
        while (IsPlaying)
            yield return Wait.Seconds(CheckInterval);
        if (destroyWhenFinished)
            SceneObject.Destroy();
        else
            SceneObject.SetActive(false);
    }

    public void ColorizeParticles(Color? color)
    {
        if (color == _color)
            return;
        _colorizePerSurfaces ??= Transform.GetAllComponentsOfType<FX_ColorizePerSurface>();
        foreach (var colorizer in _colorizePerSurfaces)
        {
            if (colorizer.Exists())
                colorizer.Colorize(color);
        }
        _color = color;
    }

    [NotYetUsed("For effects that start again.")]
    public void Play(bool includeChildren = true) => Each(static (effect, below) =>
    {
        if (!effect.IsPlaying)
            effect.Play(below);
    }, includeChildren);

    /// <summary>Stops making new particles. Those that are visible stay until they end.</summary>
    public void Stop(bool includeChildren = true) => Each(static (effect, below) =>
    {
        if (effect.IsPlaying)
            effect.Stop(below);
    }, includeChildren);

    [NotYetUsed("For effects that go on only for a while.")]
    public void SetLoop(bool loop) => Each(static (effect, loop) => effect.IsLooping = loop, loop);

    private void Each(Action<ParticleEffect, bool> change, bool value)
    {
        if (!SceneObject.Active)
            return;
        foreach (var effect in ParticleSystems)
        {
            if (effect.Exists() && effect.IsAlive)
                change(effect, value);
        }
    }
}
