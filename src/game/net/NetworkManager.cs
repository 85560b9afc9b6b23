/// <summary>Owns everything that the client talks to its servers with.</summary>
public partial class NetworkManager : SingletonManagerBase<NetworkManager>
{
    public static bool IsConnected => false;
    public static bool IsLoggedIn => false;

    public static void Logout(bool clearToken = false) { }
}
