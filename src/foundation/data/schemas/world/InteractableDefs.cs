public class InteractableChartData : ChartDataObject<BaseDef, InteractableChartData>;

/// <summary>An object in the world that players can use.</summary>
[ChartComponent("Interactable")]
public class InteractableDefComponent : DefComponent
{
    [ChartDef("HarvestPoint")] public string harvestPointRef = "";
    [ChartDef("Loot")] public string lootPointRef = "";
    [ChartDef("CraftableItem")] public string inspirationRef = "";
    [ChartDef("Image")] public string interactImageRef = "";
    [ChartDef("Localization")] public string localizedTooltipID = "";

    /// <summary>How long the interaction takes, in seconds.</summary>
    [ChartFloat] public float interactTimer;

    /// <summary>The distance from which players can start the interaction.</summary>
    [ChartFloat] public float interactRange;
    /// <summary>The greatest distance that the server accepts.</summary>
    [ChartFloat] public float serverAllowedInteractRange;

    [ChartVector3] public Vector3 interactImageOffset;
    [ChartVector3] public Vector3 interactImageOffsetFirstPerson;
}

public enum MultiUserInteractionType { EveryoneOnce = 0, AnyoneToEveryoneOnce = 1, SingleUse = 2, RoomShared = 3 }

/// <summary>How several players share the object.</summary>
[ChartComponent("Multi-User Interaction Type")]
public class MultiUserInteractionDefComponent : DefComponent
{
    [ChartEnum(Label = "Multi-User Interaction Type")] public MultiUserInteractionType interactionType;
}

[ChartComponent("Respawn Interactable")]
public class RespawnDefComponent : DefComponent
{
    [ChartFloat(Label = "Respawn Time")] public float respawnTime;
}

/// <summary>Marks objects of which only a limited number exist at a time.</summary>
[ChartComponent("Spawn Limited Interactable")]
public class SpawnLimitDefComponent : DefComponent;

[ChartComponent("Glide Only Collectable")]
public class GlideOnlyCollectableDefComponent : DefComponent;
