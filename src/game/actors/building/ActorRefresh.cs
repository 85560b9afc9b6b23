/// <summary>Updates a creature when its look changes, without building it again.</summary>
internal sealed class ActorRefresh(ActorBase actor)
{
    /// <summary>
    /// The arrays below have one element per entry here and are indexed by the numeric value of the
    /// type. The values must therefore run from 0 without gaps or duplicates, or an index falls
    /// outside.
    /// </summary>
    internal static readonly ActorInfoDirtyType[] Types = Enum.GetValues<ActorInfoDirtyType>();

    private readonly bool[] _isChanged = new bool[Types.Length];

    /// <summary>
    /// How often each type was set dirty. If that happens during an update, the count differs from <see cref="_marksDone"/>
    /// afterwards, and the type stays dirty.
    /// </summary>
    private readonly int[] _marks = new int[Types.Length];
    /// <summary>
    /// The value of each count when MarkDone last ran for the type.
    /// </summary>
    private readonly int[] _marksDone = new int[Types.Length];
    /// <summary>
    /// The update routine stays referenced after it has finished, so its Running property tells
    /// whether an update is in progress, not whether the field is null.
    /// </summary>
    private QRoutine? _checkRoutine, _updateRoutine;

    /// <summary>
    /// Setting a type that is already dirty still raises its count, which is how a second change
    /// during an update is noticed. Clearing leaves the count alone.
    /// </summary>
    internal void Set(ActorInfoDirtyType inType, bool inValue)
    {
        _isChanged[(int)inType] = inValue;
        if (inValue)
            _marks[(int)inType]++;
    }

    internal void SetAll(bool inValue)
    {
        foreach (var type in Types)
            Set(type, inValue);
    }

    internal bool Has(ActorInfoDirtyType inType) => _isChanged[(int)inType];
    internal bool HasAny => Array.IndexOf(_isChanged, true) >= 0;
    internal List<ActorInfoDirtyType> All => [.. Types.Where(Has)];

    internal bool HasAnyOf(ReadOnlySpan<ActorInfoDirtyType> types)
    {
        foreach (var type in types)
        {
            if (Has(type))
                return true;
        }
        return false;
    }

    /// <summary>Remembers that all changes of these types so far have been applied, or are just being applied.</summary>
    private void MarkDone(ReadOnlySpan<ActorInfoDirtyType> types)
    {
        foreach (var type in types)
            _marksDone[(int)type] = _marks[(int)type];
    }

    /// <summary>
    /// A type set dirty once has count 1, and MarkDone stores 1. If it is set again while models
    /// load, the count is 2, so the flag survives and the next update handles it. A type that
    /// Update never passes to MarkDone would stay dirty and start one update after another.
    /// </summary>
    private void ClearDone()
    {
        foreach (var type in Types)
        {
            if (_marksDone[(int)type] == _marks[(int)type])
                _isChanged[(int)type] = false;
        }
    }

    /// <summary>Starts to check for changes in each frame. Deactivating the creature ends this; it starts again when reactivated.</summary>
    internal void Start()
    {
        // Repeated calls must not start a second check, because EndCutOff below would forget an
        // update that is still running.
        if (_checkRoutine is { Running: true })
            return;
        EndCutOff();
        // Clothes that were still loading when the creature was deactivated must be loaded again.
        if (actor.RemoveUnfinishedClothing())
            Set(ActorInfoDirtyType.ClothingItems, true);
        _checkRoutine = actor.SceneObject.StartQRoutine(Check());
    }

    /// <summary>Ends an update that was cut off because the creature was deactivated or destroyed.</summary>
    internal void EndCutOff()
    {
        // A routine that is cut off may not reach the finally block of Update, so the flag in the
        // look is reset here too.
        if (_updateRoutine is not null && actor.Info is { } info)
            info.IsRefreshingDirty = false;
        _updateRoutine = null;
    }

    private IEnumerator Check()
    {
        while (!actor.IsDead)
        {
            // Only one update runs at a time, and none before the creature is built. Changes made
            // meanwhile keep their flags and are found later.
            if (actor.BuildState != ActorBuildState.Built || _updateRoutine is { Running: true })
            {
                yield return null;
                yield return null;
                continue;
            }
            if (HasAny)
                _updateRoutine = actor.SceneObject.StartQRoutine(Update());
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
        // The flags are read anew before each step. If only the colour is dirty, just the last
        // step runs; an added decal needs the first two, and the last only if one of its own types
        // is dirty by then.
        if (HasAnyOf([ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalOrder]))
            ForEachShown(static part => part.RefreshDecalsPreRoutine());
        if (HasAnyOf([ActorInfoDirtyType.DecalSprite, ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalOrder]))
            ForEachShown(static part => part.RefreshDecalsRoutine());
        if (HasAnyOf([ActorInfoDirtyType.DecalEnableDisable, ActorInfoDirtyType.DecalSelect,
            ActorInfoDirtyType.DecalPosition, ActorInfoDirtyType.DecalColor]))
        {
            ForEachShown(static part => part.RefreshDecalsPostRoutine());
        }

        void ForEachShown(Action<ActorBodyPart> refresh)
        {
            foreach (var part in actor.AttachedBodyParts)
            {
                if (part.instanceObject.Exists())
                    refresh(part);
            }
        }
    }

    /// <summary>Updates everything that has changed.</summary>
    internal IEnumerator Update()
    {
        // Without a look the flags stay set, so Check tries again.
        if (actor.Info is not { } info)
            yield break;
        info.IsRefreshingDirty = true;
        try
        {
            if (ActorBase.NeedsRefreshSharedInstances)
                yield return actor.RefreshSharedInstances();
            // A rebuild covers every other change, so all flags are dropped instead of being
            // handled one by one.
            if (Has(ActorInfoDirtyType.FullRebuild))
            {
                actor.RefreshRebuild();
                SetAll(false);
                yield break;
            }
            if (Has(ActorInfoDirtyType.BodyBodyParts))
            {
                // Marked before loading, which can take several frames. A part chosen during that
                // time raises the count again and gets an update of its own.
                MarkDone([ActorInfoDirtyType.BodyBodyParts]);
                yield return actor.BuildMissingWings();
                // The creature can die during each wait, so this is checked before its body is
                // touched again.
                if (actor.IsDead)
                    yield break;
                yield return actor.RefreshBodyParts();
                if (actor.IsDead)
                    yield break;
                actor.InitJointScaling();
                // Clothing is built again after a change of body parts. If it is dirty itself, the
                // step further down does that, and doing it here too would load it twice.
                if (!Has(ActorInfoDirtyType.ClothingItems))
                    yield return actor.BuildClothing();
                actor.BuildMaterial();
            }
            // Colours come after the body parts, so that newly built ones are included.
            if (HasAnyOf(_colorTypes))
                actor.RefreshMaterial();
            MarkDone(_colorTypes);
            if (HasAnyOf(_eyeTypes))
            {
                foreach (var part in actor.AttachedBodyParts)
                {
                    if (part.instanceObject.Exists() && part.EyeDecalEntries.Count > 0)
                        yield return part.RefreshEyeDecals();
                }
            }
            MarkDone(_eyeTypes);
            RefreshDecals();
            // Marked only after the decal steps, so types that they set dirty themselves count as
            // done and don't cause another update.
            MarkDone(_decalTypes);
            if (Has(ActorInfoDirtyType.ClothingItems))
            {
                MarkDone([ActorInfoDirtyType.ClothingItems]);
                yield return actor.RefreshClothing();
            }
            if (actor.IsDead)
                yield break;
            actor.AdvanceAnimators();
            actor.ResetSprings();
            // The flags are cleared only at the end, because the steps above still read them to
            // decide what to do. An update that stops early because of death leaves them set.
            ClearDone();
            actor.SetActorLayer();
        }
        finally
        {
            // This also runs on each early exit above and when a step throws.
            info.IsRefreshingDirty = false;
        }
    }
}
