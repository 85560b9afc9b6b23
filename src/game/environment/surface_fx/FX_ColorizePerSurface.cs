/// <summary>Its particles take the colour of what they come from.</summary>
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

    /// <param name="color">None for that of the effect itself.</param>
    public void Colorize(Color? color)
    {
        if (color == _surfaceColor || !CurrentParticleSystem.Exists())
            return;
        // It may be coloured before its first frame.
        _initialColor ??= _currentParticleSystem!.Color;
        _currentParticleSystem!.SetStartColor(color ?? _initialColor.Value);
        _surfaceColor = color;
    }
}
