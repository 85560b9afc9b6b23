/// <summary>The settings of the chat window: the size of its texts, and its transparency.</summary>
public class UI_ChatPanel_Settings : BehaviourBase
{
    private const string KEY_TEXTSIZE = "ChatSetting_TextSize", KEY_OPACITY = "ChatSetting_Opacity";
    private const int SmallestText = 8, LargestText = 48, LeastOpacity = 10, OpacityStep = 5;
    private const float FadeSeconds = 0.25f;

    [Authored] private UI_Window_Chat _chatWindow;
    [Authored] private KxTextLabel _textSizeText;
    [Authored] private KxTextLabel _opacityText;

    private int? _textSize;
    private int? _opacity;

    public int TextSize
    {
        // The first read takes the stored size, or 22 if none is stored, and keeps it in the
        // field, so later reads don't go to the save again.
        get => _textSize ??= LocalSaveManager.instance.GetInt(KEY_TEXTSIZE, 22, true);
        set
        {
            // Clamping before the comparison makes the buttons stop at the limits: at 48, an
            // increase asks for 49, gets 48 again and returns without saving.
            value = Math.Clamp(value, SmallestText, LargestText);
            if (_textSize == value)
                return;
            // The field is set within the argument, before OnTextSizeChanged reads the property
            // back to show the new size.
            LocalSaveManager.instance.SetInt(KEY_TEXTSIZE, (_textSize = value).Value, true);
            OnTextSizeChanged();
        }
    }

    public int Opacity
    {
        // A stored value outside 10 to 100 is pulled into that range here, before the window gets
        // it.
        get => _opacity ??= Math.Clamp(LocalSaveManager.instance.GetInt(KEY_OPACITY, 30, true), LeastOpacity, 100);
        set
        {
            value = Math.Clamp(value, LeastOpacity, 100);
            if (_opacity == value)
                return;
            LocalSaveManager.instance.SetInt(KEY_OPACITY, (_opacity = value).Value, true);
            OnOpacityChanged();
        }
    }

    protected override void OnCreate()
    {
        // The setters only react to a change, so the stored values must be applied once here.
        OnTextSizeChanged();
        OnOpacityChanged();
    }

    public void OnTextSizeChanged()
    {
        _chatWindow.SetTextSize(TextSize);
        _textSizeText.Text = LocalizationChartData.GetString(LocalizationDefDefines.CHAT_TEXTSIZE).Replace("{0}", $"{TextSize}");
    }

    public void OnOpacityChanged()
    {
        _chatWindow.SetOpacity(Opacity);
        _opacityText.Text = LocalizationChartData.GetString(LocalizationDefDefines.CHAT_OPACITY).Replace("{0}", $"{Opacity}");
    }

    [Callable] public void BtnClicked_TextSize_Increase() => TextSize++;
    [Callable] public void BtnClicked_TextSize_Decrease() => TextSize--;
    [Callable] public void BtnClicked_Opacity_Increase() => Opacity += OpacityStep;
    /// <summary>
    /// At 15 this gives 10, and at 10 the setter turns 5 back into 10 and does nothing.
    /// </summary>
    [Callable] public void BtnClicked_Opacity_Decrease() => Opacity -= OpacityStep;
}
