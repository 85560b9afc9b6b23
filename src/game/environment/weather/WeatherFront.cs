/// <summary>
/// Clouds that bring bad weather. Players see them coming from afar. They hang over the land while the weather lasts, and then move on.
/// Their object looks in the direction of the wind.
/// </summary>
public class WeatherFront : ManagedBehaviour
{
    private static readonly int _colorId = Names.Id("_Color");

    public SharedWeather weather;
    public WeatherState kind = WeatherState.Rain;
    public Transform clouds;

    /// <summary>The rain below the clouds, as one sees it from afar.</summary>
    [Authored] private SceneObject? _curtain;

    /// <summary>The speed of the clouds in metres per second.</summary>
    [Authored] private float _speed = 7;
    [Authored] private float _farthest = 330;

    /// <summary>At this distance from the middle of the land, the curtain disappears: from there on, real drops fall around the player.</summary>
    [Authored] private float _curtainEnd = 70;

    private readonly List<Material> _curtainMaterials = [];
    private float _curtainAlpha;

    protected override void MStart()
    {
        base.MStart();
        if (!_curtain.Exists())
            return;
        foreach (var visual in _curtain.GetAllInChildren<Visual>(inactive: true))
        {
            if (visual.OwnMaterial() is { } material)
                _curtainMaterials.Add(material);
        }
        if (_curtainMaterials.Count > 0)
            _curtainAlpha = _curtainMaterials[0].GetColor(_colorId).A;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        var (next, age) = weather.SpellAt(SharedWeather.Time());
        float way = _speed * (float)(Math.Min(age, 0) + Math.Max(age - weather.otherSeconds, 0));
        bool isNear = next == kind && MathF.Abs(way) < _farthest;
        CoreSharedUtils.SetActive(clouds.SceneObject, isNear);
        if (!isNear)
            return;
        clouds.LocalPosition = clouds.LocalPosition with { Z = way };
        float shown = Maths.Clamp01((MathF.Abs(way) - _curtainEnd) / 60);
        CoreSharedUtils.SetActive(_curtain, shown > 0);
        foreach (var material in _curtainMaterials)
            material.SetColor(_colorId, material.GetColor(_colorId).WithAlpha(_curtainAlpha * shown));
    }
}
