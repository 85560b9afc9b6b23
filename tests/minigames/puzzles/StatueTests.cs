/*
 * Plays the ring statue with two players: the local one through the scene, and a guest who only
 * sends messages to the server. The statue's seat is the lock: its State is 1 while somebody has
 * it and 0 when it is free. The test is one long story in which each step needs the one before:
 * the local player sits down, turns rings, loses the connection and leaves; then the guest takes
 * the seat, solves the puzzle and is paid. Changes by the server arrive later, so they are awaited
 * with Until.
 */
using Tamsel.Server;
using World_Challenge.World_Puzzle;

namespace Tamsel.Minigames.Tests;

/// <summary>The ring statue on Ember Coast, which all players share.</summary>
public class StatueTests : WorldTest
{
    /// <summary>
    /// The name by which OnServer finds the guest.
    /// </summary>
    private const string Friend = "Friend";

    private static RingStatuePuzzle Statue => Objects.First<RingStatuePuzzle>()!;

    private Guest EnterCoast(Vector3 place)
    {
        var guest = Visitor(level: LevelDefDefines.EMBERCOAST);
        OnServer(Friend, player => player.Place = new Spot(place, Quaternion.Identity));
        return guest;
    }

    /// <summary>
    /// Sends only the end of the action, so the server has to decide by itself whether the guest
    /// may do this.
    /// </summary>
    private static void Use(Guest guest, NetworkedObjectInfo thing) => guest.Send(XtCmd.WorldObjectActionFinish, thing.uuid, "0");

    [Fact]
    public void One_player_at_a_time_turns_the_rings_and_whoever_leaves_makes_room()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var (statue, place) = (Statue, Statue.Transform.Position);
        Until(() => statue.networkedRings.TrueForAll(static ring => ring.State != 0), what: "loose rings");
        Avatar_Local.instance!.Teleport(place + new Vector3(4.4f, 0.5f, -2.7f), Quaternion.Identity);
        Run(2);
        var guest = EnterCoast(place + new Vector3(4, 0, 2));

        Objects.Find("Wheel")!.Find("Play")!.Get<GraphOwner>()!.StartGraph();
        Until(() => statue.seat!.State == 1 && statue.Enabled, what: "the statue");
        int before = statue.networkedRings[0].State;
        Use(guest, statue.seat!);
        // The last value of the refusal names the thing that was refused, here the seat.
        Assert.Equal(statue.seat!.uuid, Expect(guest, XtCmd.WorldObjectActionCancel).Data[^1]);
        // Somebody without the seat must not turn a ring either. Nothing arrives that could be
        // awaited, so the test gives it a second and compares the state.
        Use(guest, statue.networkedRingSelect[0]);
        Run(1);
        Assert.Equal(before, statue.networkedRings[0].State);

        // A ring has the states 0 to 11, so the one after 11 is 0 again. The left control turns
        // ring 2 here, before any ring has been chosen.
        int wanted = (statue.networkedRings[2].State + 1) % 12;
        statue.LeftControlClicked();
        Until(() => statue.networkedRings[2].State == wanted, what: "the turn");

        // Whoever loses the connection keeps the turn.
        LoseConnection();
        UntilReturned();
        Run(6);
        Use(guest, statue.seat!);
        Assert.Equal(statue.seat!.uuid, Expect(guest, XtCmd.WorldObjectActionCancel).Data[^1]);
        wanted = (wanted + 1) % 12;
        statue.LeftControlClicked();
        Until(() => statue.networkedRings[2].State == wanted, what: "the turn after the return");

        statue.ExitClicked();
        Until(() => !statue.virtualCam!.SceneObject.Active && !statue.Enabled, what: "the view");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true }, what: "a word of the statue");
        Press("NextButton");
        Until(() => statue.seat!.State == 0, what: "a free statue");

        // The guest takes it, and is paid once for the solution.
        Use(guest, statue.seat!);
        Until(() => statue.seat!.State == 1, what: "the guest at the statue");
        // They keep it if the disk is full when it should become free.
        Assert.Throws<IOException>(() => OnServer(Friend, player =>
        {
            // The exception comes after the seat was given back, so the server has to undo that.
            // The guest's turns below prove it, because they work only for whoever has the seat.
            Part<QuestScripts>().Restore(player.Room!, statue.seat!.uuid);
            throw new IOException("The disk is full.");
        }));
        Use(guest, statue.networkedRotateDirectionSelect[1]);
        for (int ring = 0; ring < 3; ring++)
        {
            // With this direction each use lowers the state by one, and 0 is the solved position:
            // a ring at 3 needs three uses. The count is read once, since the state changes only
            // after the server has answered.
            for (int left = statue.networkedRings[ring].State; left > 0; left--)
                Use(guest, statue.networkedRingSelect[ring]);
        }
        Assert.Contains("10", Expect(guest, XtCmd.MinigamePrize).Data);
        Until(() => statue.seat!.State == 0 && statue.solvedFX!.Active, what: "glowing eyes");
        Use(guest, statue.seat!);
        Use(guest, statue.ringsNetworkedSolve);
        Run(1);
        // The first prize was already received above, so any prize found here would be a second
        // one for the same solution.
        Assert.Null(guest.Take(XtCmd.MinigamePrize));

        // Whoever leaves the land in the middle of the puzzle gets everything back.
        statue.StartPuzzle(false);
        Until(() => statue.encounterHUD!.Active, what: "the words of the statue");
        Assert.True(HideHUDCommand.Hidden);
        Travel(LevelDefDefines.MARKETPORT);
        Run(2);
        Assert.False(HideHUDCommand.Hidden);
        // The landmarks of the coast have brought a gift, whose window also holds the keys.
        CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull()?.Close();
        Until(static () => TamselInputManager.instance!.IsGameplayActionCategoryEnabled, what: "the keys");
        Assert.True(PlayerCamera.instance!.CachedCameraSystem!.Enabled);
    }
}
