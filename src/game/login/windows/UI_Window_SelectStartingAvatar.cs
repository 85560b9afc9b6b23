/// <summary>A new player chooses the creature to begin with: the two stand on the stage behind this window.</summary>
public class UI_Window_SelectStartingAvatar : UI_Window
{
    private const int FadeMs = 250;

    /// <summary>
    /// Set before the first wait in DoAvatarSelection, so that a second click on either creature
    /// does nothing. Only a failure clears it.
    /// </summary>
    private bool _hasChosen;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SelectStartingAvatar>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SelectStartingAvatar>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SelectStartingAvatar>();

    public override void OnOpen()
    {
        base.OnOpen();
        // Without the stage the window still opens and both choices still work, as the selection
        // doesn't need it.
        if (UI_LoginAndRegistrationStage.instance.OrNull() is not { } stage)
            return;
        stage.ShowAvatars(true);
        stage.ComeNear();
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

        // Index 0 is the red fox; any other index gives the cat.
        string creature = inAvatarIndex == 0 ? CraftableItemDefDefines.CLASS00_REDFOX : CraftableItemDefDefines.CLASS01_CAT;
        // OfType drops the nulls of items that have no look component, so Choose gets only real
        // looks.
        var looks = me.Inventory.GetAllOfType(ItemType.AvatarLook).Select(static item => item.GetComponent<AvatarLookItemComponent>()).OfType<AvatarLookItemComponent>();
        // Choose returns null only if the player owns no looks. The current look then stays, and
        // if that is missing too, Tell returns false and the choice fails.
        me.ActiveAvatarLookItem = Choose(looks, creature) ?? me.ActiveAvatarLookItem;
        // The level is loaded and the stage removed only after the server has accepted the choice.
        // Until then the player can still come back to this window.
        if (await Tell(me))
        {
            RoomManager.instance.OrNull()?.LoadLevel(LevelDefDefines.CITYULMORA);
            UI_LoginAndRegistrationStage.instance.OrNull()?.RemoveScene();
            Close();
            return;
        }
        // Takes the loading screen away and allows another choice. The look picked above stays
        // active until the next attempt replaces it.
        CoreLoadingManager.Close();
        _hasChosen = false;
        UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
    }

    /// <summary>The player's main look of that creature; without one, any look is better than none.</summary>
    public static AvatarLookItemComponent? Choose(IEnumerable<AvatarLookItemComponent> looks, string creature)
    {
        // Keeps the first look as a fallback while the loop goes on searching. For the fox and the
        // looks cat (primary), fox (not primary), fox (primary), the third is returned; without
        // the third, the result is the cat, not the other fox.
        AvatarLookItemComponent? first = null;
        foreach (var look in looks)
        {
            if (look.IsPrimaryLook && look.info?.actorClassDefID == creature)
                return look;
            first ??= look;
        }
        return first;
    }

    /// <summary>From here on the player has a creature, for the server too.</summary>
    private static async Task<bool> Tell(MyUserInfo me)
    {
        // A look without its info can't be sent, so it counts as a failure before the server is
        // asked.
        if (me.ActiveAvatarLookItem is not { info: { } info } look)
            return false;
        // Takes the look's own name, then the localized name of its creature, then the player's
        // name. Only null moves on to the next one; an empty name is sent as it is.
        string name = look.Name ?? BaseDef.GetDefComponent<LocalizedNameDefComponent>(info.actorClassDefID)?.LocalizedNameUnstyled ?? me.Name;
        // A missing answer counts as a refusal, too. The tutorial is marked complete locally only
        // after the server has agreed, so the two don't differ after a failure.
        if (await LoginXtHandler.RequestCompleteTutorial(name, (int)look.gender, info) is not { Success: true })
            return false;
        me.MarkTutorialComplete(true);
        return true;
    }

    [Callable]
    public void BtnClicked_Quit() => UI_Window_YesNoPopup.OpenWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOQUIT), "", "", static yes =>
    {
        if (yes)
            GameLoop.Quit();
    });
}
