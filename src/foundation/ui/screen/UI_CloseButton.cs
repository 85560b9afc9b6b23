/// <summary>Closes one or more windows when its button is clicked.</summary>
public class UI_CloseButton : BehaviourBase
{
    public enum CloseButtonType
    {
        /// <summary>The window that contains the button.</summary>
        ParentWindow = 0,
        SpecificWindows = 1,
        AllWindows = 2,
    }

    [Authored] private CloseButtonType _closeButtonType;
    [Authored] private KxButton? _button;
    [Authored] private UI_Window? _window;
    /// <summary>
    /// Used only for SpecificWindows. The windows are closed in the order of this list.
    /// </summary>
    [Authored] private List<string> _windowIDs = [];

    // The layers to close, for <see cref="CloseButtonType.AllWindows"/>.
    [Authored] private bool _includeWindowLayer = true;
    [Authored] private bool _includeOverlayLayer = true;
    [Authored] private bool _includePopupLayer = true;

    protected override void OnStart()
    {
        _button = _button.OrNull() ?? Get<KxButton>();
        // An authored window takes precedence; the search through the parents is only the
        // fallback. The other types don't use this field.
        if (_closeButtonType == CloseButtonType.ParentWindow)
            _window = _window.OrNull() ?? GetInParents<UI_Window>();
        if (_button.Exists())
            _button.onClick.Add(Close);
    }

    private void Close()
    {
        switch (_closeButtonType)
        {
            case CloseButtonType.ParentWindow:
                // Leaves the closing to the window's own handler, while the other two cases go
                // through CoreWindowManager. Does nothing if no window was found.
                _window.OrNull()?.OnCloseButton();
                break;
            case CloseButtonType.SpecificWindows:
                foreach (string id in _windowIDs)
                    CoreWindowManager.CloseWindow(id);
                break;
            case CloseButtonType.AllWindows:
                // The fields name the layers to close, but the call takes the ones to spare, hence
                // the negations. With _includePopupLayer off, the last argument is true and popups
                // stay open.
                CoreWindowManager.CloseAllWindows(null, !_includeWindowLayer, !_includeOverlayLayer, !_includePopupLayer);
                break;
        }
    }
}
