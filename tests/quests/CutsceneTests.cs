/*
 * Plays films in a running world and checks what they take from the player (HUD, name bars, input,
 * camera, sound) and that it comes back. A test calls Arrive, starts a film through
 * CinematicManager, lets time pass with Run, Frames or Until, and answers windows as a player
 * would. LeaveLastPicture ends the lighthouse film from its last picture, and AssertAllIsGivenBack
 * then checks the world. The manager, the windows and the cameras are shared by the whole client,
 * so the steps within a test build on one another and cannot be reordered freely.
 */
namespace Tamsel.Quests.Tests;

/// <summary>The cutscene in which the lighthouse is lit.</summary>
public class CutsceneTests : WorldTest
{
    private const string Name = "LighthouseLit";

    private static CinematicManager Manager => CinematicManager.instance!;

    private static Camera Players => PlayerCamera.instance!.CachedCamera!;

    /// <summary>What players read at the upper edge.</summary>
    internal static string? Banner =>
        CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull() is { } window && !AlphaGroup.Hides(window.SceneObject)
        ? window.SceneObject.FindBelow("Message")!.Get<KxTextLabel>()!.Text : null;

    /// <summary>
    /// Checks after any kind of ending, so it must only be called once the film is over or its
    /// object is destroyed. The half second at the start gives the ending time to hand things back.
    /// </summary>
    private static void AssertAllIsGivenBack()
    {
        Run(0.5f);
        Assert.Equal((false, false, false), (HideHUDCommand.Hidden, HideNamebarsCommand.Hidden, Manager.IsCutsceneActive));
        Assert.Equal((true, 0f), (TamselInputManager.instance!.IsGameplayActionCategoryEnabled, Clock.CaptureStep));
        Assert.True(Players.Enabled);
        // The mask test picks cameras that draw at least the layers of the player's camera.
        // Exactly that one may remain; a film camera left behind with the same layers would make
        // the list longer.
        Assert.Equal([Players], Camera.All.Where(static camera => (camera.Layers & Players.Layers) == Players.Layers));
        Assert.Null(TamselAudioManager.instance!.AudioListenerOverride);
        // A missing object passes as well as an inactive one, because null becomes false here.
        Assert.False(Objects.Find("Evening").OrNull()?.Active ?? false);
    }

    /// <summary>It stays until the player presses something, and that press does nothing else.</summary>
    private void LeaveLastPicture(Cutscene film)
    {
        // The playback state leaves Playing before the manager lets go of the film. The two
        // seconds that follow show that the last picture does not end by itself.
        Until(() => film.PlaybackState != CutscenePlaybackState.Playing, 30);
        Run(2);
        // The third value is not just read: it asks for a skip, which must be refused now that
        // only the player's key may end the film.
        Assert.Equal((true, true, false), (Manager.IsCutsceneActive, HideHUDCommand.Hidden, Manager.TrySkipCutscene(true)));
        Assert.True(Objects.Find("GoOn").Exists());
        Press(Key.Escape);
        Run(0.1f);
        Assert.False(Manager.IsCutsceneActive);
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_Settings>());
    }

    /// <summary>
    /// Plays the same film three times and follows its state and count. Skipped by the player, it
    /// ends as Skipped with count 1; run to its end, as Finished with count 2; with its object
    /// destroyed, as Cancelled, and the count stays 2.
    /// </summary>
    [Fact]
    public void It_can_be_watched_and_skipped_and_gives_everything_back()
    {
        Arrive();
        // The film becomes known to the manager only some time after arrival, so this waits for it
        // before anything is played.
        Until(static () => Manager.TryGetCutscene(Name, out _, true));
        Assert.False(Manager.TryPlayCutscene("nothing"));
        // Nothing is playing yet, so there is nothing to skip.
        Assert.False(Manager.TrySkipCutscene(true));
        var player = Avatar_Local.instance!;
        var wick = Objects.Find("Wick")!.Transform;
        // Puts the player two units in front of the wick. The same spot is computed again during
        // the film to see that the creature has walked away from it.
        player.Teleport(wick.Position + 2 * wick.Forward, Quaternion.Identity);
        Run(1);
        // Taken before the film starts, because both the smooth beginning and the return of the
        // view are measured against it.
        var before = Players.Transform.Pose;

        Assert.True(Manager.TryPlayCutscene(Name));
        var film = Manager.CurrentlyPlayingCutscene!;
        // While one film runs, a second start is refused, even with the extra argument set.
        Assert.False(Manager.TryPlayCutscene(Name, true));
        // The view begins where the player's was, and follows the creature's first steps.
        Frames();
        Assert.InRange(Vector3.Distance(before.Position, film.Camera!.Transform.Position), 0, 0.1f);
        Assert.Equal(Players.FieldOfView, film.Camera.FieldOfView, 0.1f);
        Run(1);
        Assert.True(Vector3.Distance(wick.Position + 2 * wick.Forward, player.Transform.Position) > 0.5f);
        Assert.Equal((true, true, false), (HideHUDCommand.Hidden, HideNamebarsCommand.Hidden, Players.Enabled));
        Assert.False(TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        // In the land, things near the camera fade away. In films they stay.
        Assert.Equal(0.1f, Shader.GetGlobal("_DitherFade_StartDistance").X);
        // A notification that arrives during the film waits until the film is over.
        NotificationManager.instance!.AddSystemNotification(new Notification("A new quest", null));
        Run(1);
        Assert.NotEqual("A new quest", Banner);
        // With the runs above this makes about 3.5 seconds of film (1 + 1 + 1.5). The checks below
        // rely on what the film shows at that time, so a changed pause or a changed film moves
        // them apart.
        Run(1.5f);
        // The view is at the lamp, far above the player. Then it is evening on the sea.
        Assert.True(film.Camera.Transform.Position.Y > 15);
        Assert.InRange(Vector3.Distance(Objects.Find("AtTheDoor")!.Transform.Position, player.Transform.Position), 0, 0.6f);
        // About 6 seconds into the film by now.
        Run(2.5f);
        Assert.True(Atmosphere.Current.StageSun.Exists());
        Assert.True(film.Camera.Transform.Position.Z < -50);
        // Whoever still presses Enter from the talk before goes on watching.
        Assert.True(Hand.Press("SkipButton"));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        Assert.Equal("YesButton", Focus.Selected!.Name);
        // Yes means to go on watching, so the film must still be Playing afterwards. No, further
        // down, is the answer that skips.
        Until(static () => Hand.Press("UI_Window_YesNoPopup/YesButton"));
        // The first question must be gone, and none may be loading, before the skip button is
        // pressed again. Otherwise the No below could land on the old window.
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        Assert.Equal(CutscenePlaybackState.Playing, film.PlaybackState);
        Press("SkipButton");
        Until(static () => Hand.Press("UI_Window_YesNoPopup/NoButton"));
        LeaveLastPicture(film);
        // A skipped film counts as played, and leaving its last picture with a key does not turn
        // Skipped into Finished.
        Assert.Equal((CutscenePlaybackState.Skipped, 1), (film.PlaybackState, film.PlayCount));
        AssertAllIsGivenBack();
        Assert.Equal(2.5f, Shader.GetGlobal("_DitherFade_StartDistance").X);
        Until(static () => Banner == "A new quest", 30);
        Assert.InRange(Vector3.Distance(before.Position, Players.Transform.Position), 0, 4);

        // If the film ends before the answer, only its own question closes.
        Assert.True(Manager.TryPlayCutscene(Name));
        Until(static () => Hand.Press("SkipButton"));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // Keeps this very window, because the queued question below has the same type and only the
        // object tells them apart.
        var question = CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!;
        UI_Window_YesNoPopup.QueueWindow(inMessage: "Are you coming?");
        LeaveLastPicture(film);
        // An open question does not hold the film up: nobody has answered, and it still reaches
        // its end.
        Assert.Equal((CutscenePlaybackState.Finished, 2), (film.PlaybackState, film.PlayCount));
        Run(1);
        Assert.False(question.Exists());
        Assert.True(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // The queued question does not belong to the film and has outlived it, so the test has to
        // close it.
        UI_Window_YesNoPopup.CloseWindow();
        AssertAllIsGivenBack();

        // The level goes away, for example because the connection is lost.
        Assert.True(Manager.TryPlayCutscene(Name));
        Run(2);
        // Destroys the film while it plays, without a skip or an end through the manager. The
        // manager must notice by itself and still give back what the film had taken.
        film.SceneObject.Destroy();
        AssertAllIsGivenBack();
        Assert.Equal((CutscenePlaybackState.Cancelled, 2), (film.PlaybackState, film.PlayCount));
    }

    /// <summary>
    /// The film can be played only while its level is loaded: it is refused before AddLevel and
    /// again after RemoveLevel. Its own scene comes with it and must be gone after the skip.
    /// </summary>
    [Fact]
    public void A_film_with_a_scene_of_its_own_can_be_played_and_leaves_nothing_behind()
    {
        Arrive();
        Assert.False(Manager.TryPlayCutscene("Shoebox"));
        RoomManager.instance!.AddLevel("65115");
        // The attempt to play is itself the condition. It is repeated until the level has loaded,
        // and the attempt that succeeds has already started the film.
        Until(static () => Manager.TryPlayCutscene("Shoebox"), what: "the film");
        Until(static () => Objects.Find("Sleeper").Exists(), what: "who sleeps there");
        // The camera system ignores this until the end of the film.
        PlayerCamera.instance!.Mode = PlayerCameraMode.Selfie;
        Run(1);
        Manager.TrySkipCutscene();
        Until(static () => !Manager.IsCutsceneActive);
        AssertAllIsGivenBack();
        Assert.False(Objects.Find("Sleeper").Exists());
        // The mode chosen during the film was kept and takes effect now, instead of the mode from
        // before the film.
        Assert.Same(PlayerCamera.instance.GetCameraStateByMode(PlayerCameraMode.Selfie), Ardmoth.CameraSystem.Instance!.CurrentCameraStateDefinition);
        RoomManager.instance.RemoveLevel("65115");
        Run(0.5f);
        Assert.False(Manager.TryPlayCutscene("Shoebox"));
    }

    /// <summary>
    /// Holding W must carry the camera more than 0.5 units away, R must bring it back to within
    /// 0.01 of its start without ending the flight, and Escape must end it.
    /// </summary>
    [Fact]
    public void The_free_camera_flies_on_after_R_and_gives_the_view_back()
    {
        Arrive();
        RuntimeCreatedCutscene.IsAllowed = true;
        // Single also demands that exactly one such flight exists, and throws otherwise.
        var flight = Objects.All<RuntimeCreatedCutscene>().Single();
        Until(() => flight.IsInitialized);
        Assert.True(CinematicManager.instance!.TryPlayCutscene(flight));
        Run(1);
        var start = Camera.Main!.Transform.Position;
        Hand.Hold(Key.W);
        Run(0.5f);
        Hand.LetGo(Key.W);
        Run(1);
        Assert.True(Vector3.Distance(start, Camera.Main.Transform.Position) > 0.5f);
        Hand.Hold(Key.R);
        Frames(2);
        Hand.LetGo(Key.R);
        Run(0.5f);
        Assert.Equal(0, Vector3.Distance(start, Camera.Main.Transform.Position), 0.01f);
        Assert.True(CinematicManager.instance.IsCutsceneActive);
        Hand.Hold(Key.Escape);
        Frames(3);
        Hand.LetGo(Key.Escape);
        Run(1);
        Assert.False(HideHUDCommand.Hidden);
    }

    /// <summary>
    /// The question is opened before the film, so it has the older claim to the keyboard. The
    /// film's button must not take the selection, and Escape must close the question and leave the
    /// film running.
    /// </summary>
    [Fact]
    public void A_question_in_front_of_a_film_keeps_the_keys_and_the_back_button()
    {
        Arrive();
        UI_Window_YesNoPopup.OpenWindow("", "Do you come along?");
        Until(static () => CoreWindowManager.IsPopupInFront);
        Until(static () => Manager.TryPlayCutscene(Name), what: "the film");
        // The film's own button has come by now.
        Run(4);
        Assert.Equal("YesButton", Focus.Selected.OrNull()?.Name);
        Press(Key.Escape);
        Until(static () => !CoreWindowManager.IsPopupInFront, 3, "the end of the question");
        Assert.True(Manager.IsCutsceneActive);
    }

    /// <summary>
    /// The upper bound is what a player covers in the measured time: 0.5 seconds at 6.4 metres a
    /// second make 3.2 metres. The lower bound of 1 shows that she really runs.
    /// </summary>
    [Fact]
    public void Quill_runs_to_the_lit_lighthouse_no_faster_than_players()
    {
        Arrive();
        var quill = Objects.Find("QuillAtTheDoor", inactive: true)!;
        var start = quill.Transform.Position;
        quill.SetActive(true);
        // The half second counts from her first step. Were the delay before it included, a run
        // that is too fast could still pass.
        Until(() => Vector3.Distance(start, quill.Transform.Position) > 0.05f, what: "her first step");
        Run(0.5f);
        // Players run 6.4 metres a second.
        Assert.InRange(Vector3.Distance(start, quill.Transform.Position), 1, 3.2f);
    }
}
