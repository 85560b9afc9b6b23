/// <summary>The effects of one surface. They play when it is switched on, and go by themselves when all has died out.</summary>
public class SurfaceFXPrefab : ManagedBehaviour
{
    private const float CheckInterval = 0.1f;

    /// <summary>Else it is switched off, which gives it back to its pool.</summary>
    public bool destroyWhenFinished;

    private List<ParticleEffect>? _particleSystems;
    private List<FX_ColorizePerSurface>? _colorizePerSurfaces;
    private Color? _color;

    /// <summary>
    /// Gathered once, at the first use. Effects added later are not noticed, and destroyed ones
    /// stay in the list, so each use has to test Exists.
    /// </summary>
    private List<ParticleEffect> ParticleSystems => _particleSystems ??= Transform.GetAllComponentsOfType<ParticleEffect>();

    public bool IsPlaying => SceneObject.Active && IsAnyParticleSystemActive;

    public bool IsAnyParticleSystemActive => ParticleSystems.Exists(static effect => effect.Exists() && effect.IsAlive);

    public bool IsAnyParticleSystemEmitting => ParticleSystems.Exists(static effect => effect.Exists() && effect.IsAlive && effect.IsEmitting);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        // Started at each switching on, so an object that comes out of the pool again is watched
        // again.
        StartRoutine(Watch());
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        // Null brings back the effects' own colours, so the next use from the pool does not begin
        // with the last surface's colour.
        ColorizeParticles(null);
    }

    private IEnumerator Watch()
    {
        // An object without any effect does not count as playing, so it goes at the first check.
        // Otherwise it goes up to about 0.1 seconds after the last effect has died.
        while (IsPlaying)
            yield return Wait.Seconds(CheckInterval);
        if (destroyWhenFinished)
            SceneObject.Destroy();
        else
            SceneObject.SetActive(false);
    }

    public void ColorizeParticles(Color? color)
    {
        // Both start as null, so the reset in MOnDisable costs nothing if no colour was ever set.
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

    public void Play(bool includeChildren = true) => Each(static (effect, below) =>
    {
        if (!effect.IsPlaying)
            effect.Play(below);
    }, includeChildren);

    /// <summary>What is out already lives on.</summary>
    public void Stop(bool includeChildren = true) => Each(static (effect, below) =>
    {
        if (effect.IsPlaying)
            effect.Stop(below);
    }, includeChildren);

    public void SetLoop(bool loop) => Each(static (effect, loop) => effect.IsLooping = loop, loop);

    /// <summary>
    /// Reaches only effects that are still alive, on an active object; a call at another time is
    /// not made up for later. The value is handed through as an argument so that the static lambdas
    /// need to capture nothing.
    /// </summary>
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
