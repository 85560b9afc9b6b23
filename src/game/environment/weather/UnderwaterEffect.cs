/// <summary>Belongs on a camera under water. Distorts its picture like moving water.</summary>
public class UnderwaterEffect : Behaviour, ICameraEffect
{
    /// <summary>
    /// OnUpdate writes the values below into this material, and Change draws with it. No copy is
    /// made here.
    /// </summary>
    [Authored] private Material _mat;
    [Authored] private float _pixelOffset;
    [Authored] private float _noiseScale;
    [Authored] private float _noiseFrequency;
    [Authored] private float _noiseSpeed;
    [Authored] private float _depthStart;
    [Authored] private float _depthDistance;

    /// <summary>
    /// The names are looked up once for all instances, not in each frame. They must match the
    /// properties of the material's shader.
    /// </summary>
    private static readonly int _noiseFrequencyId = Names.Id("_NoiseFrequency"), _noiseSpeedId = Names.Id("_NoiseSpeed"),
        _noiseScaleId = Names.Id("_NoiseScale"), _pixelOffsetId = Names.Id("_PixelOffset"),
        _depthStartId = Names.Id("_DepthStart"), _depthDistanceId = Names.Id("_DepthDistance");

    /// <summary>
    /// Sends all values in each frame, so that a field changed while the game runs shows in the
    /// picture without a restart.
    /// </summary>
    protected override void OnUpdate()
    {
        _mat.SetFloat(_noiseFrequencyId, _noiseFrequency);
        _mat.SetFloat(_noiseSpeedId, _noiseSpeed);
        _mat.SetFloat(_noiseScaleId, _noiseScale);
        _mat.SetFloat(_pixelOffsetId, _pixelOffset);
        _mat.SetFloat(_depthStartId, _depthStart);
        _mat.SetFloat(_depthDistanceId, _depthDistance);
    }

    /// <summary>
    /// Draws with whatever values OnUpdate set last.
    /// </summary>
    void ICameraEffect.Change(RenderTarget from, RenderTarget into) => Draw.Picture(from, into, _mat);
}
