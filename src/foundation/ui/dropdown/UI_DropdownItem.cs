/// <summary>Shows a value of a dropdown, either the chosen one or one in the list.</summary>
public class UI_DropdownItem : BehaviourBase
{
    [Authored] private KxButton? _button;
    [Authored] private KxTextLabel? _text;
    [Authored] private KxImage? _iconImage;

    private DropdownItemInfo? _info;
    private Action<UI_DropdownItem>? _onClickedAction;

    public KxButton? Button => _button.OrNull();
    public DropdownItemInfo? Info => _info;

    internal bool HasAction => _onClickedAction is not null;

    protected override void OnStart()
    {
        if (_button.Exists())
            _button.onClick.Add(OnClick);
    }

    /// <param name="inInfo">The value to show.</param>
    /// <param name="inOnClickedAction">Called on clicks. Null keeps the action of the previous call.</param>
    public void Setup(DropdownItemInfo inInfo, Action<UI_DropdownItem>? inOnClickedAction = null)
    {
        SceneObject.SetActive(true);
        _info = inInfo;
        if (_text.Exists())
            _text.Text = inInfo.Text;
        if (_iconImage.Exists())
        {
            _iconImage.Sprite = inInfo.sprite;
            _iconImage.Enabled = inInfo.sprite.Exists();
        }
        _onClickedAction = inOnClickedAction ?? _onClickedAction;
    }

    public void OnClick() => _onClickedAction?.Invoke(this);
}
