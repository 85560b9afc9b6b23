using Server;

namespace Tamsel.Server;

/// <summary>Lets players into the levels that consist of a game.</summary>
[ServerPart]
internal sealed class Minigames(WorldFacts facts, Rooms rooms)
{
    private const string NoSuchGame = "df";

    [Command(XtCmd.MinigameJoin, Weight = Rooms.WeightOfJoining)]
    public void Join(Player player, MinigameJoinRequest request)
    {
        bool exists = facts.Minigames.Contains(request.LevelDefId);
        player.Send(XtCmd.MinigameJoin, new MinigameJoinResponseMessage(exists ? "" : NoSuchGame));
        if (exists)
            rooms.JoinMinigame(player, request.LevelDefId);
    }
}
