/// <summary>Keeps an element within the safe area of the screen, where no notch or rounded corner covers it.</summary>
[NotYetUsed("For phones with a notch.")]
public class SafeArea : BehaviourBase
{
    [Authored] private bool ConformX = true;
    [Authored] private bool ConformY = true;
    [Authored] private bool Logging;

    /// <summary>Whether to scale the safe area around its centre by the two factors below.</summary>
    [Authored] private bool _useSafeAreaMargin;
    [Authored] private float _safeAreaMarginWidth = 1;
    [Authored] private float _safeAreaMarginHeight = 1;

    /// <summary>
    /// What was applied last. Refresh runs on each update and compares against these two values, so
    /// that the anchors are only written after a change.
    /// </summary>
    private Area _lastSafeArea;
    private Vector2 _lastScreenSize;

    protected override void OnCreate()
    {
        if (Transform is not Tamsel.Engine.Rect)
        {
            Dbg.LogError($"Cannot apply safe area - no RectTransform found on {Name}", this);
            SceneObject.Destroy();
            return;
        }
        // The routine runs on GCR.instance, not on this element, so it can outlive the element.
        // That is why it checks for existence after waiting. Until loading is done, the Refresh
        // below works with the authored margins.
        GCR.instance.OrNull()?.StartRoutine(ReadMarginsOnLoad());
        Refresh();
    }

    private IEnumerator ReadMarginsOnLoad()
    {
        while (!Core.Loaded)
            yield return null;
        if (!this.Exists())
            yield break;
        GetDefValues();
        Refresh();
    }

    /// <summary>
    /// Android devices report their safe area unreliably. Reads an extra margin for them from the global settings.
    /// </summary>
    public void GetDefValues()
    {
        if (!OperatingSystem.IsAndroid())
            return;
        _useSafeAreaMargin = true;
        _safeAreaMarginHeight = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.UI_SAFEAREA_ANDROIDMARGINHEIGHT);
        _safeAreaMarginWidth = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.UI_SAFEAREA_ANDROIDMARGINWIDTH);
    }

    protected override void OnUpdate() => Refresh();

    public void Refresh()
    {
        var area = GetSafeArea();
        // The screen size counts too: the anchors are shares of it, so the same area on another
        // screen size needs new ones.
        if (area == _lastSafeArea && Screen.Size == _lastScreenSize)
            return;
        _lastScreenSize = Screen.Size;
        ApplySafeArea(area);
    }

    public Area GetSafeArea()
    {
        var area = Screen.SafeArea;
        if (!_useSafeAreaMargin)
            return area;
        // Shrinks or grows both sides equally. With a width of 1000 and a factor of 0.9, half is
        // 450 instead of 500, so each side loses 50.
        var half = area.Size / 2 * new Vector2(_safeAreaMarginWidth, _safeAreaMarginHeight);
        return new Area(area.Center - half, area.Center + half);
    }

    public void ApplySafeArea(Area inArea)
    {
        _lastSafeArea = inArea;
        var size = Screen.Size;
        // Avoids dividing by zero. Refresh has stored this size already, so the area is applied
        // once the screen reports another one.
        if (size.X <= 0 || size.Y <= 0)
            return;
        // An axis that doesn't conform runs from 0 to the full screen size, which gives the
        // anchors 0 and 1.
        var min = new Vector2(ConformX ? inArea.Left : 0, ConformY ? inArea.Bottom : 0);
        var max = new Vector2(ConformX ? inArea.Right : size.X, ConformY ? inArea.Top : size.Y);
        // Turns pixels into shares of the screen: a left edge of 100 on a width of 2000 becomes
        // 0.05. This only fits if the parent covers the whole screen.
        Rect.Place = Rect.Place with { AnchorMin = min / size, AnchorMax = max / size };
        if (Logging)
            Dbg.Log($"New safe area applied to {Name}: from {min} to {max}, on a screen of {size}");
    }
}
