/*
 * Sends sample commands through the wire format and back. Messages lists the samples, and the
 * theory runs once for each: XtFrame writes it, the constructor that takes a reader rebuilds it,
 * and then both the fields and the properties are compared. A new message type is checked only
 * once a sample of it is added to Messages.
 */
using System.Text.Json;

namespace Tamsel.Minigames.Tests;

/// <summary>Writes and reads every message of the large games. The result must be equal.</summary>
public class GameMessageTests
{
    private static readonly List<Match3LevelObjectiveTrackingInfo> _objectives =
        [new(new(Match3LevelObjectiveType.Score, 1000), 250), new(new(Match3LevelObjectiveType.Moves, 20), 3)];

    private static readonly RunePiece _piece = new(RuneGroupType.Double_SlantDown, RuneType.Flame, RuneType.Flora);

    public static TheoryData<CasualGameCommand> Messages =>
    [
        new CasualGameCommand("saveGame"),
        new Match3MoveRequest(-77, 1, 2, 3, 4), new Match3MoveRequest(5, 1, 2), new Match3DizzyBirdRequest(9), new Match3RedeemPieceRequest(2, 15),
        new Match3GameStartMessage("board", 7, _objectives), new Match3GoToLevelMessage(3, _objectives),
        new Match3SyncClientMessage(1, 2, 3, 4, "AB+/==", _objectives, new Dictionary<string, int> { ["2327"] = 20, ["14500"] = 3 }),
        new RunesRotateTileRequest(2), new RunesPlaceTileRequest(RuneRules.BombSlot, new HexCoord(-1, 2)),
        new RunesGameStartMessage([_piece, _piece, new RunePiece(RuneGroupType.Single, RuneType.Miasma)]),
        new RunesPlaceTileMessage(), new RunesPlaceTileMessage(1, new HexCoord(0, -2), new RuneBoard([10])),
        new RunesSpawnRuneGroupMessage(2, _piece), new RunesGameOverMessage(),
        new CodeBreakerGoToLevelMessage(4), new CodeBreakerUnlockRequest(6), new CodeBreakerGuessRequest(12250, [CodeColor.Red, CodeColor.None]),
        new CodeBreakerHintMessage(1, 2), new CodeBreakerLevelWinMessage(1, 2, 3, 4),
        new CodeBreakerLevelLoseMessage(new Code([CodeColor.Pink, CodeColor.Blue])),
        new BuildersFollyStartLevelRequest(3, true), new BuildersFollyResultsRequest([new(1, 2, 3), new(4, 5, 6)]),
        new BuildersFollyStartLevelMessage(BuildersFollyStartLevelMessage.Refused), new BuildersFollyReceiveEndLevelMessage(25),
    ];

    [Theory, MemberData(nameof(Messages))]
    public void Messages_read_what_they_write(CasualGameCommand message)
    {
        string[] fields = XtFrame.Write(XtCmd.MinigameMessage, message).Data;
        // Activator picks the constructor by its argument, so each type in the list needs a public
        // one that takes a reader. FirstField skips the two fields in front.
        var read = (CasualGameCommand)Activator.CreateInstance(message.GetType(), new XtReader(["mm", "7", .. fields], XtReader.FirstField))!;
        // A field left over would mean that the constructor reads less than was written.
        Assert.False(read.Data.HasNext);
        Assert.Equal(fields, XtFrame.Write(XtCmd.MinigameMessage, read).Data);
        // Equal fields can't reveal a property that is neither written nor read, so the values are
        // compared too. As JSON, lists are equal by content and not by reference.
        foreach (var property in message.GetType().GetProperties().Where(static property =>
            property.Name != nameof(CasualGameCommand.Data) && typeof(CasualGameCommand).IsAssignableFrom(property.DeclaringType)))
            Assert.Equal(JsonSerializer.Serialize(property.GetValue(message)), JsonSerializer.Serialize(property.GetValue(read)));
    }
}
