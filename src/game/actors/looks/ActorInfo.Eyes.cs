// The shapes, pupils and sizes of the eyes.
public partial class ActorInfo
{
    /// <summary>
    /// Built on the first read and then kept. Callers get the same list each time, so they must not
    /// change it.
    /// </summary>
    private List<BaseDef>? _eyeShapeDefs, _eyePupilDefs;

    /// <summary>The shapes that a player can choose: first those for all classes, then those of the creature's class.</summary>
    public List<BaseDef> EyeShapeDefs => _eyeShapeDefs ??= Choices(ListDefDefines.DECALS_USERAVAILABLE_EYESHAPE, ClassDefComponent?.eyeShapeDefs);
    public List<BaseDef> EyePupilDefs => _eyePupilDefs ??= Choices(ListDefDefines.DECALS_USERAVAILABLE_PUPIL, ClassDefComponent?.eyePupilDefs);

    /// <summary>
    /// A missing definition counts as an empty list. The result is a new list, so the definitions
    /// stay untouched. With three shared choices and two of the class, indices 3 and 4 are the
    /// class's own.
    /// </summary>
    private static List<BaseDef> Choices(string listDefID, ChartDefList? own) =>
        [.. BaseDef.GetDefComponent<ListDefComponent>(listDefID)?.Defs ?? [], .. own?.Defs ?? []];

    /// <summary>
    /// Null leaves the shape as it is. Choosing the current shape again still marks it dirty.
    /// </summary>
    public void SetEyeShape(BaseDef? inDecalDef)
    {
        if (inDecalDef is null)
            return;
        eyeShapeDefID = inDecalDef.defID;
        SetDirty(ActorInfoDirtyType.EyeShapeSprite, true);
    }

    public void SetPupilShape(BaseDef? inDecalDef)
    {
        if (inDecalDef is null)
            return;
        eyePupilDefID = inDecalDef.defID;
        SetDirty(ActorInfoDirtyType.EyePupilSprite, true);
    }

    /// <summary>
    /// A new size uses the position type, as Moved does when an eye is scaled, because size and
    /// place are updated together.
    /// </summary>
    public void SetEyeShapeScale(float inScale)
    {
        eyeShapeScale = inScale;
        SetDirty(ActorInfoDirtyType.EyeShapePosition, true);
    }

    public void SetEyePupilScale(float inScale)
    {
        eyePupilScale = inScale;
        SetDirty(ActorInfoDirtyType.EyePupilPosition, true);
    }
}
