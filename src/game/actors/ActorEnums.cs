/// <summary>How far a creature's look has been put together.</summary>
public enum ActorBuildState { Unbuilt = 0, Building = 1, Built = 2 }

/// <summary>What of a look has changed; each kind is brought up to date on its own.</summary>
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

/// <summary>What moves a creature.</summary>
public enum ActorMoverNavType
{
    StandardPathFind = 0,

    /// <summary>The moves that the server sends.</summary>
    NetworkQueue = 1,
    SmoothFollowTarget = 2,

    /// <summary>The player's own input.</summary>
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
