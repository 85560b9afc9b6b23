using Server.Fake;

/// <summary>Adds what needs the game's features to the network manager, which doesn't know them.</summary>
public static class OfflineExtensions
{
    extension(NetworkManager)
    {
        /// <summary>Plays on without a server. Only the start of the game ends this again.</summary>
        public static async Task<LoginMessage> InitFakeServer()
        {
            if (NetworkManager.IsConnected)
                NetworkManager.Disconnect(DisconnectReason.Manual);
            NetworkManager.ServerConnection = new FakeServerConnection(NetworkManager.Environment!);
            await Pause.Until(static () => NetworkManager.Router is not null);
            NetworkManager.Router!.CreateFakeRoutes();
            return await LoginHelper.Login(Device.UserName, "");
        }
    }
}
