/// <summary>Floats over a locked bed while the owner decorates, with a button that opens it.</summary>
public class UI3D_LockedBed : UI_ScreenSpaceTransform
{
    private const string Bundle = "sanctuary/greenhouse/LockedBed";

    /// <summary>
    /// Looked up at each use, so it is null once the target is gone.
    /// </summary>
    private SanctuaryGreenHouseBox? Bed => TargetTransform.OrNull()?.Get<SanctuaryGreenHouseBox>();

    /// <summary>
    /// Shows nothing while there is no canvas.
    /// </summary>
    internal static void ShowOver(SanctuaryGreenHouseBox bed) =>
        UI_ScreenSpaceTransformCanvas.instance.OrNull()?.InstantiateFromBundleAndSetTarget<UI3D_LockedBed>(
            Bundle, bed.Transform, UI_ScreenSpaceTransformCanvas.ScreenSpaceTransformType.SanctuaryItem);

    protected override void MStart()
    {
        base.MStart();
        // Any change of state removes the button, whatever the new state is.
        this.Listen<SanctuaryStateChangeMessage>(_ => SceneObject.Destroy());
    }

    [Callable]
    public void BtnClicked_Unlock()
    {
        // If the bed is gone, only the button is removed.
        Bed.OrNull()?.Unlock();
        SceneObject.Destroy();
    }
}
