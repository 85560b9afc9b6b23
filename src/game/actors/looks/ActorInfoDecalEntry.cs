/// <summary>A picture on a body part.</summary>
[Authored]
public class ActorInfoDecalEntry
{
    [ChartDef("CraftableItem")] public string defID = "";

    /// <summary>Whether the body part has the decal from the start.</summary>
    public bool isDefault = true;

    /// <summary>Whether the player has hidden the decal.</summary>
    public bool disabled;

    /// <summary>The middle of the decal on the texture of the body part, from 0 to 1. On the back of a head, x is greater than 1.</summary>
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

    /// <summary>Whether there is a mirror image, at <see cref="mirroredPosition"/>.</summary>
    public bool mirror;

    /// <summary>Called when the player shows (true) or hides (false) the decal.</summary>
    public event Action<bool>? OnDecalVisibilityChanged;

    internal void NotifyVisibilityListeners() => OnDecalVisibilityChanged?.Invoke(!disabled);

    /// <summary>Whether this is an eye. Its shape and pupil come from the look.</summary>
    public bool IsEye => defID == CraftableItemDefDefines.DECAL_EYE;

    public float Rotation
    {
        get => StringSerializableUtils.MakeFloatFromString(rotation);
        set => rotation = StringSerializableUtils.MakeStringFromFloat(value);
    }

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

    public float Scale
    {
        get => StringSerializableUtils.MakeFloatFromString(scale);
        set => scale = StringSerializableUtils.MakeStringFromFloat(value);
    }
}
