// The buttons and their keys. A button is hidden if the content has no window for it.
public partial class UI_Window_HUD
{
    [Authored] private TamselButton? _customizationButton;
    [Authored] private TamselButton? _inventoryButton;
    [Authored] private TamselButton? _selfieCameraButton;
    [Authored] private TamselButton? _sketchesButton;
    [Authored] private TamselButton? _socialButton;
    [Authored] private TamselButton? _notificationsButton;
    [Authored] private TamselButton? _chatButton;
    [Authored] private TamselButton? _voiceChatButton;
    [Authored] private TamselButton? _iapShopBtn;
    [Authored] private TamselButton? _worldMapBtn;
    [Authored] private TamselButton? _sanctuaryBtn;
    [Authored] private TamselButton? _seasonPassBtn;
    [Authored] private TamselButton? _astralShopBtn;
    [Authored] private TamselButton? _emoteWheelButton;

    /// <summary>Whether players have only their first buttons. Kept here, because the HUD can open after this was set.</summary>
    [CoreResetTarget] private static bool _isOnboarding;

    /// <summary>Lets other features take a button away. Its row closes up then. Opening the HUD again resets it.</summary>
    public class HUDButtonEnabler
    {
        /// <summary>
        /// Fixed by the constructor, so a later SetEnabled(true) can't bring up a button that began
        /// with false.
        /// </summary>
        private readonly bool _hasWindow;

        /// <param name="inButton">The button.</param>
        /// <param name="inEnabled">False if there is nothing to open. The button stays hidden then.</param>
        public HUDButtonEnabler(TamselButton? inButton, bool inEnabled)
        {
            (Button, _hasWindow) = (inButton, inEnabled);
            // Must come after the assignment above, because SetEnabled reads both the button and
            // _hasWindow.
            SetEnabled(inEnabled);
        }

        /// <summary>
        /// The last value given to SetEnabled, even if there is no window. That is why Open checks
        /// for the window as well.
        /// </summary>
        public bool Enabled { get; private set; }
        public TamselButton? Button { get; }

        public void SetEnabled(bool inEnabled)
        {
            // Set before the button is checked, because the keys depend on it too: they work in a
            // HUD that lacks the button.
            Enabled = inEnabled;
            if (!Button.Exists())
                return;
            Button.Interactable = inEnabled;
            // Both must be true. After SetEnabled(true), a button without a window is interactable
            // but stays hidden.
            Button.SceneObject.SetActive(inEnabled && _hasWindow);
        }
    }

    /// <summary>
    /// The enablers are null until the HUD first opens, and each opening replaces them. Don't keep
    /// a reference: an old enabler still changes its button, but no longer the state that the keys
    /// check.
    /// </summary>
    public HUDButtonEnabler? CustomizationButtonEnabler { get; set; }
    public HUDButtonEnabler? InventoryButtonEnabler { get; set; }
    public HUDButtonEnabler? SelfieCameraButtonEnabler { get; set; }
    public HUDButtonEnabler? SketchesButtonEnabler { get; set; }
    public HUDButtonEnabler? SocialButtonEnabler { get; set; }
    public HUDButtonEnabler? NotificationsButtonEnabler { get; set; }
    public HUDButtonEnabler? ChatButtonEnabler { get; set; }
    public HUDButtonEnabler? IAPButtonEnabler { get; set; }
    public HUDButtonEnabler? WorldMapButtonEnabler { get; set; }
    public HUDButtonEnabler? SanctuaryButtonEnabler { get; set; }
    public HUDButtonEnabler? SeasonPassButtonEnabler { get; set; }
    public HUDButtonEnabler? AstralShopButtonEnabler { get; set; }
    public HUDButtonEnabler? VoiceChatButtonEnabler { get; set; }

    /// <summary>
    /// Called at each opening. A button begins enabled if the content has its window, whatever was
    /// set on the enabler before.
    /// </summary>
    private void CreateEnablers()
    {
        CustomizationButtonEnabler = new(_customizationButton, Has<UI_Window_CreatureCustomization>());
        InventoryButtonEnabler = new(_inventoryButton, Has<UI_Window_Inventory>());
        SelfieCameraButtonEnabler = new(_selfieCameraButton, Has<UI_Window_SelfieMode>());
        SketchesButtonEnabler = new(_sketchesButton, Has<UI_Window_Inspirations>());
        SocialButtonEnabler = new(_socialButton, Has<UI_Window_Social>());
        NotificationsButtonEnabler = new(_notificationsButton, Has<UI_Window_Notifications>());
        ChatButtonEnabler = new(_chatButton, Has<UI_Window_Chat>());
        // Needs the setting for purchases as well as the window, because this button opens the
        // same shop as the star shop's button.
        IAPButtonEnabler = new(_iapShopBtn, GlobalChartData.GetBoolWithDefID(GlobalDefDefines.INAPPPURCHASES) && Has<UI_Window_AstralShop_v2>());
        WorldMapButtonEnabler = new(_worldMapBtn, Has<UI_Window_QuickTravel>());
        SanctuaryButtonEnabler = new(_sanctuaryBtn, Has<UI_Window_SanctuaryHUD>());
        SeasonPassButtonEnabler = new(_seasonPassBtn, Has<UI_Window_SeasonPassChallenges>());
        AstralShopButtonEnabler = new(_astralShopBtn, Has<UI_Window_AstralShop_v2>());
        VoiceChatButtonEnabler = new(_voiceChatButton, Has<UI_Window_VoiceChat>());
        // The emote wheel has no enabler, so neither onboarding nor other features take it away
        // through one. Its key and its click check only for the window.
        if (_emoteWheelButton.Exists())
            _emoteWheelButton.SceneObject.SetActive(Has<UI_Window_AvatarActionWheel>());
        // Must stay last. The constructors above turn their buttons on, which would undo it.
        if (_isOnboarding)
            ShowButtons(false);
    }

    /// <summary>New players have only the buttons that they need at first.</summary>
    internal static void SetOnboardingMode(bool isOnboarding)
    {
        // A HUD that exists changes at once. If it has no enablers yet, ShowButtons skips them,
        // and CreateEnablers reads the flag later.
        _isOnboarding = isOnboarding;
        CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.ShowButtons(!isOnboarding);
    }

    /// <summary>
    /// Sets the enablers in the list to the same value. The end of onboarding therefore also turns
    /// on buttons that another feature had turned off.
    /// </summary>
    private void ShowButtons(bool all)
    {
        foreach (var enabler in new[]
        {
            CustomizationButtonEnabler, InventoryButtonEnabler, SketchesButtonEnabler, SocialButtonEnabler, ChatButtonEnabler,
            VoiceChatButtonEnabler, NotificationsButtonEnabler, WorldMapButtonEnabler, SanctuaryButtonEnabler, SeasonPassButtonEnabler,
            AstralShopButtonEnabler,
        })
            enabler?.SetEnabled(all);
        // Stays on during onboarding, too. Without its window it is still hidden.
        SelfieCameraButtonEnabler?.SetEnabled(true);
        // Enabled doesn't remember the setting for purchases, so it is read again here. Otherwise,
        // true would make the button count as enabled while purchases are off.
        IAPButtonEnabler?.SetEnabled(all && GlobalChartData.GetBoolWithDefID(GlobalDefDefines.INAPPPURCHASES));
    }

    /// <summary>
    /// Bundles are found by the name of the window's type. The enablers and both Open methods rely
    /// on this check.
    /// </summary>
    private static bool Has<T>() where T : UI_Window => CoreWindowManager.HasBundle(CoreWindowManager.GetTypeName(typeof(T)));

    /// <summary>
    /// For keys and clicks that must stop working when the button is taken away. A missing enabler
    /// counts as off.
    /// </summary>
    private static void Open<T>(HUDButtonEnabler? enabler, Action open) where T : UI_Window
    {
        if (enabler is { Enabled: true })
            Open<T>(open);
    }

    /// <summary>
    /// Checks only for the window, not for an enabler. An action that onboarding has to block must
    /// go through the overload above.
    /// </summary>
    private static void Open<T>(Action open) where T : UI_Window
    {
        if (Has<T>())
            open();
    }

    [Callable] public void BtnClicked_Settings() => OpenSettings();

    /// <summary>
    /// Has no enabler and no check for a window, so players can reach the settings during
    /// onboarding, too.
    /// </summary>
    public void OpenSettings() => UI_Window_Settings.OpenWindow();

    [Callable]
    public void BtnClicked_Customize() =>
        Open<UI_Window_CreatureCustomization>(
            CustomizationButtonEnabler, static () => CoreWindowManager.OpenWindow<UI_Window_CreatureCustomization>());

    [Callable]
    public void BtnClicked_Inventory() =>
        Open<UI_Window_Inventory>(InventoryButtonEnabler, static () => CoreWindowManager.OpenWindow<UI_Window_Inventory>());

    [Callable]
    public void BtnClicked_ToggleEmoteWheel() =>
        Open<UI_Window_AvatarActionWheel>(static () => CoreWindowManager.ToggleWindow<UI_Window_AvatarActionWheel>());

    [Callable]
    public void BtnClicked_ToggleSelfieMode() =>
        Open<UI_Window_SelfieMode>(SelfieCameraButtonEnabler, static () => CoreWindowManager.ToggleWindow<UI_Window_SelfieMode>());

    [Callable]
    public void BtnClicked_ToggleChat() =>
        Open<UI_Window_Chat>(ChatButtonEnabler, static () => CoreWindowManager.ToggleWindow<UI_Window_Chat>());

    [Callable]
    public void BtnClicked_ToggleVoiceChat() =>
        Open<UI_Window_VoiceChat>(VoiceChatButtonEnabler, () =>
        {
            // Players without a mouse need the window's buttons.
            if (_selection is { IsOn: true })
                UI_Window_VoiceChat.OpenAndSelect();
            else
                CoreWindowManager.ToggleWindow<UI_Window_VoiceChat>();
        });

    [Callable]
    public void BtnClicked_ToggleSocial() =>
        Open<UI_Window_Social>(SocialButtonEnabler, static () => CoreWindowManager.ToggleWindow<UI_Window_Social>());

    /// <summary>
    /// Unlike the toggle and the key for typing, this also works while the chat's enabler is off.
    /// </summary>
    [Callable] public void BtnClicked_OpenChat() => Open<UI_Window_Chat>(static () => UI_Window_Chat.OpenWindow());

    /// <summary>Opens the chat to type a message. While the chat is open, it handles this key itself.</summary>
    private void OpenChatToType() => Open<UI_Window_Chat>(ChatButtonEnabler, UI_Window_Chat.OpenAndWrite);

    [Callable] public void BtnClicked_OpenVoiceChat() => Open<UI_Window_VoiceChat>(UI_Window_VoiceChat.OpenWindow);

    [Callable] public void BtnClicked_Party() => Open<UI_Window_Social>(static () => CoreWindowManager.OpenWindow<UI_Window_Social>());

    [Callable]
    public void BtnClicked_Inspirations() =>
        Open<UI_Window_Inspirations>(static () => CoreWindowManager.OpenWindow<UI_Window_Inspirations>());

    /// <summary>
    /// Asks to join the player's home instead of opening a window. The click doesn't wait for the
    /// result.
    /// </summary>
    [Callable] public void BtnClicked_Sanctuary() => SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();

    [Callable] public void BtnClicked_SeasonPass() => Open<UI_Window_SeasonPassChallenges>(UI_Window_SeasonPassChallenges.OpenWindow);

    [Callable] public void BtnClicked_AstraShop() => Open<UI_Window_AstralShop_v2>(static () => UI_Window_AstralShop_v2.OpenWindow(false));

    [Callable] public void BtnClicked_IAPShop() => BtnClicked_AstraShop();

    [Callable] public void BtnClicked_Notifications() => Open<UI_Window_Notifications>(static () => UI_Window_Notifications.OpenWindow());

    [Callable]
    public void BtnClicked_HelpOverlay() =>
        Open<UI_Window_HUDTutorialOverlay>(static () => UI_Window_HUDTutorialOverlay.OpenWindow(UI_Window_Minimap.IsShowingMap));

    [Callable] public void BtnClicked_WorldMap() => Open<UI_Window_QuickTravel>(UI_Window_QuickTravel.OpenWindow);

    /// <summary>Opens the map of all lands where there is no other one. Otherwise, players without a mouse couldn't leave their homes.</summary>
    private void OpenWorldMapWithoutMinimap()
    {
        if (!UI_Window_Minimap.IsShowingMap)
            BtnClicked_WorldMap();
    }

    // While new players have only a few buttons, the keys of the others are off, too.
    private void OpenNotificationsByKey() => Open<UI_Window_Notifications>(NotificationsButtonEnabler, BtnClicked_Notifications);

    /// <summary>
    /// The click handler looks only for the window, so the enabler has to be checked here, before
    /// it is called.
    /// </summary>
    private void OpenSketchesByKey() => Open<UI_Window_Inspirations>(SketchesButtonEnabler, BtnClicked_Inspirations);

    private void OpenStarShopByKey() => Open<UI_Window_AstralShop_v2>(AstralShopButtonEnabler, BtnClicked_AstraShop);

    // Quests and groups have no window of their own.
    [Callable] public void BtnClicked_Quests() { }

    [Callable] public void BtnClicked_Group() { }

    /// <summary>
    /// Each read builds new delegates, so unregistering passes other objects than registering did.
    /// They still compare equal, because they name the same method on the same HUD. Keep it so when
    /// adding entries: a lambda that captures a local variable would not be equal.
    /// </summary>
    private (int Action, Action Handler)[] Shortcuts =>
    [
        (InputMapConsts.OpenQuests, BtnClicked_Quests),
        (InputMapConsts.OpenSettings, OpenSettings),
        (InputMapConsts.Customizer, BtnClicked_Customize),
        (InputMapConsts.ToggleChat, BtnClicked_ToggleChat),
        (InputMapConsts.SelectChat, OpenChatToType),
        (InputMapConsts.ToggleSocial, BtnClicked_ToggleSocial),
        (InputMapConsts.OpenNotifications, OpenNotificationsByKey),
        (InputMapConsts.OpenInventory, BtnClicked_Inventory),
        (InputMapConsts.OpenSketches, OpenSketchesByKey),
        (InputMapConsts.OpenStarShop, OpenStarShopByKey),
        (InputMapConsts.ExpandMap, OpenWorldMapWithoutMinimap),
        (InputMapConsts.ToggleEmoteWheel, BtnClicked_ToggleEmoteWheel),
        (InputMapConsts.ToggleSelfieMode, BtnClicked_ToggleSelfieMode),
    ];

    /// <summary>Closes a window with the key that opens it. While it is open, the keys of the world are off.</summary>
    private static void CloseByKey()
    {
        var panel = CoreWindowManager.GetFocusedWindow();
        // The help beside a window closes together with it.
        if (panel is UI_Window_TutorialPopup)
            panel = CoreWindowManager.GetNextFocusedWindow();
        // With the inventory in focus, for example, the action is OpenInventory, and that key
        // closes it. A window that isn't listed, such as the chat, gives null and is left alone,
        // and so does no window at all. A new window that should close by its key needs an entry
        // here as well as in Shortcuts.
        int? action = panel switch
        {
            UI_Window_CreatureCustomization => InputMapConsts.Customizer,
            UI_Window_Inventory => InputMapConsts.OpenInventory,
            UI_Window_Inspirations => InputMapConsts.OpenSketches,
            UI_Window_AstralShop_v2 => InputMapConsts.OpenStarShop,
            UI_Window_Settings => InputMapConsts.OpenSettings,
            UI_Window_Social => InputMapConsts.ToggleSocial,
            UI_Window_Notifications => InputMapConsts.OpenNotifications,
            UI_Window_QuickTravel => InputMapConsts.ExpandMap,
            UI_Window_AvatarActionWheel => InputMapConsts.ToggleEmoteWheel,
            _ => null,
        };
        // In a text field, the same key may be part of what the player writes, so it must not
        // close the window.
        bool isTyping = Focus.Selected.OrNull()?.Get<InputField>() is not null;
        // An action that isn't null means that one of the types above matched, so the panel is
        // there and the cast holds. The window closes through its own back button handling, as if
        // the player had gone back.
        if (action is { } key && !isTyping && TamselInputManager.WasKeyPressed(key))
            ((UI_Window)panel!).BackButtonPressed();
    }

    /// <summary>
    /// Called when the HUD opens, and undone by UnregisterShortcuts when it closes. The two must
    /// stay paired and go through the same list.
    /// </summary>
    private void RegisterShortcuts()
    {
        foreach (var (action, handler) in Shortcuts)
            TamselInputManager.instance.OrFail().RegisterAction(action, handler);
        UI_Window_Chat.Prepare();
    }

    private void UnregisterShortcuts()
    {
        // Registering insists on the input manager, but here it may already be gone, for example
        // when the game shuts down. Then there is nothing to remove.
        foreach (var (action, handler) in Shortcuts)
            TamselInputManager.instance.OrNull()?.UnregisterAction(action, handler);
    }
}
