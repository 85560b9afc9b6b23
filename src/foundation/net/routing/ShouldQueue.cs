namespace Server;

/// <summary>The rules that decide whether a received message has to wait.</summary>
public static class ShouldQueue
{
    public static bool Never() => false;

    public static bool NotLoggedIn() => !NetworkManager.IsLoggedIn && LocalPlayer.Current.UserId is null;

    public static bool WhileLoading() => CoreLoadingManager.QueueMessages;

    internal static Func<bool> Rule(QueueMessageMode mode) => mode switch
    {
        QueueMessageMode.NotLoggedIn => NotLoggedIn,
        QueueMessageMode.Loading => WhileLoading,
        _ => Never,
    };
}
