/// <summary>Tells the player of a fatal condition, then starts the core reset.</summary>
public partial class UI_Reset : BehaviourBase
{
    public static UI_Reset? instance { get; protected set; }

    public void Reset(SplashError inResetError, ErrorCode inErrorCode) => CoreSharedUtils.CoreReset();
}
