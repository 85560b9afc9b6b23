// The eyes.
public partial class ActorInfo
{
    private List<BaseDef>? _eyeShapeDefs, _eyePupilDefs;

    /// <summary>What a player can choose from: what everybody has, then what the class has.</summary>
    public List<BaseDef> EyeShapeDefs => _eyeShapeDefs ??= Choices(ListDefDefines.DECALS_USERAVAILABLE_EYESHAPE, ClassDefComponent?.eyeShapeDefs);
    public List<BaseDef> EyePupilDefs => _eyePupilDefs ??= Choices(ListDefDefines.DECALS_USERAVAILABLE_PUPIL, ClassDefComponent?.eyePupilDefs);

    private static List<BaseDef> Choices(string listDefID, ChartDefList? own) =>
        [.. BaseDef.GetDefComponent<ListDefComponent>(listDefID)?.Defs ?? [], .. own?.Defs ?? []];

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
