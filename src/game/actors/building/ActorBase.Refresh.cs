// Updates a creature when its look changes, without building it again.
public partial class ActorBase
{
    private static readonly ActorInfoDirtyType[] _dirtyEnumTypes = Enum.GetValues<ActorInfoDirtyType>();

    /// <summary>
    /// The index is the numeric value of the type, while the length is the number of types. The
    /// values of the enum therefore have to run from 0 without gaps.
    /// </summary>
    private readonly bool[] _dirtyTypes = new bool[_dirtyEnumTypes.Length];

    /// <summary>
    /// How often each type was set dirty. If that happens during an update, the count differs from <see cref="_dirtyMarksDone"/>
    /// afterwards, and the type stays dirty.
    /// </summary>
    private readonly int[] _dirtyMarks = new int[_dirtyEnumTypes.Length];
    /// <summary>
    /// The counts from _dirtyMarks at the time of the last MarkDone, by the same index.
    /// </summary>
    private readonly int[] _dirtyMarksDone = new int[_dirtyEnumTypes.Length];
    private QRoutine? _refreshDirtyUpdateCheckRoutine, _refreshDirtyRoutine;

    public static IReadOnlyList<ActorInfoDirtyType> DirtyEnumTypes => _dirtyEnumTypes;

    /// <summary>
    /// Setting a type raises its count even if it is dirty already; clearing leaves the count
    /// alone. Example: a type is set twice, so its count is 2, and MarkDone stores 2. If it is set
    /// again while the update runs, the count is 3, and ClearDone leaves the type dirty for the
    /// next update.
    /// </summary>
    public void SetDirty(ActorInfoDirtyType inType, bool inValue)
    {
        _dirtyTypes[(int)inType] = inValue;
        if (inValue)
            _dirtyMarks[(int)inType]++;
    }

    /// <summary>
    /// With false, this also drops changes that no update has applied, since it doesn't compare the
    /// counts as ClearDone does. Use it only where the whole look is read anew.
    /// </summary>
    public void SetAllDirty(bool inValue)
    {
        foreach (var type in _dirtyEnumTypes)
            SetDirty(type, inValue);
    }

    public bool IsDirty(ActorInfoDirtyType inType) => _dirtyTypes[(int)inType];
    public bool IsAnyDirty => Array.IndexOf(_dirtyTypes, true) >= 0;
    /// <summary>
    /// Makes a new list on each call, so changing the list doesn't change the flags.
    /// </summary>
    public List<ActorInfoDirtyType> AllDirty => [.. _dirtyEnumTypes.Where(IsDirty)];

    private bool IsAnyDirtyOf(ReadOnlySpan<ActorInfoDirtyType> types)
    {
        foreach (var type in types)
        {
            if (IsDirty(type))
                return true;
        }
        return false;
    }

    /// <summary>Remembers that all changes of these types so far have been applied, or are just being applied.</summary>
    private void MarkDone(ReadOnlySpan<ActorInfoDirtyType> types)
    {
        // Where applying a change takes several frames, call this before the work starts. A change
        // that comes in meanwhile then raises the count above the stored one and isn't lost.
        foreach (var type in types)
            _dirtyMarksDone[(int)type] = _dirtyMarks[(int)type];
    }

    private void ClearDone()
    {
        foreach (var type in _dirtyEnumTypes)
        {
            // Equal counts mean that nothing was set since MarkDone. Otherwise the flag stays, and
            // RefreshDirtyUpdateCheck starts another update.
            if (_dirtyMarksDone[(int)type] == _dirtyMarks[(int)type])
                _dirtyTypes[(int)type] = false;
        }
    }

    /// <summary>Starts to check for changes in each frame. Deactivating the creature ends this; it starts again when reactivated.</summary>
    public void InitRefreshDirtyUpdateCheck()
    {
        // Each build calls this at its end, so a check that still runs is kept instead of starting
        // a second one.
        if (_refreshDirtyUpdateCheckRoutine is { Running: true })
            return;
        EndCutOffRefresh();
        _refreshDirtyUpdateCheckRoutine = SceneObject.StartQRoutine(RefreshDirtyUpdateCheck());
    }

    /// <summary>Ends an update that was cut off because the creature was deactivated or destroyed.</summary>
    private void EndCutOffRefresh()
    {
        // A routine that is dropped while it waits doesn't reach its finally block, so the look
        // would count as refreshing forever. After an update that ended normally, this changes
        // nothing.
        if (_refreshDirtyRoutine is not null && Info is { } info)
            info.IsRefreshingDirty = false;
        _refreshDirtyRoutine = null;
    }

    private IEnumerator RefreshDirtyUpdateCheck()
    {
        while (!IsDead)
        {
            // Only one update runs at a time, and none during a build. Changes made meanwhile keep
            // their flags and are found in a later round.
            if (BuildState != ActorBuildState.Built || _refreshDirtyRoutine is { Running: true })
            {
                yield return null;
                yield return null;
                continue;
            }
            if (IsAnyDirty)
                _refreshDirtyRoutine = SceneObject.StartQRoutine(RefreshDirtyRoutine());
            yield return null;
        }
    }

    private static readonly ActorInfoDirtyType[] _colorTypes =
    [
        ActorInfoDirtyType.BodyMaterialBaseTexture, ActorInfoDirtyType.BodyMaterialColors, ActorInfoDirtyType.BodyMaterialShader,
        ActorInfoDirtyType.ClothingItemsMaterialColors, ActorInfoDirtyType.WingMaterialColors, ActorInfoDirtyType.HornMaterialColors,
        ActorInfoDirtyType.SparkMaterialColors,
    ];

    private static readonly ActorInfoDirtyType[] _eyeTypes =
    [
        ActorInfoDirtyType.EyeAddRemove, ActorInfoDirtyType.EyeShapeSprite, ActorInfoDirtyType.EyeShapePosition, ActorInfoDirtyType.EyeShapeColor,
        ActorInfoDirtyType.EyePupilSprite, ActorInfoDirtyType.EyePupilPosition, ActorInfoDirtyType.EyePupilColor,
    ];

    private static readonly ActorInfoDirtyType[] _decalTypes =
    [
        ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalSelect, ActorInfoDirtyType.DecalEnableDisable, ActorInfoDirtyType.DecalSprite,
        ActorInfoDirtyType.DecalPosition, ActorInfoDirtyType.DecalColor, ActorInfoDirtyType.DecalOrder,
    ];

    /// <summary>Updates decals in three steps. An earlier step can set types dirty that a later one handles.</summary>
    private void RefreshDecals()
    {
        // Each condition is read only when its step is reached, so flags set by the step before
        // count. DecalAddRemove alone leads to the first two steps; the third runs only if one of
        // its own four types is dirty by then.
        if (IsAnyDirtyOf([ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalOrder]))
            ForEachShown(static part => part.RefreshDecalsPreRoutine());
        if (IsAnyDirtyOf([ActorInfoDirtyType.DecalSprite, ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalOrder]))
            ForEachShown(static part => part.RefreshDecalsRoutine());
        if (IsAnyDirtyOf([ActorInfoDirtyType.DecalEnableDisable, ActorInfoDirtyType.DecalSelect,
            ActorInfoDirtyType.DecalPosition, ActorInfoDirtyType.DecalColor]))
        {
            ForEachShown(static part => part.RefreshDecalsPostRoutine());
        }

        void ForEachShown(Action<ActorBodyPart> refresh)
        {
            foreach (var part in _attachedBodyParts)
            {
                // A part without a model has nothing to draw decals on.
                if (part.instanceObject.Exists())
                    refresh(part);
            }
        }
    }

    public IEnumerator RefreshDirtyRoutine()
    {
        if (Info is not { } info)
            yield break;
        // The look is held in a local variable, so the finally block resets this same object even
        // if Info has changed by then.
        info.IsRefreshingDirty = true;
        try
        {
            if (NeedsRefreshSharedInstances)
                yield return RefreshSharedInstances();
            if (IsDirty(ActorInfoDirtyType.FullRebuild))
            {
                RefreshRebuild();
                // A rebuild applies the whole look, so no single change has to be remembered. The
                // finally block still runs after the yield break.
                SetAllDirty(false);
                yield break;
            }
            if (IsDirty(ActorInfoDirtyType.BodyBodyParts))
            {
                // Marked before the parts load, so that a change during the loading leads to
                // another update.
                MarkDone([ActorInfoDirtyType.BodyBodyParts]);
                DestroyClothing();
                yield return RefreshBodyParts();
                if (IsDead)
                    yield break;
                InitJointScaling();
                // If the clothing itself is dirty, its own step further down takes care of it, and
                // building it here would do the work twice.
                if (!IsDirty(ActorInfoDirtyType.ClothingItems))
                    yield return BuildClothing();
                // The new parts need materials before the steps below apply colours, eyes and
                // decals.
                BuildMaterial();
            }
            if (IsAnyDirtyOf(_colorTypes))
                RefreshMaterial();
            MarkDone(_colorTypes);
            if (IsAnyDirtyOf(_eyeTypes))
            {
                foreach (var part in _attachedBodyParts)
                {
                    // The parts take turns: the next one starts when the eyes of this one are
                    // done.
                    if (part.instanceObject.Exists() && part.EyeDecalEntries.Count > 0)
                        yield return part.RefreshEyeDecals();
                }
            }
            MarkDone(_eyeTypes);
            RefreshDecals();
            // Marked after the steps, because they can set decal types dirty themselves. Marking
            // earlier would leave those types dirty and cause a needless second update.
            MarkDone(_decalTypes);
            if (IsDirty(ActorInfoDirtyType.ClothingItems))
            {
                MarkDone([ActorInfoDirtyType.ClothingItems]);
                yield return RefreshClothing();
            }
            // The creature can die during the waits above, and then there is nothing left to pose
            // or show.
            if (IsDead)
                yield break;
            // The skeleton takes its pose first, so that the springs are reset on joints that are
            // already in place.
            AdvanceAnimators();
            ResetSprings();
            ClearDone();
            SetActorLayer();
        }
        finally
        {
            // Also runs after each early exit and after an exception. EndCutOffRefresh covers a
            // routine that was dropped while waiting.
            info.IsRefreshingDirty = false;
        }
    }
}
