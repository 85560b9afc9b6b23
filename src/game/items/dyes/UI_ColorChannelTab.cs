/// <summary>A tab for one colour area of an item. Shows the current colour and, if the player has chosen one, the new colour.</summary>
public class UI_ColorChannelTab : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private Shape _currentColorFullRectangle;
    [Authored] private Shape _currentColorHalfRectangle;
    [Authored] private Shape _targetColorHalfRectangle;
    [Authored] private AlphaGroup _colorSelectedGroup;
    [Authored] private AlphaGroup _clearColorBtnGroup;
    [Authored] private AlphaGroup _undyeColorBtnGroup;

    private HSVColor _defaultColor, _currentColor;
    private HSVColor? _targetColor;

    public HSVColor CurrentColor
    {
        get => _currentColor;
        set
        {
            _currentColor = value;
            _currentColorFullRectangle.Color = _currentColorHalfRectangle.Color = value.Color;
            ShowUndye();
        }
    }

    /// <summary>The colour that the item had when it was new.</summary>
    public HSVColor DefaultColor
    {
        get => _defaultColor;
        set
        {
            _defaultColor = value;
            ShowUndye();
        }
    }

    /// <summary>The colour that the player has chosen. Null if the area stays as it is.</summary>
    public HSVColor? TargetColor
    {
        get => _targetColor;
        set
        {
            if (_targetColor.Equals(value))
                return;
            _targetColor = value;
            if (value is { } color)
                _targetColorHalfRectangle.Color = color.Color;
            Show(_colorSelectedGroup, value is not null);
            Show(_clearColorBtnGroup, value is not null);
            ShowUndye();
        }
    }

    private void ShowUndye() => Show(_undyeColorBtnGroup, _targetColor is null && !_currentColor.Equals(_defaultColor));

    private static void Show(AlphaGroup group, bool shown)
    {
        Tweens.Kill(group);
        group.TweenAlpha(shown ? 1 : 0, FadeSeconds);
        group.BlocksPointer = group.Interactable = shown;
    }
}
