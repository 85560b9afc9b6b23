/// <summary>Moves the texture of a piece of clothing all the time.</summary>
public class ActorClothingItem_UVScroll_Script : ManagedBehaviour
{
    public Vector4 OverrideScrollValues;

    private Visual? _renderer;
    private Material? _material;

    protected override void MStart()
    {
        _renderer = SceneObject.Get<Visual>();
        _material = _renderer.OrNull()?.OwnMaterial();
        reset();
    }

    public void reset()
    {
        if (_renderer.OrNull() is { Enabled: true })
            _material.OrNull()?.SetVector("_ScrollSpeeds", OverrideScrollValues);
    }
}
