/// <summary>What the player has set.</summary>
public partial class GameSettingsManager : SingletonManagerBase<GameSettingsManager>
{
    /// <summary>A click of the orbit button locks the pointer and turns the camera until the next one.</summary>
    public static bool CameraOrbitToggleModeSetting => false;
}
