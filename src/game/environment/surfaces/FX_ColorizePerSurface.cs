/// <summary>Gives the particles of an effect the colour of the surface, for example of the water.</summary>
public class FX_ColorizePerSurface : ManagedBehaviour
{
    private ParticleEffect? _currentParticleSystem;
    private Color? _surfaceColor;
    private Color? _initialColor;

    private ParticleEffect? CurrentParticleSystem =>
        _currentParticleSystem.Exists() ? _currentParticleSystem : _currentParticleSystem = SceneObject.Get<ParticleEffect>();

    protected override void MStart()
    {
        base.MStart();
        if (CurrentParticleSystem.Exists())
            _initialColor ??= _currentParticleSystem!.Color;
        else
            this.Destroy();
    }

    /// <param name="color">Null for the effect's original colour.</param>
    public void Colorize(Color? color)
    {
        if (color == _surfaceColor || !CurrentParticleSystem.Exists())
            return;
        // This can run before MStart, so remember the original colour here too.
        _initialColor ??= _currentParticleSystem!.Color;
        _currentParticleSystem!.SetStartColor(color ?? _initialColor.Value);
        _surfaceColor = color;
    }
}
