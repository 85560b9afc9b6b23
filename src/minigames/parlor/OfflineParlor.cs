/*
 * Answers the parlor's minigame messages in place of a server. Handle reads a request, and its
 * replies go out through Tell. A wager or a double-up makes a new round for the game number stored
 * by the last load, and later game commands play that round, so loading has to come before
 * betting.
 */
namespace Server.Fake;

/// <summary>Plays for the house while there is no server.</summary>
[MessageRouteHandler]
public static class OfflineParlor
{
    private const int HighestBet = 100;

    /// <summary>How many cards of each kind Ziro Vodor has.</summary>
    private static readonly int[] _cards = [2, 4, 4, 2, 2];

    private static int _game;
    /// <summary>
    /// Null until the first wager or double-up. Each of these replaces it, even if the round is
    /// still open.
    /// </summary>
    private static ParlorRound? _round;

    [FakeMessageRoute(XtCmd.MinigameMessage)]
    public static void Handle(MinigameMessageResponseMessage message)
    {
        if (!ParlorManager.instance.Exists())
            return;
        var request = new ParlorRequest(new XtReader(message.Words, 0));
        switch (request.Command)
        {
            case ParlorCommands.LoadGame:
                _game = request.Value;
                Tell(new(ParlorCommands.LoadGame) { MaxWager = HighestBet, AdditionalParameters = _cards });
                break;
            case ParlorCommands.PlaceWager:
                _round = ParlorRound.New(_game, _cards);
                Tell(new(ParlorCommands.WagerAccepted) { AcceptedWager = request.Value });
                break;
            case ParlorCommands.DoubleUp:
                _round = ParlorRound.New(_game, _cards);
                Tell(new(ParlorCommands.DoubleUpResults) { DoubleUpAccepted = request.Value == 1 });
                break;
            // Without an open round, a game command gets no reply. One move can bring several.
            case ParlorCommands.GameCommand when _round is { Result: ParlorResult.Open }:
                foreach (var reply in _round.Play(request.Move, request.Fields))
                    Tell(reply);
                break;
        }
    }

    private static void Tell(ParlorGameCommand command) => FakeServer.Send(XtCmd.MinigameMessage, command);
}
