/*
 * Plays table games as a visitor to the port does, from the keeper's talk to getting up, and
 * checks what is left behind when something interrupts. SitDown travels there, puts the player at
 * the table's start point and opens the talk; BeginGame also answers its two questions and waits
 * until a game is running. IsFree is the common check afterwards that the player has the HUD,
 * controls and camera back. The other tests cover a second player, a second finger, and what touch
 * players are shown.
 */
using World_Challenge.Parlor_Game;
using World_Challenge.Parlor_Game.Dice_Versus;
using World_Challenge.Parlor_Table;
using static World_Challenge.WorldChallenge;

namespace Tamsel.Parlor.Tests;

/// <summary>Players at a table, with the keeper's talk, whom something interrupts.</summary>
public class TableVisitTests : WorldTest
{
    /// <summary>
    /// Travel and Visitor both take this level, so that the player and the guest meet in the same
    /// place.
    /// </summary>
    private const string Port = "1825";

    private static UI_Window_Dialog? Talk => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    private void Answer(int number)
    {
        // The press is tried again on each check until the window waits for an answer and the
        // button has taken the press.
        Until(() => Talk.OrNull() is { IsWaitingForAnswer: true } && Hand.Press($"Answer{number}"), what: $"answer {number}");
        // The window waits for an answer until the talk has gone on.
        Run(0.3f);
    }

    /// <summary>Goes to a table in Market Port and talks to its keeper.</summary>
    private ParlorTable SitDown(string name)
    {
        Arrive();
        Travel(Port);
        var table = Objects.Find(name)!.Get<ParlorTable>()!;
        // One unit above the start point, so that the avatar comes down onto the ground instead of
        // starting in it.
        Avatar_Local.instance!.Teleport(table.playerStartPoint!.Position + Vector3.UnitY, Quaternion.Identity, null, null);
        table.nPCInteract.Interact();
        return table;
    }

    private ParlorTable BeginGame(string name = "ShellTable")
    {
        var table = SitDown(name);
        Answer(0);
        Answer(0);
        // NO_UPDATE means here that a game is running and not yet decided. It is WAITING again
        // once the player has got up.
        Until(() => table.challengeState == EChallengeState.NO_UPDATE);
        Run(1);
        return table;
    }

    /// <summary>
    /// HideCount is a count, not a switch: a single hide that was not taken back keeps it above 0
    /// and fails here.
    /// </summary>
    private static void IsFree()
    {
        Assert.Equal(0, HideHUDCommand.HideCount);
        Assert.True(TamselInputManager.instance!.ControlsEnabled);
        Assert.True(PlayerCamera.instance!.CachedCameraSystem!.Enabled);
    }

    [Fact]
    public void A_game_goes_on_after_a_lost_connection_and_ends_with_the_level()
    {
        var table = BeginGame();
        LoseConnection();
        UntilReturned();
        Assert.Equal(EChallengeState.NO_UPDATE, table.challengeState);
        // The game is still undecided when the player leaves the level, so nothing but the change
        // of level can end it.
        Travel(Island);
        Run(1);
        IsFree();
    }

    [Fact]
    public void Two_who_play_at_one_table_do_not_stand_in_each_other()
    {
        var table = BeginGame();
        var guest = Visitor(level: Port);
        // The guest is put on the very spot where the player sits. While the game runs the two may
        // overlap, hence at most 0.3; after getting up they must be at least 0.75 apart.
        Move(guest, table.playerStartPoint!.Position, 0);
        var friend = Other("Friend");
        Run(2);
        Assert.InRange(Distance(), 0, 0.3f);
        Press("LeaveTableButton");
        Until(() => table.challengeState == EChallengeState.WAITING);
        Run(1);
        Assert.InRange(Distance(), 0.75f, 1.5f);

        float Distance() => Vector3.Distance(Avatar_Local.instance!.Transform.Position, friend.Transform.Position);
    }

    [Fact]
    public void A_second_finger_lays_down_no_die()
    {
        var table = BeginGame("DiceTable");
        Until(() => table._parlorGame is DiceVersus { gamesState: ParlorGame.EGamesState.PLAYING }, 30, "the thrown dice");
        var game = (DiceVersus)table._parlorGame!;
        // A copy of the list, because FreeDice changes when a die is laid down and the old order
        // is needed for comparing.
        Dice[] dice = [.. game.FreeDice];
        Devices.Send(InputEvent.TouchDown(0, OnScreen(dice[0])));
        Frames(2);
        // The second finger touches and lets go of another die while the first still holds its
        // own. Only when the first finger is lifted may a die go, and it must be the first one,
        // which leaves dice[1..]. The frames between the events let the game take in each of them.
        Devices.Send(InputEvent.TouchDown(1, OnScreen(dice[1])));
        Frames(2);
        Devices.Send(InputEvent.TouchUp(1));
        Frames(2);
        Assert.Equal(dice, game.FreeDice);
        Devices.Send(InputEvent.TouchUp(0));
        Frames(2);
        Assert.Equal(dice[1..], game.FreeDice);

        static Vector2 OnScreen(Dice die)
        {
            var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(die.Transform.Position);
            return new Vector2(point.X, point.Y);
        }
    }

    [Fact]
    public void On_a_touch_screen_no_answer_looks_chosen_before_it_is_tapped()
    {
        // Switched on before the talk opens, so that its windows are built for touch from the
        // start.
        TouchTrial.IsOn = true;
        SitDown("ShellTable");
        Answer(0);
        Until(static () => Talk.OrNull() is { IsWaitingForAnswer: true });
        // Comparing the name rather than the object makes a failure tell which button was
        // selected.
        Assert.Null(Focus.Selected.OrNull()?.Name);
    }

    [Fact]
    public void Only_players_without_a_touch_screen_read_of_keys()
    {
        TouchTrial.IsOn = true;
        var words = BeginGame("BallTable")._parlorGame!.hud!.SceneObject.FindBelow("Goal")!.Get<Label>()!;
        Assert.StartsWith("Tap to drop three balls", words.Text);
        TouchTrial.IsOn = false;
        // The message tells the label that the device has changed. No frame runs before the next
        // check, so the text must be new as soon as the message has been sent, and on the same
        // label.
        CoreMessageManager.SendMessage(new ControlDeviceChangedMessage());
        Assert.StartsWith("Press Space or click to drop three balls", words.Text);
    }

    [Fact]
    public void Whoever_gets_up_can_sit_down_again()
    {
        var table = BeginGame();
        Press("LeaveTableButton");
        Until(() => table.challengeState == EChallengeState.WAITING);
        Run(2);
        IsFree();
        table.nPCInteract.Interact();
        // If the player presses the key again during the talk, the talk starts from the beginning.
        Run(0.5f);
        table.nPCInteract.Interact();
        // This answer ends the talk without a game, so the player must be free again although no
        // game has cleaned up.
        Answer(2);
        Until(() => !Talk.Exists());
        Run(1);
        IsFree();
    }
}
