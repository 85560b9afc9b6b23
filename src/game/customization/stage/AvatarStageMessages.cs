/// <summary>Sent when the stage has loaded. It is still empty.</summary>
public class UIAvatarStageLoadedMessage(UI_Stage_Avatar avatarStage) : Message
{
    public readonly UI_Stage_Avatar avatarStage = avatarStage;
}

/// <summary>Sent when the first creature stands on the stage.</summary>
public class UIAvatarStageInitializedMessage(UI_Stage_Avatar avatarStage) : Message
{
    public readonly UI_Stage_Avatar avatarStage = avatarStage;
}
