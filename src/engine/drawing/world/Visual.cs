namespace Tamsel.Engine;

/// <summary>Base of all visible components in the world: meshes, sprites, lines, particles and others.</summary>
public abstract class Visual : Component, IFieldHooks
{
    [Authored] private List<Material?> _materials = [];
    [Authored] private bool _castsShadow = true;
    [Authored] private bool _receivesShadow = true;
    [Authored] private int _order;
    [Authored] private float _farthest;

    private List<Material?>? _ownMaterials;

    /// <summary>The number of material slots. A mesh uses one slot for each of its parts.</summary>
    public int MaterialCount => _materials.Count;

    /// <summary>The material of the first slot. Other objects may use the same material.</summary>
    public Material? Material
    {
        get => GetMaterial(0);
        set => SetMaterial(0, value);
    }

    /// <summary>The material of a slot. This is the object's own copy, if it has one.</summary>
    public Material? GetMaterial(int slot) =>
        (uint)slot < (uint)_materials.Count && _materials[slot] is { } material && material.Exists() ? material : null;

    /// <summary>Sets the material of a slot. Missing slots are added.</summary>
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
    /// The material of a slot, for changes to this object alone. The first call replaces the shared material by a copy. Null if the
    /// slot is empty.
    /// </summary>
    public Material? OwnMaterial(int slot = 0)
    {
        if (GetMaterial(slot) is not { } material)
            return null;
        if (_ownMaterials is not null && _ownMaterials.Contains(material))
            return material;
        return _materials[slot] = MakeOwn(material);
    }

    private Material MakeOwn(Material material)
    {
        var copy = material.Copy();
        copy.IsOwn = true;
        (_ownMaterials ??= []).Add(copy);
        return copy;
    }

    /// <summary>If this object is a copy, it still has the own materials of the original. Gives it copies of them.</summary>
    void IFieldHooks.AfterRead()
    {
        for (int i = 0; i < _materials.Count; i++)
        {
            if (_materials[i].OrNull() is { IsOwn: true } material && (_ownMaterials is null || !_ownMaterials.Contains(material)))
                _materials[i] = MakeOwn(material);
        }
        BoundsChanged();
    }

    /// <summary>The bounding box in the world. Always up to date.</summary>
    public virtual Bounds Bounds => LocalBounds.Transform(Transform.LocalToWorld);

    /// <summary>The bounding box in the object's own axes.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>
    /// True if the object was inside the view of any camera in the last frame, even if other objects hid it. Also works without a
    /// graphics device.
    /// </summary>
    public bool IsSeen => SeenAt >= 0 && SeenAt == VisualWorld.FrameNumber;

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

    /// <summary>Transparent objects with a higher order are drawn over those with a lower one.</summary>
    public int Order
    {
        get => _order;
        set => _order = value;
    }

    /// <summary>Cameras farther away than this don't draw it. 0 for no limit.</summary>
    public float Farthest
    {
        get => _farthest;
        set => _farthest = value;
    }

    /// <summary>
    /// Cameras leave it out, but its shadow stays. Use this for things that are too far away: switching them off would draw the shadows of
    /// the whole land again.
    /// </summary>
    public bool IsHidden { get; set; }

    /// <summary>
    /// Things that move lose their shadow on the land. Call this when something has been put down and will stay there, so that it gets its
    /// shadow back.
    /// </summary>
    public void Settle() => VisualWorld.Settle(this);

    /// <summary>Index in the list of <see cref="VisualWorld"/>. -1 while the visual is switched off.</summary>
    internal int Index = -1;

    /// <summary>The frame (<see cref="VisualWorld.FrameNumber"/>) in which a camera last saw it.</summary>
    internal int SeenAt = -1;

    /// <summary>True for meshes that have not moved since they were switched on or settled; see <see cref="StandingShadows"/>.</summary>
    internal bool Stands;

    /// <summary>How many frames a camera had seen when it was switched on.</summary>
    internal int AddedAt;

    /// <summary>The group that decides whether this visual is detailed enough, or too detailed, for its size in the picture.</summary>
    internal DetailGroup? Detail;

    /// <summary>True for the simpler forms that a <see cref="DetailGroup"/> shows in the distance. The detailed form casts their shadow.</summary>
    internal bool IsPlainForm;

    /// <summary>True for simpler forms that differ much from the detailed one; see <see cref="DetailLevel.ReceivesShadow"/>.</summary>
    internal bool IgnoresShadow;

    /// <summary>
    /// After how many frames the bounding box is measured again, because it can change without a move of the object. 0: never.
    /// </summary>
    internal virtual int BoundsPeriod => 0;

    /// <summary>Adds what must be drawn to the list. Called for each camera that sees the object.</summary>
    internal abstract void Collect(DrawList list);

    private protected override void SwitchedOn() => VisualWorld.Add(this);
    private protected override void SwitchedOff() => VisualWorld.Remove(this);

    /// <summary>Call this after a change of <see cref="LocalBounds"/>.</summary>
    private protected void BoundsChanged() => VisualWorld.Measure(this);
}
