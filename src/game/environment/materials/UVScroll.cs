/// <summary>Moves the texture of an object steadily, such as the glow in a vein of lava.</summary>
public class UVScroll : ManagedBehaviour
{
    public int materialIndex;

    /// <summary>In widths and heights of the texture per second.</summary>
    public Vector2 uvAnimationRate = new(1, 0);
    public string textureName = "_MainTex";
    private Vector2 uvOffset;
    private Visual? _renderer;
    private Material? _targetMaterial;

    protected override void MStart()
    {
        base.MStart();
        _renderer = Get<Visual>();
        if (!_renderer.Exists())
            Dbg.LogError($"@Artist **** Renderer is missing from {SceneObject.Name}. Remove UVScroll component or add a Renderer to it.");
        else if (materialIndex < _renderer.MaterialCount)
            _targetMaterial = _renderer.OwnMaterial(materialIndex);
        else
            Dbg.LogError($"@Artist **** Material is missing from {SceneObject.Name} at index {materialIndex}");
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_renderer.Exists() || !_targetMaterial.Exists())
            return;
        // Textures repeat, so only the fraction counts. The whole number would become inexact after hours.
        uvOffset += uvAnimationRate * Clock.DeltaTime;
        uvOffset -= new Vector2(MathF.Floor(uvOffset.X), MathF.Floor(uvOffset.Y));
        if (_renderer.Enabled)
            _targetMaterial.SetOffset(Names.Id(textureName), uvOffset);
    }

    [Callable]
    public void reset()
    {
        uvOffset = Vector2.Zero;
        if (_renderer.Exists() && materialIndex < _renderer.MaterialCount)
            _renderer.OwnMaterial(materialIndex)?.SetOffset(Names.Id(textureName), uvOffset);
    }
}
