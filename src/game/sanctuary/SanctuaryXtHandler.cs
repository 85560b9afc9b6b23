/// <summary>Not built yet: will ask the game server to let the player into homes.</summary>
public static class SanctuaryXtHandler
{
    /// <summary>The owner of the home to which the player is travelling.</summary>
    public static string? sanctuaryJoinOwnerUUID;

    /// <summary>Will take the player to somebody's home.</summary>
    /// <returns>Whether the journey has started.</returns>
    public static bool GoToSanctuary(string inOwnerUUID) => false;

    /// <summary>Will take the player to their own home.</summary>
    /// <returns>Whether the server has agreed.</returns>
    public static Task<bool> RequestJoinMySanctuary() => Task.FromResult(false);

    /// <summary>Asks the server to save changes of the player's home.</summary>
    /// <returns>Null if the server doesn't answer in time.</returns>
    public static Task<DenStateUpdateResponse?> RequestUpdateDenState(
        UpdateItem[]? itemsToUpdate, RemoveItem[]? itemsToRemove, List<RoomData>? roomData)
    {
        string[]? rooms = roomData is null ? null : [.. roomData.Select(static room => FieldJson.Write(room))];
        NetworkManager.SendServerMessage(XtCmd.SanctuaryStateUpdate, new DenStateUpdateRequest(itemsToUpdate, itemsToRemove, rooms));
        return CoreMessageManager.AwaitMessage<DenStateUpdateResponse>(10);
    }
}
