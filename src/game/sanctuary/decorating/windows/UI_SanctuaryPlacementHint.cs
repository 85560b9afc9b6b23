/// <summary>Tells below a moved object whether it fits where the player wants to have it, and if not, why.</summary>
public class UI_SanctuaryPlacementHint : BehaviourBase
{
    /// <summary>
    /// How far below the object's projected point the hint sits, in the units of the parent's area.
    /// </summary>
    private const float Gap = 60;

    [Authored] private AlphaGroup _group;
    [Authored] private KxTextLabel _text;
    [Authored] private SceneObject _fitsMark;
    [Authored] private SceneObject _unfitMark;

    /// <summary>
    /// What the marks and the text were last built from. It starts as null, so the first moved
    /// object always fills them in.
    /// </summary>
    private (SanctuaryFit, SanctuaryObjectBase?, SanctuaryObjectBase, bool)? _shown;

    protected override void OnUpdate()
    {
        if (SanctuaryController.instance.OrNull() is not { } controller)
            return;
        var moved = controller.moveObject || controller.rotateObject ? controller.currentSanctuaryObject : null;
        // Only the alpha changes. The object stays active, so this method keeps running and can
        // show the hint again.
        _group.Alpha = moved.Exists() ? 1 : 0;
        if (!moved.Exists())
            return;
        // Runs before the check for changes, because the object can move while the message stays
        // the same.
        Follow(controller.cachedCamera, moved.Transform.Position);
        // Holds everything that Describe chooses by, including HasPlace, so the text is rebuilt
        // only when one of these differs.
        if (_shown == (controller.wantedFit, controller.obstacle, moved, moved.HasPlace))
            return;
        _shown = (controller.wantedFit, controller.obstacle, moved, moved.HasPlace);
        bool fits = controller.wantedFit == SanctuaryFit.Fits;
        _fitsMark.SetActive(fits);
        _unfitMark.SetActive(!fits);
        _text.Text = Describe(controller.wantedFit, moved, controller.obstacle.OrNull() is { item: not null } other ? NameOf(other) : "");
    }

    private void Follow(Camera? camera, Vector3 place)
    {
        if (!camera.Exists())
            return;
        var point = camera.WorldToScreen(place);
        var screen = Rect.ParentRect!.Area;
        // Dividing by the screen size gives a fraction: (960, 540) on a screen of 1920 by 1080
        // becomes (0.5, 0.5), which is then looked up in the parent's area.
        Rect.LocalPosition = new Vector3(screen.At(new Vector2(point.X, point.Y) / Screen.Size) - new Vector2(0, Gap), 0);
    }

    private static string NameOf(SanctuaryObjectBase it) => it.item?.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";

    /// <summary>
    /// An obstacle without a name falls through to the last case. InTheWay with an empty name gives
    /// DECORATE_STAYSHERE if the object already has a place, and DECORATE_NOROOM if not.
    /// </summary>
    private static string Describe(SanctuaryFit fit, SanctuaryObjectBase moved, string obstacle) => fit switch
    {
        SanctuaryFit.Fits => LocalizationChartData.Format(LocalizationDefDefines.DECORATE_FITS, NameOf(moved)),
        SanctuaryFit.NeedsWall => LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_NEEDSWALL),
        SanctuaryFit.NeedsFloor => LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_NEEDSFLOOR),
        SanctuaryFit.InTheWay when obstacle.Length > 0 => LocalizationChartData.Format(LocalizationDefDefines.DECORATE_INTHEWAY, obstacle),
        _ => LocalizationChartData.GetString(moved.HasPlace ? LocalizationDefDefines.DECORATE_STAYSHERE : LocalizationDefDefines.DECORATE_NOROOM),
    };
}
