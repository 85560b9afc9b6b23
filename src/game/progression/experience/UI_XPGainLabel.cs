/// <summary>Tells how much experience the player has just gained. Rises from the creature and fades in; then it can be used again.</summary>
public class UI_XPGainLabel : BehaviourBase
{
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _xpText;
    [Authored] private float _minFontSize = 24;
    [Authored] private float _maxFontSize = 48;

    /// <summary>With this gain or more, the text has its largest size.</summary>
    [Authored] private float _maxExpectedXP = 1000;
    [Authored] private Curve _positionCurve = Curve.Smooth();
    [Authored] private Curve _alphaCurve = Curve.Smooth();
    [Authored] private Curve _scaleCurve = Curve.Smooth();
    [Authored] private float _animationDuration = 1;
    [Authored] private float _floatDistance = 100;
    [Authored] private float _randomPositionOffset = 10;
    [Authored] private Vector2 _fixedOffset = new(0, 50);

    public void Setup(int inXPAmount)
    {
        _xpText.FontSize = Maths.Lerp(_minFontSize, _maxFontSize, Maths.Clamp01(inXPAmount / _maxExpectedXP));
        _xpText.Text = LocalizationChartData.Format(LocalizationDefDefines.XP_GAIN, inXPAmount);
        var (sin, cos) = MathF.SinCos(Rng.Range(0f, MathF.Tau));
        var offset = _fixedOffset + Rng.Range(0, _randomPositionOffset) * new Vector2(cos, sin);
        Transform.LocalPosition += new Vector3(offset, 0);
    }

    protected override void OnEnable()
    {
        Transform.LocalScale = Vector3.Zero;
        _canvasGroup.Alpha = 0;
        Transform.TweenLocalY(Transform.LocalPosition.Y + _floatDistance, _animationDuration).Eased(_positionCurve);
        Transform.TweenScale(1, _animationDuration).Eased(_scaleCurve);
        _canvasGroup.TweenAlpha(1, _animationDuration).Eased(_alphaCurve).OnComplete(() => SceneObject.SetActive(false));
    }
}
