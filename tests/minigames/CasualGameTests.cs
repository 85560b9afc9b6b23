/*
 * Checks how a CasualGame receives commands and when its input is blocked. StartCasualGame adds a
 * small Game with handler methods to the main scene, Receive sends it a command as the server
 * would, and Heard records which method ran. The blocking tests send window and pause messages or
 * open real windows, then read the static InputBlocked and Paused. Other tests look at panels and
 * pages that real games use.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>Games that have a level of their own.</summary>
public class CasualGameTests : ItemsTest
{
    private sealed class Start(INetMessageReader received) : CasualGameCommand(received)
    {
        /// <summary>
        /// Property initializers run before the base constructor, so this takes the reader's next
        /// field before CasualGameCommand gets the reader. It must already stand at the level.
        /// </summary>
        public int Level { get; } = received.ReadInt();
    }

    private sealed class Game : CasualGame<Game>
    {
        [Runtime] public readonly List<string> Heard = [];

        [CasualGameCommand("startGame")]
        private void OnStart(Start start) => Heard.Add($"start {start.Level}");

        [CasualGameCommand("gameOver")]
        private void OnOver() => Heard.Add("over");

        /// <summary>
        /// This method, HasBaseParameter and HasTwoNames break the rules for handlers: at most one
        /// parameter, of a type derived from CasualGameCommand, and only one attribute.
        /// StartCasualGame expects an error for each of them.
        /// </summary>
        [CasualGameCommand("two")]
        private void HasTwoParameters(Start start, int more) => Heard.Add("two");

        [CasualGameCommand("base")]
        private void HasBaseParameter(CasualGameCommand command) => Heard.Add("base");

        [CasualGameCommand("one"), CasualGameCommand("other")]
        private void HasTwoNames() => Heard.Add("one or other");

        protected override void HandleGameCommand(CasualGameCommand command) => Heard.Add($"other {command.Command} {command.Data.HasNext}");
    }

    /// <summary>
    /// The two fields before the words are a header that FirstField skips, so the first word is the
    /// command's name.
    /// </summary>
    private static void Receive(params string[] words) =>
        CoreMessageManager.SendMessage(new CasualGameCommand(new XtReader(["mm", "7", .. words], XtReader.FirstField)));

    private Game StartCasualGame()
    {
        EnterMain();
        var game = new SceneObject("Game").Add<Game>();
        ExpectError("Parameter count must be 0 or 1 for Casual Game Command Game.HasTwoParameters");
        ExpectError("Parameter must be CasualGameCommand Game.HasBaseParameter");
        ExpectError("Casual Game Command Method cannot have more than one attribute assigned");
        Until(() => HideHUDCommand.Hidden);
        return game;
    }

    [Fact]
    public void Commands_of_the_server_reach_the_methods_with_their_names()
    {
        var game = StartCasualGame();
        Receive("startGame", "3");
        Receive("gameOver");
        // This goes to HandleGameCommand, since the method with that name was refused. The x is
        // still unread there, hence True in the expected text.
        Receive("base", "x");
        Assert.Equal(["start 3", "over", "other base True"], game.Heard);
        game.SceneObject.Destroy();
        Frames(2);
        Receive("gameOver");
        // The destroyed game must have stopped listening: the fourth command leaves three entries.
        Assert.Equal(3, game.Heard.Count);
        Assert.False(HideHUDCommand.Hidden);
    }

    [Fact]
    public void A_game_gets_no_input_while_something_covers_it()
    {
        Assert.False(Game.InputBlocked);
        StartCasualGame();
        Assert.False(Game.InputBlocked);
        void Open() => CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
        void Close() => CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
        // Open windows are counted: two opened and one closed leave one. The surplus Close must
        // not take the count below zero, or the next Open would only bring it back to 0 and block
        // nothing.
        Open();
        Open();
        Close();
        Assert.True(Game.InputBlocked);
        Close();
        Close();
        Assert.False(Game.InputBlocked);
        Open();
        Assert.Equal((true, false), (Game.InputBlocked, Game.Paused));
        Close();

        // Ending a pause that never began must not upset the state either. A pause blocks the
        // input too, while a window does not set Paused.
        CoreMessageManager.SendMessage(new CasualGamePausedMessage(false));
        CoreMessageManager.SendMessage(new CasualGamePausedMessage(true));
        Assert.Equal((true, true), (Game.InputBlocked, Game.Paused));
        CoreMessageManager.SendMessage(new CasualGamePausedMessage(false));
        Assert.False(Game.InputBlocked);

        // Players can film the game. The timer of the film doesn't cover it.
        CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", new SceneObject("Film").Add<UI_Window_VideoRecording>()));
        Assert.False(Game.InputBlocked);
    }

    [Fact]
    public void The_settings_open_over_a_game_and_close_before_it()
    {
        ConnectGamepad();
        StartCasualGame();
        bool hasLeft = false;
        // Leave lies beneath the settings: the back button must close them first, and only the
        // press after the loop reaches it.
        BackButtonHandler.Push(Leave);
        foreach (bool usesGamepad in new[] { false, true })
        {
            Tap(usesGamepad, Key.O, PadButton.Start);
            Until(static () => CoreWindowManager.GetFocusedWindow() is UI_Window_Settings { IsOpen: true });
            Assert.True(Game.InputBlocked);
            Tap(usesGamepad, Key.Escape, PadButton.East);
            Until(static () => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
            Assert.Equal((false, false), (hasLeft, Game.InputBlocked));
        }
        Tap(false, Key.Escape, PadButton.East);
        Assert.True(hasLeft);

        void Leave() => hasLeft = true;
    }

    private static void Tap(bool usesGamepad, Key key, PadButton button)
    {
        // Keys rest for a moment after a window has opened or closed.
        Run(0.5f);
        if (!usesGamepad)
        {
            Press(key);
            return;
        }
        // The frames in between let the game see the button both down and up.
        Hand.Hold(button);
        Frames();
        Hand.LetGo(button);
        Frames();
    }

    [Theory]
    [InlineData("BirdOrchard")]
    [InlineData("RuneTable")]
    [InlineData("BeetleKitchen")]
    [InlineData("BuildersYard")]
    public void All_panels_over_the_large_games_take_the_keys(string scene)
    {
        EnterMain();
        Scenes.Load(scene, beside: true);
        Frames(2);
        var panels = Objects.Everywhere<PropertyTweenAnimator>()
            .Where(static motion => motion.SceneObject.Children.Any(static part => part.Name == "Badge")).ToList();
        // Assert.All passes on an empty list, so without this the checks below could succeed
        // without looking at any panel.
        Assert.NotEmpty(panels);
        Assert.All(panels, static panel => Assert.True(panel.GetInParents<UI_Panel>(inactive: true).Exists(), panel.SceneObject.Path));
        // Players without a mouse see which button they would press.
        Assert.All(panels.SelectMany(static panel => panel.GetInParents<UI_Panel>(inactive: true)!.GetAllInChildren<Widget>(inactive: true)),
            static widget => Assert.True(widget.FocusMark.Exists() || widget.Navigation.Mode == NavigationMode.None, widget.SceneObject.Path));
        // So do they beside the panels. Only the button that leads through the lessons covers the whole screen.
        Assert.All(CoreWindowManager.GameScreens!.GetAllInChildren<Widget>(inactive: true).Where(static widget => widget.Name != "Reader"),
            static widget => Assert.True(widget.FocusMark.Exists() || widget.Navigation.Mode == NavigationMode.None, widget.SceneObject.Path));
    }

    [Fact]
    public void Pages_explain_a_game_and_keep_the_input_from_it()
    {
        StartCasualGame();
        UI_CasualGameSlideshow? pages = null;
        // The sample arrives through the callback, perhaps in a later frame, so the test waits for
        // it before use.
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/gallery/StepsSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true,
            sample => pages = sample.Get<UI_CasualGameSlideshow>());
        Until(() => pages.Exists());
        pages!.SceneObject.SetActive(false);
        // A page before the first must count as the first: three buttons follow, and the last one
        // closes the pages and frees the input.
        pages.Show(-3);
        Assert.True(Game.InputBlocked);
        string[] buttons = ["Next", "Next", "Got it"];
        foreach (string words in buttons)
        {
            Assert.True(pages.SceneObject.Active);
            // Enter turns the page.
            Assert.Equal(words, Focus.Selected!.GetInChildren<KxTextLabel>()!.Text);
            pages.BtnClicked_Next();
        }
        Assert.Equal((false, false), (pages.SceneObject.Active, Game.InputBlocked));
    }
}
