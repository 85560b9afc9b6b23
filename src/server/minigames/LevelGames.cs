using Microsoft.Extensions.DependencyInjection;
using Server;

namespace Tamsel.Server;

/// <summary>The server's side of a game that has a level of its own. Each <see cref="ServerPartAttribute">part</see> of this kind is found.</summary>
internal interface ILevelGame
{
    bool IsPlayedIn(string levelDefId);

    /// <summary>Handles what a player in such a level does.</summary>
    /// <param name="words">The command and its fields, as the client has sent them.</param>
    void Handle(Player player, string[] words);
}

/// <summary>Games in levels of their own send all they do by one command. This part brings it to the game of the player's level.</summary>
[ServerPart]
internal sealed class LevelGames(IServiceProvider services)
{
    private readonly Lazy<ILevelGame[]> _games = new(() => [.. ServerParts.All.Where(static part => part.IsAssignableTo(typeof(ILevelGame)))
        .Select(part => (ILevelGame)services.GetRequiredService(part))]);

    [Command(XtCmd.MinigameMessage)]
    public void Handle(Player player, MinigameMessageResponseMessage message)
    {
        if (player.Room is { } room)
            Array.Find(_games.Value, game => game.IsPlayedIn(room.LevelDefId))?.Handle(player, message.Words);
    }

    public static void Answer(Player player, params string[] words) => player.Send(XtCmd.MinigameMessage, new MinigameMessageResponseMessage(words));
}
