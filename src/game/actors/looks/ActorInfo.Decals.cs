// Decals: pictures on the body. Players add their own. The eyes belong to the definition of a body part.
public partial class ActorInfo
{
    private const float FirstDecalScale = 0.2f;

    public event Action<ActorInfoDecalEntry>? OnDecalAdded;
    public event Action<ActorInfoDecalEntry>? OnDecalRemoved;

    /// <summary>The number of decals on the creature, without its eyes.</summary>
    public int DecalCount => AttachedBodyParts.Sum(static part => part.DecalEntries.Count);

    private static List<ActorInfoDecalEntry> ListOf(ActorInfoDecalEntry entry, ActorInfoBodyPart part) =>
        entry.IsEye ? part.EyeDecalEntries : part.DecalEntries;

    private void SetDirty(ReadOnlySpan<ActorInfoDirtyType> types)
    {
        foreach (var type in types)
            SetDirty(type, true);
    }

    /// <summary>Adds a decal in the middle of the first body part.</summary>
    public ActorInfoDecalEntry? AddDecal(BaseDef inDecalDef)
    {
        if (AttachedBodyParts.Count == 0)
        {
            Dbg.LogError("Cannot add decal to actor because it has no attached bodyparts!!!");
            return null;
        }
        var entry = new ActorInfoDecalEntry { defID = inDecalDef.defID, position = new Vector2(0.5f), Scale = FirstDecalScale, isDefault = false };
        Add(entry, AttachedBodyParts[0]);
        return entry;
    }

    public ActorInfoDecalEntry? AddDuplicateDecal(ActorInfoDecalEntry inDecalEntry)
    {
        if (GetDecalBodyPart(inDecalEntry) is not { } part)
            return null;
        var copy = CopyOf(inDecalEntry);
        Add(copy, part);
        return copy;
    }

    private static ActorInfoDecalEntry CopyOf(ActorInfoDecalEntry entry) => FieldJson.Read<ActorInfoDecalEntry>(FieldJson.Write(entry));

    private void Add(ActorInfoDecalEntry entry, ActorInfoBodyPart part)
    {
        ListOf(entry, part).Add(entry);
        SetDirty(entry.IsEye ? ActorInfoDirtyType.EyeAddRemove : ActorInfoDirtyType.DecalAddRemove, true);
        OnDecalAdded?.Invoke(entry);
    }

    /// <summary>Finds the body part with this decal. The creature may not have it at the moment.</summary>
    public ActorInfoBodyPart? GetDecalBodyPart(ActorInfoDecalEntry inDecalEntry) =>
        bodyParts.Find(part => ListOf(inDecalEntry, part).Contains(inDecalEntry));

    public void RemoveDecal(ActorInfoDecalEntry inDecalEntry)
    {
        if (GetDecalBodyPart(inDecalEntry) is not { } part)
            return;
        ListOf(inDecalEntry, part).Remove(inDecalEntry);
        SetDirty(inDecalEntry.IsEye ? ActorInfoDirtyType.EyeAddRemove : ActorInfoDirtyType.DecalAddRemove, true);
        OnDecalRemoved?.Invoke(inDecalEntry);
    }

    /// <summary>Removes all decals except the eyes.</summary>
    public void RemoveAllDecals()
    {
        foreach (var part in AttachedBodyParts)
        {
            while (part.DecalEntries.Count > 0)
            {
                var first = part.DecalEntries[0];
                part.DecalEntries.RemoveAt(0);
                OnDecalRemoved?.Invoke(first);
            }
        }
        SetDirty(ActorInfoDirtyType.DecalAddRemove, true);
    }

    public void SetDecalShape(BaseDef inDecalDef, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.defID == inDecalDef.defID)
            return;
        inDecalEntry.defID = inDecalDef.defID;
        SetDirty(ActorInfoDirtyType.DecalSprite, true);
    }

    /// <summary>Moves a decal, and its twin on the other side of the body.</summary>
    /// <param name="inHit">The new place.</param>
    /// <param name="inMirrorHit">The same place on the other side; null leaves the twin where it is.</param>
    /// <param name="inDecalEntry">The decal.</param>
    /// <param name="inBodyPart">The body part that was hit.</param>
    public void SetDecalPositionFromHit(CastHit inHit, CastHit? inMirrorHit, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        var position = PlaceOf(inHit);
        Vector2 mirrored = inMirrorHit is { } mirror ? PlaceOf(mirror) : inDecalEntry.mirroredPosition;
        if (IsSame(position, inDecalEntry.position) && IsSame(mirrored, inDecalEntry.mirroredPosition))
            return;
        (inDecalEntry.position, inDecalEntry.mirroredPosition) = (position, mirrored);
        if (inDecalEntry.IsEye || inBodyPart.DecalEntries.Contains(inDecalEntry))
            Moved(inDecalEntry);

        Vector2 PlaceOf(CastHit hit) => inDecalEntry.IsEye ? hit.Uv2 : hit.Uv;

        static bool IsSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 1e-10f;
    }

    private void Moved(ActorInfoDecalEntry entry) =>
        SetDirty(entry.IsEye ? [ActorInfoDirtyType.EyeShapePosition, ActorInfoDirtyType.EyePupilPosition] : [ActorInfoDirtyType.DecalPosition]);

    public void SetDecalRotation(float inDecalRotation, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.Rotation == inDecalRotation)
            return;
        inDecalEntry.Rotation = inDecalRotation;
        Moved(inDecalEntry);
    }

    public void SetDecalScale(float inNormalizedScale, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.Scale == inNormalizedScale)
            return;
        inDecalEntry.Scale = inNormalizedScale;
        Moved(inDecalEntry);
    }

    public void FlipDecalX(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        inDecalEntry.flipX = !inDecalEntry.flipX;
        Moved(inDecalEntry);
    }

    public void FlipDecalY(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        inDecalEntry.flipY = !inDecalEntry.flipY;
        Moved(inDecalEntry);
    }

    public void SetDecalColor(HSVColor inDecalColor, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.color1HSV == inDecalColor)
            return;
        inDecalEntry.color1HSV = inDecalColor;
        SetDirty(ActorInfoDirtyType.DecalColor, true);
    }

    [NotYetUsed("For decals that players can see through.")]
    public void SetDecalAlpha(float inAlpha, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.alpha == inAlpha)
            return;
        inDecalEntry.alpha = inAlpha;
        SetDirty(inDecalEntry.IsEye ? [ActorInfoDirtyType.EyeShapeColor, ActorInfoDirtyType.EyePupilColor] : [ActorInfoDirtyType.DecalColor]);
    }

    public void SetDecalEnabled(bool inEnabled, ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart)
    {
        if (inDecalEntry.disabled == !inEnabled)
            return;
        inDecalEntry.disabled = !inEnabled;
        SetDirty(ActorInfoDirtyType.DecalEnableDisable, true);
        inDecalEntry.NotifyVisibilityListeners();
    }

    public void MirrorDecal(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart, bool inMirror)
    {
        inDecalEntry.mirror = inMirror;
        SetDirty(inDecalEntry.IsEye ? [ActorInfoDirtyType.EyeAddRemove] : [ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalSprite]);
    }

    /// <summary>Moves a decal to another body part. It covers the decals that are already there.</summary>
    public void SetDecalBodyPart(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inOriginalBodyPart, ActorInfoBodyPart inNewBodyPart)
    {
        ListOf(inDecalEntry, inOriginalBodyPart).Remove(inDecalEntry);
        ListOf(inDecalEntry, inNewBodyPart).Add(inDecalEntry);
        SetDirty(inDecalEntry.IsEye
            ? [ActorInfoDirtyType.EyeAddRemove, ActorInfoDirtyType.EyeShapePosition]
            : [ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalPosition]);
    }

    // The first decal in a list is the lowest one.
    public bool DecalIsAtBottomLayer(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart) =>
        ListOf(inDecalEntry, inBodyPart).IndexOf(inDecalEntry) == 0;

    public bool DecalIsAtTopLayer(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart) =>
        ListOf(inDecalEntry, inBodyPart) is { Count: > 0 } layers && ReferenceEquals(layers[^1], inDecalEntry);

    public void MoveDecalUp(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart) => MoveLayer(inDecalEntry, inBodyPart, 1);
    public void MoveDecalDown(ActorInfoDecalEntry inDecalEntry, ActorInfoBodyPart inBodyPart) => MoveLayer(inDecalEntry, inBodyPart, -1);

    private void MoveLayer(ActorInfoDecalEntry entry, ActorInfoBodyPart part, int by)
    {
        var layers = ListOf(entry, part);
        int at = layers.IndexOf(entry), to = at + by;
        if (at < 0 || to < 0 || to >= layers.Count)
            return;
        layers.RemoveAt(at);
        layers.Insert(to, entry);
        SetDirty(ActorInfoDirtyType.DecalOrder, true);
    }

    /// <summary>Whether a decal can be seen. Players can hide each one, and all that body parts have from the start.</summary>
    public bool Shows(ActorInfoDecalEntry inDecalEntry) => !inDecalEntry.disabled && (defaultDecalsEnabled || !inDecalEntry.isDefault);

    /// <summary>Shows or hides the decals that body parts have from the start.</summary>
    public void SetDefaultDecalsEnabled(bool inEnabled)
    {
        defaultDecalsEnabled = inEnabled;
        SetDirty(ActorInfoDirtyType.DecalAddRemove, true);
    }

    // The decal that the player is editing. The following values are not saved.
    private ActorInfoDecalEntry? _selectedDecalEntry;
    private float _selectedDecalEntryOutlinePulse;

    public ActorInfoDecalEntry? SelectedDecalEntry
    {
        get => _selectedDecalEntry;
        set
        {
            _selectedDecalEntry = value;
            SetDirty(ActorInfoDirtyType.DecalSelect, true);
        }
    }

    /// <summary>From 0 to 1. Windows change this all the time to make the outline of the selected decal pulse.</summary>
    public float SelectedDecalEntryOutlinePulse
    {
        get => _selectedDecalEntryOutlinePulse;
        set
        {
            _selectedDecalEntryOutlinePulse = value;
            SetDirty(ActorInfoDirtyType.DecalColor, true);
        }
    }

    public HSVColor SelectedDecalEntryOutlineColor => new(0.5f, _selectedDecalEntryOutlinePulse, 1);
}
