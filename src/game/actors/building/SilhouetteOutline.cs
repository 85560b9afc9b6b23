/// <summary>Fills the visual on the same object with one colour, so that only its outline can be recognised.</summary>
public class SilhouetteOutline : Behaviour
{
    /// <summary>
    /// OnEnable looks this shader up by name for the one material that it puts into all slots.
    /// </summary>
    private const string ShapeShader = "Tamsel/Unlit World";

    [Authored] private Color _outlineColor = Color.White;
    private Material? _shape;
    private Visual? _visual;
    /// <summary>
    /// The materials that the slots had before, with the slot as index. An empty slot is kept as
    /// null, so that later ones don't shift.
    /// </summary>
    private readonly List<Material?> _own = [];

    public Color OutlineColor
    {
        get => _outlineColor;
        set
        {
            _outlineColor = value;
            // While disabled there is no shape material, so the colour is only stored and the next
            // OnEnable applies it.
            if (_shape.Exists())
                _shape.Color = value;
        }
    }

    protected override void OnEnable()
    {
        _visual = SceneObject.Get<Visual>();
        if (!_visual.Exists())
            return;
        _shape = new Material(ShapeShader) { Color = _outlineColor };
        _own.Clear();
        for (int slot = 0; slot < _visual.MaterialCount; slot++)
        {
            _own.Add(_visual.GetMaterial(slot));
            _visual.SetMaterial(slot, _shape);
        }
    }

    protected override void OnDisable()
    {
        // The slots get their own materials back before the shape is destroyed, or they would
        // point to a dead material.
        for (int slot = 0; _visual.Exists() && slot < _own.Count; slot++)
            _visual.SetMaterial(slot, _own[slot]);
        _shape.OrNull()?.Destroy();
        _shape = null;
    }
}
