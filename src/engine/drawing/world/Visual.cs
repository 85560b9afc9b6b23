namespace Tamsel.Engine;

/// <summary>Something in the world that is seen: base of meshes, skins, sprites, lines and particles.</summary>
public abstract class Visual : Component, IFieldHooks
{
    [Authored] private List<Material?> _materials = [];
    [Authored] private bool _castsShadow = true;
    [Authored] private bool _receivesShadow = true;
    [Authored] private int _order;

    private List<Material?>? _own;

    // --- Materials ----------------------------------------------------------------------------------------------

    /// <summary>Slots with a material; a mesh has one for each of its parts.</summary>
    public int MaterialCount => _materials.Count;

    /// <summary>The first slot's material, shared with others that use it.</summary>
    public Material? Material
    {
        get => GetMaterial(0);
        set => SetMaterial(0, value);
    }

    /// <summary>What the slot is drawn with: its own copy if there is one.</summary>
    public Material? GetMaterial(int slot) => (uint)slot < (uint)_materials.Count ? _materials[slot].OrNull() : null;

    /// <summary>Slots up to this one are made as needed.</summary>
    public void SetMaterial(int slot, Material? material)
    {
        while (_materials.Count <= slot)
            _materials.Add(null);
        _materials[slot] = material;
    }

    public void SetMaterials(IReadOnlyList<Material?> materials)
    {
        _materials.Clear();
        for (int i = 0; i < materials.Count; i++)
            _materials.Add(materials[i]);
    }

    /// <summary>
    /// The slot's material for this object alone: the first call puts a copy in the place of the shared one.
    /// None if the slot is empty.
    /// </summary>
    public Material? OwnMaterial(int slot = 0)
    {
        if (GetMaterial(slot) is not { } material)
            return null;
        if (_own is not null && _own.Contains(material))
            return material;
        return _materials[slot] = MakeOwn(material);
    }

    private Material MakeOwn(Material material)
    {
        var copy = material.Copy();
        copy.IsOwn = true;
        (_own ??= []).Add(copy);
        return copy;
    }

    /// <summary>A copy of the object has got the own materials of the first one: it needs some of its own.</summary>
    void IFieldHooks.AfterRead()
    {
        for (int i = 0; i < _materials.Count; i++)
        {
            if (_materials[i].OrNull() is { IsOwn: true } material && (_own is null || !_own.Contains(material)))
                _materials[i] = MakeOwn(material);
        }
        BoundsChanged();
    }

    // --- Seeing -------------------------------------------------------------------------------------------------

    /// <summary>The box around it in the world, following every move at once.</summary>
    public virtual Bounds Bounds => LocalBounds.Transform(Transform.LocalToWorld);

    /// <summary>The box around it in its own axes.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>Any camera had it in view in the last picture, hidden by others or not. Also answered without a graphics device.</summary>
    public bool IsSeen => SeenAt >= 0 && SeenAt == VisualWorld.Looks;

    public bool CastsShadow
    {
        get => _castsShadow;
        set => _castsShadow = value;
    }

    public bool ReceivesShadow
    {
        get => _receivesShadow;
        set => _receivesShadow = value;
    }

    /// <summary>Among see-through things, higher ones are drawn over lower ones.</summary>
    public int Order
    {
        get => _order;
        set => _order = value;
    }

    // --- For the renderer ---------------------------------------------------------------------------------------

    /// <summary>Its place in <see cref="VisualWorld"/>; -1 while it is off.</summary>
    internal int Place = -1;

    /// <summary>The look (<see cref="VisualWorld.Looks"/>) in which a camera last saw it.</summary>
    internal int SeenAt = -1;

    /// <summary>Decides from its size in the picture whether it is drawn.</summary>
    internal DetailGroup? Detail;

    /// <summary>Its box changes without a move of its object, so that it is measured before each picture.</summary>
    internal virtual bool Lives => false;

    /// <summary>Adds what is to be drawn; called for each camera that sees it.</summary>
    internal abstract void Collect(DrawList list);

    private protected override void SwitchedOn() => VisualWorld.Add(this);
    private protected override void SwitchedOff() => VisualWorld.Remove(this);

    /// <summary>Call after a change of <see cref="LocalBounds"/>.</summary>
    private protected void BoundsChanged() => VisualWorld.Measure(this);
}
