/*
 * Plays through the moments at which new players get help and checks when it opens, waits, comes
 * again or stays away. A test arrives in the world, calls BeginHelp, and then sends the message or
 * opens the window that leads to help. ReadToTheEnd and AssertNoHelp check the result for the
 * popup; the windows about gliding and for highlights have their own checks. The last two tests
 * lift parts of the HUD into the highlighter and compare their places before and after.
 */
namespace Tamsel.Quests.Tests;

/// <summary>The short help for new players.</summary>
public class TutorialTests : WorldTest
{
    private const string WingedLook = "40471";

    /// <summary>
    /// Looked up anew at each use, because the window comes and goes during a test.
    /// </summary>
    private static UI_Window_TutorialPopup? Popup => CoreWindowManager.GetWindow<UI_Window_TutorialPopup>();

    private static string Title => Popup!.SceneObject.FindBelow("Title")!.Get<Label>()!.Text;

    private void AssertNoHelp()
    {
        // Help needs time to appear, so a check without this second would prove nothing. A popup
        // that is still loading counts as help too. Where help might come later than that, the
        // tests run longer before they call this.
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_TutorialPopup)));
    }

    private void GoHome()
    {
        // The request is not awaited; the next line waits until the player has arrived.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
    }

    private void EnterHouse()
    {
        SanctuaryController.instance!.GoToInterior();
        Until(static () => SanctuaryManager.inSanctuaryInterior, what: "the house");
    }

    /// <summary>
    /// Works for help with any number of pages, and returns only when the player can act again, so
    /// that the next step of a test does not meet a blocked player.
    /// </summary>
    private void ReadToTheEnd(string title)
    {
        Until(static () => Popup.OrNull() is { IsOpen: true }, what: title);
        Assert.Equal(title, Title);
        // While the popup is open, the keys for playing must be switched off.
        Assert.False(TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        Until(static () =>
        {
            // Pressed anew at each look until the popup is gone. The result of a press is ignored,
            // since the button may not take clicks yet and the next try will do.
            Hand.Press("UI_Window_TutorialPopup/NextButton");
            return !Popup.Exists();
        });
        Until(static () => TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
    }

    [Fact]
    public void Each_help_shows_once_when_the_player_is_free()
    {
        Arrive();
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        // Before BeginHelp, even a message that otherwise brings help must do nothing.
        AssertNoHelp();

        BeginHelp();
        // Marlow only buys.
        CoreMessageManager.SendMessage(new ShopOpenedMessage(false));
        AssertNoHelp();
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        ReadToTheEnd("Shops");
        // The same message as before, which now finds its help already seen.
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        AssertNoHelp();

        // First throws if the player owns no clothing, so the test relies on the inventory that a
        // new player has.
        CoreMessageManager.SendMessage(InventoryItemAddedEvent.Create(UserManager.Me!.Inventory.GetAllOfType(ItemType.Clothing).First(), 1));
        ReadToTheEnd("New clothes");

        // The three about rooms share one mark: the first that comes is the only one.
        CoreMessageManager.SendMessage(new SanctuaryRoomToggleBtnPrssed());
        ReadToTheEnd("Rooms on and off");
        CoreMessageManager.SendTaggedMessage(WindowOpenCompleteMessage.Create("UI_Window_Shop_SanctuaryExpansions", null));
        AssertNoHelp();

        // During a talk, it waits.
        Until(static () => QuestManager.instance!.PrimaryQuest is not null);
        // The talk has to be open before the message is sent, or the help would come at once.
        Objects.Find("Quill")!.Get<global::Interaction>()!.Interact();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen);
        CoreMessageManager.SendMessage(new UpdraftTutorialMessage(false));
        // With the second inside AssertNoHelp, the talk holds the help back for four seconds.
        Run(3);
        AssertNoHelp();
        // Without its speaker the talk ends, and the help that has waited may open.
        Objects.Find("Quill")!.Destroy();
        ReadToTheEnd("Updrafts");
        // The help "This is yours" waits until players are in their house. Before its door, they want to go in.
        GoHome();
        Run(3);
        AssertNoHelp();
        EnterHouse();
        ReadToTheEnd("Home");
        // There is no map at home, so the help leaves it out.
        Press("UI_Window_HUD/HelpOverlayButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_HUDTutorialOverlay>().OrNull() is { IsOpen: true });
        // The pattern fails for a missing map as well as for an inactive one, so either passes.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_HUDTutorialOverlay>()!.SceneObject.FindBelow("Map") is { Active: true });
    }

    [Fact]
    public void Help_waits_until_nothing_else_is_open_and_back_closes_all_its_pages()
    {
        Arrive();
        BeginHelp();
        CoreMessageManager.SendMessage(InventoryItemAddedEvent.Create(UserManager.Me!.Inventory.GetAllOfType(ItemType.Clothing).First(), 1));
        // Opened directly after the message, before the popup can appear, so the help has to wait
        // behind it.
        UI_Window_Settings.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        Run(2);
        AssertNoHelp();
        CoreWindowManager.CloseWindow<UI_Window_Settings>();
        Until(static () => Popup.OrNull() is { IsOpen: true }, what: "help");
        // Something else opens over it by itself, such as an answer that came late.
        UI_Window_Settings.OpenWindow();
        // The popup gives way to the other window. It has not been read, so it must come back with
        // "New clothes" when that window closes.
        Until(static () => !Popup.Exists(), what: "the end of the help");
        CoreWindowManager.CloseWindow<UI_Window_Settings>();
        ReadToTheEnd("New clothes");

        UI_Window_TutorialPopup.QueueWindow(BaseDef.GetDef(CraftableItemDefDefines.HELP_CREATURE));
        Until(static () => Popup.OrNull() is { IsOpen: true }, what: "help with two pages");
        // A key pressed before the window takes input could be lost, and the test would then wait
        // in vain.
        Until(static () => KxButton.AcceptsClicks);
        // One press must end the help although it has two pages; the Next button would only turn
        // the page.
        Press(Key.Escape);
        Until(static () => !Popup.Exists(), what: "the end of the help");
    }

    /// <summary>The help comes with the next shop, unless the player has bought something meanwhile.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_shop_in_the_middle_of_a_talk_opens_without_help(bool hasBought)
    {
        Arrive();
        BeginHelp();
        Until(static () => QuestManager.instance!.PrimaryQuest is not null);
        Objects.Find("Quill")!.Get<global::Interaction>()!.Interact();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen);
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        Objects.Find("Quill")!.Destroy();
        Until(static () => !UI_Window_Dialog.IsInstantiatedAndOpen);
        Run(3);
        // Unlike the help about updrafts, which waits for the end of a talk, this one is dropped
        // and needs another shop to bring it.
        AssertNoHelp();
        // The response alone tells the game that something was bought; its list may be empty.
        if (hasBought)
            CoreMessageManager.SendMessage(new BuyItemResponse([], 1));
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        if (hasBought)
            AssertNoHelp();
        else
            ReadToTheEnd("Shops");
    }

    [Fact]
    public void The_key_beside_help_closes_only_the_help_and_the_card_leaves_the_buttons_free()
    {
        Arrive();
        BeginHelp();
        UI_Window_Inventory.OpenWindow();
        Until(static () => Popup.OrNull() is { IsOpen: true }, what: "help about the bag");
        // Pressed while the help is still open: the card must not cover the tabs, the items or the
        // buttons of the bag.
        Press("TabClothing");
        Run(0.5f);
        Assert.True(Hand.Press(CoreWindowManager.GetWindow<UI_Window_Inventory>()!.GetInChildren<UI_LazyListItem_ItemInventory>()!.SceneObject));
        // These buttons appear where the card was.
        Until(static () => KxButton.AcceptsClicks && (Hand.Press("PutOnButton") || Hand.Press("TakeOffButton")), 5, "the button to click");
        // Putting on or taking off needs a moment, and isWorn must hold the settled state.
        Run(0.5f);
        bool isWorn = IsWorn();
        Press(Key.Enter);
        Until(static () => !Popup.Exists(), 5, "the end of the help");
        // If Enter had also clicked the button that was used last, the item would have changed
        // from worn to not worn or back.
        Assert.Equal(isWorn, IsWorn());

        // The bag shows the button for taking off only for something worn, so the button tells the
        // state.
        static bool IsWorn() => CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject.FindBelow("TakeOffButton") is { Active: true };
    }

    [Fact]
    public void Help_that_nobody_has_seen_comes_again()
    {
        Arrive();
        BeginHelp();
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        // Stops at the moment when the help is queued but not yet open, which is what this test is
        // about.
        Until(static () => CoreWindowManager.IsQueued(nameof(UI_Window_TutorialPopup)), what: "help that loads");
        // The player walks on while it loads.
        Hand.Hold(Key.W);
        Run(0.3f);
        // The mark must not be set by queueing alone, or help that never appeared would count as
        // seen.
        Assert.False(GameTutorialController.GetBool("ShopTutorial"));
        Hand.LetGo(Key.W);
        ReadToTheEnd("Shops");
        // Once the help has been read, the mark is set.
        Assert.True(GameTutorialController.GetBool("ShopTutorial"));
    }

    [Fact]
    public void Help_about_gliding_counts_as_seen_and_leaves_players_their_keys()
    {
        Arrive();
        // One unit beside the berries is near enough for the prompt to appear, which shows below
        // whether the player may still interact.
        Avatar_Local.instance!.Teleport(Objects.Find("Berries")!.Transform.Position + Vector3.UnitX, Quaternion.Identity);
        var prompt = UI_InteractionPrompt.instance!.SceneObject.Find("Panel")!;
        Until(() => prompt.Active);
        BeginHelp();
        // The player has tried wings on and taken them off again.
        UI_Window_GlideTutorial.QueueWindow();
        Run(3);
        // Without wings the request is dropped and not kept for later, so nothing may even be
        // loading.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_GlideTutorial)));
        Avatar_Local.instance.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        // The quest begins with other things.
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 3));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_GlideTutorial>().OrNull() is { IsOpen: true });
        // It says how to jump and glide. Players try that at once, also with a gamepad, or go on with something else.
        Assert.Equal((true, false), (TamselInputManager.instance!.HearsMoves, TamselInputManager.instance.IsBehindWindow));
        // The prompt stays, as its key still works beside this window. The popup about shops
        // further down must hide it.
        Assert.True(prompt.Active);
        Press("UI_Window_GlideTutorial/CloseButton");
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_GlideTutorial)));
        // Other help keeps the creature still, and hides the key that it switches off.
        CoreMessageManager.SendMessage(new ShopOpenedMessage(true));
        Until(static () => Popup.OrNull() is { IsOpen: true });
        Assert.False(prompt.Active);
        ReadToTheEnd("Shops");
        // With the popup gone the key works again, so the prompt has to return by itself.
        Until(() => prompt.Active);
        UI_Window_GlideTutorial.QueueWindow();
        // The wings are on now, so only the fact that this help was seen can keep it away.
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_GlideTutorial)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_glided_or_seen_the_help_about_gliding_gets_no_other(bool glides)
    {
        Arrive();
        BeginHelp();
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 3));
        var avatar = Avatar_Local.instance!;
        // The height gives the avatar time to get its wings while it falls and still have air left
        // for gliding.
        if (glides)
            avatar.Teleport(avatar.Transform.Position + new Vector3(0, 60, 0), Quaternion.Identity);
        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        if (glides)
        {
            // Space is of use only when the wings are built and the avatar has not landed yet.
            Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built && !avatar.IsGrounded);
            Frames(2);
            Hand.Hold(Key.Space);
            Until(() => avatar.GlideState == ActorBase.EGlideState.Gliding, 2);
            Hand.LetGo(Key.Space);
            // The test goes on after the landing, so that being in the air cannot be the reason
            // why no help comes.
            Until(() => avatar.GlideState == ActorBase.EGlideState.None, 60, "the landing");
        }
        else
        {
            Until(static () => CoreWindowManager.GetWindow<UI_Window_GlideTutorial>().OrNull() is { IsOpen: true });
            // The player goes on without reading it to the end.
            UI_Window_Settings.OpenWindow();
            // Another window pushes this help away, and it still counts as seen. The help about
            // clothes comes back in the same case.
            Until(static () => !CoreWindowManager.GetWindow<UI_Window_GlideTutorial>().Exists(), what: "the end of the help");
            CoreWindowManager.CloseWindow<UI_Window_Settings>();
        }
        // Four seconds with no other window open leave the help every chance to come again.
        Run(4);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_GlideTutorial)));
    }

    [Fact]
    public void A_window_explains_itself_later_if_help_has_just_stopped_the_player()
    {
        Arrive();
        BeginHelp();
        CoreMessageManager.SendMessage(InventoryItemAddedEvent.Create(UserManager.Me!.Inventory.GetAllOfType(ItemType.Clothing).First(), 1));
        ReadToTheEnd("New clothes");
        // Switched on only after the first help was read, so that its reading is the event from
        // which the pause is tested.
        CalmMoment.HasPauses = true;
        try
        {
            UI_Window_Inventory.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
            // The bag would explain itself at once, as in the test of its card, but help was shown
            // a moment ago.
            AssertNoHelp();
            CoreWindowManager.CloseWindow<UI_Window_Inventory>();
            // After a minute the pause is over, and opening the bag again brings the help that was
            // held back.
            Run(60);
            UI_Window_Inventory.OpenWindow();
            Until(static () => Popup.OrNull() is { IsOpen: true }, what: "help about the bag");
        }
        finally
        {
            // The flag is static and would outlive this test, so it is reset even when a check
            // fails.
            CalmMoment.HasPauses = false;
        }
    }

    [Fact]
    public void A_part_of_the_HUD_is_lifted_for_new_players_and_returns_to_its_place()
    {
        Arrive();
        // The parts of the HUD register themselves as they appear; a lookup before all four are
        // there could miss the key.
        Until(static () => OnboardingHighlightTarget.HighlightTargetLookup.Count == 4);
        var map = OnboardingHighlightTarget.HighlightTargetLookup[OnboardingHighlightTargetId.MINI_MAP].SceneObject;
        var tasks = OnboardingHighlightTarget.HighlightTargetLookup[OnboardingHighlightTargetId.OBJECTIVES].SceneObject;
        (SceneObject?, int)[] places = [(map.Parent, map.SiblingIndex), (tasks.Parent, tasks.SiblingIndex)];
        // Parent and index alone would not show that the map came back shifted, so its position is
        // kept too.
        var mapPlace = map.Transform.LocalPosition;
        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.NONE);
        Run(0.5f);
        // With nothing lifted, NONE must not load the window just to do nothing.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OnboardingHighlighter)));

        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.MINI_MAP);
        // The window has to load first, so the map changes its parent only some time after the
        // call.
        Until(() => map.Parent!.Name == nameof(UI_Window_OnboardingHighlighter));
        // New players may choose the size of the window just then.
        Screen.SetSize(1280, 960, fullScreen: false);
        Frames(3);
        // The window is open by now, so the change happens within the call: the map is back and
        // the tasks are lifted without a frame between.
        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.OBJECTIVES);
        Assert.Equal(places[0], (map.Parent, map.SiblingIndex));
        // The size changed while the map was lifted, so its position may differ a little from
        // rounding, but not by more than 0.1.
        Assert.InRange(Vector3.Distance(mapPlace, map.Transform.LocalPosition), 0, 0.1f);
        Assert.Equal(nameof(UI_Window_OnboardingHighlighter), tasks.Parent!.Name);
        // The highlighted part of the HUD is hidden together with the rest of it.
        foreach (bool hides in new[] { true, false })
        {
            // The order matters: hiding comes first and showing last, so the highlight is visible
            // again for the rest of the test.
            CoreMessageManager.SendMessage(new HideHUDCommand(hides));
            Assert.Equal(!hides, CoreWindowManager.GetWindow<UI_Window_OnboardingHighlighter>()!.canvas!.Enabled);
        }
        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.NONE);
        Assert.Equal(places, new[] { (map.Parent, map.SiblingIndex), (tasks.Parent, tasks.SiblingIndex) });
    }

    [Fact]
    public void A_lifted_part_of_the_HUD_can_be_seen_while_subtitles_come_and_go()
    {
        Arrive();
        Until(static () => OnboardingHighlightTarget.HighlightTargetLookup.Count == 4);
        var tasks = OnboardingHighlightTarget.HighlightTargetLookup[OnboardingHighlightTargetId.OBJECTIVES].SceneObject;
        // The subtitles are open before the highlight, so closing them later leaves a free place
        // in the order of the windows.
        OpenSubtitles();
        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.OBJECTIVES);
        Until(() => tasks.Parent!.Name == nameof(UI_Window_OnboardingHighlighter));
        // Kept to prove below that the highlight really moved; without that move the test would
        // not reach the case it is for.
        float depth = tasks.Parent!.Transform.Position.Z;
        UI_Window_DialogNode.Close(false);
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_DialogNode)));
        // Opening the subtitles again puts the windows in a new order, with the highlight now
        // farther from the camera.
        OpenSubtitles();
        Assert.True(tasks.Parent.Transform.Position.Z > depth, "The highlight should have moved back, into the place of the closed window.");
        AssertIsSeen();
        UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.NONE);
        // Checked again after the part has returned to the HUD, where the depth of the highlighter
        // must not cling to it.
        AssertIsSeen();
        Assert.Equal(0, tasks.Transform.LocalPosition.Z);

        void OpenSubtitles()
        {
            UI_Window_DialogNode.Open(false, false, null, null);
            Until(static () => CoreWindowManager.GetWindow<UI_Window_DialogNode>().OrNull() is { IsOpen: true });
        }

        void AssertIsSeen()
        {
            var camera = UI_CanvasRoot.instance!.UICamera;
            // The camera looks towards greater Z, so this difference is the distance from it.
            // Outside the range from Near to Far the part would not be drawn, though it is active.
            Assert.InRange(tasks.Transform.Position.Z - camera.Transform.Position.Z, camera.Near, camera.Far);
        }
    }
}
