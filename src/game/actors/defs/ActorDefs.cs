/// <summary>A picture that players put on their creatures.</summary>
[ChartComponent("Actor Decal Item")]
public class ActorDecalDefComponent : DefComponent;

/// <summary>A complete look.</summary>
[ChartComponent("Actor Info")]
public class ActorInfoDefComponent : DefComponent
{
    [ChartClass] public ActorInfo serializedActorInfo = new();
}

[ChartComponent("Actor NPC")]
public class ActorNPCDefComponent : DefComponent
{
    [ChartVector3] public Vector3 interactableIconOffset;

    /// <summary>Where its speech bubble floats; zero leaves it where it is.</summary>
    [ChartVector3] public Vector3 npcBubbleWorldOffsetOverride;
    [ChartDef("Interactable", "InteractableTemplate", Label = "Interactable DefId Override")] public string interactableDefIDOverride = "";
}

/// <summary>A look that a player can take, and its species.</summary>
[ChartComponent("Avatar Look")]
public class AvatarLookDefComponent : DefComponent
{
    [ChartDef("CraftableItem", "ActorClassTemplate")] public string actorClassDefID = "";
}

/// <summary>Something that a player can have their creature do.</summary>
[ChartComponent("Avatar Action")]
public class AvatarActionDefComponent : DefComponent
{
    [ChartDef("Localization", "LocalizationTemplate", Label = "Chat Command")] public string localizedChatCommandDefId = "";
    [ChartEnum] public ActorActionType actorActionType;
}
