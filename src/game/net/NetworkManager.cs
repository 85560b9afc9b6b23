/// <summary>Owns everything that the client talks to its servers with.</summary>
public partial class NetworkManager : SingletonManagerBase<NetworkManager>
{
    public static bool IsConnected => false;
    public static bool IsLoggedIn => false;

    /// <summary>The room on the game server; -1 outside any.</summary>
    public static int RoomID => -1;

    /// <summary>The client plays against a server that it pretends.</summary>
    public static bool IsFakeServer => false;

    public static void Logout(bool clearToken = false) { }
}
