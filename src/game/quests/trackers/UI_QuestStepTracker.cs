/// <summary>A tracker at the edge of the HUD. A click slides it in until only its left part with pictures and counts is visible.</summary>
[ManagedBehaviourManager("WindowManager")]
public abstract class UI_QuestStepTracker : ManagedBehaviour
{
    private const float SlideSeconds = 0.25f;

    /// <summary>How far the tracker moves to the right when it slides in.</summary>
    private const float SlideWay = 208;
    private const float AlphaOut = 0.8f;

    [Authored] private Graphic _bgImage;

    private bool _isSlidOut;

    /// <summary>The tracker that was slid out last.</summary>
    internal static UI_QuestStepTracker? Latest { get; private set; }

    internal bool IsSlidOut => _isSlidOut;

    [Callable]
    public virtual void BtnClicked_SlideOutTab()
    {
        _isSlidOut = !_isSlidOut;
        if (_isSlidOut)
            Latest = this;
        FoldObjectives(!_isSlidOut);
        var rect = (Rect)Transform;
        Tweens.Kill(rect);
        Tweens.Kill(_bgImage);
        Tweens.To(rect, static it => it.AnchoredPosition.X, static (it, x) => it.AnchoredPosition = it.AnchoredPosition with { X = x },
            _isSlidOut ? 0 : SlideWay, SlideSeconds);
        Tweens.To(_bgImage, static it => it.Color.A, static (it, alpha) => it.Color = it.Color with { A = alpha },
            _isSlidOut ? AlphaOut : 1, SlideSeconds);
    }

    /// <summary>Leaves out what would be cut off while the tracker is slid in.</summary>
    protected abstract void FoldObjectives(bool isFolded);
}
