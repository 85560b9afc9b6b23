/// <summary>Swings the texture of an object to and fro, like water that runs up a beach.</summary>
public class UVLerp : BehaviourBase
{
    public int materialIndex;
    public Vector2 uvAnimationRateMin;
    public Vector2 uvAnimationRateMax = new(0, 0.7f);
    public string textureName = "_MainTex";

    /// <summary>Seconds from one end to the other.</summary>
    public float time = 1;
    private float _timer;
    private bool _lerpOut;
    private Visual? _renderer;

    protected override void OnStart()
    {
        _timer = time;
        _renderer = Get<Visual>();
    }

    protected override void OnUpdate()
    {
        if (!_renderer.Exists() || !_renderer.Enabled)
            return;
        _timer += _lerpOut ? Clock.DeltaTime : -Clock.DeltaTime;
        if (_lerpOut ? _timer >= time : _timer <= 0)
            _lerpOut = !_lerpOut;
        float share = Maths.Clamp01((time - _timer) / time);
        var uvOffset = Vector2.Lerp(uvAnimationRateMin, uvAnimationRateMax, share * share * (3 - 2 * share));
        _renderer.OwnMaterial(materialIndex)?.SetOffset(Names.Id(textureName), uvOffset);
    }
}
