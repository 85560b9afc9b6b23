/// <summary>The states of a creature while it is being built.</summary>
public enum ActorBuildState { Unbuilt = 0, Building = 1, Built = 2 }

/// <summary>The parts of a look that can change. A creature updates only those that have changed.</summary>
public enum ActorInfoDirtyType
{
    FullRebuild = 0,
    BodyBodyParts = 1,
    BodyMaterialBaseTexture = 2,
    BodyMaterialColors = 3,
    BodyMaterialShader = 4,
    ClothingItems = 5,
    ClothingItemsMaterialColors = 6,
    EyeAddRemove = 7,
    EyeShapeSprite = 8,
    EyeShapeColor = 9,
    EyeShapePosition = 10,
    EyePupilSprite = 11,
    EyePupilColor = 12,
    EyePupilPosition = 13,
    HornMaterialColors = 14,
    WingMaterialColors = 15,
    SparkMaterialColors = 16,
    DecalAddRemove = 17,
    DecalSelect = 18,
    DecalEnableDisable = 19,
    DecalSprite = 20,
    DecalPosition = 21,
    DecalColor = 22,
    DecalOrder = 23,
}

/// <summary>The ways in which a creature can be moved.</summary>
public enum ActorMoverNavType
{
    StandardPathFind = 0,

    /// <summary>Follows the moves that the server sends.</summary>
    NetworkQueue = 1,
    SmoothFollowTarget = 2,

    /// <summary>Follows the input of the player on this device.</summary>
    LocalCharacterController = 3,
    NPCCharacterController = 4,
    NotActive = 100,
}

public enum ActorMoverState
{
    Initializing = 0,
    MoveInWorld = 1,
    WorldEnterTransition = 2,
    WorldExitTransition = 3,
    WorldExitTransitionNoSync = 4,
    Switch = 5,
}
