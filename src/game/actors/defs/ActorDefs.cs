/// <summary>A picture that players can put on their creatures.</summary>
[ChartComponent("Actor Decal Item")]
public class ActorDecalDefComponent : DefComponent;

/// <summary>A complete look for a creature.</summary>
[ChartComponent("Actor Info")]
public class ActorInfoDefComponent : DefComponent
{
    [ChartClass] public ActorInfo serializedActorInfo = new();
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
