using World_Challenge.Casual_Game;
using World_Challenge.Casual_Game.Terra_Farming;
using World_Challenge.Cinder_Encounter.Tug_Of_War;
using World_Challenge.Puzzle;

namespace Tamsel.Minigames.Tests;

/// <summary>What players play in the middle of Fernhollow can be left at any time.</summary>
public class StationTests : WorldTest
{
    private static UI_Window_Dialog? Talk => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    private void Tap(Key key)
    {
        Hand.Hold(key);
        Hand.LetGo(key);
        Run(0.3f);
    }

    /// <summary>Listens until somebody asks something, and answers.</summary>
    private void Choose(string answer)
    {
        Until(static () =>
        {
            GoOn();
            return Talk.OrNull() is { IsWaitingForAnswer: true };
        }, what: "a question");
        Press(answer);
    }

    /// <summary>Reads a line to its end.</summary>
    private static void GoOn()
    {
        if (Talk.OrNull() is { IsWaitingForNext: true })
            Hand.Press("NextButton");
    }

    /// <summary>Waits until somebody talks about the result. The HUD must not flash before that.</summary>
    private void UntilTalk() => Until(static () =>
    {
        Assert.True(HideHUDCommand.Hidden);
        return Talk.OrNull() is { IsWaitingForNext: true };
    }, what: "words about the result");

    /// <summary>Listens to the last words, and checks that the player has everything back.</summary>
    private void UntilFree()
    {
        Until(static () =>
        {
            GoOn();
            return !Talk.Exists() && !HideHUDCommand.Hidden && TamselInputManager.instance!.IsGameplayActionCategoryEnabled
                && PlayerCamera.instance!.CachedCameraSystem!.Enabled;
        }, 30, "HUD, keys and camera");
    }

    [Fact]
    public void The_back_button_ends_each_game_and_gives_everything_back()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);

        // A question that was there first closes first.
        UI_Window_YesNoPopup.OpenWindow("", "Do you come along?");
        Until(static () => CoreWindowManager.IsPopupInFront);
        var totem = Objects.First<RingStatue>()!;
        totem.StartPuzzle();
        Run(0.5f);
        Tap(Key.Escape);
        Until(static () => !CoreWindowManager.IsPopupInFront, 3, "the end of the question");
        Assert.True(HideHUDCommand.Hidden);
        Until(() => OnServer(static player => player.Busy) == NotificationStatus.Minigame, what: "a player whom nobody takes away");
        Tap(Key.Escape);
        UntilFree();
        Until(() => OnServer(static player => player.Busy) == NotificationStatus.None, what: "a player who can be asked again");
        Assert.True(totem.Get<Interactable>()!.Enabled);

        var tug = Objects.First<SpeedTap>()!;
        var place = tug.nPCLocator.Position;
        Avatar_Local.instance!.Teleport(tug.playerStartPoint!.Position, Quaternion.Identity);
        tug.nPCInteract.behaviourTreeOwner!.StartGraph();
        Choose("Answer0");
        Until(() => tug.progressScaler is > 0 and < 0.4f, what: "a losing player");
        Assert.NotEqual(place, tug.nPCLocator.Position);
        Tap(Key.Escape);
        UntilTalk();
        UntilFree();
        Assert.True(tug.nPCInteract.SceneObject.Active);
        Assert.True(Vector3.Distance(place, tug.nPCLocator.Position) < 0.01f);

        var table = Objects.First<World_Challenge.Casual_Game_Table.CasualGameTable>()!;
        table.nPCInteract.behaviourTreeOwner!.StartGraph();
        Choose("Answer1");
        Until(static () => Talk.OrNull()?.SceneObject.FindBelow("Instructions") is { Active: true }, what: "the rules");
        UntilFarm();
        Tap(Key.Escape);
        UntilTalk();
        // Another game follows at once.
        Choose("Answer0");
        UntilFarm();
        var farm = Objects.First<TerraFarming>()!;

        // Each of several quick taps counts. The third one brings the blocks back to their places.
        var piece = new SceneObject("Piece", farm.blockGroupEnds[1].SceneObject).Add<TerrafarmingBlockGroup>(it =>
            (it.game, it.spawnIndex, it.canClick, it.blockGroupType) = (farm, 1, true, TerrafarmingBlockGroup.EBlockGroupType.TRIPLE_VERTICAL));
        piece.CreateBlockGroup();
        piece.Colorize(-1);
        var start = piece.blocks[0].Transform.LocalPosition;
        for (int tap = 0; tap < 3; tap++)
        {
            piece.OnPointerDown(new PointerEvent());
            piece.OnPointerUp(new PointerEvent());
            Run(0.1f);
        }
        Run(0.3f);
        Assert.Equal(0, Vector3.Distance(start, piece.blocks[0].Transform.LocalPosition), 0.001f);
        // The lowest block is in the picture down to its lower edge.
        var edge = piece.blocks[0].Transform.Position - Vector3.UnitZ * farm.grid.blockZoffset_slant;
        Assert.InRange(PlayerCamera.instance!.CachedCamera!.WorldToViewport(edge).Y, 0, 1);
        piece.SceneObject.Destroy();

        // A second finger doesn't let go of the piece in the player's hand.
        var (held, second) = (farm.Waiting[0]!, new PointerEvent { MovesMouse = false });
        held.OnPointerDown(new PointerEvent());
        farm.Waiting[1]!.OnPointerDown(second);
        farm.Waiting[1]!.OnPointerUp(second);
        Assert.Same(farm.SceneObject, held.SceneObject.Parent);
        // A piece that the player still holds at the end goes with the game.
        farm.GameResults();
        Choose("Answer1");
        UntilFree();
        Assert.Empty(Objects.All<TerrafarmingBlockGroup>());
        Assert.False(Objects.First<TerraFarming>().Exists());

        void UntilFarm()
        {
            Until(static () =>
            {
                GoOn();
                return !Talk.Exists() && Objects.First<TerraFarming>().OrNull() is { gamesState: CasualGame.EGamesState.PLAYING };
            }, what: "the farm");
            Run(1);
        }
    }

    [Fact]
    public void Players_with_a_gamepad_read_its_buttons()
    {
        ConnectGamepad();
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        TakeUpGamepad();
        var hud = Objects.First<SpeedTap>()!.encounterHUD!;
        hud.SetActive(true);
        Assert.Equal("Button A", hud.FindBelow("Keys")!.GetInChildren<Label>()!.Text);
    }
}
