/// <summary>Sets a colour by hue, saturation and value, or as a hexadecimal number.</summary>
public class UI_Control_HSVSliders : BehaviourBase
{
    /// <summary>
    /// The ends of the sliders and of the numbers typed beside them. A hue slider at 180 of 360 has
    /// a share of 0.5, and the colour itself stores such shares.
    /// </summary>
    private const float Degrees = 360, Percent = 100;

    [Authored] private Slider _sliderH;
    [Authored] private Graphic _sliderHHandle;
    [Authored] private InputField _sliderHText;
    [Authored] private Slider _sliderS;
    [Authored] private Graphic _sliderSHandle;
    [Authored] private InputField _sliderSText;
    [Authored] private Shape _sliderSGradient;
    [Authored] private Slider _sliderV;
    [Authored] private Graphic _sliderVHandle;
    [Authored] private InputField _sliderVText;
    [Authored] private Shape _sliderVGradient;
    [Authored] private InputField _hexInputField;

    private HSVColor _hsvColor;
    private Action<HSVColor>? _onColorChanged;
    /// <summary>
    /// True while the code moves the sliders, so that OnSliderChanged doesn't take that for the
    /// player's work.
    /// </summary>
    private bool _ignoreSliderChanges;
    private bool _firstSetup = true;

    public HSVColor HSVColor
    {
        get => _hsvColor;
        set
        {
            if (_hsvColor == value)
                return;
            _hsvColor = value;
            // Shows the new colour without telling _onColorChanged. Only the player's changes are
            // reported.
            RefreshAll();
        }
    }

    /// <param name="inOnColorChanged">Called when the player changes the colour. This method doesn't call it.</param>
    public void Setup(HSVColor inColor, Action<HSVColor>? inOnColorChanged)
    {
        _onColorChanged = inOnColorChanged;
        HSVColor = inColor;
        // The rest is needed once. A second round would add the slider handlers again.
        if (!_firstSetup)
            return;
        _firstSetup = false;
        (_sliderH.Max, _sliderS.Max, _sliderV.Max) = (Degrees, Percent, Percent);
        // Added after the maxima are set, so a slider that moves because of its new maximum
        // doesn't change the colour.
        foreach (var slider in (ReadOnlySpan<Slider>)[_sliderH, _sliderS, _sliderV])
            slider.onChange.Add(OnSliderChanged);
        // The setter above may have done nothing, if the colour equals the initial one, or may
        // have worked with the old maxima.
        RefreshAll();
    }

    private void RefreshAll()
    {
        // The sliders come first, because RefreshDisplay takes its numbers from them.
        RefreshSliders();
        RefreshDisplay();
        RefreshHex();
    }

    private void RefreshSliders()
    {
        // The shares are set one after another. Without the flag, the first one would make
        // OnSliderChanged read the new hue with the old saturation and value, and store that
        // mixture.
        _ignoreSliderChanges = true;
        (_sliderH.Share, _sliderS.Share, _sliderV.Share) = (_hsvColor.H, _hsvColor.S, _hsvColor.V);
        _ignoreSliderChanges = false;
    }

    private void RefreshDisplay()
    {
        _sliderHHandle.Color = _sliderSHandle.Color = _sliderVHandle.Color = _hsvColor.Color;
        Show(_sliderHText, _sliderH);
        Show(_sliderSText, _sliderS);
        Show(_sliderVText, _sliderV);
        // Each gradient runs from 0 to 1 in its own share and keeps the other two, so it shows
        // what moving that slider would give.
        _sliderSGradient.Color = Color.FromHsv(_hsvColor.H, 0, _hsvColor.V);
        _sliderSGradient.GradientColor = Color.FromHsv(_hsvColor.H, 1, _hsvColor.V);
        _sliderVGradient.Color = Color.FromHsv(_hsvColor.H, _hsvColor.S, 0);
        _sliderVGradient.GradientColor = Color.FromHsv(_hsvColor.H, _hsvColor.S, 1);

        static void Show(InputField field, Slider slider) => field.SetSilently($"{MathF.Round(slider.Value):0}");
    }

    private void RefreshHex() => _hexInputField.SetSilently($"#{_hsvColor.Color.ToHex()}");

    public void OnSliderChanged(float inValue)
    {
        if (_ignoreSliderChanges)
            return;
        var color = new HSVColor(_sliderH.Share, _sliderS.Share, _sliderV.Share);
        // Compared before the new colour is stored. A slider event that leaves the colour the same
        // refreshes the fields but is not reported.
        bool isNew = color != _hsvColor;
        _hsvColor = color;
        if (isNew)
            _onColorChanged?.Invoke(color);
        RefreshDisplay();
        RefreshHex();
    }

    [Callable] public void OnEndEdit_H(string inText) => Type(inText, _sliderH);
    [Callable] public void OnEndEdit_S(string inText) => Type(inText, _sliderS);
    [Callable] public void OnEndEdit_V(string inText) => Type(inText, _sliderV);

    private void Type(string text, Slider slider)
    {
        // Infinity and NaN can be parsed as numbers, and Clamp would let NaN through, so they are
        // refused here.
        if (float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out float number) && float.IsFinite(number))
            slider.Value = Math.Clamp(number, 0, slider.Max);
        // Needed even if the slider didn't move. With the hue at 360, typing 400 is clamped to 360
        // and changes nothing, but the field must show 360 again. Text that is not a number is
        // replaced in the same way.
        RefreshDisplay();
    }

    [Callable]
    public void OnEndEdit_HexString(string inText)
    {
        // Tries the text with a # in front, then as it was typed. If neither is a colour, the
        // field goes back to the current one.
        if (!Color.TryParse(inText.StartsWith('#') ? inText : $"#{inText}", out var color) && !Color.TryParse(inText, out color))
            RefreshHex();
        else if (color.ToHex() != _hsvColor.Color.ToHex())
        {
            // Reached only if the hexadecimal number differs. Otherwise the exact colour is kept,
            // since a grey, for example, would lose its hue on the way through RGB. The result is
            // always opaque.
            _hsvColor = new HSVColor(color.WithAlpha(1));
            _onColorChanged?.Invoke(_hsvColor);
            RefreshSliders();
            RefreshDisplay();
        }
    }

    /// <summary>Takes one of the ready-made colours.</summary>
    [Callable]
    public void ChooseColor(string inHex)
    {
        OnEndEdit_HexString(inHex);
        // The text didn't come from the field, so the field has to be brought up to date here.
        RefreshHex();
    }
}
