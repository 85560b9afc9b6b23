// Where the window stands and how large it is, from one time to the next.
public partial class UI_Window_Chat
{
    /// <summary>A corner that the window has to keep to, and what may be changed about its size.</summary>
    [Authored]
    public class FixedPositionInfo
    {
        public string saveKey = "Name";

        /// <summary>0 lower left, 1 upper left, 2 upper right, 3 lower right.</summary>
        public int anchorCornerIndex;
        public float defaultWidth = 200;
        public bool allowWidthResize;
        public float defaultHeight = 200;
        public bool allowHeightResize = true;
    }

    private const string PositionKey = "ChatWindowPosition", SizeKey = "ChatWindowSize";
    private const float DefaultHeight = 225, SideRoom = 320, DefaultY = -271.5f;

    /// <summary>While the player takes pictures of themselves.</summary>
    [Authored] private FixedPositionInfo _selfieModeFixedPositionInfo = new();

    /// <summary>None: the player decides.</summary>
    private FixedPositionInfo? _currentFixedPositionInfo;
    private bool _hasPlayedCloseAnimation;

    private string Suffix => _currentFixedPositionInfo is { } info ? "_" + info.saveKey : "";

    // --- Coming and going ---------------------------------------------------------------------------------------

    protected override void PlayOpenAnimation()
    {
        SetFixedPositionInfo(CoreWindowManager.GetWindow<UI_Window_SelfieMode>().Exists() ? _selfieModeFixedPositionInfo : null);
        LoadWindowSize(false, out var size, out var position);
        _body.Size = new Vector2(size.X, size.Y);
        _body.LocalPosition = _closeTarget.LocalPosition;
        _body.LocalScale = Vector3.Zero;
        Glide(1, position, Ease.OutQuad, OnOpenComplete);
        _hasPlayedCloseAnimation = false;
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        ClampWindowPosition();
    }

    protected override void PlayCloseAnimation()
    {
        SaveWindowSize();
        Glide(0, _closeTarget.LocalPosition, Ease.InQuad, OnCloseComplete);
        _hasPlayedCloseAnimation = true;
    }

    private void Glide(float scale, Vector3 position, Ease ease, Action then)
    {
        Tweens.Kill(_body);
        Tweens.Sequence(_body).Append(_body.TweenScale(scale, MoveSeconds).Eased(ease)).Join(_body.TweenLocalPosition(position, MoveSeconds).Eased(ease)).OnComplete(() =>
        {
            if (this.Exists())
                then();
        });
    }

    protected override void OnQuit()
    {
        if (!_hasPlayedCloseAnimation && SceneObject.Active)
            SaveWindowSize();
    }

    // --- Keeping it ---------------------------------------------------------------------------------------------

    public void SaveWindowSize()
    {
        LocalSaveManager.instance.SetVector3(PositionKey + Suffix, _body.LocalPosition, true);
        LocalSaveManager.instance.SetVector3(SizeKey + Suffix, new Vector3(_body.Size, 0), true);
    }

    public void LoadWindowSize(bool apply, out Vector3 size, out Vector3 position)
    {
        var info = _currentFixedPositionInfo;
        var usualSize = info is null ? new Vector3(Rect.Width - SideRoom, DefaultHeight, 0) : new Vector3(info.defaultWidth, info.defaultHeight, 0);
        size = LocalSaveManager.instance.GetVector3(SizeKey + Suffix, usualSize, true);
        position = LocalSaveManager.instance.GetVector3(PositionKey + Suffix, info is null ? new Vector3(0, DefaultY, 0) : _body.LocalPosition, true) with { Z = 0 };
        if (!apply)
            return;
        _body.Size = new Vector2(size.X, size.Y);
        _body.LocalPosition = position;
        ClampWindowPosition();
    }

    public void ClampWindowPosition()
    {
        if (_positionDraggers.Count > 0)
            _positionDraggers[0].OrNull()?.ClampPosition(instant: true);
    }

    // --- Fixed to a corner --------------------------------------------------------------------------------------

    public void SetSelfieMode() => SetFixedPositionInfo(_selfieModeFixedPositionInfo);
    public void SetNormalMode() => SetFixedPositionInfo(null);

    private void OnSelfieModeOpened(WindowOpenedMessage message) => SetSelfieMode();
    private void OnSelfieModeClosed(WindowClosedMessage message) => SetNormalMode();

    public void SetFixedPositionInfo(FixedPositionInfo? info)
    {
        if (!IsOpening)
            SaveWindowSize();
        _currentFixedPositionInfo = info;
        foreach (var dragger in _positionDraggers)
        {
            dragger.anchorCornerIndex = info?.anchorCornerIndex ?? -1;
            if (info is null || !IsAllowed(dragger.CurrentDragFunction, info))
                dragger.SceneObject.SetActive(info is null);
        }
        if (info is null)
        {
            LoadWindowSize(!IsOpening, out _, out _);
            return;
        }
        if (IsOpening)
            return;
        LoadWindowSize(false, out var size, out _);
        _body.Size = new Vector2(info.allowWidthResize ? size.X : info.defaultWidth, info.allowHeightResize ? size.Y : info.defaultHeight);
        ClampWindowPosition();
    }

    private static bool IsAllowed(UI_ChatPositionDragger.DragFunction function, FixedPositionInfo info) => function switch
    {
        UI_ChatPositionDragger.DragFunction.Position => false,
        UI_ChatPositionDragger.DragFunction.ResizeUp or UI_ChatPositionDragger.DragFunction.ResizeDown => info.allowHeightResize,
        UI_ChatPositionDragger.DragFunction.ResizeLeft or UI_ChatPositionDragger.DragFunction.ResizeRight => info.allowWidthResize,
        _ => info is { allowHeightResize: true, allowWidthResize: true },
    };
}
