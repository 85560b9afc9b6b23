/// <summary>The brew swallows the ingredients that fall into it. Each makes a splash of its colour.</summary>
public class Cauldron : BehaviourBase
{
    private const float BlendSeconds = 0.4f;

    [Authored] private ParticleEffect _splash;

    /// <summary>The surface of the brew.</summary>
    [Authored] private Visual _brew;

    /// <summary>The colours of the brew, in the order of the ingredients' colours. The first is the clear brew.</summary>
    [EnumList(typeof(CodeColor)), Authored] private List<Color> _colors = [];

    private Material? _material;

    protected override void OnStart()
    {
        base.OnStart();
        _material = _brew.OwnMaterial();
        _material.OrNull()?.Color = ColorOf(CodeColor.None);
        this.Listen<CodeNotesClearedMessage>(_ => Blend(CodeColor.None));
    }

    private Color ColorOf(CodeColor color) => _colors.ElementAtOrDefault(EnumListAttribute.EnumValueToIndex(color));

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.GetInParents<CodeBreakerIngredient>() is not { } ingredient)
            return;
        _splash.Transform.Position = _splash.Transform.Position with { X = ingredient.Transform.Position.X };
        _splash.Restart();
        Blend(ingredient.color);
        ingredient.SceneObject.Destroy();
    }

    private void Blend(CodeColor color)
    {
        if (!_material.Exists())
            return;
        Tweens.Kill(_material);
        _material.TweenColor(ColorOf(color), BlendSeconds);
    }
}
