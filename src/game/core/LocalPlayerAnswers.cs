/*
 * Reads the answers from live managers, windows and handlers at the moment of asking and keeps no
 * copy. Managers and the avatar may not exist yet, so missing ones lead to a fallback instead of
 * an exception.
 */
using Services.VoiceChat;

/// <summary>Tells the foundation what it needs to know about the player.</summary>
public class LocalPlayerAnswers : LocalPlayer
{
    public override string? UserId => UserManager.Me?.UUID;

    public override string? Level => RoomManager.instance.OrNull()?.CurrentLevelDefID;

    public override bool IsBuilt => Avatar_Local.instance.Exists() && Avatar_Local.instance.BuildState == ActorBuildState.Built;

    public override Transform? CreatureTransform => Avatar_Local.instance.OrNull()?.Transform;

    public override Transform? CameraTransform => PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Transform;

    /// <summary>
    /// One of the four conditions is enough; a missing RoomManager counts as no.
    /// </summary>
    public override bool HandlesLoss => UI_Window_Login.IsThere || LoginHelper.instance.Exists()
        || RoomXtHandler.reconnectType != RoomXtHandler.ReconnectionType.None || RoomManager.instance.OrNull() is { HandlesLoss: true };

    public override bool BypassesAvailability => UserVarXtHandler.IsAvailabilityBypassed;

    /// <summary>
    /// A missing manager gives null, and null != false is true: tooltips are on until settings say
    /// otherwise.
    /// </summary>
    public override bool WantsTooltips => GameSettingsManager.instance.OrNull()?.TooltipsOn != false;

    /// <summary>
    /// Here null == true is false, so a missing manager means no toggling.
    /// </summary>
    public override bool TogglesOrbit => GameSettingsManager.instance.OrNull()?.CameraOrbitToggleModeSetting == true;

    /// <summary>
    /// Without a dialog window the count is infinite, so comparing against it hides nothing.
    /// </summary>
    public override float VisibleCharacters => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull()?.VisibleCharacters ?? float.PositiveInfinity;

    public override void LoggedIn(LoginData data) => UserManager.Me?.ParseLoginData(data);

    public override void StartChat() => ChatSrvHandler.RequestSessionStart();

    public override void StartVoice() => VoiceChatSrvHandler.RequestSessionStart();
}
