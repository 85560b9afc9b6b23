/// <summary>Gives particles one of the colours in which the model that carries them is dyed.</summary>
public class FX_ConformColorsToActorShader : ManagedBehaviour
{
    public enum ColorMode { StartColor = 0, TrailsColorOverLifetime = 10 }

    private const float CheckInterval = 0.33f;

    /// <summary>The model. Whoever loads it sets this.</summary>
    public Visual? sourceRenderer;

    /// <summary>Which of the model's four dyed areas counts, from 1 on.</summary>
    public int colorID = 1;
    public float alpha = 1;
    public ColorMode colorMode = ColorMode.StartColor;

    private int? _colorIDProperty;
    private ParticleEffect? _currentParticleSystem;
    private float _timer = CheckInterval;
    private Vector4? _lastColor;

    public int ColorIDProperty => _colorIDProperty ??= Names.Id($"_ColorID{colorID}HSV");

    public ParticleEffect? CurrentParticleSystem =>
        _currentParticleSystem.Exists() ? _currentParticleSystem : _currentParticleSystem = Get<ParticleEffect>();

    protected override void MStart()
    {
        base.MStart();
        ApplyColors();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _timer -= Clock.DeltaTime;
        if (_timer > 0)
            return;
        _timer = CheckInterval;
        ApplyColors();
    }

    public void ApplyColors()
    {
        if (CurrentParticleSystem.OrNull() is not { } effect || (sourceRenderer.OrNull()?.Material).OrNull() is not { } material
            || !material.Has(ColorIDProperty))
            return;
        var dye = material.GetVector(ColorIDProperty);
        if (_lastColor is { } last && Vector4.DistanceSquared(last, dye) < 1e-10f)
            return;
        _lastColor = dye;
        var color = Color.FromHsv(dye.X, dye.Y, dye.Z, alpha);
        if (colorMode == ColorMode.StartColor)
            effect.Color = color;
        else if (effect.Trail is { } trail)
            trail.Colors = new Gradient(trail.Colors.Keys.Select(key => key with { Color = color.WithAlpha(key.Color.A) }));
    }

    /// <summary>Tells all such components below an object which model they belong to.</summary>
    public static void SetSource(SceneObject effects, Visual? model)
    {
        foreach (var one in effects.GetAllInChildren<FX_ConformColorsToActorShader>(inactive: true))
            one.sourceRenderer = model;
    }
}
