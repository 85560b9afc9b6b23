/// <summary>
/// Lets a new player choose their first creature. The two creatures stand on the stage behind this window. After the choice, the
/// player shapes the creature in <see cref="UI_Window_CreatureCustomization"/>.
/// </summary>
public class UI_Window_SelectStartingAvatar : UI_Window
{
    private const int FadeMs = 250;
    private const int OpenTimeoutMs = 10000;

    private bool _hasChosen;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SelectStartingAvatar>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SelectStartingAvatar>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SelectStartingAvatar>();

    public override void OnOpen()
    {
        base.OnOpen();
        StartRoutine(ShowCreatures());
    }

    /// <summary>The stage is missing if the player comes back to this window. On a slow machine or line, it may come late.</summary>
    private static IEnumerator ShowCreatures()
    {
        yield return LevelBaseLogin.LoadStage(LevelDefDefines.UI_FIRSTCREATURESTAGE);
        while (!UI_LoginAndRegistrationStage.instance.Exists())
            yield return null;
        UI_LoginAndRegistrationStage.instance.ShowAvatars(true);
        UI_LoginAndRegistrationStage.instance.ComeNear();
    }

    [Callable]
    public void BtnClicked_RedFox() => DoAvatarSelection(0).FireAndForget();

    [Callable]
    public void BtnClicked_Cat() => DoAvatarSelection(1).FireAndForget();

    private async Task DoAvatarSelection(int inAvatarIndex)
    {
        if (_hasChosen || UserManager.Me is not { } me)
            return;
        _hasChosen = true;
        UI_ProgressScreen.instance.OrNull()?.UpdateLevel();
        CoreLoadingManager.ShowProgressScreen();
        await Pause.Milliseconds(FadeMs);

        string creature = inAvatarIndex == 0 ? CraftableItemDefDefines.CLASS00_REDFOX : CraftableItemDefDefines.CLASS01_CAT;
        me.ActiveAvatarLookItem = Choose(LooksOf(me), creature) ?? me.ActiveAvatarLookItem;
        UI_LoginAndRegistrationStage.instance.OrNull()?.RemoveScene();
        Close();
        UI_Window_CreatureCustomization.OpenWindow();
        await CoreMessageManager.AwaitTaggedMessage<WindowOpenCompleteMessage>(nameof(UI_Window_CreatureCustomization), OpenTimeoutMs);
        // If the window could not be opened, the player chooses again.
        if (UI_Window_CreatureCustomization.Current.OrNull() is not { IsOpenOrOpening: true })
            LoginHelper.LeaveFirstLevel();
        else
            CoreLoadingManager.Close();
    }

    private static IEnumerable<AvatarLookItemComponent> LooksOf(MyUserInfo player) => player.Inventory.GetAllOfType(ItemType.AvatarLook)
        .Select(static item => item.GetComponent<AvatarLookItemComponent>())
        .OfType<AvatarLookItemComponent>();

    /// <summary>The look that the player has given to a creature before. Null if they don't have that creature.</summary>
    internal static ActorInfo? OwnLook(string creature) =>
        UserManager.Me is { } me && Choose(LooksOf(me), creature)?.info is { } look && look.actorClassDefID == creature ? look : null;

    /// <summary>Finds the player's main look of a creature. If there is none, returns the first look.</summary>
    public static AvatarLookItemComponent? Choose(IEnumerable<AvatarLookItemComponent> looks, string creature)
    {
        AvatarLookItemComponent? first = null;
        foreach (var look in looks)
        {
            if (look.IsPrimaryLook && look.info?.actorClassDefID == creature)
                return look;
            first ??= look;
        }
        return first;
    }

    [Callable]
    public void BtnClicked_Quit() =>
        UI_Window_YesNoPopup.OpenWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOQUIT), "", "", static yes =>
        {
            if (yes)
                GameLoop.Quit();
        }, prefersNo: true);
}
