/// <summary>The stage is there, still empty.</summary>
public class UIAvatarStageLoadedMessage(UI_Stage_Avatar avatarStage) : Message
{
    public readonly UI_Stage_Avatar avatarStage = avatarStage;
}

/// <summary>Its first creature stands on it.</summary>
public class UIAvatarStageInitializedMessage(UI_Stage_Avatar avatarStage) : Message
{
    public readonly UI_Stage_Avatar avatarStage = avatarStage;
}
