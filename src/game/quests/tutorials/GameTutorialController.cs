using Kx.Waiters;

/// <summary>Shows new players short help, each once, at the moment when they first need it.</summary>
public static class GameTutorialController
{
    private const string Decorating = "SanctuaryDecorateTutorial", Shop = "ShopTutorial", Social = "SocialTutorial";
    private const float HomeDelay = 2, RiddleDelay = 1;

    /// <summary>Later than this, players wonder what a help is about. Then it waits until they need it again.</summary>
    private const double SecondsOfUse = 120;

    /// <summary>
    /// For this many seconds after a help has stopped the player, windows open without their own help. It comes when they are opened again later.
    /// </summary>
    private const double SecondsUndisturbed = 60;

    /// <summary>The keys of the help that waits for its moment, and when the player last needed it.</summary>
    private static readonly Dictionary<string, double> _waiting = [];

    /// <summary>When the player was last stopped by a help that isn't about a window.</summary>
    [CoreResetTarget] private static double? _stoppedAt;

    /// <summary>The program switches it on for players. Tests, tools and scripted players would have to click everything away.</summary>
    public static bool IsOn { get; set; }

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        OnOpened(nameof(UI_Window_Login), "WelcomeToTamsel", CraftableItemDefDefines.HELP_WELCOME);
        OnOpened(nameof(UI_Window_CreatureCustomization), "CreatureCustomizationTutorial", CraftableItemDefDefines.HELP_CREATURE);
        OnOpened(nameof(UI_Window_SanctuaryDecorate), Decorating, CraftableItemDefDefines.HELP_DECORATING);
        OnOpened(nameof(UI_Window_Shop_SanctuaryExpansions), Decorating, CraftableItemDefDefines.HELP_ROOMS);
        OnOpened(nameof(UI_Window_Inventory), "MyChestTutorial", CraftableItemDefDefines.HELP_CHEST);
        OnOpened(nameof(UI_Window_Social), Social, CraftableItemDefDefines.HELP_OTHERS);
        OnOpened(nameof(UI_Window_PlayerCard), Social, CraftableItemDefDefines.HELP_OTHERS);
        OnOpened(nameof(UI_Window_Inspirations), "InspirationTutorial", CraftableItemDefDefines.HELP_SKETCHES);
        CoreMessageManager.AddStaticListener<SanctuaryInteriorExteriorChange>(_ => OnHouseEnteredOrLeft());
        CoreMessageManager.AddStaticListener<SanctuaryRoomToggleBtnPrssed>(_ => OnSanctuaryRoomToggled());
        CoreMessageManager.AddStaticListener<InventoryItemAddedEvent>(OnInventoryItemAdded);
        CoreMessageManager.AddStaticListener<ShopOpenedMessage>(OnShopOpened);
        CoreMessageManager.AddStaticListener<BuyItemResponse>(OnBought);
        CoreMessageManager.AddStaticListener<UpdraftTutorialMessage>(OnUpdraftApproached);
        CoreMessageManager.AddStaticListener<HudOpenedMessage>(_ => ShowNews());
        CoreMessageManager.AddStaticListener(CoreEventID.LevelLoaded, static _ => OnLevelLoaded());
    }

    /// <summary>The HUD stays open on journeys. Players who come back to the island hear what is new since then.</summary>
    private static void OnLevelLoaded()
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef?.defID == LevelDefDefines.CITYULMORA)
            CoreMessageManager.SendMessage(new HudOpenedMessage());
    }

    /// <summary>Everything is new to new players. They hear the news from their second visit on.</summary>
    private static void ShowNews()
    {
        if (IsOn)
            UI_Window_Decrees.QueueWindowIfChanged(static () => !OnboardingOutroController.IsFirstVisit).FireAndForget();
    }

    private static void OnOpened(string window, string key, string tutorial) =>
        CoreMessageManager.AddStaticListener<WindowOpenCompleteMessage>(_ => Show(key, tutorial, window), window);

    /// <summary>Whether the player has seen this help, or will never see it.</summary>
    public static bool GetBool(string inKey) => !IsOn || NetworkManager.IsFakeServer || LocalSaveManager.instance.GetBool(inKey, true);

    public static void SetBool(string inKey) => LocalSaveManager.instance.SetBool(inKey, true, true);

    private static void OnSanctuaryRoomToggled() =>
        Show(Decorating, CraftableItemDefDefines.HELP_ROOMSOFF, FindOpen<UI_Window_Shop_SanctuaryExpansions>());

    /// <summary>In the middle of a talk, players want to know how it goes on. The help waits for the next shop.</summary>
    private static void OnShopOpened(ShopOpenedMessage message)
    {
        if (message.SellsThings && !DialogueTreeController.IsPlayerInTalk)
            Show(Shop, CraftableItemDefDefines.HELP_SHOPS, FindOpen<UI_Window_Shop_CraftableItem>());
    }

    /// <summary>Players who have bought something without the help know how it goes.</summary>
    private static void OnBought(BuyItemResponse answer)
    {
        if (answer.Success && !GetBool(Shop))
            SetBool(Shop);
    }

    private static string? FindOpen<T>() where T : UI_Window =>
        CoreWindowManager.Windows.FirstOrDefault(static window => window is T { IsOpenOrOpening: true }).OrNull()?.GetType().Name;

    /// <summary>The help about the home waits until players are in their house. In the garden, they are still on their way there.</summary>
    private static void OnHouseEnteredOrLeft()
    {
        if (IsInOwnHouse() && !GetBool("SanctuaryEnteredTutorial"))
        {
            WaitController.DoAfterWait(HomeDelay, static () =>
                Show("SanctuaryEnteredTutorial", CraftableItemDefDefines.HELP_HOME, isPlace: IsInOwnHouse));
        }
    }

    /// <summary>"This is yours" would be wrong everywhere else.</summary>
    private static bool IsInOwnHouse() => SanctuaryManager.inSanctuaryInterior && SanctuaryManager.mySanctuary;

    private static void OnInventoryItemAdded(InventoryItemAddedEvent message)
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is { levelType: ELevelType.TUTORIAL })
            return;
        if (message.Item.ItemType == ItemType.Inspiration)
            OnInspirationAcquired();
        else if (message.Item.ItemType == ItemType.Enigma)
            OnEnigmaAcquired();
        else if (message.Item.ItemType == ItemType.Clothing)
            Show("ClothesAcquiredTutorial", CraftableItemDefDefines.HELP_CLOTHES, isPlace: HasClothesInBag);
    }

    /// <summary>Players may put their new clothes on before the help's moment has come. It waits for the next ones then.</summary>
    private static bool HasClothesInBag()
    {
        if (UserManager.Me is not { ActiveAvatarLookItem: { } look } me)
            return false;
        foreach (var item in me.Inventory.GetAllOfType(ItemType.Clothing))
        {
            if (!look.info.ClothingItemIsEquipped(item))
                return true;
        }
        return false;
    }

    private static void OnInspirationAcquired() => Show("InspirationAcquiredTutorial", CraftableItemDefDefines.HELP_SKETCH);

    private static void OnEnigmaAcquired() =>
        WaitController.DoAfterWait(RiddleDelay, static () => Show("EnigmaAcquiredTutorial", CraftableItemDefDefines.HELP_RIDDLE));

    private static void OnUpdraftApproached(UpdraftTutorialMessage message)
    {
        if (message.IsMultiplayerUpdraft)
            Show("MultiplayerUpdraftTutorial", CraftableItemDefDefines.HELP_STRONGUPDRAFT);
        else
            Show("UpdraftTutorial", CraftableItemDefDefines.HELP_UPDRAFT);
    }

    /// <param name="key">Under this name, the player's data say that the help has been shown.</param>
    /// <param name="tutorial">The help's definition.</param>
    /// <param name="window">The window that the help is about, if any.</param>
    /// <param name="isPlace">Whether the player is where the help belongs. Null if it belongs everywhere.</param>
    private static void Show(string key, string tutorial, string? window = null, Func<bool>? isPlace = null)
    {
        if (GetBool(key) || window is not null && CalmMoment.HasPauses && Clock.UnscaledTime - _stoppedAt < SecondsUndisturbed)
            return;
        bool isWaiting = _waiting.ContainsKey(key);
        _waiting[key] = Clock.UnscaledTime;
        if (isWaiting)
            return;
        if (window is null)
            Queue();
        else
            WhenPlayerIsFree(Queue);

        void Queue() => UI_Window_TutorialPopup.QueueWindow(BaseDef.GetDef(tutorial, true), window, isShown =>
        {
            _waiting.Remove(key);
            if (!isShown)
                return;
            SetBool(key);
            if (window is null)
                _stoppedAt = Clock.UnscaledTime;
        }, () => Clock.UnscaledTime - _waiting.GetValueOrDefault(key, Clock.UnscaledTime) < SecondsOfUse && isPlace?.Invoke() != false);
    }

    /// <summary>Help that nobody has seen before a logout comes again.</summary>
    [CoreResetTarget]
    private static void ForgetWaiting() => _waiting.Clear();

    /// <summary>Help about a window waits for the end of talks, cutscenes and loading screens.</summary>
    internal static void WhenPlayerIsFree(Action action) => WaitController.DoAfter(static () => CalmMoment.IsPlayerFree, action);
}
