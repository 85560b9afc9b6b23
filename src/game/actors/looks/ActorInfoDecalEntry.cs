/// <summary>One picture on a body part.</summary>
[Authored]
public class ActorInfoDecalEntry
{
    [ChartDef("CraftableItem")] public string defID = "";

    /// <summary>It comes with the part.</summary>
    public bool isDefault = true;

    /// <summary>The player has hidden it.</summary>
    public bool disabled;

    /// <summary>The middle, as a place on the part's texture, 0 to 1.</summary>
    public StringSerializableVector2 position = new();
    public StringSerializableVector2 mirroredPosition = new();
    public HSVColor color1HSV = new(1, 1, 1);

    public string rotation = "0";
    public string rotationCompensation = "0";
    public string mirrorRotationCompensation = "0";
    public string scale = ".2";

    [Runtime] public float alpha = 1;

    public bool flipX;
    public bool flipY;

    /// <summary>There is a second one, at <see cref="mirroredPosition"/>.</summary>
    public bool mirror;

    /// <summary>With whether it is seen now.</summary>
    public event Action<bool>? OnDecalVisibilityChanged;

    internal void TellOfVisibility() => OnDecalVisibilityChanged?.Invoke(!disabled);

    /// <summary>It stands for the eyes, whose pictures each look chooses.</summary>
    public bool IsEye => defID == CraftableItemDefDefines.DECAL_EYE;

    public float Rotation { get => StringSerializableUtils.MakeFloatFromString(rotation); set => rotation = StringSerializableUtils.MakeStringFromFloat(value); }

    public float RotationCompensation
    {
        get => StringSerializableUtils.MakeFloatFromString(rotationCompensation);
        set => rotationCompensation = StringSerializableUtils.MakeStringFromFloat(value);
    }

    public float MirrorRotationCompensation
    {
        get => StringSerializableUtils.MakeFloatFromString(mirrorRotationCompensation);
        set => mirrorRotationCompensation = StringSerializableUtils.MakeStringFromFloat(value);
    }

    public float Scale { get => StringSerializableUtils.MakeFloatFromString(scale); set => scale = StringSerializableUtils.MakeStringFromFloat(value); }
}
