/// <summary>A picture that players can put on their creatures.</summary>
[ChartComponent("Actor Decal Item")]
public class ActorDecalDefComponent : DefComponent;

/// <summary>A complete look for a creature.</summary>
[ChartComponent("Actor Info")]
public class ActorInfoDefComponent : DefComponent
{
    [ChartClass] public ActorInfo serializedActorInfo = new();
    [Runtime, ChartButton("Get Info From NPC Editor", nameof(ButtonGetInfoFromNPCEditor))] public bool buttonGetInfoFromNPCEditor;

    /// <summary>Takes the look that a designer has made in the customization window.</summary>
    public void ButtonGetInfoFromNPCEditor(PropertyEditor.DefEntry entry)
    {
        if (UI_Window_CreatureCustomization.DesignedLook is not { } look)
            return;
        serializedActorInfo = look.Clone<ActorInfo>();
        // The clothes in that window are items that exist only there.
        foreach (var worn in serializedActorInfo.clothingItems)
            worn.itemInvID = "-1";
        entry.IsDirty = true;
    }
}

[ChartComponent("Actor NPC")]
public class ActorNPCDefComponent : DefComponent
{
    [ChartVector3] public Vector3 interactableIconOffset;

    /// <summary>Where the character's speech bubble floats. Zero means the usual place.</summary>
    [ChartVector3] public Vector3 npcBubbleWorldOffsetOverride;
    [ChartDef("Interactable", "InteractableTemplate", Label = "Interactable DefId Override")] public string interactableDefIDOverride = "";
}

/// <summary>A look that a player can own. Names its class of creatures.</summary>
[ChartComponent("Avatar Look")]
public class AvatarLookDefComponent : DefComponent
{
    [ChartDef("CraftableItem", "ActorClassTemplate")] public string actorClassDefID = "";
}

/// <summary>A gesture that players can let their creature make.</summary>
[ChartComponent("Avatar Action")]
public class AvatarActionDefComponent : DefComponent
{
    [ChartDef("Localization", "LocalizationTemplate", Label = "Chat Command")] public string localizedChatCommandDefId = "";
    [ChartEnum] public ActorActionType actorActionType;
}
