/// <summary>Gathers players for a game or a quest. The server keeps the lobbies; this class only asks for them.</summary>
public class LobbyManager : SingletonManagerBase<LobbyManager>
{
    public enum ELobbyType { MINIGAME_JOIN = LobbyType.Minigame, QUEST_ROOM_JOIN = LobbyType.QuestRoom }

    /// <param name="inType">What the lobby is for.</param>
    /// <param name="inAssocDefID">The level of the game. Empty for quests.</param>
    /// <param name="onCompleteCallback">Called once when the server has answered, or when its time is over.</param>
    public void LobbyCreate(ELobbyType inType, string inAssocDefID, Action? onCompleteCallback) =>
        RequestServerLobbyCreate(inType, inAssocDefID, onCompleteCallback).FireAndForget();

    public async Task RequestServerLobbyCreate(ELobbyType inType, string inAssocDefID, Action? onCompleteCallback)
    {
        await LobbyXtHandler.RequestLobbyCreate(inType, inAssocDefID);
        onCompleteCallback?.Invoke();
    }

    /// <summary>Joins the lobby that another player has opened.</summary>
    [NotYetUsed("For games that friends start together.")]
    public void LobbyJoin(ELobbyType inType, string inHostUUID) => RequestServerLobbyJoin(inType, inHostUUID).FireAndForget();

    [NotYetUsed("Belongs to LobbyJoin.")]
    public Task RequestServerLobbyJoin(ELobbyType inType, string inHostUUID) => LobbyXtHandler.RequestLobbyJoin(inType, inHostUUID);

    public void LobbyLeave(ELobbyType inType) => LobbyXtHandler.RequestLobbyLeave(inType);

    /// <summary>Brings everybody in the player's own lobby into the game, or into the player's room.</summary>
    [NotYetUsed("For games that friends start together.")]
    public void LobbyStart(ELobbyType inType) => LobbyXtHandler.RequestLobbyStart(inType);

    internal static void HandleLobbyJoinResponse(ReceivedLobbyJoinMessage message)
    {
        if (message.Success)
        {
            CoreMessageManager.SendMessage(new RequestLobbyJoinSuccessMessage());
            return;
        }
        instance.OrFail().LogError("ERROR: join lobby failure!");
        CoreMessageManager.SendMessage(new RequestLobbyJoinFailedMessage());
    }
}
