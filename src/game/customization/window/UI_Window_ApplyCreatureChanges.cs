/// <summary>Asks whether to keep the changes to a creature's look. Shows the creature with them.</summary>
public class UI_Window_ApplyCreatureChanges : UI_MessageWindow<bool>
{
    [Authored] private TexturePicture _avatarIcon;

    /// <summary>
    /// Set together with the old look in Setup, or not at all, so a target that isn't null
    /// guarantees an old look as well.
    /// </summary>
    private CreatureCustomizationTarget? _currentCustomizationTarget;
    private ActorInfo? _oldActorInfo;

    /// <summary>True if the player has thrown the changes away. Known when the callback is called.</summary>
    public bool HasDiscarded { get; private set; }

    protected override bool ClosesOnJourney => true;

    /// <param name="inOnProceedResult">Called with false if the player wants to go on editing, otherwise with true.</param>
    public static void OpenWindow(CreatureCustomizationTarget? inCurrentCustomizationTarget, ActorInfo? inOldActorInfo,
        Action<bool>? inOnProceedResult) =>
        CoreWindowManager.OpenWindow<UI_Window_ApplyCreatureChanges>(
            window => window.Setup(inCurrentCustomizationTarget, inOldActorInfo, inOnProceedResult));

    public static void QueueWindow(CreatureCustomizationTarget? inCurrentCustomizationTarget, ActorInfo? inOldActorInfo,
        Action<bool>? inOnProceedResult) =>
        CoreWindowManager.QueueWindow<UI_Window_ApplyCreatureChanges>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inCurrentCustomizationTarget, inOldActorInfo, inOnProceedResult));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ApplyCreatureChanges>();

    public void Setup(CreatureCustomizationTarget? inCurrentCustomizationTarget, ActorInfo? inOldActorInfo, Action<bool>? inOnProceedResult)
    {
        // Without both looks there is nothing to compare or restore, so no callback is registered
        // and no picture is requested.
        if (inCurrentCustomizationTarget is null || inOldActorInfo is null)
            return;
        (_currentCustomizationTarget, _oldActorInfo) = (inCurrentCustomizationTarget, inOldActorInfo);
        // Closing the window without a button counts as false, the same answer as Cancel, so the
        // player goes on editing.
        Expect(inOnProceedResult, ifClosed: false);
        IconManager.instance.OrFail().AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_HUD),
            inCurrentCustomizationTarget.ClonedInfo, _avatarIcon, Icon3DTextureSize.Large, Icon3DAnimationType.Rotate);
    }

    [Callable]
    public void BtnClicked_Apply()
    {
        // Copies the edited look into the item's own look. This only changes it in memory; saving
        // is left to whoever gets the answer.
        _currentCustomizationTarget?.ClonedInfo.CopyOver(_currentCustomizationTarget.Look.info);
        Answer(true);
    }

    [Callable]
    public void BtnClicked_Discard()
    {
        if (_currentCustomizationTarget is { } target)
        {
            // Restores only the edited copy. The item's own look stays as it is, and
            // LeaveAfterQuestion puts that one back after reading HasDiscarded.
            _oldActorInfo!.CopyOver(target.ClonedInfo);
            // The copy has replaced the whole look, so every part is marked as changed, not just
            // one such as the clothing colours.
            target.ClonedInfo.SetAllDirty(true);
            HasDiscarded = true;
        }
        // Comes last, because the callback reads HasDiscarded to tell this answer from Apply,
        // which also gives true.
        Answer(true);
    }

    [Callable]
    public void BtnClicked_Cancel() => Answer(false);

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // Gives back the picture that Setup requested. The manager may already be gone when the
        // window is destroyed.
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_avatarIcon);
    }
}
