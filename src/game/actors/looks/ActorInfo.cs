/// <summary>The look of a creature. Its JSON is saved, sent to the server and kept in definitions.</summary>
public partial class ActorInfo : WorldObjectInfo
{
    [ChartDef("CraftableItem")] public string actorClassDefID = "";

    /// <summary>All body parts that the player has ever chosen for this look, with their decals. Only some are attached.</summary>
    public List<ActorInfoBodyPart> bodyParts = [];

    [Authored] private HSVColor _bodyColor1HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _bodyColor2HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _bodyColor3HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _bodyColor4HSV = new(0.5f, 0.5f, 0.5f);

    [ChartDef("CraftableItem")] public string eyeShapeDefID = "";
    [ChartDef("CraftableItem")] public string eyePupilDefID = "";
    [Authored] private HSVColor _eyeShapeColorHSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _eyePupilColorHSV = new(0.5f, 0.5f, 0.5f);

    [Authored] private HSVColor _sparkColor1HSV = new(0.5f, 0.5f, 0.5f);

    [Authored] private HSVColor _hornColor1HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _hornColor2HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _hornColor3HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _hornColor4HSV = new(0.5f, 0.5f, 0.5f);

    [Authored] private HSVColor _wingColor1HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _wingColor2HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _wingColor3HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _wingColor4HSV = new(0.5f, 0.5f, 0.5f);

    public float eyeShapeScale = 0.5f;
    public float eyePupilScale = 0.5f;

    /// <summary>The clothing in the order in which it was put on.</summary>
    public List<ActorInfoClothingItem> clothingItems = [];

    /// <summary>Whether to show the decals that body parts have from the start.</summary>
    public bool defaultDecalsEnabled = true;

    /// <summary>The sizes of parts of the body.</summary>
    public List<ActorInfoScaleGroup> scaleGroups = [];
}
