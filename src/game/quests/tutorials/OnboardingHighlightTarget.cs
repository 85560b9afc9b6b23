/// <summary>The parts of the HUD that new players are shown.</summary>
public enum OnboardingHighlightTargetId { NONE = 0, MINI_MAP = 1, QUEST_LOG = 2, OBJECTIVES = 3, SEASON_PASS = 4 }

/// <summary>A part of the HUD that <see cref="UI_Window_OnboardingHighlighter"/> can show to new players.</summary>
public class OnboardingHighlightTarget : BehaviourBase
{
    /// <summary>The parts of the HUD that exist now, by their ids.</summary>
    public static readonly Dictionary<OnboardingHighlightTargetId, OnboardingHighlightTarget> HighlightTargetLookup = [];

    [Authored] private OnboardingHighlightTargetId _targetId;

    /// <summary>Visible while the part is highlighted.</summary>
    [Authored] private SceneObject? _highlightGroup;
    [Authored] private KxImage? _highlightImage;
    [Authored, ChartDef("Image")] private string _highlightImageDefId = "-1";

    /// <summary>
    /// Tells the callback of a picture that loads late whether the highlight is still on.
    /// </summary>
    private bool _isCaptured;

    /// <summary>
    /// A later part with the same id replaces the earlier one in the lookup.
    /// </summary>
    protected override void OnStart() => HighlightTargetLookup[_targetId] = this;

    protected override void OnDestroy()
    {
        // Removes only its own entry. If another part has taken over the id in the meantime, that
        // one stays findable.
        if (HighlightTargetLookup.GetValueOrDefault(_targetId) is var known && ReferenceEquals(known, this))
            HighlightTargetLookup.Remove(_targetId);
    }

    public void OnCaptured()
    {
        if (!_highlightGroup.Exists())
            return;
        // Set before the picture is requested, so that the callback finds the right state however
        // soon it runs.
        _isCaptured = true;
        _highlightGroup.SetActive(true);
        if (_highlightImage.Exists() && ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(_highlightImageDefId) is { } picture)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(picture, _highlightImage, CoreSharedUtils.EImageQuality.HQ, _ =>
            {
                // The highlight ended while the picture was loading. OnReleased ran before the
                // picture arrived, so it is unloaded here once more.
                if (this.Exists() && !_isCaptured)
                    UnloadBundledImage();
            });
        }
    }

    public void OnReleased()
    {
        if (!_highlightGroup.Exists())
            return;
        // Cleared even if the picture is still loading, which leaves the cleanup to the callback
        // in OnCaptured.
        _isCaptured = false;
        UnloadBundledImage();
    }

    public void UnloadBundledImage()
    {
        if (_highlightImage.Exists())
        {
            // The image lets go of the sprite before the reference to its bundle is given up.
            _highlightImage.Sprite = null;
            CoreBundleManager2.RemoveAssetBundleReference(_highlightImageDefId, _highlightImage.SceneObject);
        }
        // Outside the check above, so that a highlight without a picture is hidden as well.
        _highlightGroup.OrNull()?.SetActive(false);
    }
}
