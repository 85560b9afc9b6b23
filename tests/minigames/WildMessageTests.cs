/*
 * Joins a large game as a guest, sends it 400 messages of random commands and fields, and then
 * checks that the game still answers its start command and that the guest has lost no connection.
 * The theory does this for three games, each with its own start command.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>Clients that send the large games any message at any moment, with any numbers.</summary>
public class WildMessageTests : NetTest
{
    private const int Messages = 400;

    private static readonly string[] _commands = ["startGame", "continueGame", "move", "dizzyBird", "redeemPiece", "saveGame", "startLevel", "guess",
        "placeTile", "rotateTile", "requestResults", "endLevel", "setUnlockedLevelDEBUG", "syncClient", "gameOver", ""];

    /// <summary>
    /// Holds both ends of the 32-bit range, a number beyond it, text and an empty field, so that
    /// reading a number fails as well as succeeds.
    /// </summary>
    private static readonly string[] _fields = ["0", "1", "2", "3", "7", "8", "-1", "-2", "100", "2147483647", "-2147483648", "99999999999", "x", ""];

    [Theory]
    [InlineData("8192", "startGame")]
    [InlineData("57400", "startGame")]
    [InlineData("57600", "startLevel", "0")]
    public void A_game_can_still_be_played_after_any_messages(string level, params string[] start)
    {
        StartGame();
        var guest = Enter(SeedAccounts.Friend);
        guest.Send(XtCmd.MinigameJoin, level);
        // The fixed seed sends the same messages in each run.
        var random = new Random(5);
        for (int i = 0; i < Messages; i++)
        {
            // Between none and six fields.
            string[] fields = [.. Enumerable.Range(0, random.Next(7)).Select(_ => _fields[random.Next(_fields.Length)])];
            guest.Send(XtCmd.MinigameMessage, [_commands[random.Next(_commands.Length)], .. fields]);
        }
        guest.Send(XtCmd.MinigameJoin, "1");
        Expect(guest, XtCmd.MinigameJoin);
        // The server reads slowly from clients that send too much. The refusal is its answer to the last message.
        Until(() => guest.Take(XtCmd.MinigameJoin) is not null, 60, "the last answer");
        // Answers to the random messages may include the start command too, so they are cleared
        // before the wait below.
        guest.Received.Clear();
        guest.Send(XtCmd.MinigameMessage, start);
        Until(() => guest.Take(XtCmd.MinigameMessage) is { } answer && answer.ReadString() == start[0], what: start[0]);
        Assert.Equal(0, guest.Losses);
    }
}
