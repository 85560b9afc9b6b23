/// <summary>Belongs on a camera. Adds fog to its picture that is independent of the level's fog.</summary>
public class FogEffect : Behaviour, ICameraEffect
{
    private static readonly int _fogColorId = Names.Id("_FogColor"), _depthStartId = Names.Id("_DepthStart"),
        _depthDistanceId = Names.Id("_DepthDistance");

    [Authored] private Material _mat;
    [Authored] private Color _fogColor;
    [Authored] private float _depthStart;
    [Authored] private float _depthDistance;

    protected override void OnUpdate()
    {
        _mat.SetColor(_fogColorId, _fogColor);
        _mat.SetFloat(_depthStartId, _depthStart);
        _mat.SetFloat(_depthDistanceId, _depthDistance);
    }

    void ICameraEffect.Change(RenderTarget from, RenderTarget into) => Draw.Picture(from, into, _mat);
}
